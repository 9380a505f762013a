import { isUtf8 } from 'node:buffer';
import { type Token, Tokenizer, TokenizerMode } from 'parse5';

/**
 * What makes browsers connect to other machines before they ask whether the page may: links that announce a connection,
 * and frames. In XML the name may have a prefix.
 */
const connecting = /<(\/?)((?:[^\s<>/:"'=]+:)?)(link|i?frame)(?=[\s/>])/gi;

/** Where a tag names the attribute that says what a link is for. */
const purposes = /(?<=[\s/"'])rel(?=[\s=/>])/gi;

/** Elements that show and load nothing, and whose tags mean the same to whoever reads the page. */
const inert = new Map([
  ['link', 'basefont'],
  ['frame', 'basefont'],
  ['iframe', 'noembed'],
]);

/** How browsers read what stands in these elements of an HTML page. */
const contentModes = new Map([
  ['textarea', TokenizerMode.RCDATA],
  ['title', TokenizerMode.RCDATA],
  ['iframe', TokenizerMode.RAWTEXT],
  ['noembed', TokenizerMode.RAWTEXT],
  ['noframes', TokenizerMode.RAWTEXT],
  ['style', TokenizerMode.RAWTEXT],
  ['xmp', TokenizerMode.RAWTEXT],
  ['script', TokenizerMode.SCRIPT_DATA],
  ['plaintext', TokenizerMode.PLAINTEXT],
]);

/** In XML, elements can come about only when the page is shown: from entities, or by a transformation. */
const hiddenInXml: [RegExp, string][] = [
  [/&#(?:0*60|x0*3c);/gi, '&lt;'],
  [/&#(?:0*38|x0*26);/gi, '&amp;'],
  [/<\?xml-stylesheet\b/g, '<?left-out'],
];

/** The encoding in which a text was written: as its bytes tell, or as it says itself. */
function encodingOf(bytes: Buffer): string {
  const start = bytes.toString('latin1', 0, 1024);
  if (start.startsWith('\xff\xfe')) return 'utf-16le';
  if (start.startsWith('\xfe\xff')) return 'utf-16be';
  const [, declared = 'windows-1252'] = /(?:charset|encoding)\s*=\s*["']?\s*([\w-]+)/i.exec(start) ?? [];
  return isUtf8(bytes) ? 'utf-8' : declared;
}

/** Whether XML holds something that browsers draw: a page, a picture or a formula. */
export const isDrawnXml = (bytes: Buffer): boolean =>
  /w3\.org\/(?:1999\/xhtml|2000\/svg|1998\/Math)|<\?xml-stylesheet[^>]+css/.test(
    decodePage(bytes.subarray(0, 10_000)),
  );

/** The text of a page or of XML. */
export function decodePage(bytes: Buffer): string {
  try {
    return new TextDecoder(encodingOf(bytes)).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

/**
 * Where a page has tags that connect, and in XML also where it has text that only looks like one. What looks so in
 * values and comments is missing.
 */
function findConnecting(page: string, isXml: boolean) {
  const tags = new Map<number, Token.TagToken>();
  const texts = new Set<number>();
  const keepTag = (tag: Token.TagToken) => {
    if (/(?:^|:)(?:link|i?frame)$/.test(tag.tagName)) tags.set(tag.location!.startOffset, tag);
  };
  const ignore = () => {};
  const tokenizer = new Tokenizer(
    { sourceCodeLocationInfo: true },
    {
      onStartTag(tag) {
        keepTag(tag);
        const mode = isXml || tag.selfClosing ? undefined : contentModes.get(tag.tagName);
        if (mode !== undefined) tokenizer.state = mode;
      },
      onEndTag: keepTag,
      onCharacter({ location }) {
        const { startOffset, endOffset } = location!;
        const text = isXml ? page.slice(startOffset, endOffset + 1) : '';
        for (const { index } of text.matchAll(connecting)) texts.add(startOffset + index);
      },
      onWhitespaceCharacter: ignore,
      onNullCharacter: ignore,
      onComment: ignore,
      onDoctype: ignore,
      onEof: ignore,
    },
  );
  tokenizer.inForeignNode = isXml;
  tokenizer.write(page, true);
  return { tags, texts };
}

/**
 * Whether a tag can't be anything but a style sheet. Of several purposes some readers take the last one, and in XML those
 * written in capitals mean nothing.
 */
function isStyleSheet(page: string, { tagName, attrs, location }: Token.TagToken, isXml: boolean): boolean {
  if (!tagName.endsWith('link')) return false;
  const [name, ...others] = page.slice(location!.startOffset, location!.endOffset).match(purposes) ?? [];
  if (others.length || (isXml && name !== 'rel')) return false;
  return attrs.some(({ name, value }) => name === 'rel' && /^stylesheet$/i.test(value));
}

/**
 * A page without what connects to other machines. Browsers look ahead for that with a simpler reader, which finds tags
 * also where there are none. So whatever looks like one is changed: a tag into one that does nothing, and text into the
 * same text written otherwise.
 */
function withoutConnections(page: string, isXml: boolean): string {
  if (page.search(connecting) < 0) return page;
  const { tags, texts } = findConnecting(page, isXml);
  return page.replace(connecting, (start, slash, prefix, name, place) => {
    const tag = tags.get(place);
    // In XML, only sections of plain text hold such text.
    if (!tag) return `${texts.has(place) ? ']]>&lt;<![CDATA[' : '&lt;'}${start.slice(1)}`;
    // In XML its end tag would have to stay, too.
    if ((tag.selfClosing || !isXml) && isStyleSheet(page, tag, isXml)) return start;
    return `<${slash}${prefix}${inert.get(name.toLowerCase())}`;
  });
}

/** A stored page as it is shown, in UTF-8. Frames are left out unless content from the web may load. */
export function shownPage(bytes: Buffer, { isXml, fromWeb }: { isXml: boolean; fromWeb: boolean }): Buffer {
  let page = decodePage(bytes);
  if (!fromWeb) {
    if (isXml) for (const [pattern, harmless] of hiddenInXml) page = page.replace(pattern, harmless);
    page = withoutConnections(page, isXml);
  }
  return Buffer.from(page);
}
