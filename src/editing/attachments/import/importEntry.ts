import type { ImportedFile } from '../../../../protocol';
import { formatDateByLanguage } from '../../../core';
import { makeFileAddress } from './fileAddress';

/** A file that waits to be imported. */
export interface ImportEntry {
  /** With its extension. */
  name: string;
  file: Blob;
  /** Milliseconds, when known. */
  modified?: number;
  /** Missing for documents. */
  picture?: { width: number; height: number };
  /** PNG as a data address; "" for documents. */
  preview: string;
  /** Where it was found in the web. */
  source?: string;
  /** What a metadata file tells of it. */
  details?: FileDetails;
  /** Another file that came with it is called the same: it replaces nothing. */
  hasNamesake?: boolean;
}

export interface FileDetails {
  name?: string;
  description?: string;
  content?: string;
  uri?: string;
  /** Base64 of a PNG. */
  preview?: string;
}

export const splitName = (name: string): [stem: string, extension: string] => {
  const dot = name.lastIndexOf('.');
  return dot < 0 ? [name, ''] : [name.slice(0, dot), name.slice(dot + 1).toLowerCase()];
};

/** The name under which it is listed. */
export const shownName = ({ name, details }: ImportEntry): string => details?.name || splitName(name)[0];

function sizeText(bytes: number): string {
  const megabyte = 2 ** 20;
  return bytes >= megabyte
    ? `${Math.round((10 * bytes) / megabyte) / 10} MB`
    : `${Math.max(1, Math.round(bytes / 1024))} KB`;
}

const base64Of = (address: string): string => address.slice(address.indexOf(',') + 1);

/** The last part of a picture's type, but for icons, whose types no system knows as an extension. */
export const extensionOf = (type: string): string =>
  type.endsWith('icon') ? 'ico' : type.replace(/^image\/|\+.*$/g, '');

/**
 * Marks those that would replace one another, as they have the same name and type and no address of their own: files
 * from several folders, for example.
 */
export function markNamesakes(entries: readonly ImportEntry[], largestSide: number): ImportEntry[] {
  const keys = entries.map((entry) => {
    const { name, picture, file, details } = entry;
    if (details?.uri) return undefined;
    const ownType = picture ? extensionOf(file.type) : splitName(name)[1];
    // Pictures that are made smaller become one of two types.
    const isLarge = picture && Math.max(picture.width, picture.height) > largestSide;
    const type = isLarge && ownType !== 'jpeg' ? 'png' : ownType;
    return `${shownName(entry)}.${type}`;
  });
  const repeated = new Set(keys.filter((key, index) => key && keys.indexOf(key) !== index));
  return entries.map((entry, index) => (repeated.has(keys[index]) ? { ...entry, hasNamesake: true } : entry));
}

/** What the host stores of a file: `data` is its data address, `picture` its size when it was made to fit. */
export function describeFile(
  entry: ImportEntry,
  data: string,
  picture = entry.picture,
): Omit<ImportedFile, 'i' | 'u' | 'f' | 'l'> {
  const { name, modified, source, details = {}, preview } = entry;
  const type = /^data:([^;,]*)/.exec(data)![1]!;
  const shown = shownName(entry);
  const extension = picture ? extensionOf(type) : splitName(name)[1];
  const size = picture ? `${picture.width} x ${picture.height} px` : sizeText(0.75 * base64Of(data).length);
  const date = modified ? `, ${formatDateByLanguage(new Date(modified))}` : '';
  return {
    n: shown,
    d: details.description || size + date,
    // Of a file from the web the host finds out by itself what it is.
    dt: source ? '' : extension,
    mt: source ? '' : type,
    id: base64Of(data),
    sid: details.preview ?? base64Of(preview),
    ip: JSON.stringify({ ap: name, rp: name, ift: 0, sp: 1, lm: modified, url: source || undefined }),
    uri: details.uri || makeFileAddress(shown, extension),
    c: details.content,
    ag: entry.details ? 0 : 1,
  };
}
