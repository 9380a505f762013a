import type { Grix } from '../component';
import type { Diagram } from './model/diagram';
import type { LaidOutReply } from './records';

/** The chips that item labels can carry. */
export interface LabelSwitches {
  categories: boolean;
  noteTag: boolean;
  descriptionTag: boolean;
  moreRelationCount: boolean;
  hiddenRelationCount: boolean;
  itemShift: boolean;
}

/** Display modes; -1 until the first settings were read. */
export const display = { unset: -1, diagram: 0, table: 1, scene: 2 } as const;

/** A switch that comes with the knowledge base: -1 until its settings were read. */
type LoadedSwitch = number;

/** Layouts by their stored number. */
export const layoutIds = {
  mindMapCurved: 0,
  radialStraight: 1,
  flowchartTopDown: 2,
  flowchartLeftRight: 3,
  hierarchical: 4,
  grouped: 5,
  relationsGrouped: 6,
  radialCurved: 7,
  mindMapStraight: 8,
  hierarchicalGrouped: 9,
  hierarchicalRelationsGrouped: 10,
  oneColumnGrouped: 11,
  oneColumnRelationsGrouped: 12,
  twoColumnsGrouped: 13,
  twoColumnsRelationsGrouped: 14,
  conceptMapRadial: 15,
  conceptMapHierarchical: 16,
  mindMapTrajectory: 17,
  radialTrajectory: 18,
  whiteboard: 19,
  kanban: 20,
} as const;

const shiftKeys = [1, 2, 3, 4, 5, 6, 7, 2, 1, 8, 9, 10, 11, 12, 13, 14, 15, 1, 2, 16, 17];

/** Where an item hangs. */
export interface ItemPlace {
  id: number;
  /** -1 for none. */
  parentId: number;
  /** Place among the parent's relations, -1 for the last. */
  sequence: number;
}

/** What is shown and how: one per component. */
export class DiagramView {
  /** The drawn diagram, the reply it was made from and the one drawn before. */
  diagram: Diagram | undefined;
  reply: LaidOutReply | undefined;
  previousReply: LaidOutReply | undefined;
  /** An item that was just made. It can be selected, and have siblings and children, before it is drawn. */
  newItem: ItemPlace | undefined;

  displayMode: number = display.unset;
  /** Layouts of the diagram (0 to 20) and of the 3D view (0 to 4). */
  layout = -1;
  layout3D = -1;

  crossLinks: LoadedSwitch = -1;
  depthFog: LoadedSwitch = -1;
  markRoot: LoadedSwitch = -1;
  /** 0 same height, 1 by number of children, 2 by level. */
  childDecrease: LoadedSwitch = -1;
  expandItems: LoadedSwitch = -1;
  animateTransitions: LoadedSwitch = -1;
  textOrientation3D: LoadedSwitch = -1;
  lightCards: LoadedSwitch = -1;
  dataChips: LoadedSwitch = -1;
  showDataFields: LoadedSwitch = -1;
  tableRelations: LoadedSwitch = -1;
  collapseDuplicateRelations: LoadedSwitch = -1;
  hiddenRelations: number[] = [];

  /** Limits below 1 are not set. */
  maxItems: number;
  maxLevels: number;
  /** Children shown per item on levels 1 to 4. */
  childLimits: [number, number, number, number];

  zoom: number;
  stretch: number;
  /** Degrees. */
  rotation: number;
  rotating = false;
  keepRotation = true;
  rotationFinished = true;
  /** 0 to 100. */
  perspective: number;

  labels: LabelSwitches;
  editMode: boolean;
  /** While clicks hide items: the undo step before the first one, and the tags that were set. */
  hideItemsMode: { undoPosition: number; tags: Set<number> } | undefined;
  /** 2: the note panel opens at start; 0 or less: it has no button. */
  noteOption: number;

