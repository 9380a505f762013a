import { line, ring, solid } from '../strokes';

/** Its filling shows the present colour of what the button formats. */
const swatch =
  '<rect class="tvl-format-swatch" x="3" y="19" width="18" height="4" rx="1" fill="currentColor" stroke-width="0.8" stroke-opacity="0.75"/>';

const ruled = (y: number, width: number, dashes = '') =>
  `<path d="M4 ${y}h16" stroke-width="${width}"${dashes && ` stroke-dasharray="${dashes}"`}/>`;

/** What the bars beside items and relations change. */
export const formats = {
  fill:
    line('M8 2l8.5 8-5.3 5.1a1.6 1.6 0 0 1-2.3 0L4 10.4a1.5 1.5 0 0 1 0-2.1L9.7 3.6M4 9.6h12') +
    solid('M19.3 10.8c1.2 1.6 1.9 2.5 1.9 3.4a1.9 1.9 0 0 1-3.8 0c0-.9.7-1.8 1.9-3.4z') +
    swatch,
  textcolor: line('M6.5 15.5L12 2.5l5.5 13M8.6 10.8h6.8') + swatch,
  linecolor: ring(6, 13, 2.4) + ring(18, 4.4, 2.4) + line('M8 11.6l8-5.8') + swatch,
  linestyle: ruled(6, 1.8) + ruled(12, 1.8, '3.4 2.9') + ruled(18, 2.2, '0.1 3.95'),
  linewidth: ruled(5.5, 1) + ruled(11, 2.4) + ruled(17.5, 4.2),
};
