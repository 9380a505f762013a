import type { TooltipPicture } from '../../../protocol';
import type { TooltipAnswer } from './tooltipContent';

/** What a card stands beside: an element, or what is only painted. */
export type TooltipAnchor = Pick<Element, 'getBoundingClientRect'>;

export interface TooltipOptions {
  /** What the host is asked for; without it nothing is asked, and `success` can be called with a reply. */
  action?: 'tooltip' | 'reltip';
  database: string;
  /** The item, or for "reltip" the relation with its start and end items. */
  id: number;
  idfrom?: number;
  idto?: number;
  rootItemID?: number;
  /** Makes an item the root of the diagram. */
  showAsRoot?: (itemID: number) => void;
  /** Selects a relation; left out while the diagram is not being edited. */
  selectRelation?: (relationID: number, startItemID: number) => void;
  openAttachments?: (id: number, isRelation: boolean, recordID: number) => void;
  /** Opens a web address inside the application. */
  openDocument?: (address: string) => void;
  /** Opens an address outside of it. */
  launchFileOrUrl?: (address: string, isFile: boolean) => void;
  /** The card stays away when it would only repeat names that stand beside it. */
  onlyWithNews?: boolean;
  filterAttachments?: (reply: TooltipAnswer) => TooltipPicture[];
  /** Side of the anchor on which the card stands, and the side of the card that has the arrow. */
  alignment?: { body: 'left' | 'right'; pointer: 'left' | 'right' };
  fadeOnBlur?: boolean;
  fadeOnBlurExceptions?: string;
  fadeIn?: boolean;
  onOpenCallback?: (reply: TooltipAnswer) => void;
  hOffset?: number;
  vOffset?: number;
  /** The place to stand beside when there is no anchor element, in page coordinates. */
  left?: number;
  top?: number;
  width?: number;
  border?: number;
  gap?: number;
  alignBottom?: boolean;
  moveTop?: boolean;
}

export const defaults = {
  idfrom: -1,
  idto: -1,
  rootItemID: -1,
  alignment: { body: 'right', pointer: 'left' } as NonNullable<TooltipOptions['alignment']>,
  fadeOnBlur: false,
  fadeOnBlurExceptions: '.ttip, .ui-datepicker-calendar, .ui-datepicker-header',
  fadeIn: true,
  hOffset: 13,
  vOffset: 3,
  left: 0,
  top: 0,
  width: 0,
  border: 0,
  gap: 0,
  alignBottom: false,
  moveTop: true,
};

export type Settings = TooltipOptions & typeof defaults;
