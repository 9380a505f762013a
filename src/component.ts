import { type ComponentOptions, Core } from './core';
import { DiagramRoom } from './diagram';
import type {
  AgentRoom,
  DiagramRoomToCome,
  EditingRoom,
  ExchangeRoom,
  LearningRoom,
  NotesRoom,
  PresentationRoom,
  ShellRoom,
  ViewsRoom,
} from './rooms';
import { showMessage } from './widgets';

/**
 * The application on one page element. It builds every room in its fixed order and knows them all; the rooms
 * reach each other through it.
 */
export class Grix {
  readonly element: HTMLElement;
  readonly options: ComponentOptions;
  readonly core: Core;
  readonly diagram: DiagramRoom & DiagramRoomToCome;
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
    this.core = new Core(this, showMessage);
    this.diagram = new DiagramRoom(this);
  }
}
