/*
 * Fills a page with a frame of side galleries, toolbars and a few single controls, with a drawn
 * item and a picture in place of a diagram. The galleries are nested from the outside in: the
 * sidebar, then a remainder with two panels, then an inner remainder with the notes and the
 * diagram. Sidebar buttons show and hide the panels through a table keyed by button id. Handlers
 * made by `note` log to one shared array, and some callbacks also set the new state of their
 * control. The hash of the address chooses dark colours and whether panels start open.
 */
import '../../src/strings';
import * as widgets from '../../src/widgets';
import '../../src/tokens.css';
import './galleries.css';

const { SideGallery, Toolbar, Selector, PanZoom, IconBtn } = widgets;

/** What the handlers of the page were called with, for the tests. */
const calls: unknown[][] = [];
/**
 * Makes a handler that logs its name and its parameters: `note('layout')('id-kanban', true)` adds
 * `['layout', 'id-kanban', true]`. Elements and events are left out because structuredClone throws
 * on them; the others are copied, so a later change to an array or object doesn't alter the log.
 */
const note =
  (name: string) =>
  (...parameters: unknown[]): void => {
    const plain = parameters.filter((value) => !(value instanceof Element) && !(value instanceof Event));
    calls.push([name, ...structuredClone(plain)]);
  };

const add = (parent: Element, className = ''): HTMLElement => {
  const element = document.createElement('div');
  element.className = className;
  parent.append(element);
  return element;
};

const root = document.querySelector<HTMLElement>('#galleries')!;
// This word and `phone` are searched for anywhere in the hash, so `#dark-phone` sets both. The
// class is on the root element before the first gallery is made.
if (location.hash.includes('dark')) document.documentElement.classList.add('tvl-ui-darkmode');

/**
 * One array for all galleries: `common` passes it by reference, and the members are pushed once
 * they exist. The notes get the array too but aren't put into it.
 */
const group: widgets.SideGallery[] = [];
const common = {
  sideGalleryGroup: group,
  closeBtnTooltip: 'Close',
  pinBtnTooltip: 'Keep open',
  onSideGalleryPin: note('pin'),
  onClose: note('close'),
  onClosed: note('closed'),
  onRemainderSizeChanged: note('remainder'),
};

const sidebar = new SideGallery(add(root), { ...common, id: 'id-sidebar', width: '100px' });
group.push(sidebar);
sidebar.addsidebar();
const remainder = add(root, 'tvl-sidegalleryremainder');

const view = new SideGallery(add(remainder), {
  ...common,
  id: 'id-viewmode-gallery',
  width: '288px',
  headerText: 'Adjust View',
  modern: true,
});
const format = new SideGallery(add(remainder), {
  ...common,
  id: 'id-format-gallery',
  width: '288px',
  headerText: 'Format Diagram',
  modern: true,
});
const inner = add(remainder, 'tvl-sidegalleryremainder');
/**
 * What follows the spread wins, so `onSideGalleryPin: null` takes the logging handler away from
 * this gallery alone.
 */
const notes = new SideGallery(add(inner), {
  ...common,
  id: 'id-textnote-gallery',
  width: '33%',
  headerText: 'Notes',
  resizable: true,
  resizeTooltip: 'Drag to change the width',
  overlaymode: false,
  toolbar: true,
  textBtnText: 'SYNC',
  textBtnTooltip: 'The note follows the selection',
  textBtnSelected: 1,
  onTextBtnClick: note('sync'),
  onSideGalleryPin: null,
  modern: true,
});
group.push(view, format);
const diagram = add(add(inner, 'tvl-sidegalleryremainder'), 'diagram');

/**
 * The keys are ids of sidebar buttons. A button without an entry, such as `id-help`, is only
 * logged, since `?.` skips the missing panel.
 */
const panels = { 'id-viewmode': view, 'id-format': format, 'id-textnote': notes };
for (const [id, text, icon] of [
  ['id-knowledgebase', 'Knowledge<br>Base', 35],
  ['id-editmode', 'Edit<br>Diagram', 33],
  ['id-format', 'Format<br>Diagram', 31],
  ['', '', 0],
  ['id-viewmode', 'Adjust<br>View', 450],
  ['id-textnote', 'Notes<br>on Item', 63],
  ['id-help', 'Help', 232],
] as const) {
  if (id) {
    sidebar.addsidebarbutton(id, text, '', icon, icon + 1, 0, (_, selected) => {
      note('sidebar')(id, selected);
      panels[id as keyof typeof panels]?.show(selected, 500);
    });
  } else {
    sidebar.addsidebarseparator();
  }
}

