import { isRecord } from '../../../core';
import type { FileDetails } from './importEntry';

/** What a file "metadata.json" tells of the files beside it. */
export interface Metadata {
  /** Decides whether existing records are replaced. */
  update?: boolean;
  files: Map<string, FileDetails>;
}

export const isMetadataFile = (name: string): boolean => name.toLowerCase().endsWith('metadata.json');

/** Undefined when it can't be read. */
export function parseMetadata(text: string): Metadata | undefined {
  let content: unknown;
  try {
    content = JSON.parse(text);
  } catch {
    return undefined;
  }
  if (!isRecord(content)) return undefined;
  const files = new Map<string, FileDetails>();
  for (const [name, details] of Object.entries(isRecord(content.files) ? content.files : {})) {
    if (!isRecord(details)) continue;
    const texts = ['name', 'description', 'content', 'uri', 'preview'].flatMap((key) => {
      const value = details[key];
      return typeof value === 'string' ? [[key, value]] : [];
    });
    files.set(name, Object.fromEntries(texts));
  }
  return { update: 'update' in content ? Boolean(content.update) : undefined, files };
}
