/*
 * Puts two entries about the open knowledge base on `window`, one to shrink it and one to show its
 * properties, as functions that a host calls with its own gallery and section. Both lead to a
 * dialog, and their requests go through `requestAction` behind a wait screen. Shrinking and
 * resetting the id change the database itself, so each loads the diagram again before its wait
 * screen ends. The workspace is bound when the entries are published, which therefore has to come
 * before a host uses them.
 */
import {
  allowWebContent,
  formatNumber,
  makeElement,
  requestAction,
  translate,
  webContentAllowed,
  withWaitScreen,
} from '../../core';
import { Dialog, type Gallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addCommand, type Entry } from './entries';
import './databaseCare.css';

/**
 * Each pair joins the translation key of a label to the field of the statistics reply that holds
 * its number. The order here is the order of the rows in the dialog.
 */
const counts = [
  ['items_count', 'ic'],
  ['relations_count', 'rc'],
  ['defined_item_templates_count', 'itc'],
  ['used_item_templates_count', 'uitc'],
  ['defined_relation_templates_count', 'rtc'],
  ['used_relation_templates_count', 'urtc'],
  ['repository_entries_count', 'ric'],
  ['undo_entries_count', 'uic'],
] as const;

/** Publishes the entries that every host may put into its panel of the knowledge base. */
export function publishDatabaseEntries(grix: Workspace): void {
  const shrinkDatabase = () => askToShrink(grix);
  // The entry is fixed first and the place follows later. `section` is spread in last, so the
  // host's choice decides where the entry stands.
  const adder = (entry: Entry) => (gallery: Gallery, section: string) =>
    addCommand(gallery, { ...entry, section });
  Object.assign(window, {
    shrinkDatabase,
    addShrinkDatabaseGalleryItemToSection: adder({
      id: 'id-shrink-database',
      text: 'shrink_database',
      icon: 422,
      run: shrinkDatabase,
    }),
    addDatabasePropertiesGalleryItemToSection: adder({
      id: 'id-database-properties',
      text: 'properties',
      icon: 370,
      run: () => showProperties(grix),
    }),
  });
}

function askToShrink(grix: Workspace): void {
  new Dialog({
    title: translate('shrink_database'),
    markup: translate('question_before_shrink_database_dlg'),
    buttons: [{ text: translate('yes'), click: () => void shrink(grix) }, { text: translate('no') }],
  });
}

async function shrink({ diagram, session }: Workspace): Promise<void> {
  // The reload waits for the request; if that rejects, the diagram is not loaded again.
  await withWaitScreen(async () => {
    await requestAction({ action: 'shrinkdatabase', database: session.database });
    await diagram.load();
  });
  window.onDatabaseShrunk?.();
}

async function showProperties(grix: Workspace): Promise<void> {
  const { session } = grix;
  const { database } = session;
  const reply = await withWaitScreen(() => requestAction({ action: 'getdatabasestatistics', database }));
  const table = document.createElement('table');
  // Returns the row so that a caller can put more into its cells, as the line with the database id
  // does.
  const add = (label: string, value: string | Node) => {
    const row = table.insertRow();
    row.insertCell().append(label);
    row.insertCell().append(value);
    return row;
  };
  for (const [text, key] of counts) add(translate(text), formatNumber(reply[key]));
  // A megabyte is 1024 × 1024 bytes here: a `dbs` of 5,242,880 gives 5.
  add(translate('database_size'), `${formatNumber(reply.dbs / 1_048_576, 2)} MB`);

  const web = document.createElement('input');
  web.type = 'checkbox';
  web.checked = webContentAllowed();
  web.addEventListener('change', () => allowWebContent(web.checked));
  const setting = document.createElement('label');
  setting.append(translate('web_content_setting'), web);
  const cell = table.insertRow().insertCell();
  cell.colSpan = 2;
  cell.append(setting);

  const id = makeElement('tvl-databaseid ui-dialog-selectable', session.loadedDatabase, 'span');
  const reset = makeElement('ui-button tvl-reset-databaseid', translate('reset'), 'button');
  reset.type = 'button';
  reset.addEventListener('click', async () => {
    await resetDatabaseID(grix);
    // Read from the session again, since the reset may have changed it while the dialog stayed
    // open.
    id.textContent = session.loadedDatabase;
  });
  // The button takes the second cell, and the id goes beneath the label in the first. That cell is
  // sure to exist because `add` has just inserted it.
  add(`${translate('database_id')}:`, reset).cells[0]!.append(document.createElement('br'), id);
  new Dialog({
    id: 'tvl-database-properties-dialog',
    title: translate('db_stats'),
    content: table,
    width: 500,
    buttons: [{ text: translate('ok') }],
  });
}

/** Gives the knowledge base a new id: what browsers remember of it starts anew. */
function resetDatabaseID({ diagram, session }: Workspace): Promise<void> {
  // The root is read before `resetForDatabase` runs, so the load below asks for the same root as
  // before, whatever the reset does to the session.
  const { database, root } = session;
  return withWaitScreen(async () => {
    const request = { resetdatabaseid: 1, updatemodifiedflag: 1, database } as const;
    diagram.resetForDatabase(await requestAction({ action: 'getdatabaseid', ...request }), false);
    await diagram.load({ root });
  });
}

declare global {
  interface Window {
    /** Set by hosts that want to know. */
    onDatabaseShrunk?: () => void;
  }
}
