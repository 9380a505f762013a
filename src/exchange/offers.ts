/*
 * Builds the commands that open the import dialogs, and adds the file entries from formatEntries.
 * The commands written here import nothing themselves: each calls a method of grix.exchange when
 * it is run. The start options decide which of them enter onItems at the moment this function is
 * called, while isOffered is a function and answers for the moment it is asked.
 */
import type { Grix } from '../component';
import { takesDrops } from '../core';
import type { Command, Offers } from '../shell';
import { formatEntries } from './formats';

/** What panels and menus offer of import and export, as far as this page was started with it. */
export function exchangeOffers(grix: Grix): Pick<Offers, 'onItems' | 'besideItem' | 'insert' | 'files'> {
  const { exchange, options } = grix;
  // Looks at the view on each call, so the answer follows the diagram; while there is no reply
  // yet, it counts as having no items.
  const hasItems = () => (grix.diagram.view.reply?.i.length ?? 0) > 0;

  const importArticles: Command = {
    id: 'id-import-wikipedia-article',
    text: 'import_wikipedia_articles',
    hint: 'insert_wikipedia_articles_btn',
    icon: 198,
    symbol: 'wikipedia',
    isOffered: () => options.wikipediaimport,
    run: (_, { item }) => exchange.showWikipediaImportDialog(item),
  };
  const completeItems: Command = {
    ...importArticles,
    id: 'id-complete-items-with-wikipedia',
    text: 'complete_items_with_wikipedia',
    hint: 'complete_items_with_wikipedia',
    isOffered: hasItems,
    run: (_, { item }) => exchange.showWikipediaImportDialog(item, '', true),
  };
  const importQuery: Command = {
    ...importArticles,
    id: 'id-wikidata-import',
    text: 'wikidata_import',
    hint: 'wikidata_import',
    // Has to replace the test that the spread brings along, or this command would depend on the
    // option for Wikipedia.
    isOffered: () => true,
    run: () => exchange.showWikidataImportDialog(),
  };
  const addPictures: Command = {
    id: 'id-add-images-to-items',
    text: 'add_wikidata_images_to_items',
    hint: 'add_wikidata_images_to_items',
    icon: 22,
    symbol: 'imagesearch',
    isOffered: hasItems,
    run: () => exchange.addPicturesToItems(),
  };
  const importPage: Command = {
    id: 'id-import-webpage',
    text: 'import_webpage',
    hint: 'import_webpage',
    icon: 316,
    symbol: 'globe',
    isOffered: () => true,
    run: (_, { item }) => exchange.showWebPageImportDialog(item),
  };

  // The groups in onItems are left out as a whole without their option; besideItem holds its
  // command regardless and relies on isOffered.
  return {
    onItems: [
      ...(options.wikipediaimport ? [importArticles, completeItems] : []),
      ...(options.wikidataimport ? [importQuery, addPictures] : []),
      ...(options.webpageimport ? [importPage] : []),
    ],
    besideItem: [importArticles],
    insert: [
      {
        id: 'id-pseudocode',
        text: 'pseudocode',
        icon: 134,
        // Asked when the command runs, not when the list is built.
        run: () => exchange.showPseudocodeDialog(takesDrops()),
      },
      {
        id: 'id-outlinedtext',
        text: 'outlined_text',
        icon: 268,
        run: () => exchange.showOutlinedTextDialog(takesDrops()),
      },
      {
        id: 'id-analyzetext',
        text: 'textanalysis',
        icon: 454,
        run: () => exchange.showAnalyzeTextDialog(takesDrops()),
      },
    ],
    files: formatEntries(grix, 418, 420),
  };
}
