/*
 * Builds the part of a format popup in which a colour is picked, and marks there the colour in
 * use. A tap on a swatch, on the automatic button or a finished custom colour all run through one
 * function, which closes the popup and then hands the colour, or null, to the owner. Marking goes
 * the other way: `mark` stores the colour and the automatic flag, and swatches that are created
 * later are marked from that stored state.
 */
import { type Rgb, rgbComponentsToHex, toCssRgb, translate } from '../../core';
import type { Toolbar } from '../../widgets';
import { createCustomColor } from './customColor';
import type { FormatPopup } from './formatPopup';
import { getBasicColors, getFurtherColors } from './swatchColors';
import { bindTapClick } from './tapClick';

/** The choice of a colour: swatches, the automatic colour, and any other. */
export class ColorSection {
  readonly #basic: HTMLElement;
  readonly #further: HTMLElement;
  readonly #automatic: HTMLElement;
  #color: Rgb | undefined;
  #isAutomatic = true;

  /** `choose` gets null for the automatic colour. */
  constructor(popup: FormatPopup, className: string, title: string, choose: (color: Rgb | null) => void) {
    const section = popup.addSection(className, title);
    // Closing comes first because it discards a colour still pending in the custom input.
    // Otherwise, on Apple touch devices, leaving that input could commit it after another choice
    // was made.
    const choice = (color: Rgb | null) => {
      popup.close();
      choose(color);
    };
    this.#basic = addGrid(section, 'tvl-ctx-swatches');
    this.#basic.append(...getBasicColors().map(createSwatch));
    this.#basic.querySelector<HTMLElement>('.tvl-ctx-swatch')!.tabIndex = 0;
    this.#further = addGrid(section, 'tvl-ctx-swatches tvl-ctx-swatches-extended');
    this.#further.hidden = true;

    const buttons = addGrid(section, 'tvl-ctx-buttons');
    this.#automatic = addButton(buttons, `${className}-automatic`, translate('automatic'));
    const more = addButton(buttons, `${className}-more`, translate('more_colors_btn'));
    // A function rather than a value, since the picker reads the colour at each press, after
    // `mark` may have changed it.
    const current = () => this.#color;
    buttons.append(createCustomColor(`${className}-custom`, current, choice));

    bindTapClick(section, '.tvl-ctx-swatch', ({ dataset }) =>
      choice(dataset.rgb!.split(',').map(Number) as Rgb),
    );
    // The custom colour label lacks this class, so the other branch is reached only by the button
    // for more colours.
    bindTapClick(buttons, '.tvl-pressable', (button) => {
      if (button === this.#automatic) choice(null);
      else {
        this.#toggleFurther(more);
        popup.keepInWindow();
      }
    });
  }

  /** Marks the colour that what is formatted has now. */
  mark([color, isAutomatic]: [Rgb, boolean]): void {
    // Swatches are compared as joined text, so fractions must go: 254.6,0,0 becomes 255,0,0 and
    // matches a swatch holding just that.
    this.#color = color.map(Math.round) as Rgb;
    this.#isAutomatic = isAutomatic;
    markChoice(this.#automatic, isAutomatic);
    this.#markSwatches();
  }

  #markSwatches(): void {
    for (const swatch of [...this.#basic.children, ...this.#further.children] as HTMLElement[]) {
      // While the colour is automatic no swatch is marked, even one that equals it.
      markChoice(swatch, !this.#isAutomatic && swatch.dataset.rgb === this.#color?.join());
    }
  }

  #toggleFurther(button: HTMLElement): void {
    // The further swatches are made at the first opening. They need marking then, because an
    // earlier `mark` found this grid empty.
    if (!this.#further.childElementCount) {
      this.#further.append(...getFurtherColors().map(createSwatch));
      this.#markSwatches();
    }
    this.#further.hidden = !this.#further.hidden;
    button.classList.toggle('tvl-ctx-on', !this.#further.hidden);
    button.ariaExpanded = String(!this.#further.hidden);
  }
}

/** Shows a colour in the icon of a button. */
export function setFormatSwatchColor({ element }: Toolbar, button: string, color: Rgb): void {
  const swatch = element.querySelector<SVGElement>(`.${button} .tvl-format-swatch`);
  if (swatch) swatch.style.fill = toCssRgb(color);
}

export function markChoice(element: HTMLElement, isCurrent: boolean): void {
  element.classList.toggle('tvl-ctx-current', isCurrent);
  element.ariaPressed = String(isCurrent);
}

function addGrid(section: HTMLElement, className: string): HTMLElement {
  const grid = document.createElement('div');
  grid.className = className;
  section.append(grid);
  return grid;
}

function addButton(parent: HTMLElement, className: string, text: string): HTMLElement {
  const button = document.createElement('div');
  button.className = `tvl-ctx-button tvl-pressable ${className}`;
  button.role = 'button';
  button.tabIndex = 0;
  button.textContent = text;
  parent.append(button);
  return button;
}

/** Arrow keys reach all swatches, the tab key only the first one. */
function createSwatch(color: Rgb): HTMLElement {
  const swatch = document.createElement('div');
  swatch.className = 'tvl-ctx-swatch tvl-pressable';
  swatch.role = 'button';
  swatch.tabIndex = -1;
  swatch.ariaLabel = rgbComponentsToHex(...color);
  swatch.dataset.rgb = color.join();
  swatch.style.backgroundColor = toCssRgb(color);
  return swatch;
}
