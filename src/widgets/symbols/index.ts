export { emojiFontStack, withEmojiFonts } from './emojiFonts';
export { type ItemSymbol, itemSymbols } from './itemSymbols';
export { keywordMatch, normalizeSearchText, splitKeywords, symbolMatches } from './keywordSearch';
export { getRecentSymbols, readRecentList, rememberSymbol } from './recentSymbols';
export { parseSvgPath, traceSvgPath } from './svgPath';
export {
  drawSymbol,
  emojiBaselineOffset,
  symbolBadgePath,
  symbolGlyphScale,
  symbolGlyphStroke,
  symbolHtml,
  symbolName,
} from './symbolDrawing';
export { getSymbolGroups, type SymbolGroup, symbolGroups } from './symbolGroups';
export { symbolKeywords } from './symbolKeywords';
export { isEmojiSymbol, type SymbolValue } from './symbolValue';
