/*
 * Describes the ways to bring in items, pictures and scripts, from the web or from text, as
 * commands that panels and menus can offer. Most of them just open a dialog, some for the target's
 * item. The web imports are picked by the options of the page and then tested again by their own
 * `isOffered`; the text imports are offered in any state.
 */
import { isIOSSafari, nativeHost } from '../../core';
import type { Workspace } from '../../workspace';
import type { Command } from './command';

/**
 * While there is no reply yet the count falls back to 0, which reads as an empty knowledge base.
 */
const hasItems = ({ diagram }: Workspace): boolean => (diagram.view.reply?.i.length ?? 0) > 0;

/** Whether files can be dropped on the page. */
function takesDrops(): boolean {
  // No host at all passes, as does 'apple'; any other host fails, and Safari on iOS fails in
  // either case.
  const host = nativeHost();
  return (host === undefined || host === 'apple') && !isIOSSafari();
}

export const importArticles: Command = {
  id: 'id-import-wikipedia-article',
  text: 'import_wikipedia_articles',
  hint: 'insert_wikipedia_articles_btn',
  icon: 198,
  symbol: 'wikipedia',
  isOffered: ({ options }) => options.wikipediaimport,
  run: ({ exchange }, { item }) => exchange.showWikipediaImportDialog(item),
};
/**
 * Icon and symbol come from the spread; whatever differs has to stand after it, or the spread
 * would overwrite it.
 */
const completeItems: Command = {
  ...importArticles,
  id: 'id-complete-items-with-wikipedia',
  text: 'complete_items_with_wikipedia',
  hint: 'complete_items_with_wikipedia',
  // The inherited test looks at the option alone, but without items there is nothing to complete.
  isOffered: (grix) => grix.options.wikipediaimport && hasItems(grix),
  run: ({ exchange }, { item }) => exchange.showWikipediaImportDialog(item, '', true),
};
const importQuery: Command = {
  ...importArticles,
  id: 'id-wikidata-import',
  text: 'wikidata_import',
  hint: 'wikidata_import',
  isOffered: ({ options }) => options.wikidataimport,
  run: ({ exchange }) => exchange.showWikidataImportDialog(),
};
const addPictures: Command = {
  id: 'id-add-images-to-items',
  text: 'add_wikidata_images_to_items',
  hint: 'add_wikidata_images_to_items',
  icon: 22,
  symbol: 'imagesearch',
  isOffered: hasItems,
  // The option isn't tested here: `webImports` lists this command only together with the query
  // import.
  run: ({ exchange }) => exchange.addPicturesToItems(),
};
const importPage: Command = {
  id: 'id-import-webpage',
  text: 'import_webpage',
  hint: 'import_webpage',
  icon: 316,
  symbol: 'globe',
  isOffered: ({ options }) => options.webpageimport,
  run: ({ exchange }, { item }) => exchange.showWebPageImportDialog(item),
};

/** What the web knows of an item, or brings beside it; only what this page was started with. */
export const webImports = ({ options }: Workspace): Command[] => [
  ...(options.wikipediaimport ? [importArticles, completeItems] : []),
  ...(options.wikidataimport ? [importQuery, addPictures] : []),
  ...(options.webpageimport ? [importPage] : []),
];

/** Texts that become items, or make them. */
export const textImports: Command[] = [
  {
    id: 'id-pseudocode',
    text: 'pseudocode',
    hint: 'insert_pseudocode',
    icon: 134,
    symbol: 'code',
    isOffered: () => true,
    // Asked at each click, so nothing about the host is settled while the module loads.
    run: ({ exchange }) => exchange.showPseudocodeDialog(takesDrops()),
  },
  {
    id: 'id-outlinedtext',
    text: 'outlined_text',
    hint: 'insert_outlined_text',
    icon: 268,
    symbol: 'outlinetext',
    isOffered: () => true,
    run: ({ exchange }) => exchange.showOutlinedTextDialog(takesDrops()),
  },
  {
    id: 'id-analyzetext',
    text: 'textanalysis',
    hint: 'analyze_text',
    icon: 454,
    symbol: 'analyze',
    isOffered: () => true,
    run: ({ exchange }) => exchange.showAnalyzeTextDialog(takesDrops()),
  },
  {
    id: 'id-run-script',
    text: 'run_script',
    hint: 'run_script',
    icon: 458,
    symbol: 'script',
    isOffered: () => true,
    run: ({ presentation }) => presentation.showRunScriptDialog(takesDrops()),
  },
];
