import { type ComponentOptions, Core } from './core';
import { DiagramRoom } from './diagram';
import type {
  AgentRoom,
  EditingRoom,
  ExchangeRoom,
  LearningRoom,
  NotesRoom,
  PresentationRoom,
  ShellRoom,
  ViewsRoom,
} from './rooms';

/**
 * The application on one page element. It builds every room in its fixed order and knows them all; the rooms
 * reach each other through it.
 */
export class Grix {
  readonly element: HTMLElement;
  readonly options: ComponentOptions;
  readonly core: Core;
  readonly diagram: DiagramRoom;
  readonly shell: ShellRoom = {};
  readonly editing: EditingRoom = {};
  readonly notes: NotesRoom = {};
  readonly views: ViewsRoom = {};
  readonly exchange: ExchangeRoom = {};
  readonly learning: LearningRoom = {};
  readonly presentation: PresentationRoom = {};
  readonly agent: AgentRoom = {};

  constructor(element: HTMLElement, options: ComponentOptions) {
    this.element = element;
    this.options = options;
    this.core = new Core(this);
    this.diagram = new DiagramRoom(this);
  }
}
