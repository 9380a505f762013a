export { withEmojiFonts } from './emojiFonts';
export { itemSymbols } from './itemSymbols';
export { findSymbols, KeywordIndex } from './keywordSearch';
export { getRecentSymbols, readRecentList, rememberSymbol } from './recentSymbols';
export { parseSvgPath, traceSvgPath } from './svgPath';
export {
  drawSymbol,
  symbolHtml,
  symbolName,
} from './symbolDrawing';
export { getSymbolGroups } from './symbolGroups';
export { symbolKeywords } from './symbolKeywords';
export { isEmojiSymbol, type SymbolValue } from './symbolValue';
