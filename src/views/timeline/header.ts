/*
 * Builds the bar above the line: title, zoom and today buttons, two text fields and a closing
 * button. It holds no state of the line; presses go straight to the callbacks it was given, and
 * the owner pushes texts in through the show methods.
 */
import { makeElement, translate } from '../../core';
import { namedIconSvg } from '../../widgets';

interface HeaderActions {
  zoomIn: () => void;
  zoomOut: () => void;
  goToToday: () => void;
  close: () => void;
}

/**
 * A string is taken as the name of an icon and becomes markup; a Node is appended as it is.
 * Visible words therefore have to come as a text node, as the today button does.
 */
function createButton(className: string, tooltip: string, press: () => void, content: string | Node) {
  const button = document.createElement('button');
  // Inside a form, a button without this type would submit it.
  button.type = 'button';
  button.className = className;
  // An icon has no words, so the tooltip also serves as the name for screen readers.
  button.title = button.ariaLabel = tooltip;
  if (typeof content === 'string') button.innerHTML = namedIconSvg(content);
  else button.append(content);
  button.addEventListener('click', press);
  // The diagram keeps the focus, and its keys.
  button.addEventListener('mousedown', (event) => event.preventDefault());
  return button;
}

/** Title and buttons of the line, and what is to be seen on it. */
export class TimelineHeader {
  readonly element = document.createElement('div');
  readonly #span = document.createElement('span');
  readonly #info = document.createElement('span');

  constructor({ zoomIn, zoomOut, goToToday, close }: HeaderActions) {
    this.element.className = 'tvl-timeline-header';
    const title = makeElement('tvl-timeline-title', translate('timeline'), 'span');
    this.#span.className = 'tvl-timeline-span';
    this.#info.className = 'tvl-timeline-infotext';
    const buttons = document.createElement('div');
    buttons.className = 'tvl-timeline-grid';
    const today = document.createTextNode(translate('today'));
    buttons.append(
      createButton('tvl-timeline-zoombtn', translate('timeline_zoom_in'), zoomIn, 'plus'),
      createButton('tvl-timeline-zoombtn', translate('timeline_zoom_out'), zoomOut, 'minus'),
      createButton(
        'tvl-timeline-zoombtn tvl-timeline-todaybtn',
        translate('timeline_goto_today'),
        goToToday,
        today,
      ),
    );
    const closing = createButton('tvl-timeline-close', translate('timeline_close'), close, 'xsmall');
    this.element.append(title, buttons, this.#span, this.#info, closing);
  }

  showSpan(text: string): void {
    // Writes only on a change, so repeated calls with the same text leave the DOM alone.
    if (this.#span.textContent !== text) this.#span.textContent = text;
  }
  showInfo(text: string): void {
    this.#info.textContent = text;
  }
}
