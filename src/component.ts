import './component.css';
// The rooms' style sheets in their order, before those of the add-ons: of two rules that weigh the same the later one wins.
import './diagram';
import './editing';
import './notes';
import './shell';
import './views';
import { Agent, fillAgentTools } from './agent';
import {
  type ComponentOptions,
  Core,
  defaultOptions,
  disableSelection,
  type FailureCallback,
  HostError,
  inPieces,
  isMissingPart,
  listen,
  nativeHost,
  onWebContentChange,
  partMissed,
  rememberMissingPart,
  requestAction,
  Session,
  setLanguage,
  showNotice,
  tellUntold,
  translate,
  untilAnswered,
  watchWebContent,
} from './core';
import { DiagramRoom, type ScreenshotOptions, whenIdle } from './diagram';
import { Editing } from './editing';
import { Exchange, exchangeOffers } from './exchange';
import { HostEntries, type LoadDiagramArguments } from './hostEntries';
import { Knowledge } from './knowledge';
import { fillLearningTools, Learning } from './learning';
import { Notes } from './notes';
import { fillPresentationTools, Presentation } from './presentation';
import { fillKanbanTools, fillWhiteboardTools, type Offers, Shell } from './shell';
import './strings';
import { SceneView, Views } from './views';
import type { Workspace } from './workspace';

/**
 * The application on one page element. It builds every room in its fixed order and knows them all; the rooms
 * reach each other through it.
 */
export class Grix implements Workspace {
  readonly element: HTMLElement;
  readonly container = document.createElement('div');
  readonly options: ComponentOptions;
  readonly session: Session;
  readonly core: Core;
  readonly knowledge: Knowledge;
  readonly diagram: DiagramRoom;
  readonly shell: Shell;
  readonly editing: Editing;
  readonly notes: Notes;
  readonly views: Views;
  readonly exchange: Exchange;
  readonly learning: Learning;
  readonly presentation: Presentation;
  readonly agent: Agent;
  /** The ways in for native hosts. */
  readonly hostEntries = new HostEntries(this);
  /** Resolves once the interface around the diagram is there. */
  readonly built: Promise<void>;

  constructor(element: HTMLElement, options: Partial<ComponentOptions> = {}) {
    this.element = element;
    this.container.className = 'diagramcontainer grix';
    element.append(this.container);
    this.options = { ...defaultOptions, ...options };
    setLanguage(this.options.language);
    this.session = new Session(this.options.database);
    this.core = new Core(this.session, this.options);
    this.knowledge = new Knowledge(this.session, this.core.changes, {
      undoView: () => this.views.tableRoots.getUndoProperties(),
      loaded: () => this.diagram.view.drawn,
      keeper: () => this.views.keeper,
    });
    this.notes = new Notes(this);
    this.diagram = new DiagramRoom(this);
    this.editing = new Editing(this);
    this.shell = new Shell(this);
    this.views = new Views(this);
    this.views.add(this.diagram.flatView);
    this.views.add(new SceneView(this));
    this.exchange = new Exchange(this);
    this.learning = new Learning(this);
    this.presentation = new Presentation(this);
    this.agent = new Agent(this);
    this.shell.offers = this.#offers();
    this.notes.imports = this.exchange;
    this.core.changes.loaded.listen(({ first }) => first && void this.#loadOthers());
    if (nativeHost()) {
      // These hosts ask for more as soon as they have the component.
      for (const _ of this.#build());
      this.built = Promise.resolve();
    } else {
      this.built = inPieces(this.#build());
      void this.#openFirstKnowledgeBase();
    }
  }

  /** What add-ons offer to the user; the panel for tools from top to bottom. */
  #offers(): Offers {
    const { presentation } = this;
    const fillers = [
      fillAgentTools,
      fillLearningTools,
      fillWhiteboardTools,
      fillKanbanTools,
      fillPresentationTools,
    ];
    const offers = exchangeOffers(this);
    return {
      ...offers,
      insert: [...offers.insert, presentation.runScript],
      tools: fillers.map((fill) => (panel) => fill(this, panel)),
      tours: presentation.tours.offered,
    };
  }

  *#build(): Generator<void> {
    this.hostEntries.publish();
    this.agent.offerCollaboration();
    this.exchange.publishWindowFunctions();
    this.editing.bindFileImports();
    this.element.classList.add('tvl-diagram');
    yield* this.shell.build();
    this.views.whiteboards.buildBar();
    this.#addLegalNotice();
    this.#listen();
    this.#showFirstState();
  }

  /** The notice is markup that the host wrote. */
  #addLegalNotice(): void {
    if (!this.options.legalnotice) return;
    const notice = document.createElement('div');
    notice.className = 'tvl_legalnotice';
    notice.innerHTML = this.options.legalnotice;
    this.container.append(notice);
    disableSelection(notice);
  }

  #listen(): void {
    const { diagram, element } = this;
    if (nativeHost() !== 'store') {
      listen(element, 'contextmenu.gxEvents', (event) => {
        const target = event.target as Element;
        const wanted = 'input, textarea, select, [contenteditable="true"], .tvl-searchresults';
        return target.closest(wanted) ? undefined : false;
      });
    }
    diagram.bindPointerEvents();
    watchWebContent(document);
    onWebContentChange(() => diagram.drawing.drawSoon());
    listen(window, 'resize.gxEvents', (event) => {
      if (event.target === window) this.fit();
    });
    listen(window, 'vite:preloadError.gxEvents', (event) => {
      rememberMissingPart((event as Event & { payload: Error }).payload);
    });
    partMissed.listen(() => void this.#tellMissingPart());
    // Whoever waits for a request, or a part of the page, may leave its failure to the notice that the user sees.
    listen(window, 'unhandledrejection.gxEvents', (event) => {
      if (!(event.reason instanceof HostError || isMissingPart(event.reason))) return;
      event.preventDefault();
      tellUntold(event.reason);
    });
  }

