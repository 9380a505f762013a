export { type CommitProperty, PropertySheet } from './dialogs/propertySheet';
export {
  createSelectList,
  getSelectListValue,
  type SelectEntry,
  setSelectListValue,
} from './dialogs/selectList';
export {
  closePopover,
  fitPopoverWidth,
  isPopoverOpen,
  openPopover,
  positionPopover,
} from './popover/popover';
export { Control, callControl, controlOf } from './registry';
export * from './toolkit';
export { type TooltipOptions, tvltooltip } from './tooltip/itemTooltip';
