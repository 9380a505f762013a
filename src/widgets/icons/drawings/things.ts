/*
 * Holds the SVG strings for objects, from documents and tools to table commands, all put together
 * when the module loads. Drawings needed more than once come from the shared parts or from the
 * constants below, and variants are made by addition: either a detail is laid over the full
 * drawing, or the drawing goes through `shrunk` and a badge in full-size coordinates fills the
 * freed corner. Lists of pieces made with `map` need `join('')` before they are added, since an
 * array turned into text would put commas between the elements.
 */
import { box, disc, line, ring, shrunk, solid } from '../strokes';
import {
  cap,
  crossBadge,
  cube,
  gear,
  link,
  magnifier,
  minusBadge,
  page,
  pencil,
  pencilBadge,
  picture,
  plusBadge,
  star,
  table,
} from './parts';

/**
 * Kept as finished markup, because `save` shows it as it is and `saveas` hands it to `shrunk`
 * before adding the pencil badge. The outline is closed, but the two inner shapes are left open
 * where they meet it: the upper one hangs from the top edge at y 4, and the lower one stands on
 * the bottom edge at y 20. If either edge moves, the ends of these inner paths must move with it,
 * or gaps appear.
 */
const diskette = line(
  'M5 4h10.6a2 2 0 0 1 1.4.6L19.4 7a2 2 0 0 1 .6 1.4V18a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V5a1 1 0 0 1 1-1zM8 4v4.5h6.5V4M7.5 20v-6h9v6',
);
/**
 * Path data without `line`, since `pin` and `pinned` both append the needle, `M12 14v7`, and wrap
 * the result as one path. Whatever is appended has to begin with a capital M, because the pen is
 * left at 14.5 3.5. The body is open at the top, where the separate bar from x 8.5 to 15.5 covers
 * it. `pinned` repeats the body's coordinates in a closed path for its filling, so a change of
 * shape here must be made there as well.
 */
const pushpin = 'M8.5 3.5h7M9.5 3.5V10L6.5 13.5v.5h11v-.5L14.5 10V3.5';
/**
 * The left half is a half circle of radius 9 from 12 3 down to 12 21, and its sweep flag of 0
 * sends it round the left side; the curves then lead back up on the right, with a notch at the
 * lower right. `autocolor` adds three discs to it before calling `shrunk`, so their positions are
 * given in the coordinates of the full-size outline and they shrink together with it. The letter
 * in the corner is added afterwards and keeps its size.
 */
const palette = line(
  'M12 3a9 9 0 1 0 0 18c1.7 0 2.3-1 2-2.3-.4-1.6.4-2.9 2.2-2.9H18a3 3 0 0 0 3-3C21 7 17 3 12 3z',
);
/**
 * The tab rises to y 5 on the left and slopes down to the body, whose top edge is at y 7.5.
 * `category` writes its two lines at y 12 and 15.5, inside the body that ends at y 19. The object
 * below takes this constant by shorthand, as it does `pencil` and `table`, so the constant's name
 * is also the key under which the icon is found. Renaming it without keeping the key would make
 * `svgIcons` return undefined for the old name, and its type of plain string keys would not by
 * itself reveal that.
 */
const folder = line(
  'M3 7a2 2 0 0 1 2-2h4.2a2 2 0 0 1 1.5.7L12.5 7.5H19a2 2 0 0 1 2 2V17a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2z',
);

