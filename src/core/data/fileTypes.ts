import type { Rgb } from '../graphics/colors';

interface FileTypeIcon {
  /** Index in the strip of file icons; the next one is the highlighted variant. */
  icon: number;
  pattern: RegExp;
  color: Rgb;
}

const rule = (icon: number, pattern: RegExp, ...color: Rgb): FileTypeIcon => ({ icon, pattern, color });

/** The first rule whose pattern is found anywhere in an address or file name wins. */
export const fileTypeIcons: readonly FileTypeIcon[] = [
  rule(0, /\.doc/i, 0, 77, 153),
  rule(2, /\.xls/i, 2, 99, 26),
  rule(4, /\.ppt/i, 205, 63, 44),
  rule(6, /\.one/i, 129, 55, 134),
  rule(10, /\.pdf/i, 225, 8, 8),
  rule(18, /\.qdb/i, 53, 91, 233),
  rule(16, /\.(?:gif|bmp|jpe?g|png)/i, 254, 128, 1),
  rule(22, /\.(?:html?|md|txt)|textNote|note|text\/html/i, 227, 76, 38),
  rule(24, /\.(?:js|py|php|css|json|xml|cpp|c)/i, 107, 70, 193),
  rule(26, /\.(?:zip|rar|7z|tar|gz)/i, 217, 119, 6),
  rule(28, /\.(?:mp3|wav|aac|flac|ogg)/i, 225, 29, 72),
  rule(30, /\.(?:mp4|avi|mkv|mov|webm)/i, 30, 64, 175),
  rule(32, /\.(?:svg|ai|psd|drawio)/i, 14, 116, 144),
  rule(12, /mailto:\/\//i, 24, 116, 196),
  rule(8, /https?:\/\//i, 29, 85, 164),
  rule(20, /itemid:\/\//i, 53, 91, 233),
  rule(14, /file:\/\//i, 0, 159, 45),
  rule(14, /(?:)/, 0, 159, 45),
];

/** The icon for a link, or for the name of an attachment followed by "." and its type. */
export const getFileTypeIcon = (text: string): FileTypeIcon =>
  fileTypeIcons.find(({ pattern }) => pattern.test(text))!;
