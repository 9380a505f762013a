import type { Grix } from '../component';
import { Session } from './session';

export * from './canvasPaths';
export * from './caret';
export * from './colorSchemes';
export * from './colors';
export * from './constants';
export * from './dateFormats';
export * from './dragScrolling';
export * from './events';
export * from './fileTypes';
export * from './formulas';
export * from './geometry';
export * from './htmlSource';
export * from './images';
export * from './lists';
export * from './nativeHost';
export { showNotice } from './notice';
export { type ComponentOptions, defaultOptions } from './options';
export * from './pointerInput';
export * from './properties';
export { cleanHtml, cleanLabel } from './replyCleaner';
export * from './scrolling';
export * from './sendAction';
export type { CachedImage, Session } from './session';
export * from './settings';
export type { Language, StringTable } from './strings/table';
export * from './text';
export * from './translate';
export { ajaxForCPP, HostError, webAddress } from './transports';
export {
  cancelRequested,
  hideOverlay,
  overlayCount,
  setCancelRequested,
  showOverlay,
  showWaitScreen,
  startWaitAnimation,
  stopWaitAnimation,
  tvl_disableScreenAndWait,
  tvl_enableScreenAndStopWait,
  waitCount,
  withWaitScreen,
} from './waitScreen';

/** What is open, undo steps, histories and the ways in for hosts. */
export class Core {
  readonly session: Session;

  constructor(grix: Grix) {
    this.session = new Session(grix.options.database);
  }
}