view.addgallery();
const layout = view.addgallerysection('id-layout', 'Layout', true);
layout.element.classList.add('tvl-gallery-radiolist');
for (const [id, text, icon] of [
  ['id-mindmap', 'Mind Map (curved lines)', 172],
  ['id-hierarchy', 'Hierarchical', 88],
  ['id-kanban', 'Kanban / Matrix', 398],
] as const) {
  layout.addgalleryitem(id, text, '', icon, icon + 1, false, 0, true, true, (_, selected) => {
    note('layout')(id, selected);
    layout.setselected(id);
  });
}
layout.setselected('id-mindmap');
view.addgallerysection('id-size', 'Size', true);
for (const [id, text, value] of [
  ['id-zoom', 'Zoom', 110],
  ['id-stretch', 'Stretch', 100],
] as const) {
  // `slider` is read only when the callback runs, after the assignment. The callback sets the
  // value to 100, which moves Zoom from its initial 110 and leaves Stretch where it starts.
  const slider = view.addslidergalleryitemtosection(
    'id-size',
    id,
    text,
    '',
    12,
    13,
    50,
    200,
    10,
    value,
    ' %',
    () => slider?.setvalue(100),
    null,
    note(`${id}-slide`),
    note(`${id}-stop`),
  );
}
view.addgallerysection('id-labels', 'Labels', true);
for (const [id, text, on] of [
  ['id-show-categories', 'Show categories', 1],
  ['id-show-cross', 'Show cross connections', 1],
  ['id-light-cards', 'Light cards', 0],
] as const) {
  view.addgalleryitemtosection('id-labels', id, text, '', -1, -1, on, true, true, note(id));
}
view.addgallerysection('id-edit', 'Edit', true);
view.addgalleryitemtosection(
  'id-edit',
  'id-undo',
  'Undo “New item” <kbd>Ctrl Z</kbd>',
  '',
  90,
  91,
  -1,
  true,
  true,
  note('undo'),
);
view
  .addgalleryitemtosection('id-edit', 'id-redo', 'Redo <kbd>Ctrl Y</kbd>', '', 92, 93, -1, true, true)
  ?.setenabled(false);
// The section is created without items. The callback finds the control that belongs to the
// element, adds the four entries and calls `expand` last, when there is something to show.
view.addgallerysection('id-history', 'Last viewed', false, (section, expand) => {
  const history = widgets.controlOf(section, widgets.GallerySection)!;
  for (const name of ['Rain', 'Clouds', 'Rivers', 'Groundwater']) {
    history.addgalleryitem(`id-${name}`, name, '', 6, 7, true, -1, true, true, note('history'));
  }
  expand();
});

format.addgallery();
format.addgallerysection('id-item-format', 'Item', true);
const color = format.addcolorpickergalleryitemtosection(
  'id-item-format',
  'id-item-color',
  'Fill Color',
  '',
  true,
  (chosen) => {
    note('color')(chosen);
    color?.setcurrentcolor(chosen, true);
  },
);
color?.setcurrentcolor([67, 129, 191], true);
color?.addcustombutton('id-auto-color', 'Automatic', '', 416, 417, 0, true, true, note('automatic'));
const shape = format.addcomboboxgalleryitemtosection(
  'id-item-format',
  'id-shape',
  'Shape',
  '',
  false,
  true,
  note('shape'),
);
for (const [id, text, icon] of [
  ['id-circle', 'Circle', 174],
  ['id-rect', 'Rectangle', 176],
  ['id-rhombus', 'Rhombus', 178],
  ['id-hexagon', 'Hexagon', 180],
] as const) {
  shape?.addcomboboxitem(id, text, '', icon, icon + 1);
}
shape?.setselected('id-rect');
const font = format.addcomboboxgalleryitemtosection(
  'id-item-format',
  'id-font',
  'Font',
  '',
  false,
  true,
  note('font'),
);
// The name goes into the id with its capital letter, so the font selected below has to be written
// `id-Automatic`.
for (const name of ['Automatic', 'Serif', 'Sans-serif', 'Monospace']) {
  font?.addcomboboxitem(`id-${name}`, name, '', -1, -1);
}
font?.setselected('id-Automatic');
const symbols = format.addiconpickergalleryitemtosection(
  'id-item-format',
  'id-symbols',
  'Symbols',
  '',
  true,
  note('symbols'),
);
symbols?.setselectedicons([10, 27]);
format.addgallerysection('id-relation-format', 'Relation', true);
for (const [id, text, presentation, choices] of [
  ['id-line-width', 'Line Width', 'iconsegment', [234, 236, 126, 100, 238, 240]],
  ['id-arrows', 'Arrowheads', 'tiles', [126, 128, 130, 132]],
  ['id-line-style', 'Line Style', 'segment', [-1, -1, -1]],
] as const) {
  const combobox = format.addcomboboxgalleryitemtosection(
    'id-relation-format',
    id,
    text,
    '',
    false,
    true,
    note(id),
  );
  // The first three choices take the names of line styles; from index 3 on the fallback applies,
  // so the last arrowhead is called `Arrowheads 3`.
  choices.forEach((icon, i) => {
    combobox?.addcomboboxitem(
      `${id}-${i}`,
      ['Solid', 'Dashed', 'Dotted'][i] ?? `${text} ${i}`,
      '',
      icon,
      icon,
    );
  });
  combobox?.setpresentation(presentation);
  // Choices are numbered from 0, so this selects the second one, which the loop above has added by
  // now.
  combobox?.setselected(`${id}-1`);
}
format.addgallerysection('id-limits', 'Limits', true);
const limits = format.addpropertysheettosection('id-limits', 'id-limit-sheet');
limits?.adddescription('Largest number of visible items');
limits?.addinput(200, 1, 10000, 'int', note('limit'));

