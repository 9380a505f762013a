import { box, disc, faint, line, ring, solid } from '../strokes';

/** Arrows, marks and the signs of playing: what buttons do. */
export const signs = {
  empty: '',
  arrowleft: line('M20 12H4M10.5 5.5L4 12l6.5 6.5'),
  arrowright: line('M4 12h16M13.5 5.5L20 12l-6.5 6.5'),
  arrowup: line('M12 20V4M5.5 10.5L12 4l6.5 6.5'),
  arrowdown: line('M12 4v16M5.5 13.5L12 20l6.5-6.5'),
  arrowrightsmall: line('M9.5 6.5L15 12l-5.5 5.5'),
  arrowdownsmall: line('M6.5 9.5L12 15l5.5-5.5'),
  caretdown: solid('M7.5 9.5h9q1.2 0 .4.9l-4.2 4.7q-.7.7-1.4 0l-4.2-4.7q-.8-.9.4-.9z'),
  triangleleft: solid('M16 7v10q0 1.3-1.1.6L7.5 12.6q-.8-.6 0-1.2l7.4-5q1.1-.7 1.1.6z'),
  triangleright: solid('M8 7v10q0 1.3 1.1.6l7.4-5q.8-.6 0-1.2l-7.4-5Q8 5.7 8 7z'),
  plus: line('M12 5v14M5 12h14'),
  minus: line('M5 12h14'),
  plusbox: box(4, 4, 16, 16) + line('M12 8v8M8 12h8'),
  minusbox: box(4, 4, 16, 16) + line('M8 12h8'),
  cross: line('M6 6l12 12M18 6L6 18'),
  xsmall: line('M8 8l8 8M16 8l-8 8'),
  closecircle: ring(12, 12, 9) + line('M9 9l6 6M15 9l-6 6'),
  check: line('M4.5 12.5l5 5L19.5 7'),
  checkthin: line('M5.5 12.5l4.2 4.2 8.8-9.2', 1.4),
  undo: line('M8.5 4.5L4 9l4.5 4.5M4 9h10.5a5.25 5.25 0 0 1 0 10.5H9'),
  redo: line('M15.5 4.5L20 9l-4.5 4.5M20 9H9.5a5.25 5.25 0 0 0 0 10.5H15'),
  cycle: line('M4 11a8 8 0 0 1 14.5-3.7L20 9M20 4v5h-5M20 13a8 8 0 0 1-14.5 3.7L4 15M4 20v-5h5'),
  rotate: line('M20 4v5h-5M19.6 9A8.2 8.2 0 1 0 20.2 13'),
  swap: line('M4 8h16M16.5 4.5L20 8l-3.5 3.5M20 16H4M7.5 12.5L4 16l3.5 3.5'),
  move: line(
    'M12 3v18M3 12h18M9.2 5.8L12 3l2.8 2.8M9.2 18.2L12 21l2.8-2.8M5.8 9.2L3 12l2.8 2.8M18.2 9.2L21 12l-2.8 2.8',
  ),
  stretch: line('M3 5v14M21 5v14M7 12h10M9.7 9.3L7 12l2.7 2.7M14.3 9.3L17 12l-2.7 2.7'),
  expand: line('M14 4h6v6M20 4l-7 7M10 20H4v-6M4 20l7-7'),
  compress: line('M13.5 4.5v6h6M20.5 3.5l-7 7M10.5 19.5v-6h-6M3.5 20.5l7-7'),
  fullscreen: line(
    'M4 9V6a2 2 0 0 1 2-2h3M15 4h3a2 2 0 0 1 2 2v3M20 15v3a2 2 0 0 1-2 2h-3M9 20H6a2 2 0 0 1-2-2v-3',
  ),
  openexternal: line('M14 4h6v6M20 4l-9 9M18.5 14v4a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V7.5a2 2 0 0 1 2-2h4'),
  logout: line('M10 4H6a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h4M10 12h10.5M16.5 8l4 4-4 4'),
  upload: line('M12 15.5V4M7.5 8.5L12 4l4.5 4.5M4 15v3a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-3'),
  download: line('M12 4v11.5M7.5 11l4.5 4.5 4.5-4.5M4 15v3a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-3'),
  merge: line('M3.5 6H6c4.5 0 4 6 8.5 6h6M3.5 18H6c4.5 0 4-6 8.5-6M17 8.5l3.5 3.5-3.5 3.5'),
  dots: disc(5, 12, 1.8) + disc(12, 12, 1.8) + disc(19, 12, 1.8),
  info: ring(12, 12, 9) + line('M12 11.5V16') + disc(12, 8),
  help: ring(12, 12, 9) + line('M9.4 9.6a2.7 2.7 0 1 1 4.2 2.3c-1.1.7-1.6 1.1-1.6 2.1') + disc(12, 16.8),
  play: line('M7 5.2v13.6a1 1 0 0 0 1.5.8l10.8-6.8a1 1 0 0 0 0-1.6L8.5 4.4A1 1 0 0 0 7 5.2z'),
  pause: box(5.5, 4.5, 4, 15, 1.3) + box(14.5, 4.5, 4, 15, 1.3),
  playback: ring(12, 12, 9) + solid('M10 8.6v6.8q0 .9.8.4l5-3.3q.7-.5 0-1l-5-3.3q-.8-.5-.8.4z'),
  record: ring(12, 12, 9) + disc(12, 12, 4),
  stop:
    ring(12, 12, 9) + solid('M9.5 8.5h5a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-5a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1z'),
  speed: line('M5.6 19.4a9 9 0 1 1 12.8 0M12 14l4-4.5') + disc(12, 14, 1.8),
  transition:
    ring(15.5, 12, 5.5) +
    faint(line('M9 6.8a7 7 0 0 0 0 10.4'), 0.7) +
    faint(line('M5 6.8a7 7 0 0 0 0 10.4'), 0.35),
  target: ring(12, 12, 9) + ring(12, 12, 4.8) + disc(12, 12, 1.5),
  center: ring(12, 12, 6) + line('M12 2.5v5M12 16.5v5M2.5 12h5M16.5 12h5'),
};
