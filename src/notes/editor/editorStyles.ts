import { indentingQuote, sealedFormula } from './nodes';

/**
 * Style sheet of an editable document. Like the cards of the diagram it is white paper, also in the dark: what people
 * colour must look the same wherever it is read.
 */
export const noteEditorStyles = (fontFamily: string, fontSize: string): string => `
html { height: 100%; color-scheme: light; background: #fff; scrollbar-width: thin; scrollbar-color: #c3cbd8 transparent; }
body { box-sizing: border-box; min-height: 100%; margin: 0; padding: 10px 12px; overflow-wrap: break-word;
  color: #1b2433; font: ${fontSize}/1.65 ${fontFamily}; caret-color: #2563eb; outline: none; user-select: text; }
body.tvl-empty::before { content: attr(aria-placeholder); float: left; height: 0; color: #64748b; white-space: pre-line;
  pointer-events: none; }
@media (pointer: coarse) { body { font-size: max(16px, ${fontSize}); } }
::selection { background: #cfe0ff; }
.tvl-finding ::selection { background: #ffd54a; color: #1b2433; }
p, div { margin: 0; }
body, p, div, li, td, th, h1, h2, h3, h4, h5, h6 { unicode-bidi: plaintext; }
h1, h2, h3, h4, h5, h6 { clear: both; margin: 1em 0 0.4em; color: #1d4ed8; font-size: 1.1em; font-weight: 600;
  line-height: 1.35; }
h1, h2 { margin-top: 1.5em; padding-bottom: 0.2em; border-bottom: 1px solid #e2e8f0; font-size: 1.25em; }
:is(h1, h2, h3, h4, h5, h6):first-child { margin-top: 0; }
ul, ol { margin: 0.3em 0; padding-left: 1.7em; }
li > :is(ul, ol) { margin: 0; }
img { max-width: 100%; height: auto; border-radius: 4px; cursor: pointer; user-select: none; -moz-user-select: text; }
img.tvl-selected { box-shadow: 0 0 0 3px rgb(37 99 235 / 45%); }
a { color: #2563eb; text-underline-offset: 0.15em; }
a[href^="itemid://" i] { padding: 0 7px; border: 1px solid #c7d7fb; border-radius: 9px; background: #eff4ff;
  color: #1d4ed8; text-decoration: none; cursor: pointer; box-decoration-break: clone; -webkit-box-decoration-break: clone; }
a[href^="itemid://" i]:hover { border-color: #1d4ed8; background: #e0eaff; }
td, th { min-width: 2em; height: 1.65em; }
table:is([border="0"], :not([border])) { border-collapse: collapse; }
table:is([border="0"], :not([border])) > * > tr > :is(td, th) { border: 1px solid #e2e8f0; }
table:is([cellpadding="0"], :not([cellpadding])) > * > tr > :is(td, th) { padding: 0.1em 0.4em; }
blockquote:not(${indentingQuote}) { margin: 0.5em 0; padding-left: 0.8em; border-left: 3px solid #93c5fd; color: #374151; }
pre { margin: 0.5em 0; padding: 0.4em 0.6em; border-radius: 4px; background: #f3f4f6;
  font: 0.92em/1.5 Consolas, Menlo, "Courier New", monospace; white-space: pre-wrap; }
ul.tvl-checklist { padding-left: 1.7em; list-style: none; }
ul.tvl-checklist > li { position: relative; }
ul.tvl-checklist > li::before { content: ""; position: absolute; top: 0.35em; left: -1.5em; box-sizing: border-box;
  width: 0.95em; height: 0.95em; border: 0.11em solid #6b7280; border-radius: 0.2em; cursor: pointer; }
ul.tvl-checklist > li.tvl-checked { color: #6b7280; text-decoration: line-through; }
ul.tvl-checklist > li.tvl-checked::before { border-color: #16a34a; background: #16a34a
  url('data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 12 12" fill="none" stroke="white" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="M2.5 6.3 5 8.7l4.5-5.2"/></svg>')
  center / 100%; }
hr { margin: 0.8em 0; border: 0; border-top: 1px solid; }
font[size="1"] { font-size: 0.63em; }
font[size="2"] { font-size: 0.82em; }
font[size="3"] { font-size: 1em; }
font[size="4"] { font-size: 1.13em; }
font[size="5"] { font-size: 1.5em; }
font[size="6"] { font-size: 2em; }
font[size="7"] { font-size: 3em; }
.mathformula { border-radius: 4px; background-image: linear-gradient(#fff6c9, #fff6c9); }
[contenteditable="true"] :is(math, fmath) { color: #6b7280; }
/* Safari needs this less: with the prefix that it wants, its End key would run on to the end of the text. Firefox would
   divide what one selects around such elements. */
[contenteditable="true"] ${sealedFormula} { user-select: none; -moz-user-select: text; cursor: text; }
.autohilite { border-radius: 4px; background-image: linear-gradient(rgb(255 255 255 / 45%) 0 0); box-decoration-break: clone; -webkit-box-decoration-break: clone; }
.autohilite a { color: inherit; text-decoration: none; cursor: pointer; }`;
