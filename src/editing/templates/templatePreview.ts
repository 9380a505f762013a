/*
 * Turns a stored template into markup: a small picture, its name, a line of details and, for
 * items, some symbols. Both preview functions read the formats from the JSON text in `Properties`
 * and use defaults where one is absent. `toMarkup` then escapes the texts and puts the parts
 * together.
 */
import type { ItemFormat, RelationProperties } from '../../../protocol';
import { escapeHtml, htmlToText, readColor, readFormats, toCssRgb, translate } from '../../core';
import { symbolHtml } from '../../widgets';
import { getFormatPreviewSvg, getLinePreviewSvg } from '../formats/formatPreviews';
import type { ItemTemplate, RelationTemplate } from './templateRecord';
import './templatePreview.css';

const mostSymbols = 3;

export function previewItemTemplate(template: ItemTemplate): string {
  const { Properties, OwnSymbols = [], TemplateName, Name, CategoryName, TextNoteHtml } = template;
  const { ic, is = 'default', sym = [] } = readFormats<ItemFormat>(Properties) ?? {};
  // Repeats go before the cut, and symbols of the formats come first: [a, b] with own [b, c, d]
  // gives a, b, c.
  const symbols = [...new Set([sym, OwnSymbols].flat())].slice(0, mostSymbols);
  const name = htmlToText(Name).trim();
  const details = [name === TemplateName ? '' : name, CategoryName, TextNoteHtml && translate('note')];
  const marks = symbols.map((symbol) => symbolHtml(symbol, 18)).join('');
  return toMarkup(getFormatPreviewSvg('shape', is), 'tvl-template-shape', ic, TemplateName, details, marks);
}

export function previewRelationTemplate(template: RelationTemplate): string {
  const { Properties, TemplateName, CategoryName } = template;
  const { rc, ls = 0, lw = 1, la = 2 } = readFormats<RelationProperties>(Properties) ?? {};
  // The prefix goes before the texts are compared, so "T:Owns" counts as the same name as a
  // template called "Owns".
  const [name, back] = [template.Name, template.BackName].map((text) =>
    htmlToText(text.replace(/^T:/, '')).trim(),
  );
  const details = [name === TemplateName ? '' : name!, back!, CategoryName];
  return toMarkup(getLinePreviewSvg({ ls, lw, la }), 'tvl-template-line', rc, TemplateName, details);
}

function toMarkup(
  picture: string,
  kind: string,
  color: ItemFormat['ic'],
  name: string,
  details: string[],
  marks = '',
): string {
  // This closes the class attribute and opens a style; the quote that ends either one stands in
  // the markup below.
  const own = readColor(color) ? ` tvl-colored" style="color:${toCssRgb(color)}` : '';
  // Empty details drop out before joining, so ['', 'Person', 'Note'] gives "Person · Note" without
  // a leading dot.
  const line = details.filter(Boolean).map(escapeHtml).join(' · ');
  return (
    `<span class="tvl-template"><span class="${kind}${own}" aria-hidden="true">${picture}</span>` +
    `<span class="tvl-template-texts"><span>${escapeHtml(name)}</span>` +
    `${line && `<small>${line}</small>`}</span>${marks}</span>`
  );
}
