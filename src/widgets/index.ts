export {
  closePopover,
  fitPopoverWidth,
  isPopoverOpen,
  openPopover,
  positionPopover,
} from './popover/popover';
export { Control, callControl, controlOf } from './registry';
export * from './toolkit';
