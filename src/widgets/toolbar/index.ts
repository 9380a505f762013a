export { createEditOverlay } from './editOverlay';
export { hidePopupFrames } from './popupFrame';
export { Toolbar, type ToolbarOptions } from './toolbar';
export { ToolbarBtn, type ToolbarBtnOptions, type ToolbarColors } from './toolbarBtn';
export { type IconReference, ToolbarIcon, type ToolbarIconOptions } from './toolbarIcon';
