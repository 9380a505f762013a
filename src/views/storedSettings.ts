import type { DiagramProperties } from '../../protocol';
import { display } from '../diagram';
import type { Workspace } from '../workspace';
import { allViewSettings, viewSettings } from './viewSettings';

/** Brings the settings that are stored with the knowledge base to the view. */
export class StoredSettings {
  readonly #grix: Workspace;
  /** As they were with the last load. */
  #last: DiagramProperties = {};
  /** What the view may have been made from, once something else may be stored. */
  #outdated: DiagramProperties[] = [];
  /** Keys of settings that others have chosen. */
  #others: ReadonlySet<string> = new Set();

  constructor(grix: Workspace) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => {
      this.#outdated = [];
    });
  }

  /** The layout of diagrams that are no whiteboard; an older spelling knew two. */
  get layout(): number {
    const { dl, drm } = this.#grix.session.diagramProperties;
    const { read, usual } = viewSettings.layout;
    return read(dl ?? (drm ? 1 : usual)) ?? usual;
  }

  /** Steps were undone, or an import brought settings along: where they are others now the view follows. */
  follow(): void {
    this.#outdated = [this.#last, { ...this.#grix.session.diagramProperties }];
  }

  /** The next load brings these settings as they are stored, whatever was chosen here. */
  takeOver(keys: Iterable<string>): void {
    this.#others = new Set([...this.#others, ...keys]);
  }

  /**
   * Reads the settings that came with a reply. What the view has no value for is filled from them; a value that
   * the user chose since stays.
   */
  take(text: string | undefined): void {
    const { diagram, views, session } = this.#grix;
    const { view } = diagram;
    const stored = session.readDiagramProperties(text);
    if (view.layout < 0) view.layout = this.layout;
    const { kanbanColumns, kanbanLanes, kanbanRank } = viewSettings;
    view.kanban ??= {
      cv: kanbanColumns.read(stored.kbcv) ?? null,
      lv: kanbanLanes.read(stored.kblv) ?? null,
      rn: kanbanRank.read(stored.kbrn) ?? null,
    };
    views.timeline.readSettings();
    // Nobody who opens a knowledge base should have to wait for the heaviest view.
    const mode = viewSettings.displayMode.read(stored.tv) ?? display.diagram;
    if (view.displayMode < 0) views.switching.apply(mode === display.scene ? display.diagram : mode);
    for (const { key, usual, read, get, set } of allViewSettings) {
      if (!key) continue;
      // Limits begin at 1.
      const isUnset = typeof usual === 'number' && Number(get(this.#grix)) < Number(read(-1) ?? 0);
      const isNew = this.#outdated.some((settings) => settings[key] !== stored[key]);
      if (isUnset || isNew || this.#others.has(String(key))) set(this.#grix, read(stored[key]) ?? usual);
    }
    views.kanban?.axes.follow(stored);
    this.#last = { ...stored };
    this.#outdated = [];
    this.#others = new Set();
  }
}
