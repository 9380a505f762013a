/**
 * Holds the lookup tables that decide which tags, attributes and styles survive a paste.
 * cleanPaste.ts asks the tag sets and attributesOf while it walks the tree, and pasteStyles.ts
 * asks keepsStyle for properties that depend on the element. Names are matched exactly, in lower
 * case.
 */
const set = (names: string): ReadonlySet<string> => new Set(names.split(' '));

/** Go with all that is in them. */
export const droppedPasteTags = set(
  'script style meta link title head noscript template iframe frame frameset object embed applet svg canvas video ' +
    'audio source track button input select textarea option optgroup datalist output progress meter map area base ' +
    'xml dialog',
);
/**
 * Stay as themselves. A tag in neither this set nor the dropped one loses its element but not its
 * content.
 */
export const keptPasteTags = set(
  'p div br hr h1 h2 h3 h4 h5 h6 blockquote pre code b strong i em u s strike sub sup a img span ul ol li table ' +
    'thead tbody tfoot tr td th caption colgroup col',
);
/**
 * cleanElement removes the kept ones among these when they hold nothing.
 */
export const inlinePasteTags = set(
  'b strong i em u s strike sub sup a span font code small big mark abbr cite q label time ins del kbd samp var tt ' +
    'dfn bdi bdo nobr wbr',
);
/** Blanks between their children only lay out the source. */
export const containerTagSet = set(
  'body div blockquote ul ol li table thead tbody tfoot tr td th section article header footer main nav aside ' +
    'figure form fieldset center dl dd',
);

const cell = 'colspan rowspan align valign';
/**
 * Leaves out style and class on purpose of order: filterAttributes rebuilds them itself, and if
 * style were allowed here, the raw one would stay whenever nothing of it is kept.
 */
const allowedPasteAttributes: Record<string, ReadonlySet<string>> = {
  a: set('href title'),
  img: set('src alt title width height'),
  td: set(cell),
  th: set(cell),
  col: set('span width'),
  colgroup: set('span'),
  ol: set('start type'),
  li: set('value'),
  table: set('border cellpadding cellspacing'),
  p: set('align'),
  div: set('align'),
};
const none = set('');

/**
 * Headings share the entry of paragraphs, so h2 may keep align; tags without an entry keep no
 * attribute.
 */
export const attributesOf = (tag: string): ReadonlySet<string> =>
  allowedPasteAttributes[/^h[1-6]$/.test(tag) ? 'p' : tag] ?? none;

/**
 * Rows and sections such as tr and thead don't count, so they get no table styles.
 */
const isTablePart = (tag: string): boolean => /^(?:table|col|t[dh])$/.test(tag);

const allowedTableStyles = set(
  'table-layout border border-top border-right border-bottom border-left border-width border-style border-color ' +
    'border-collapse padding padding-top padding-right padding-bottom padding-left width height min-width min-height',
);
const allowedImageStyles = set(
  'float width height max-width margin margin-top margin-right margin-bottom margin-left',
);

/**
 * False for tags other than table parts and images; what these may carry is decided case by case
 * in translate.
 */
export const keepsStyle = (tag: string, property: string): boolean =>
  isTablePart(tag) ? allowedTableStyles.has(property) : tag === 'img' && allowedImageStyles.has(property);
export { isTablePart };