  constructor(grix: Grix) {
    const options = grix.options;
    this.maxItems = options.maxitems;
    this.maxLevels = options.detaillevel;
    this.childLimits = [
      options.maxchildspernodelevel1,
      options.maxchildspernodelevel2,
      options.maxchildspernodelevel3,
      options.maxchildspernodelevel4,
    ];
    this.zoom = options.zoomfact;
    this.stretch = options.stretchfact;
    this.rotation = options.rotation;
    this.perspective = options.perspective;
    this.labels = {
      categories: options.showcategories,
      noteTag: options.shownotetag,
      descriptionTag: options.showdescriptiontag,
      moreRelationCount: options.showmorerelationcount,
      hiddenRelationCount: options.showhiddenrelationcount,
      itemShift: options.showitemshift,
    };
    this.editMode = options.editmode;
    this.noteOption = options.textnote;
  }

  /** The next reply fills all settings from its knowledge base again. */
  forgetSettings(): void {
    this.layout = this.layout3D = this.displayMode = -1;
    this.crossLinks = this.depthFog = this.markRoot = this.childDecrease = this.expandItems = -1;
    this.animateTransitions = this.textOrientation3D = this.lightCards = this.dataChips = -1;
    this.showDataFields = this.tableRelations = this.collapseDuplicateRelations = -1;
    this.maxItems = this.maxLevels = -1;
    this.childLimits = [-1, -1, -1, -1];
  }

  /** Nothing of the knowledge base shown before stays. */
  forgetKnowledgeBase(): void {
    this.forgetSettings();
    this.perspective = 0;
    this.hiddenRelations = [];
    this.diagram = undefined;
    this.reply = undefined;
    this.newItem = undefined;
  }

  findItem(id: number): ItemPlace | undefined {
    return this.diagram?.getItem(id) ?? (id === this.newItem?.id ? this.newItem : undefined);
  }

  /** Factor of layout heights in a tilted view. */
  get layoutScaleY(): number {
    return 1 - (0.8 * this.perspective) / 100;
  }

  /** Factor of drawn heights in a tilted view. */
  get drawingScaleY(): number {
    return 1 - (0.675 * this.perspective) / 100;
  }

  /** Key under which items keep their manual offsets in the present layout. */
  get shiftKey(): `shift${number}` {
    return `shift${shiftKeys[Math.max(0, this.layout)]}`;
  }

  usesForceLayout(): boolean {
    return !this.isFlowchart();
  }
  isFlowchartTopDown(): boolean {
    return this.layout === 2;
  }
  isFlowchartLeftRight(): boolean {
    return this.layout === 3;
  }
  isFlowchart(): boolean {
    return this.layout === 2 || this.layout === 3;
  }
  routesEdges(): boolean {
    return [4, 5, 6, 9, 10, 11, 12, 13, 14, 15, 16, 20].includes(this.layout);
  }
  isHierarchical(): boolean {
    return [4, 9, 10, 16].includes(this.layout);
  }
  usesGroups(): boolean {
    return [5, 6, 9, 10, 11, 12, 13, 14].includes(this.layout);
  }
  usesPowerEdges(): boolean {
    return [6, 10, 12, 14].includes(this.layout);
  }
  isMindMap(): boolean {
    return [0, 1, 7, 8, 17, 18].includes(this.layout);
  }
  skipsForceLayout(): boolean {
    return [1, 7, 18].includes(this.layout);
  }
  drawsStraightRelations(): boolean {
    return this.layout === 1 || this.layout === 8;
  }
  isTrajectory(): boolean {
    return this.layout === 17 || this.layout === 18;
  }
  isConceptMap(): boolean {
    return this.layout === 15 || this.layout === 16;
  }
  isWhiteboard(): boolean {
    return this.layout === 19;
  }
  isKanban(): boolean {
    return this.layout === 20;
  }
  /** 1 and 2: items stand in that many columns. */
  getColumnMode(): 0 | 1 | 2 {
    if (this.layout === 11 || this.layout === 12) return 1;
    return this.layout === 13 || this.layout === 14 ? 2 : 0;
  }
}
