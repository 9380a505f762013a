import '../../src/strings';
import '../../src/tokens.css';
import { listen, setLanguage } from '../../src/core';
import { DatePicker } from '../../src/widgets';

/** Date fields alone; the words after "#" choose the language and the dark look: "dates.html#de dark". */
const words = location.hash.slice(1).split(/%20| /);
setLanguage(words[0] ?? '');
document.documentElement.classList.toggle('tvl-ui-darkmode', words.includes('dark'));

const field = (id: string) => new DatePicker(document.querySelector<HTMLInputElement>(`#${id}`)!);
const from = field('from');
const to = field('to');
// What is later can't begin earlier.
listen(from.element, 'change', () => to.setrange(from.getdate()?.date));

const kit = { from, to };
declare global {
  interface Window {
    dates: typeof kit;
  }
}
window.dates = kit;
