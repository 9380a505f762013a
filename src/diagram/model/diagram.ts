import type { CategoryProperties, DiagramProperties } from '../../../protocol';
import { type Point, type Rgb, readColor, readFormats, type Session } from '../../core';
import type { DiagramView } from '../diagramView';
import type { RelationCurve } from '../drawing/relations/relationCurve';
import type { LaidOutRelation, LaidOutReply } from '../records';
import { AutomaticColors } from './automaticColors';
import { DiagramGroup } from './diagramGroup';
import { DiagramItem } from './diagramItem';
import { DiagramRelation, type RelationEnds } from './diagramRelation';
import type { HitResult } from './hitResult';
import { pageColor } from './pageColor';

interface Category {
  name: string;
  properties: CategoryProperties | null;
}

/**
 * The drawn diagram. `buildFromMap` fills it with the reply that is to disappear, `updateFromMap` merges the one
 * that is to appear; between the two every element moves while the progress runs from 0 to 1000.
 */
export class Diagram {
  readonly view: DiagramView;
  readonly session: Session;

  /** What the earlier reply held, in its order, also what is gone since; behind it what is new. */
  items: DiagramItem[] = [];
  relations: DiagramRelation[] = [];
  groups: DiagramGroup[] = [];
  readonly itemCategories = new Map<number, Category>();
  readonly relationCategories = new Map<number, Category>();
  /** Places in the lists by id. */
  readonly itemIndex = new Map<number, number>();
  readonly relationIndex = new Map<number, number>();
  readonly groupIndex = new Map<number | string, number>();
  rootId = -1;

  lastHover: HitResult | undefined;

  /** The drawing surface. */
  width = 0;
  height = 0;
  /** Extent of the laid-out diagram with its margins. */
  layoutWidth = 0;
  layoutHeight = 0;
  /** Where its items are on the surface. */
  content = { left: 0, top: 0, right: 0, bottom: 0 };
  /** The page has to scroll in that direction. */
  scrollX = false;
  scrollY = false;
  /** Places of the items in the order in which they are drawn. */
  drawOrder: number[] = [];
  /** Grows with every merged reply. */
  revision = 0;
  /** Category id of the tag "#hidden", -1 while the reply has none. */
  hiddenTagId = -1;

  readonly automaticColors: AutomaticColors;
  /** The line of a relation in the last frame: found when it is asked for, for most are never seen. */
  findCurve: (relation: DiagramRelation) => RelationCurve | undefined = () => undefined;

  constructor(view: DiagramView, session: Session) {
    this.view = view;
    this.session = session;
    this.automaticColors = new AutomaticColors(this);
  }

  getItem(id: number): DiagramItem | undefined {
    return this.items[this.itemIndex.get(id) ?? -1];
  }

  getRelation(id: number): DiagramRelation | undefined {
    return this.relations[this.relationIndex.get(id) ?? -1];
  }

  getGroup(id: number | string): DiagramGroup | undefined {
    return this.groups[this.groupIndex.get(id) ?? -1];
  }

  /** A view setting of the knowledge base, or what holds when it has none. */
  setting(key: keyof DiagramProperties, fallback: number): number;
  setting(key: keyof DiagramProperties, fallback: string): string;
  setting(key: keyof DiagramProperties, fallback: number | string): number | string {
    const value = this.session.diagramProperties[key];
    if (value === undefined || value === null || value === '') return fallback;
    return typeof fallback === 'number' ? Number(value) : String(value);
  }

  /** Relations that join the same two items are drawn as one. */
  get collapsesDuplicates(): boolean {
    return this.setting('sdrao', 0) !== 0 || this.view.collapseDuplicateRelations > 0;
  }

  /** The knowledge base's background colour; without one the page's, which follows the light or dark scheme. */
  get backgroundColor(): Rgb {
    return readColor(this.session.diagramProperties.bc) ?? pageColor();
  }

  /** Takes a reply as the state that is to disappear. For an empty diagram. */
  buildFromMap(reply: LaidOutReply): void {
    const centre = this.#centre();
    for (const index of reply.i.keys()) this.#addItem(new DiagramItem(this, reply, index, true, centre));
    for (const frame of reply.groups ?? []) this.#addGroup(new DiagramGroup(this, frame, true, centre));
    for (const record of reply.r) {
      this.#addRelation(new DiagramRelation(this, record, this.#endsOf(record), true));
    }
    this.loadCategoryTables(reply);
    this.sortDrawOrder();
  }

  /** Merges a laid-out reply as the state that is to appear. */
  updateFromMap(reply: LaidOutReply): void {
    this.rootId = reply.i[0]?.i ?? -1;
    const root = this.getItem(this.rootId);
    const centre = root ? { x: root.before.x, y: root.before.y } : this.#centre();
    for (const [index, record] of reply.i.entries()) {
      const item = this.getItem(record.i);
      if (item) item.initItemFromMap(reply, index);
      else this.#addItem(new DiagramItem(this, reply, index, false, centre));
    }
    for (const frame of reply.groups ?? []) {
      const group = this.getGroup(frame.id);
      if (group) group.initGroupFromMap(frame);
      else this.#addGroup(new DiagramGroup(this, frame, false, centre));
    }
    for (const record of reply.r) {
      const relation = this.getRelation(record.r);
      if (relation) relation.initRelationFromMap(record, this.#endsOf(record));
      else this.#addRelation(new DiagramRelation(this, record, this.#endsOf(record), false));
    }
    this.loadCategoryTables(reply);
    this.sortDrawOrder();
    this.revision++;
  }

  loadCategoryTables(reply: Pick<LaidOutReply, 'it' | 'rt'>): void {
    for (const { ti, tn, o } of reply.it ?? []) {
      this.itemCategories.set(ti, { name: tn, properties: readFormats(o) });
    }
    for (const { tr, tn, o } of reply.rt ?? []) {
      this.relationCategories.set(tr, { name: tn, properties: readFormats(o) });
    }
    this.hiddenTagId = (reply.it ?? []).find((category) => category.tn === '#hidden')?.ti ?? -1;
  }

  /** From top to bottom, so that lower items cover the ones behind them; the root covers all. */
  sortDrawOrder(): void {
    const rank = (index: number) => (this.items[index].after.level === 0 ? 1 : 0);
    this.drawOrder = [...this.items.keys()].sort(
      (a, b) => rank(a) - rank(b) || this.items[a].after.y - this.items[b].after.y,
    );
  }

  #centre(): Point {
    return { x: this.width / 2, y: this.height / 2 };
  }

  #endsOf(record: LaidOutRelation): RelationEnds {
    return {
      fromItem: this.itemIndex.get(record.f) ?? -1,
      toItem: this.itemIndex.get(record.t) ?? -1,
      fromGroup: this.groupIndex.get(record.fromGroup ?? -1) ?? -1,
      toGroup: this.groupIndex.get(record.toGroup ?? -1) ?? -1,
    };
  }

  #addItem(item: DiagramItem): void {
    this.itemIndex.set(item.id, this.items.push(item) - 1);
  }

  #addGroup(group: DiagramGroup): void {
    this.groupIndex.set(group.id, this.groups.push(group) - 1);
  }

  #addRelation(relation: DiagramRelation): void {
    this.relationIndex.set(relation.id, this.relations.push(relation) - 1);
  }
}
