/*
 * Puts the widgets on a bare page, where they can be opened one by one and their callbacks
 * observed. A row of buttons is built from the table of actions, and a click runs the matching
 * entry; the slider, the select list and the property sheet stay in view. Callbacks append arrays
 * to one shared log, with the name of the event first and its values after it. The log, some
 * widgets and two of the opening functions go on window as `kit`, so that a script can open
 * variants and read what happened.
 */
import '../../src/strings';
import * as core from '../../src/core';
import { NoteEditor } from '../../src/notes/editor/noteEditor';
import * as widgets from '../../src/widgets';
import './floating.css';

/** Dialogs, lists, slider, card and popover: the page "widgets.html#floating" shows them alone. */
const root = document.querySelector<HTMLElement>('#floating')!;
widgets.setTextEditor((frame, options) => new NoteEditor(frame, options));

/**
 * Returns the new last child, so that calls can be nested or the element filled further. The text
 * goes in as textContent, so tags in it show as letters.
 */
const add = (parent: Element, className = '', text = ''): HTMLElement => {
  const element = document.createElement('div');
  element.className = className;
  element.textContent = text;
  parent.append(element);
  return element;
};

const calls: unknown[][] = [];

/**
 * Each key is used three times: as the caption, in the id (`form` gives `open-form`) and as the
 * key in `buttons`, where `popover` and `card` are looked up again. The entries name constants
 * that are declared further down, which works because they run on a click, after the module has
 * been evaluated.
 */
const actions: Record<string, () => void> = {
  message: () => void widgets.showMessage({ title: 'Database Properties', content: '1,204 items' }),
  question: async () => {
    const answer = await widgets.askQuestion({
      title: 'Delete notes',
      content: 'Do you want to delete the notes on “The Water Cycle”?',
    });
    calls.push(['answer', answer]);
  },
  form: () => openForm(),
  // The arrow drops the click event, which openTabbed would otherwise take for its options.
  tabbed: () => openTabbed(),
  popover: () => widgets.openPopover(popover, buttons.popover!, () => calls.push(['popover closed'])),
  card: () => openCard(),
};
const buttons: Record<string, HTMLButtonElement> = {};
const row = add(root, 'row');
for (const [name, run] of Object.entries(actions)) {
  const button = document.createElement('button');
  button.className = 'ui-button';
  button.id = `open-${name}`;
  button.textContent = name;
  button.addEventListener('click', run);
  buttons[name] = button;
  row.append(button);
}

const popover = add(root);
popover.style.display = 'none';
for (let i = 1; i <= 8; i++) {
  const choice = document.createElement('button');
  choice.className = 'ui-button';
  choice.textContent = `Choice ${i}`;
  choice.addEventListener('click', () => calls.push(['choice', i]));
  popover.append(choice);
}

const sliderBox = add(root, 'field');
const slider = new widgets.Slider(add(sliderBox), {
  min: 0,
  max: 200,
  step: 5,
  value: 100,
  label: 'Zoom',
  slide: (value) => calls.push(['slide', value]),
  stop: (value) => calls.push(['stop', value]),
});

/**
 * Hours 0 and 12 both leave 0 after the division by 12, so `|| 12` turns them into 12: hour 0
 * gives `00:00` and `12:00 AM`, hour 13 gives `13:00` and `1:00 PM`.
 */
const times = Array.from({ length: 24 }, (_, hour) => ({
  value: `${String(hour).padStart(2, '0')}:00`,
  label: `${hour % 12 || 12}:00 ${hour < 12 ? 'AM' : 'PM'}`,
}));
const select = widgets.createSelectList(add(root, 'field'), 'id-time', times);
select.addEventListener('tvlselect', () => calls.push(['tvlselect', widgets.getSelectListValue(select)]));

const sheet = new widgets.PropertySheet(add(root, 'field'), { id: 'id-limits' });
sheet.adddescription('Largest number of items');
sheet.addinput(250, 1, 10000, 'int', (cancelled, value) => calls.push(['commit', cancelled, value]));

