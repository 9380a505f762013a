import '../../src/tokens.css';
import {
  drawSymbol,
  itemSymbols,
  loadEmojiPanel,
  openEmojiPopover,
  type SymbolValue,
  symbolHtml,
  traceSvgPath,
} from '../../src/widgets';

const values: SymbolValue[] = [...itemSymbols.keys(), 'e:😀', 'e:⭐', 'e:❤️'];
const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

find('.large').innerHTML = values.map((value) => `<div>${symbolHtml(value, 64)}<br>${value}</div>`).join('');
find('.small').innerHTML = values.map((value) => symbolHtml(value, 20)).join('');
const context = find('canvas') as HTMLCanvasElement;
for (const [place, value] of values.entries()) drawSymbol(context.getContext('2d')!, value, place * 24, 22);

find('#dark').onclick = () => document.documentElement.classList.toggle('tvl-ui-darkmode');
find('#emoji').onclick = () => {
  void openEmojiPopover(find('#emoji'), (emoji) => {
    find('output').textContent += emoji;
  });
};
Object.assign(window, { loadEmojiPanel, traceSvgPath });
