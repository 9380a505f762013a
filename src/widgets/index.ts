// Style sheets come with the page, whatever loads later: their order counts.
import './dialogs/propertySheet.css';
import './toolkit/openList.css';
import './toolkit/fields.css';
import './icons/icons.css';
import './popover/popover.css';
import './toolkit/dates/calendar.css';
import './toolkit/dialog.css';
import './toolkit/slider.css';
import './pressable.css';
import './emoji/searchBox.css';
import './gallery/gallery.css';
import './gallery/pickers/picker.css';
import './toolbar/toolbar.css';
import './dialogs/tabbedDialog.css';
import './tooltip/tooltip.css';
import './gallery/sideGallery/sideGallery.css';
import './panZoom/panZoom.css';

export { createTextEditor, setTextEditor, type TextEditor } from './dialogs/editorDocument';
export { PropertySheet } from './dialogs/propertySheet';
export {
  createSelectList,
  getSelectListValue,
  type SelectEntry,
  setSelectListValue,
} from './dialogs/selectList';
export {
  type ActiveEditor,
  type AddEditorMenus,
  TabbedDialog,
  type TabbedDialogOptions,
} from './dialogs/tabbedDialog';
export {
  closeByTyping,
  doBetweenKeys,
  holdKey,
  holdKeysDuring,
  holdKeysUntil,
  holdPaste,
  holdPress,
  untilKeysGoOn,
} from './dialogs/typeAhead';
export { loadEmojiPanel, openEmojiPopover } from './emoji';
export * from './gallery';
export * from './icons';
export { PanZoom } from './panZoom/panZoom';
export { closePopover, openPopover } from './popover/popover';
export { makeClickable, moveFocusWithArrows, timeOfPressesAhead } from './pressable';
export { Control, callControl, controlOf } from './registry';
export { IconBtn, paintIconBtn } from './selector/iconBtn';
export { Selector } from './selector/selector';
export {
  drawSymbol,
  isEmojiSymbol,
  itemSymbols,
  type SymbolValue,
  symbolHtml,
  traceSvgPath,
  withEmojiFonts,
} from './symbols';
export * from './toolbar';
export {
  Autocomplete,
  animate,
  askQuestion,
  comboButton,
  createTimeField,
  DatePicker,
  Dialog,
  type DialogButton,
  type DialogOptions,
  fade,
  offerToContinue,
  onDrag,
  openDialogs,
  Slider,
  type Suggestion,
  selectOnEntry,
  showMessage,
  standsStill,
  withdrawOffer,
} from './toolkit';
export { tvltooltip } from './tooltip/itemTooltip';
export type { TooltipAnchor, TooltipOptions } from './tooltip/tooltipOptions';