  /** The host may be away, as its request tells by itself; else it has a newer page. */
  async #tellMissingPart(): Promise<void> {
    const isAway = await this.#askForContent(({ kind }) => kind !== 'unreachable').then(
      () => false,
      ({ kind }: Partial<HostError>) => kind === 'unreachable',
    );
    const click = async () => {
      if (await this.notes.unsaved.save()) location.reload();
    };
    if (!isAway) showNotice(translate('part_not_loaded'), { text: translate('load_page_again'), click });
  }

  async fit(): Promise<void> {
    this.editing.documents.view.fit();
    await this.diagram.refresh();
  }

  #showFirstState(): void {
    const { shell, diagram, options } = this;
    diagram.setEditMode(options.editmode);
    shell.updateViewSliders();
    if (options.textnote >= 2) shell.galleries.showNotes(true);
    if (options.fullscreen) shell.fullPage.set(true);
  }

  /** Without a native host the page asks for its knowledge base itself, until the host can be reached. */
  async #openFirstKnowledgeBase(): Promise<void> {
    const { diagram, options } = this;
    const contentId = await untilAnswered(() => this.#askContentId());
    await this.built;
    let root = this.hostEntries.setDatabaseID(contentId);
    if (root < 0) root = options.rootitemid;
    await diagram.load({ root, search: root < 0 ? options.rootitemname : '', scroll: true });
  }

  /** What the first diagram didn't need comes one after the other: when somebody wants it, the host may be away. */
  async #loadOthers(): Promise<void> {
    const parts = [
      () => this.notes.loadEditor(),
      () => this.editing.loadDialogs(),
      () => this.editing.loadFiles(),
      () => this.shell.galleries.loadFormats(),
      () => this.views.loadKanban(),
      () => this.views.loadTable(),
      () => this.learning.loadLessons(),
      () => this.presentation.prepareStage(),
    ];
    for (const load of parts) {
      await new Promise<unknown>((resolve) => whenIdle(resolve));
      // It is tried again when it is needed.
      await load().catch(() => {});
    }
  }

  #askContentId(): Promise<string> {
    return this.#askForContent(({ kind }) => {
      const click = () => void this.#openFirstKnowledgeBase();
      if (kind !== 'unreachable')
        showNotice(translate('diagram_not_loaded'), { text: translate('try_again'), click });
      return true;
    });
  }

  #askForContent(failure: FailureCallback): Promise<string> {
    const { database } = this.session;
    const request = { resetdatabaseid: 0, updatemodifiedflag: 0, database } as const;
    return requestAction({ action: 'getdatabaseid', ...request }, failure);
  }
}

const components = new WeakMap<Element, Grix>();

type ScreenshotParameters = [
  left?: number,
  top?: number,
  width?: number,
  height?: number,
  filter?: ScreenshotOptions['filter'],
  scale?: number,
  /** Texts in place of relation labels, by relation id. */
  relationLabels?: Record<number, string>,
  mutedItems?: Iterable<number>,
  geometry?: ScreenshotOptions['geometry'],
];

/** Names under which hosts and scripts call the component. */
const namedMethods = {
  setcurrentdatabase: (grix: Grix, id: string) => grix.core.setCurrentDatabase(id),
  loaddiagram: (grix: Grix, ...parameters: LoadDiagramArguments) =>
    grix.hostEntries.loadDiagram(...parameters),
  onResize: (grix: Grix) => grix.fit(),
  getScreenshot: async (
    grix: Grix,
    format: string,
    callback: (picture: unknown) => void,
    ...[left, top, width, height, filter, scale, labels = {}, muted = [], geometry]: ScreenshotParameters
  ) => {
    const relationLabels = new Map(Object.entries(labels).map(([id, text]) => [Number(id), text]));
    const marks = { relationLabels, mutedItems: new Set(muted) };
    const part = { left, top, width, height, scale };
    const canvas = await grix.views.shown.takePicture({ ...part, filter, marks, geometry });
    if (!format) return callback(canvas);
    const image = new Image();
    image.src = canvas.toDataURL(format);
    await image.decode();
    return callback(image);
  },
  saveScreenshot: (grix: Grix) => grix.hostEntries.saveScreenshot(),
  save3DModel: (grix: Grix) => grix.views.exportDiagramAs3DModel(),
  navigateTo: (grix: Grix, id: number | string, search?: string) => grix.hostEntries.navigateTo(id, search),
};

/** The component of an element, if one was created there. */
export const componentOf = (element: Element): Grix | undefined => components.get(element);

/**
 * Creates the component on an element, or calls it by the name of a method. An unknown name does nothing.
 */
export function grix(element: HTMLElement, first?: unknown, ...parameters: unknown[]): unknown {
  if (typeof first === 'string' && first !== '') {
    const component = components.get(element);
    if (!component || !Object.hasOwn(namedMethods, first)) return undefined;
    const method = namedMethods[first as keyof typeof namedMethods] as (...all: unknown[]) => unknown;
    return method(component, ...parameters);
  }
  if (first && typeof first !== 'object') return undefined;
  const component = new Grix(element, (first ?? {}) as Partial<ComponentOptions>);
  components.set(element, component);
  return component;
}
