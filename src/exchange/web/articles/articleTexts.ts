import { escapeHtml, isHarmlessAddress } from '../../../core';
import { textOfHtml, tidy } from '../../text/plainText';
import { nameHtml } from '../picturedName';

export interface ArticlePicture {
  /** Data of the thumbnail, or its address. */
  source: string;
  width: number;
  height: number;
  /** Page that describes it. */
  description: string;
}

/** So many characters of an article describe its item, up to the end of the sentence. */
const excerptLength = 200;
const heading = /^(={2,6})\s*(.*?)\s*\1$/;
const editLinks = /\b(?:Bearbeiten|Edit|Modifica|Modifier|Editar)(?=\s*=)/g;
const gluedSentence = /(?<=[\p{L})\]}»"'!?;:”’]{3})\.(?=[A-Z])/gu;

/** The lines of an article without what its plain text still holds of the page. */
export const articleLines = (extract: string): string[] =>
  extract
    .replace(/\{\\.*$/gm, '')
    .replace(editLinks, '')
    .replace(gluedSentence, '. ')
    .split('\n')
    .map(tidy)
    .filter(Boolean);

function imageHtml({ source, width, height }: ArticlePicture, size: string): string {
  const style = `${size.replace('W', String(width)).replace('H', String(height))};margin:0.2em 0.4em 0.2em 0;float:left`;
  return `<img src="${escapeHtml(source)}" style="${style}">`;
}

const emSize = ({ width, height }: ArticlePicture): string =>
  `width:${(width / 27).toFixed(2)}em;height:${(height / 27).toFixed(2)}em`;

/** The title with the article's first picture before it. */
export function articleName(title: string, picture: ArticlePicture | undefined): string {
  const text = nameHtml(title);
  if (!picture) return `<html>${text}</html>`;
  return (
    `<html><span style="display:inline-table">${imageHtml(picture, emSize(picture))}` +
    `<span style="display:table-cell;vertical-align:middle">${text}</span></span></html>`
  );
}

/** The beginning of the article beside its further pictures. */
export function articleDescription(lines: string[], pictures: ArticlePicture[]): string {
  const text = lines.filter((line) => !heading.test(line)).join('\n');
  const end = text.slice(excerptLength - 1).search(/\n|[.!?;](?= )/);
  const excerpt = end < 0 ? text : text.slice(0, excerptLength + end);
  const images = pictures.map((picture) => imageHtml(picture, emSize(picture)));
  return `<html>${images.join('')}${escapeHtml(tidy(excerpt))}</html>`;
}

/** The whole article with its pictures, which lead to their descriptions. */
export function articleNote(lines: string[], pictures: ArticlePicture[]): string {
  const images = pictures.map((picture) => {
    const size = `width:${1.5 * picture.width}px;height:${1.5 * picture.height}px`;
    const image = imageHtml(picture, size);
    if (!/^https?:/i.test(picture.description) || !isHarmlessAddress(picture.description)) return image;
    return `<a href="${escapeHtml(picture.description)}" target="_blank">${image}</a>`;
  });
  const text = lines.map((line) => {
    const [, marks, title] = heading.exec(line) ?? [];
    return marks ? `<h${marks.length}>${escapeHtml(title)}</h${marks.length}>` : `<p>${escapeHtml(line)}</p>`;
  });
  return images.join('') + text.join('');
}

/** What the search said of an article, as the description of the relation to it. */
export const snippetText = (html: string): string => tidy(textOfHtml(html).replace(/=+/g, ' '));
