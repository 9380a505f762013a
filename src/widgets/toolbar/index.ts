export { createEditOverlay } from './editOverlay';
export { hidePopupFrames } from './popupFrame';
export { Toolbar } from './toolbar';
export { ToolbarBtn, type ToolbarBtnOptions } from './toolbarBtn';
export { ToolbarIcon } from './toolbarIcon';
