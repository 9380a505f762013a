import { readFileSync } from 'node:fs';
import { escapeHtml } from '../src/core/text/text';
import { setLanguage, translate } from '../src/core/text/translate';
import '../src/strings';
import { keyTable, noteKeys, presentingKeys, type ShortcutKeys } from '../src/shell/keyboard/keyTable';

/** Keys that write nothing, and those whose number tells nothing of their sign. */
const keyNames: Record<number, string> = {
  8: 'key_backspace',
  9: 'key_tab',
  13: 'key_enter',
  27: 'key_escape',
  32: 'key_space',
  33: 'key_page_up',
  34: 'key_page_down',
  36: 'key_home',
  37: '←',
  38: '↑',
  39: '→',
  40: '↓',
  45: 'key_insert',
  46: 'key_delete',
  113: 'F2',
  187: '+',
  189: '−',
};
/** The same keys by their other numbers. */
const twins = [61, 171, 107, 173, 109, 96];

const nameKey = (code: number): string => translate(keyNames[code] ?? String.fromCharCode(code));

/** A key that is held: as it is called here, and its sign on a Mac. */
const heldKey = (text: string, sign: string): string =>
  `<span class="pc">${translate(text)} + </span><span class="mac">${sign} </span>`;

function describeKeys({ keys, character, with: held, after }: ShortcutKeys, withShift: boolean): string {
  const names =
    character ??
    keys
      .filter((code) => !twins.includes(code))
      .map(nameKey)
      .join(' ');
  return [
    after !== undefined && `<kbd>${escapeHtml(nameKey(after))}</kbd>, `,
    '<kbd>',
    held === 'command' && heldKey('key_command', '⌘'),
    held === 'alt' && heldKey('key_alt', '⌥'),
    (withShift || held === 'shift') && heldKey('key_shift', '⇧'),
    escapeHtml(names),
    '</kbd>',
  ]
    .filter(Boolean)
    .join('');
}

/** One row for everything that can be done, with all keys that do it. */
function describeGroup(title: string, group: Record<string, ShortcutKeys>): string {
  const rows = new Map<string, { keys: string[]; nativeOnly?: true }>();
  const add = (text: string, shortcut: ShortcutKeys, withShift: boolean) => {
    const row = rows.get(text) ?? { keys: [], nativeOnly: shortcut.nativeOnly };
    row.keys.push(describeKeys(shortcut, withShift));
    rows.set(text, row);
  };
  for (const shortcut of Object.values(group)) {
    add(shortcut.text, shortcut, false);
    if (shortcut.textWithShift) add(shortcut.textWithShift, shortcut, true);
  }
  const lines = [...rows].map(([text, { keys, nativeOnly }]) => {
    const condition = nativeOnly ? ' hidden class="native"' : '';
    return `<tr${condition}><th scope="row">${escapeHtml(translate(text))}</th><td>${keys.join(' ')}</td></tr>`;
  });
  return `<section><h2>${escapeHtml(translate(title))}</h2><table>${lines.join('\n')}</table></section>`;
}

const describeShortcuts = (): string => {
  const groups = {
    ...keyTable,
    keys_moving: { ...keyTable.keys_moving, ...noteKeys },
    keys_presenting: presentingKeys,
  };
  const sections = Object.entries(groups).map(([title, group]) => describeGroup(title, group));
  return `<main class="keys">${sections.join('\n')}</main>`;
};

const readJson = (path: string) => JSON.parse(readFileSync(path, 'utf8'));

function describeApplication(): string {
  const { version, dependencies } = readJson('package.json');
  const parts = Object.keys(dependencies).map((name) => {
    const { license } = readJson(`node_modules/${name}/package.json`);
    return `${name} (${String(license).replace(/[()]/g, '')})`;
  });
  const paragraph = (text: string) => `<p>${escapeHtml(translate(text))}</p>`;
  const heading = (text: string) => `<h2>${escapeHtml(translate(text))}</h2>`;
  return [
    `<main><header>${readFileSync('public/images/favicon.svg', 'utf8')}`,
    `<div><h1>Tavrel</h1><p>${escapeHtml(translate('about_version', { version }))}</p></div></header>`,
    paragraph('about_purpose'),
    heading('about_privacy_title') + paragraph('about_privacy'),
    heading('about_parts_title') + paragraph('about_parts'),
    `<p class="parts">${escapeHtml(parts.join(', '))}</p></main>`,
  ].join('\n');
}

const pages = [
  { file: 'about_url', title: 'help_about', describe: describeApplication },
  { file: 'shortcuts_url', title: 'shortcuts', describe: describeShortcuts },
];

/** The pages of the help in every language, by their file names. */
export function makeHelpPages(): Map<string, string> {
  const tokens = readFileSync('src/tokens.css', 'utf8').replaceAll('.tvl-ui-darkmode', '.tvl-dark');
  const styles = tokens + readFileSync('src/shell/help/page.css', 'utf8');
  const made = new Map<string, string>();
  for (const language of ['en', 'de', 'es']) {
    setLanguage(language);
    for (const { file, title, describe } of pages) {
      const page = `<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(translate(title))}</title>
<style>
${styles}</style>
</head>
<body>
${describe()}
</body>
</html>
`;
      made.set(translate(file), page);
    }
  }
  return made;
}
