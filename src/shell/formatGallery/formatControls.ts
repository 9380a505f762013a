import { type Rgb, translate } from '../../core';
import type { ComboboxGalleryItem, GallerySection } from '../../widgets';
import type { Workspace } from '../../workspace';
import { setShown } from '../galleries/entries';
import { uncoverDiagram } from '../galleries/uncoverDiagram';

/** What can be chosen for a format: its name as it is shown, and its icon or colour. */
export interface Choice {
  id: string;
  name: string;
  icon?: number;
  color?: Rgb;
  /** It can be chosen also while it is the present one. */
  repeatable?: boolean;
}

/** How a control reads a format from something that is shown, and changes it for all that is selected. */
interface Format<Shown, Value, Chosen = Value> {
  read: (shown: Shown) => Value;
  choose: (value: Chosen) => Promise<unknown>;
}

type Presentation = Parameters<ComboboxGalleryItem['setpresentation']>[0];

/** What several have in common; undefined when they differ. */
const common = <Value>(values: readonly Value[]): Value | undefined =>
  new Set(values).size === 1 ? values[0] : undefined;

/**
 * The controls of one tab. Each shows what all that is selected has in common, so that any value can be given to all
 * of it.
 */
export class FormatControls<Shown> {
  readonly section: GallerySection;
  /** Carries out a change and then shows what holds, also when it failed. */
  readonly change: (change: () => Promise<unknown>) => void;
  readonly #grix: Workspace;
  readonly #shows: ((shown: readonly Shown[]) => void)[] = [];
  #fill: ((grix: Workspace, controls: FormatControls<Shown>) => void) | undefined;

  /** `fill` adds the controls when there is something to show for the first time. */
  constructor(
    grix: Workspace,
    section: GallerySection,
    fill: (grix: Workspace, controls: FormatControls<Shown>) => void,
    change: FormatControls<Shown>['change'],
  ) {
    this.#grix = grix;
    this.section = section;
    this.#fill = fill;
    this.change = change;
  }

  /** Brings every control to the formats of what is selected. */
  show(shown: readonly Shown[]): void {
    if (!shown.length) return;
    this.#fill?.(this.#grix, this);
    this.#fill = undefined;
    for (const show of this.#shows) show(shown);
  }
  /** For controls of other kinds. */
  onShow(show: (shown: readonly Shown[]) => void): void {
    this.#shows.push(show);
  }

  /** `read` tells the colour and whether it is automatic; null makes it so. */
  addColor(
    id: string,
    text: string,
    { read, choose }: Format<Shown, readonly [Rgb, boolean], Rgb | null>,
  ): void {
    const picker = this.section.addcolorpickergalleryitem(id, translate(text), '', false, (color) =>
      this.#chooseInDiagram(() => choose(color)),
    );
    const automatic = picker.addcustombutton(
      id.replace('id-', 'id-automatic-'),
      translate('automatic'),
      '',
      416,
      417,
      0,
      true,
      true,
      () => this.#chooseInDiagram(() => choose(null)),
    );
    this.onShow((shown) => {
      const colors = shown.map(read);
      const isAutomatic = colors.every(([, derived]) => derived);
      const isOwn = common(colors.map(([color, derived]) => (derived ? '' : color.join()))) !== undefined;
      picker.setcurrentcolor(colors.at(-1)![0].map(Math.round) as Rgb, isOwn && !isAutomatic);
      automatic.setselected(isAutomatic);
      automatic.setnotclickable(isAutomatic);
    });
  }

  /** A choice from a list that opens or, with a presentation, from what stands side by side. */
  addChoice(
    id: string,
    text: string,
    choices: readonly Choice[],
    { read, choose }: Format<Shown, string>,
    presentation?: Presentation,
  ): ComboboxGalleryItem {
    const box = this.section.addcomboboxgalleryitem(id, translate(text), '', false, false, (chosen) =>
      this.#chooseInDiagram(() => choose(chosen)),
    );
    for (const { id: choice, name, icon = -1, color, repeatable } of choices) {
      if (color) box.addcomboboxcoloritem(choice, name, '', color);
      else box.addcomboboxitem(choice, name, '', icon, icon + 1, repeatable);
    }
    if (presentation) box.setpresentation(presentation);
    this.onShow((shown) => box.setselected(common(shown.map(read)) ?? ''));
    return box;
  }

  /** Those without the format read as undefined; when none has it, there is no switch. */
  addSwitch(
    id: string,
    text: string,
    icon: number,
    { read, choose }: Format<Shown, boolean | undefined, boolean>,
  ): void {
    const entry = this.section.addEntry({
      id,
      text: translate(text),
      iconindex: icon,
      selected: 0,
      synchron: false,
      onClick: (_, on) => this.change(() => choose(on)),
    });
    this.onShow((shown) => {
      const values = shown.map(read).filter((value) => value !== undefined);
      setShown(entry, values.length > 0);
      entry.setselected(values.every(Boolean));
    });
  }

  #chooseInDiagram(choose: () => Promise<unknown>): void {
    uncoverDiagram(this.#grix);
    this.change(choose);
  }
}
