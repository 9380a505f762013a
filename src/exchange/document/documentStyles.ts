import { readingFont } from '../../core';

type Declarations = Record<string, string>;

/** The last size also holds for all deeper levels. */
const sizes = {
  toc: ['1.3em', '1.1em', '1.0em'],
  title: ['1.4em', '1.3em', '1.2em'],
  description: ['1.2em', '1.1em', '1em'],
  textnote: ['1.1em', '1.0em'],
  url: ['1.0em', '0.9em'],
};
type Part = keyof typeof sizes;

const clipped = { overflow: 'hidden' };
const spaced = { margin: '0.5em 0 0.5em 0', ...clipped };

function partStyle(part: Part, level: number): Declarations {
  const size = { 'font-size': sizes[part][level] ?? sizes[part].at(-1)! };
  switch (part) {
    case 'toc': {
      const left = `${Math.max(0, (level - 1) * 0.5)}em`;
      const margin = `${level ? '0.35em' : '0'} 0 0 ${left}`;
      return { ...size, ...(level < 2 && { 'font-weight': 'bold' }), margin, ...clipped };
    }
    case 'title':
      return {
        ...size,
        'font-weight': 'bold',
        margin: level ? '1.5em 0 0.5em 0' : '0 0 0.5em 0',
        ...clipped,
      };
    case 'url':
      return { ...size, 'font-style': 'italic', ...spaced };
    default:
      return { ...size, ...spaced };
  }
}

const rule = (selector: string, declarations: Declarations): string =>
  `${selector} { ${Object.entries(declarations)
    .map(([name, value]) => `${name}: ${value};`)
    .join(' ')} }\r\n`;

/** The looks of an exported document whose items go down to a level. */
export function documentStyles(deepest: number): string {
  const levels = Array.from({ length: deepest + 1 }, (_, level) => level);
  return [
    rule('body', {
      'font-family': readingFont,
      'font-size': '14px',
      'line-height': '1.5em',
    }),
    rule('body table', { 'border-collapse': 'collapse' }),
    rule('img', { 'max-width': '100%', height: 'auto' }),
    rule('body td', { 'vertical-align': 'top', padding: '0px' }),
    rule('ul.tvl-checklist', { 'list-style-type': '"☐ "' }),
    // The line goes through open tasks below a done one, too: their boxes tell.
    rule('ul.tvl-checklist > li.tvl-checked', {
      color: '#6b7280',
      'text-decoration': 'line-through',
      'list-style-type': '"☑ "',
    }),
    rule('.innerheader', {
      'font-weight': 'bold',
      color: '#1d4ed8',
      'border-bottom': '1px solid #e2e8f0',
      'padding-bottom': '0.35em',
      'margin-top': '1em',
      'margin-bottom': '0.5em',
      clear: 'both',
    }),
    ...levels.flatMap((level) =>
      (Object.keys(sizes) as Part[]).map((part) => rule(`.${part}_level_${level}`, partStyle(part, level))),
    ),
    rule('.toc', { margin: '0 0 2.5em 0' }),
    rule('.toc a:link, .toc a:visited, .toc a:active', { color: 'black', 'text-decoration': 'none' }),
    rule('.toc a:hover', { color: 'black', 'text-decoration': 'underline' }),
  ].join('');
}
