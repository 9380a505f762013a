import { afterAll, beforeAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/core';

let session: Session;
beforeAll(async () => {
  // The cleaner must do without the policy that stands behind it.
  session = await openPage('tests/pages/core.html', { bypassCSP: true });
});
afterAll(() => session.close());

const longPicture = `data:image/png;base64,${'AbC+/9'.repeat(400)}`;

/** Every one of these runs `attack()` in a page that shows it as it is, by itself or when clicked. */
const attacks = [
  '<script>attack()</script>',
  '<img src=x onerror=attack()>',
  '<img src=x onerror\n=\n"attack()">',
  '<img/src=x/onerror=attack()>',
  `<img src="${longPicture}" onload=attack() onerror=attack()><b title='<img src="${longPicture}"' onclick=attack()>x</b>`,
  '<IMG SRC=x OnErRoR="attack()">',
  '<svg onload=attack()></svg>',
  '<svg><script>attack()</script></svg>',
  '<svg><animate onbegin=attack() attributeName=x dur=1s>',
  '<svg><a><animate attributeName=href values=javascript:attack() /><text y=20>x</text></a></svg>',
  '<svg><style><img src=x onerror=attack()></style></svg>',
  '<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=x onerror=attack()&gt;">',
  '<math><a xlink:href="javascript:attack()">x</a></math>',
  '<noscript><p title="</noscript><img src=x onerror=attack()>">',
  '<template><img src=x onerror=attack()></template>',
  '<details open ontoggle=attack()>x</details>',
  '<video><source onerror=attack()></video>',
  '<audio src=x onerror=attack()></audio>',
  '<input autofocus onfocus=attack()>',
  '<body onload=attack()>',
  '<iframe src="javascript:parent.attack()"></iframe>',
  '<iframe srcdoc="<script>parent.attack()</script>"></iframe>',
  '<object data="javascript:attack()"></object>',
  '<embed src="javascript:attack()">',
  '<a href="javascript:attack()">x</a>',
  '<a href="java\tscript:attack()">x</a>',
  '<a href=" &#1; javascript:attack()">x</a>',
  '<a href="java&Tab;script&colon;attack()">x</a>',
  '<a href="&#x6A;avascript:attack()">x</a>',
  '<a href="data:text/html,<script>opener.attack()</script>">x</a>',
  '<form action="javascript:attack()"><button>x</button></form>',
  '<form><button formaction="javascript:attack()">x</button></form>',
  '<div style="animation:x" onanimationstart="attack()"></div><style>@keyframes x{}</style>',
  '<base href="javascript:/a/-attack()///"><a href=x>x</a>',
  '<meta http-equiv="refresh" content="0;url=javascript:attack()">',
  '<b><p title="<b></p><img src=x onerror=attack()>',
  '<div><!--><img src=x onerror=attack()>--></div>',
  '<html><img src=x onerror=attack()></html>',
];

it('lets no attack through, wherever a reply carries it', async () => {
  const result = await session.page.evaluate(async (attacks) => {
    const page = window as unknown as { attack(): void };
    let runs = 0;
    page.attack = () => {
      runs++;
    };
    const { cleanReply, escapeHtml } = window.core;
    const suspicious: string[] = [];
    const show = (html: string, attack: string) => {
      const place = document.createElement('div');
      document.body.append(place);
      place.innerHTML = html;
      // Editors read markup back and show it again.
      place.innerHTML = String(place.innerHTML);
      for (const element of place.querySelectorAll('*')) {
        for (const { name, value } of element.attributes) {
          const address = value.replace(/[\s\p{Cc}]/gu, '').toLowerCase();
          if (name.startsWith('on') || name === 'srcdoc' || /^(?:javascript|data:text)/.test(address)) {
            suspicious.push(`${attack} -> ${html}`);
          }
        }
      }
    };
    for (const attack of attacks) {
      const map = { a: { r: 1, h: attack }, i: [{ n: `<html>${attack}</html>`, o: '' }] };
      const cleaned = cleanReply(map, 'map') as typeof map;
      show(cleaned.a.h, attack);
      show(cleaned.i[0]!.n.slice(6), attack);
      show(escapeHtml(attack), attack);
    }
    // The same kind of markup, uncleaned: when this has run, the others would have run too.
    await new Promise<void>((resolve) => {
      Object.assign(window, { late: resolve });
      document.body.insertAdjacentHTML('beforeend', '<img src="late" onerror="late()">');
    });
    return { runs, suspicious };
  }, attacks);
  expect(result).toEqual({ runs: 0, suspicious: [] });
});

const clean = (action: string, reply: unknown) =>
  session.page.evaluate(
    ([action, reply]) => window.core.cleanReply(reply, action as string),
    [action, reply],
  );

it('keeps what people wrote', async () => {
  const note =
    '<p style="color: red">A <a href="itemid://7">link</a>, <a href="file:///tmp/a.pdf">a file</a> and ' +
    '<img src="data:image/png;base64,AAAA" alt="a picture">' +
    `<img src="${longPicture}"> src="${longPicture}"</p>` +
    '<fmath alttext="x^2">x²</fmath>';
  const reply = {
    a: { r: 1, h: note },
    i: [
      { n: 'if (a<b && c>d) <script> is plain text here', o: '{"ud":{"x":"a <b onclick=1>"}}' },
      { n: '<html><i>rich</i> &amp; safe<br></html>', o: '{"broken' },
    ],
  };
  expect(await clean('map', reply)).toEqual(reply);
  const page = '<script>alert(1)</script>';
  expect(await clean('getremotefile', page)).toBe(page);
});

it('keeps a photo of ten megabytes', async () => {
  const isKept = await session.page.evaluate(() => {
    const h = `<p>Taken today</p><img src="data:image/jpeg;base64,${'AbC+/9'.repeat(2_300_000)}">`;
    return (window.core.cleanReply({ a: { h } }, 'map') as { a: { h: string } }).a.h === h;
  });
  expect(isKept).toBe(true);
});

it('keeps labels in their place, and lets notes be', async () => {
  const texts = [
    ['<div style="position:fixed;color:red">a</div>', '<div style="color: red;">a</div>'],
    ['<p style="p\\6fsition: absolute; z-index: 9">a</p>', '<p style="">a</p>'],
    ['<b style="--p:fixed;position:var(--p)">a</b>', '<b style="--p: fixed;">a</b>'],
    ['<div class="overlay">a</div>', '<div>a</div>'],
    ['<ul class="tvl-checklist x"><li>a</li></ul>', '<ul class="tvl-checklist"><li>a</li></ul>'],
    ['<i style="position: relative">a</i>', '<i style="position: relative">a</i>'],
    ['<div style="column-count: 2; color: red">a</div>', '<div style="color: red;">a</div>'],
    [
      '<p style="width: 1e9px; min-height:10000.5em; height: 9000px">a</p>',
      '<p style="height: 9000px;">a</p>',
    ],
    [
      '<img src="a.png" width="20000" height="9" style="width: calc(1px * 20000)">',
      '<img src="a.png" height="9" style="">',
    ],
  ];
  for (const [text, label] of texts) {
    const { a, i } = (await clean('map', { a: { h: text }, i: [{ n: `<html>${text}</html>` }] })) as {
      a: { h: string };
      i: { n: string }[];
    };
    expect([a.h, i[0]!.n]).toEqual([text, `<html>${label}</html>`]);
  }
});

it('cleans inside JSON texts without breaking them', async () => {
  const stored = JSON.stringify({ label: '<html><b onclick="x()">A "quoted" name</b></html>', n: 1 });
  const reply = (await clean('map', { p: stored })) as { p: string };
  expect(JSON.parse(reply.p)).toEqual({ label: '<html><b>A "quoted" name</b></html>', n: 1 });
});

it('gives the text of a reply back byte for byte when it is clean', async () => {
  const texts = ['5', '[]', 'no JSON <b>', '{ "n":  "1 < 2", "t": "<html><i>x</i></html>" }'];
  const after = await session.page.evaluate(
    (texts) => texts.map((text) => window.core.sanitizeJsonResponse(text)),
    texts,
  );
  expect(after).toEqual(texts);
  const escaped = '{"n":"\\u003chtml\\u003e\\u003cimg onerror=x()\\u003e"}';
  const result = await session.page.evaluate((text) => window.core.sanitizeJsonResponse(text), escaped);
  expect(result).toBe('{"n":"<html><img>"}');
});