function openForm(): void {
  const form = document.createElement('form');
  const label = add(form, 'tvl-property-page-text-label', 'URL');
  const url = document.createElement('input');
  url.type = 'text';
  url.className = 'tvl-url';
  url.style.width = '100%';
  label.after(url);
  add(form, 'tvl-property-page-text-label', 'Due at');
  widgets.createSelectList(form, 'id-due', times);
  const check = document.createElement('label');
  const box = document.createElement('input');
  box.type = 'checkbox';
  check.append(box, 'Ask again next time');
  check.style.cssText = 'display: block; margin-top: 12px';
  form.append(check);
  new widgets.Dialog({
    id: 'tvl-insert-hyperlink-dialog',
    title: 'Insert Hyperlink',
    content: form,
    width: 500,
    resizable: { width: 300, height: 240 },
    buttons: [
      {
        text: core.translate('ok'),
        // The entry is logged before the test, so an empty field still leaves `['ok', '']` and
        // then returns false.
        click: () => {
          calls.push(['ok', url.value]);
          return url.value !== '';
        },
      },
      { text: core.translate('cancel') },
    ],
    onclose: () => calls.push(['closed']),
  });
}

/**
 * The given options are spread last and so replace the defaults, callbacks included: a caller that
 * passes its own `onenddialog` gets no 'end' entry.
 */
function openTabbed(options: widgets.TabbedDialogOptions = {}): widgets.TabbedDialog {
  const dialog = new widgets.TabbedDialog(add(root), {
    id: 'id-edit-item-dialog',
    title: 'Edit Item',
    editoktext: 'OK<br>&nbsp;',
    editcanceltext: 'Cancel<br>&nbsp;',
    astabletext: 'As<br>Table',
    withpin: true,
    // `dialog` is still unassigned while the constructor runs, so this callback may only be called
    // later. Its two ids must match those of the text pages below.
    onenddialog: (cancelled) =>
      calls.push([
        'end',
        cancelled,
        dialog.getcontent('id-edit-item-name'),
        dialog.getcontent('id-edit-plain'),
      ]),
    resetdialog: () => calls.push(['reset']),
    ...options,
  });
  const fontFamily = 'system-ui';
  const settings = { fontFamily, rich: true, asTable: false };
  dialog.addtexteditpage('id-edit-item-name', 'Name', 'The Water Cycle', settings);
  dialog.addtexteditpage('id-edit-plain', 'Back name', 'is part of', { fontFamily });
  const page = dialog.addpropertypage('id-edit-item-category', 'Category');
  add(page, 'tvl-property-page-text-label', 'Category');
  widgets.createSelectList(page, 'id-category', [
    { value: '1', label: 'Process' },
    { value: '2', label: 'Place' },
  ]);
  add(page, 'tvl-property-page-text-label', 'Hyperlink');
  const link = document.createElement('input');
  link.type = 'text';
  link.className = 'id-edit-item-hyperlink';
  page.append(link);
  dialog.activatetab('id-edit-item-name');
  dialog.show(root, innerWidth / 2, innerHeight / 2, 'c', 'c', 620, 420);
  return dialog;
}

/**
 * Opens the card and then passes a ready answer to `success` directly. Fields in `reply` replace
 * the default ones, so `{ n: 'Rain' }` changes the name and keeps the text; `options` does the
 * same for the handlers.
 */
function openCard(reply: object = {}, options: Partial<widgets.TooltipOptions> = {}): Promise<void> {
  globalThis.lastTooltipItemID = 7;
  const note =
    (name: string) =>
    (...parameters: unknown[]) =>
      void calls.push([name, ...parameters]);
  widgets.tvltooltip.open(buttons.card!, {
    database: 'test',
    id: 7,
    showAsRoot: note('root'),
    openDocument: note('document'),
    launchFileOrUrl: note('launch'),
    openAttachments: note('attachments'),
    ...options,
  });
  widgets.tvltooltip.closed = false;
  return widgets.tvltooltip.success({
    r: 0,
    i: 7,
    n: 'Evaporation',
    t: '<html>Heat turns water into <b>vapour</b>, mostly over the oceans. <a href="https://example.org/">More</a></html>',
    u: '',
    a: [],
    ...reply,
  });
}

const kit = { calls, slider, select, openTabbed, openCard, widgets };
export type FloatingKit = typeof kit;
Object.assign(window, { kit });
