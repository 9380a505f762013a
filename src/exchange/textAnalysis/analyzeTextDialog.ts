/*
 * Offers a dialog that turns free text into a diagram of its terms. The text is typed, read from a
 * file, collected from the notes of the diagram or handed in by the caller. On reading, the
 * choices are stored, the word list is loaded, the analysis runs apart from the page, and its
 * pairs become rows for the general import. The progress display and the cancel flag are shared
 * with other code, so both the collecting and the analysis reset the flag before they start.
 */
import type { AllDataReply } from '../../../protocol';
import type { Grix } from '../../component';
import {
  cancelRequested,
  endProgress,
  getStoredString,
  htmlToText,
  setCancelRequested,
  showProgress,
  storeValue,
  translate,
  withWaitScreen,
} from '../../core';
import { importRows } from '../csv/importRows';
import { labelled, selectList, textInput, toolButton } from '../dialogs/fields';
import { ImportDialog } from '../dialogs/importDialog';
import { UnreadableText } from '../dialogs/unreadableText';
import { textOfHtml } from '../text/plainText';
import type { ImportRecords } from '../transfer/records';
import { analyzeInWorker, loadWordList } from './analyzeInWorker';
import { splitWords } from './languages';
import { makeTermRows } from './termRows';

const keys = {
  language: 'analyzetextlanguagecode',
  stopWords: 'analyzetextadditionalstopwords',
  endings: 'analyzetextadditionalwordendings',
  abbreviations: 'analyzetextadditionalabbreviations',
};
const languages: [code: string, key: string][] = [
  ['de', 'german'],
  ['en', 'english'],
  ['fr', 'french'],
  ['es', 'spanish'],
  ['it', 'italian'],
  ['ud', 'user_defined'],
];
/** Items of this category are stop words. */
const stopCategory = '#';

/** The names of the items that a user has marked as stop words; none when they can't be had. */
async function readStopItems({ knowledge }: Grix): Promise<string[]> {
  // The caller doesn't wait for this or handle its failure, so errors end here as an empty list.
  try {
    const category = await knowledge.categories.findByName('items', stopCategory);
    const items = category ? await knowledge.items.inCategory(category.id) : [];
    return items.map(({ n: name }) => htmlToText(name.trim()).trim());
  } catch {
    return [];
  }
}

/** Adds what is not there yet; what was typed meanwhile stays. */
function addWords(field: HTMLInputElement, words: readonly string[]): void {
  // Words are compared in lower case, and `known.add` returns the set, which counts as true: it
  // notes a word while letting it pass. From "Bee" and "bee" only the first is added.
  const known = new Set(splitWords(field.value));
  const added = words.filter(
    (word) => word && !known.has(word.toLowerCase()) && known.add(word.toLowerCase()),
  );
  if (added.length) field.value = [field.value.trim(), ...added].filter(Boolean).join(' ');
}

/** The notes of all items that the diagram shows, as one text. */
async function collectNotes({ diagram, notes }: Grix): Promise<string> {
  setCancelRequested(false);
  // Items with no radius after the layout, or with a negative note record, are passed over. Before
  // anything is drawn the list is empty.
  const items = (diagram.view.drawn?.items ?? []).filter(
    ({ after, noteRecordId }) => after.radius > 0 && noteRecordId >= 0,
  );
  const texts: string[] = [];
  for (const [index, { id }] of items.entries()) {
    // Cancelling stops the reading, but the notes read so far are still returned.
    if (cancelRequested) break;
    showProgress(translate('loading_note', { current: index + 1, total: items.length }));
    const text = textOfHtml(await notes.read(id));
    // The line break keeps the last word of one note apart from the first of the next.
    if (text) texts.push(`${text}\n`);
  }
  endProgress();
  return texts.join('');
}

/** What is there keeps its name and its description: somebody may have written them. */
function keepWritten({ i: items, r: relations }: ImportRecords, stored: AllDataReply): void {
  const describedItems = new Set(stored.i.filter(({ d }) => d).map(({ i }) => i));
  const describedRelations = new Set(stored.r.filter(({ d }) => d).map(({ r }) => r));
  for (const item of items) {
    // Ids from 0 up belong to items that exist already. Only these lose the imported name, since a
    // new item needs it.
    if (item.i >= 0) delete item.n;
    if (describedItems.has(item.i)) delete item.d;
  }
  for (const relation of relations) if (describedRelations.has(relation.r)) delete relation.d;
}

/** Takes a free text and makes a diagram of its most important terms. */
export function showAnalyzeTextDialog(grix: Grix, withDropArea: boolean, text?: string): void {
  const language = selectList(
    'tvl-select-text-language',
    languages.map(([code, key]) => [code, translate(key)]),
    getStoredString(keys.language, translate('at_lc')),
  );
  const stopWords = textInput('tvl-additional-stopwords', getStoredString(keys.stopWords, ''));
  const endings = textInput('tvl-additional-wordendings', getStoredString(keys.endings, ''));
  const abbreviations = textInput('tvl-additional-abbreviations', getStoredString(keys.abbreviations, ''));
  // The dialog opens without waiting for these words; they join the field when they arrive.
  void readStopItems(grix).then((words) => addWords(stopWords, words));

  new ImportDialog({
    id: 'tvl-analyze-text-dialog',
    title: translate('analyze_text'),
    accept: '.txt',
    tag: 'openanalyzetext',
    open: translate('at_open_file'),
    drop: translate('at_drop_file_here'),
    direct: translate('at_enter_data_direct'),
    withDropArea,
    withoutFile: Boolean(text),
    text,
    // A text from the caller is the one to analyse, so there is no button that would replace it
    // with notes.
    tools: (dialog) => {
      if (text) return [];
      const insert = async () => {
        dialog.text = await withWaitScreen(() => collectNotes(grix));
      };
      return [toolButton('tvl-insert-notes', translate('at_insert_notes'), insert)];
    },
    choices: [
      labelled(translate('at_select_language'), language),
      labelled(translate('at_stop_words'), stopWords),
      labelled(translate('at_word_endings'), endings),
      labelled(translate('at_abbreviations'), abbreviations),
    ],
    read: async (source) => {
      // The choices are stored before the analysis, so they are kept even when it finds nothing or
      // is cancelled.
      const options = {
        language: storeValue(keys.language, language.value),
        stopWords: storeValue(keys.stopWords, stopWords.value),
        endings: storeValue(keys.endings, endings.value),
        abbreviations: storeValue(keys.abbreviations, abbreviations.value),
      };
      setCancelRequested(false);
      showProgress(translate('at_analyzing'));
      // A list that fails to load ends the reading with a message the dialog can show, instead of
      // an analysis without frequencies.
      const list = await loadWordList(options.language).catch(() => {
        throw new UnreadableText(translate('at_list_missing'));
      });
      const pairs = await analyzeInWorker({ text: source, list, options });
      endProgress();
      // Undefined means that the user cancelled and gives an empty message; an empty array means
      // that no terms were found and says so.
      if (!pairs?.length) throw new UnreadableText(pairs ? translate('at_nothing_found') : '');
      const rows = makeTermRows(pairs);
      // Read before the import, so that the hook compares with the descriptions as they were until
      // then.
      const stored = await grix.knowledge.readAll({ id: 1, rd: 1 });
      return importRows(grix, rows, {
        undoText: translate('analyze_text'),
        withHeader: true,
        extendsNotes: true,
        recordsHook: (records) => keepWritten(records, stored),
      });
    },
  });
}