for (const [id, icon] of [
  ['id-bold', 39],
  ['id-italic', 41],
  ['id-underline', 43],
] as const) {
  notes.addtoolbarbutton(id, '', id.slice(3), icon, icon + 1, 0, note(id));
}
notes.setbodyhtml('<p class="note">Vapour rises, cools and gathers on tiny particles.</p>');

const quick = new Toolbar(add(diagram, 'quickaccesstoolbar tvl-modern-toolbar'));
quick.addtoolbarbutton('id-back', '', 'Back', 4, 5, true, false, -1, false, note('back'));
quick.addtoolbarbutton('id-forward', '', 'Forward', 6, 7, false, true, -1, false).setenabled(false);
quick.addseparator();
quick.addtoolbarbutton('id-diagram', '', 'Diagram', 172, 173, true, false, 1, false, note('diagram'));
quick.addtoolbarbutton('id-table', '', 'Table', 218, 219, false, false, 0, false, note('table'));
quick.addseparator();
quick.addtoolbartextbutton('id-edit-quick', 'Edit', 'Edit mode', true, true, 0, false, note('edit'));
/**
 * The call returns a pair, of which only the second part is needed: the gallery of the popup,
 * which takes the items below.
 */
const [, more] = quick.addpopupbutton('id-more', '', 'More', 98, 99, -1, false, note('more'));
for (const [id, text, icon] of [
  ['id-copy', 'Copy', 338],
  ['id-paste', 'Paste', 340],
  ['id-delete', 'Delete', 69],
] as const) {
  more.addgalleryitem(id, text, '', icon, icon + 1, -1, true, true, note(id));
}
more.addgalleryitem('id-grid', 'Show the grid', '', 152, 153, 1, true, true, note('grid'));
quick.setlast();

const item = add(diagram, 'item');
item.textContent = 'The Water Cycle';
const selector = new Selector(add(diagram), {
  id: 'id-item-selector',
  'background-color': 'tvl-blue',
  iconindex: 57,
});
const context = new Toolbar(add(diagram, 'itemtoolbar'), { modernpopups: true });
context.addtoolbarbutton('id-new-item', '', 'New item', 65, 66, false, false, -1, false, note('new'));
context.addtoolbarbutton('id-rename', '', 'Edit', 33, 34, false, false, -1, false);
context.addseparator();
const [, colors] = context.addpopupbutton('id-fill', '', 'Fill', 31, 32, -1, false, note('fill'));
colors.addslidergalleryitem('id-opacity', 'Opacity', '', 206, 207, 0, 100, 10, 80, ' %');
colors.addgalleryitem('id-shadow', 'Shadow', '', 120, 121, 1, true, true, note('shadow'));
context.addtoolbarbutton('id-remove', '', 'Delete', 69, 70, false, false, -1, false);

const picture = add(diagram, 'picture');
/**
 * The picture is drawn here and set as a data URL, so the page needs no image file.
 */
const image = new Image();
const canvas = document.createElement('canvas');
canvas.width = 1600;
canvas.height = 900;
const pen = canvas.getContext('2d')!;
const sky = pen.createLinearGradient(0, 0, 1600, 900);
sky.addColorStop(0, '#4575b4');
sky.addColorStop(1, '#fee090');
pen.fillStyle = sky;
pen.fillRect(0, 0, 1600, 900);
image.src = canvas.toDataURL();
picture.append(image);
const panZoom = new PanZoom(picture, {
  onswipe: (direction) => {
    note('swipe')(direction);
    return false;
  },
});
new IconBtn(add(diagram, 'badge'), {
  iconindex: 24,
  iconhilightindex: 25,
  iconhilightbackgroundcolor: '#2563eb',
  link: 'https://example.org/',
  width: 22,
  onclick: note('link'),
});

/**
 * The item, the selector and the toolbar are children of the same element, so the offsets of the
 * item serve for all three. The toolbar goes 56 pixels higher: an item at 120 puts it at 64.
 */
const placeSelector = () => {
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = item;
  selector.show(offsetLeft, offsetTop, offsetWidth, offsetHeight, 1);
  context.element.style.left = `${offsetLeft}px`;
  context.element.style.top = `${offsetTop - 56}px`;
};
placeSelector();
// Without `phone` in the hash the page starts with the sidebar and the view pinned. The view is
// opened here without a click, so its sidebar button is marked by a separate call.
if (!location.hash.includes('phone')) {
  sidebar.showpinned(true);
  view.showpinned(true);
  sidebar.setsidebarbtnselected('id-viewmode', true);
}

// This `panels` is keyed by the names of the variables and includes the sidebar, unlike the table
// of the same name above.
Object.assign(window, {
  widgets,
  calls,
  panels: { sidebar, view, format, notes },
  panZoom,
});
