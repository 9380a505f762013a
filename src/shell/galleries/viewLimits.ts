import type { Grix } from '../../component';
import { defaultAnimationTime, translate } from '../../core';
import type { SideGallery } from '../../widgets';

type DiagramView = Grix['diagram']['view'];

/** More items than this are shown only until the knowledge base is opened again. */
const mostStoredItems = 250;

interface Limit {
  text: string;
  key: 'mi' | 'ml' | 'c1' | 'c2' | 'c3' | 'c4';
  get: (view: DiagramView) => number;
  set: (view: DiagramView, value: number) => void;
}

const limits: Limit[] = [
  {
    text: 'max_visible_items',
    key: 'mi',
    get: (view) => view.maxItems,
    set: (view, value) => {
      view.maxItems = value;
    },
  },
  {
    text: 'max_visible_levels',
    key: 'ml',
    get: (view) => view.maxLevels,
    set: (view, value) => {
      view.maxLevels = value;
    },
  },
  ...([0, 1, 2, 3] as const).map(
    (level): Limit => ({
      text: 'child_limit_per_level',
      key: (['c1', 'c2', 'c3', 'c4'] as const)[level],
      get: (view) => view.childLimits[level],
      set: (view, value) => {
        view.childLimits[level] = value;
      },
    }),
  ),
];

const shownValue = (value: number): string => String(value < 1 ? 100 : value);

/** The fields that say how much of the knowledge base the diagram shows. */
export class ViewLimits {
  readonly #grix: Grix;
  readonly #fields: HTMLInputElement[];

  constructor(grix: Grix, panel: SideGallery, section: string) {
    this.#grix = grix;
    const sheet = panel.addpropertysheettosection(section, 'id-visible-diagram-section')!;
    this.#fields = limits.map((limit) => {
      sheet.adddescription(translate(limit.text, { level: limit.key.slice(1) }));
      const value = shownValue(limit.get(grix.diagram.view));
      return sheet.addinput(value, 1, 10_000, 'int', (_, typed) => this.#change(limit, Number(typed)));
    });
  }

  /** Shows the view's limits; a field in which someone is typing keeps its text. */
  update(): void {
    for (const [index, field] of this.#fields.entries()) {
      if (field !== document.activeElement)
        field.value = shownValue(limits[index]!.get(this.#grix.diagram.view));
    }
  }

  #change({ key, text, get, set }: Limit, value: number): void {
    const { diagram, views } = this.#grix;
    const before = get(diagram.view);
    if (String(value) === shownValue(before)) return;
    set(diagram.view, value);
    const reload = { duration: defaultAnimationTime, scroll: true };
    if (key === 'mi' && value > mostStoredItems) void diagram.load(reload);
    else {
      const undoText = translate(text, { level: key.slice(1) });
      void views.keepOrReload(key, value, undoText, reload, () => set(diagram.view, before));
    }
  }
}