/** Objects that stand for a task: documents, tools, media and places. */
export const things = {
  doc: page,
  attachments: line(
    'M20.5 11.3l-8.6 8.6a5.3 5.3 0 0 1-7.5-7.5l8.9-8.9a3.5 3.5 0 0 1 5 5l-8.8 8.8a1.8 1.8 0 0 1-2.5-2.5l7.9-7.9',
  ),
  folder,
  category: folder + line('M7 12h6M7 15.5h9'),
  search: magnifier,
  zoomin: magnifier + line('M10.5 7.5v6M7.5 10.5h6'),
  zoomout: magnifier + line('M7.5 10.5h6'),
  pencil,
  edit: pencil + line('M13.5 20H20'),
  brush: line(
    'M20.5 3.5c-4.5 1.6-8.5 5-10.7 8.7l2 2c3.7-2.2 7.1-6.2 8.7-10.7zM9 13.5c-2.2 0-3.5 1.5-3.5 3.3 0 1.6-.8 2.6-2.3 3 3.7 1.7 8.6.6 8.6-3.3',
  ),
  notesedit: line(
    'M12 3.5H6a2 2 0 0 0-2 2V18a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-5M8 15.5l.8-3.3 8.6-8.6a1.8 1.8 0 0 1 2.5 2.5l-8.6 8.6z',
  ),
  rename: line(
    'M12.5 7H5a2 2 0 0 0-2 2v6a2 2 0 0 0 2 2h7.5M19.5 7A2 2 0 0 1 21 9v6a2 2 0 0 1-1.5 2M16 4v16M14 4h4M14 20h4M6.5 12h4',
  ),
  save: diskette,
  saveas: shrunk(diskette) + pencilBadge,
  trash: line(
    'M4 6.5h16M9 6.5V5a1.5 1.5 0 0 1 1.5-1.5h3A1.5 1.5 0 0 1 15 5v1.5M6 6.5l.8 12.1a2 2 0 0 0 2 1.9h6.4a2 2 0 0 0 2-1.9L18 6.5M10 10.5V16M14 10.5V16',
  ),
  print:
    line('M7 8.5V4h10v4.5M7 17H5a2 2 0 0 1-2-2v-4.5a2 2 0 0 1 2-2h14a2 2 0 0 1 2 2V15a2 2 0 0 1-2 2h-2') +
    box(7, 13.5, 10, 7, 1),
  copy: box(8.5, 8.5, 12, 12) + line('M15.5 8.5v-3a2 2 0 0 0-2-2h-8a2 2 0 0 0-2 2v8a2 2 0 0 0 2 2h3'),
  paste:
    line('M9 5H7a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V7a2 2 0 0 0-2-2h-2M9 12h6M9 16h4') +
    box(9, 3, 6, 4, 1.2),
  cut: ring(6.5, 17.8, 2.7) + ring(17.5, 17.8, 2.7) + line('M8 15.5L16.5 3.5M16 15.5L7.5 3.5'),
  export: line(
    'M19 9V8l-5-5H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2M14 3v5h5M11 14h10.5M18.5 11l3 3-3 3',
  ),
  import: line(
    'M5 9V5a2 2 0 0 1 2-2h7l5 5v11a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2M14 3v5h5M2.5 14H13M10 11l3 3-3 3',
  ),
  export3d: shrunk(cube) + line('M15 18.5h6.5M18.8 15.8l2.7 2.7-2.7 2.7'),
  starplus: shrunk(star) + plusBadge,
  linkplus: shrunk(link) + plusBadge,
  linkminus: shrunk(link) + minusBadge,
  linkedit: shrunk(link) + pencilBadge,
  gridplus: shrunk(box(3, 3, 18, 18) + line('M9 3v18M15 3v18M3 9h18M3 15h18')) + plusBadge,
  image: picture,
  imageedit: shrunk(picture) + pencilBadge,
  imagesearch:
    line('M10 20H5a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2h14a2 2 0 0 1 2 2v4M3.5 17l5-4.5 1.5 1.2') +
    disc(8.3, 8.9, 1.6) +
    ring(15.5, 15.5, 3.7) +
    line('M18.3 18.3l3.2 3.2'),
  imagezoom: magnifier + line('M5.5 13.5l3-3 2.3 2.3 2-2 2.5 2.5'),
  autocolor:
    shrunk(palette + disc(7.5, 12, 1.7) + disc(10, 7.5, 1.7) + disc(15, 7.5, 1.7)) +
    line('M14.8 22l3.3-7.5 3.3 7.5M16 19.5h4.2'),
  bookmark: line('M7.5 3.5h9a1.5 1.5 0 0 1 1.5 1.5v15.5l-6-4.5-6 4.5V5a1.5 1.5 0 0 1 1.5-1.5z'),
  tag:
    line(
      'M4 5.5A1.5 1.5 0 0 1 5.5 4h6a2 2 0 0 1 1.4.6l6.8 6.8a2 2 0 0 1 0 2.8l-5.5 5.5a2 2 0 0 1-2.8 0l-6.8-6.8a2 2 0 0 1-.6-1.4z',
    ) + disc(8.5, 8.5, 1.5),
  filter: line('M4 4.5h16l-6.3 7.7v5.3L10.3 19.5v-7.3z'),
  keyboard:
    box(2.5, 6, 19, 12, 2.5) +
    [6.5, 10.2, 13.8, 17.5].map((x) => disc(x, 10, 1.1)).join('') +
    line('M8.5 14.3h7'),
  eye:
    line('M2.5 12C5 7.9 8.2 5.8 12 5.8s7 2.1 9.5 6.2c-2.5 4.1-5.7 6.2-9.5 6.2S5 16.1 2.5 12z') +
    ring(12, 12, 3),
  eyeoff: line(
    'M9.8 6a8.5 8.5 0 0 1 2.2-.2c3.8 0 7 2.1 9.5 6.2a16 16 0 0 1-2.6 3.3M15.2 17.6a9 9 0 0 1-3.2.6c-3.8 0-7-2.1-9.5-6.2a15 15 0 0 1 3.6-4.2M9.9 9.9a3 3 0 0 0 4.2 4.2M4 4l16 16',
  ),
  globe: ring(12, 12, 9) + line('M3 12h18M12 3c5 5.3 5 12.7 0 18M12 3c-5 5.3-5 12.7 0 18'),
  wikipedia: line('M5 6l4.8 13L15 6M9.5 6l4.8 13L19 6M2.5 6h4.5M8 6h3M13.5 6h3M17 6h4.5'),
  wikiimport:
    shrunk(line('M5 6l4.8 13L15 6M9.5 6l4.8 13L19 6M2.5 6h4.5M17 6h4.5')) +
    line('M18.5 14.5v7M15.8 18.8l2.7 2.7 2.7-2.7'),
  calendar:
    box(4, 5, 16, 15.5) +
    line('M4 10h16M8.5 3v4M15.5 3v4') +
    disc(8.2, 15.2, 1.3) +
    disc(12, 15.2, 1.3) +
    disc(15.8, 15.2, 1.3),
  ai: line(
    'M10.5 4.5c.9 5 2.7 6.8 7.5 7.7-4.8.9-6.6 2.7-7.5 7.7-.9-5-2.7-6.8-7.5-7.7 4.8-.9 6.6-2.7 7.5-7.7zM19 3v4.5M16.8 5.2h4.5',
  ),
  bird:
    line(
      'M19.3 7.3L22 8.3l-2.7 1c0 5.7-3.8 9.7-9.8 9.7H3l6.5-5.5V9.3a5 5 0 0 1 9.8-2zM12.5 12c.3 2.4-.6 3.7-2.5 4.5',
    ) + disc(15.6, 8.2),
  learn: cap,
  learnmap:
    ring(5.3, 12, 2.8) +
    disc(18, 5.8, 3.7) +
    ring(18, 18.2, 2.8) +
    solid('M15.2 18.2h5.6a2.8 2.8 0 0 1-5.6 0z') +
    line('M8.1 12c5 0 3.5-6.2 9-6.2M8.1 12c5 0 3 6.2 7.1 6.2'),
  share:
    ring(17.8, 5.5, 2.6) + ring(6, 12, 2.6) + ring(17.8, 18.5, 2.6) + line('M8.3 10.7l7.2-4M8.3 13.3l7.2 4'),
  pin: line(`${pushpin}M12 14v7`),
  pinned: line(`${pushpin}M12 14v7`) + solid('M9.5 3.5V10L6.5 13.5v.5h11v-.5L14.5 10V3.5z'),
  settings: gear,
  gearbox:
    box(3, 3, 18, 18, 3) +
    ring(12, 12, 2.8) +
    line(
      'M12 6.5v2M12 15.5v2M6.5 12h2M15.5 12h2M8.1 8.1l1.4 1.4M14.5 14.5l1.4 1.4M15.9 8.1l-1.4 1.4M9.5 14.5l-1.4 1.4',
    ),
  viewsettings:
    line('M3.5 6H12M17 6h3.5M3.5 12H6M11 12h9.5M3.5 18H13M18 18h2.5') +
    ring(14.5, 6, 2.2) +
    ring(8.5, 12, 2.2) +
    ring(15.5, 18, 2.2),
  wrench: line(
    'M20.3 7.3l-3 3-3.2-.4-.4-3.2 3-3a5.5 5.5 0 0 0-7 7L3.9 16.5a2.5 2.5 0 0 0 3.6 3.6l5.8-5.8a5.5 5.5 0 0 0 7-7z',
  ),
  database: line(
    'M4.5 6v12c0 1.7 3.4 3 7.5 3s7.5-1.3 7.5-3V6M4.5 12c0 1.7 3.4 3 7.5 3s7.5-1.3 7.5-3M4.5 6c0-1.7 3.4-3 7.5-3s7.5 1.3 7.5 3-3.4 3-7.5 3-7.5-1.3-7.5-3z',
  ),
  compass: ring(12, 12, 9) + line('M15.8 8.2l-2 5.6-5.6 2 2-5.6z'),
  panel: box(3, 4, 18, 16) + line('M9.5 4v16'),
  table,
  columns: box(3, 4, 18, 16) + line('M9 4v16M15 4v16'),
  rows: box(3, 4, 18, 16) + line('M3 9.3h18M3 14.7h18'),
  headerrow:
    box(3, 4, 18, 16) + solid('M5 4h14a2 2 0 0 1 2 2v4H3V6a2 2 0 0 1 2-2z') + line('M3 15h18M12 10v10'),
  mergecells: box(3, 4, 18, 16) + line('M7 9l3 3-3 3M17 9l-3 3 3 3'),
  splitcell: box(3, 4, 18, 16) + line('M12 4v16M8.7 9.5L6.2 12l2.5 2.5M15.3 9.5l2.5 2.5-2.5 2.5'),
  rowinsert: box(3, 4, 18, 7) + line('M12 4v7M12 14.5v6M9 17.5h6'),
  rowdelete: box(3, 4, 18, 7) + line('M12 4v7M9.5 15l5 5M14.5 15l-5 5'),
  colinsert: box(4, 3, 7, 18) + line('M4 12h7M17.5 9v6M14.5 12h6'),
  coldelete: box(4, 3, 7, 18) + line('M4 12h7M15 9.5l5 5M20 9.5l-5 5'),
  tabledelete: shrunk(table) + crossBadge,
  multiselect:
    box(8.5, 8.5, 12, 12) +
    line('M5.5 15.5a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2h8a2 2 0 0 1 2 2M11.7 14.7l2 2 3.8-4.2'),
  selectall: line(
    'M3.5 7V5.5a2 2 0 0 1 2-2H7M17 3.5h1.5a2 2 0 0 1 2 2V7M20.5 17v1.5a2 2 0 0 1-2 2H17M7 20.5H5.5a2 2 0 0 1-2-2V17M11 3.5h2M11 20.5h2M3.5 11v2M20.5 11v2M8 12l3 3 5-5.5',
  ),
  about: line('M12 6.5C10 5 7 4.5 3 4.5V18c4 0 7 .5 9 2 2-1.5 5-2 9-2V4.5c-4 0-7 .5-9 2zM12 6.5V20'),
  presentation:
    box(3, 3.5, 18, 13) +
    line('M12 16.5v4M8 20.5h8') +
    solid('M10 7.6v4.8q0 .9.8.4l4-2.4q.7-.4 0-.8l-4-2.4q-.8-.5-.8.4z'),
  speaker: line('M4 9.5v5h3.5L12 18.5v-13L7.5 9.5zM15.5 9a4.5 4.5 0 0 1 0 6M18 6.3a8 8 0 0 1 0 11.4'),
  vr: line(
    'M5 8.5h14a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2h-2.8a2 2 0 0 1-1.6-.8l-1-1.4a2 2 0 0 0-3.2 0l-1 1.4a2 2 0 0 1-1.6.8H5a2 2 0 0 1-2-2v-6a2 2 0 0 1 2-2zM6 8.5c.5-2.7 2.7-4 6-4s5.5 1.3 6 4',
  ),
  emoji: ring(12, 12, 9) + disc(9, 10, 1.3) + disc(15, 10, 1.3) + line('M8 14.2a4.7 4.7 0 0 0 8 0'),
};
