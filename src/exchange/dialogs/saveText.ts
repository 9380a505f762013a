import {
  downloadFile,
  isAndroidHost,
  isAppleHost,
  isStoreHost,
  pause,
  requestAction,
  sendNativeAction,
  utf8ToBase64,
} from '../../core';

declare global {
  interface Window {
    /** Some hosts keep or share a text themselves. */
    saveTextData?: (text: string, extension: string) => void;
    sendTextData?: (text: string, extension: string) => void;
  }
}

export interface TextFile {
  text: string;
  extension: string;
  mimeType: string;
}

/** So many characters become bytes at a time. */
const pieceLength = 2 ** 20;

/** A text of any length as a file, without holding up the page. */
async function toFile({ text, mimeType }: TextFile): Promise<Blob> {
  // By this mark spreadsheets know how the letters are written.
  const parts = mimeType === 'text/csv' ? [new Blob(['\uFEFF'])] : [];
  for (let start = 0; start < text.length; ) {
    let end = start + pieceLength;
    // A character in two halves is not cut.
    if (/[\uD800-\uDBFF]/.test(text.charAt(end - 1))) end++;
    parts.push(new Blob([text.slice(start, end)]));
    start = end;
    await pause();
  }
  return new Blob(parts, { type: mimeType });
}

/** Saves a text as a file, with the host's own dialog where it has one. False when the user thought better of it. */
export async function saveText(file: TextFile, viaHost: boolean): Promise<boolean> {
  if (!viaHost) {
    downloadFile(await toFile(file), `knowledgebase.${file.extension}`);
    return true;
  }
  return new Promise((resolve, reject) => {
    const answer = (result: unknown) => resolve(Number(result) !== 0);
    window.savefilecallback = answer;
    if (isStoreHost() || isAppleHost()) {
      window.saveTextData?.(file.text, file.extension);
      return;
    }
    const { text, extension, mimeType: mimetype } = file;
    const request = { action: 'savefile', base64data: utf8ToBase64(text), extension, mimetype } as const;
    requestAction(request).then(answer, reject);
  });
}

export const canSendText = (): boolean => isStoreHost() || isAndroidHost();

/** Shares a text with other applications of the device. */
export function sendText({ text, extension, mimeType }: TextFile): Promise<void> {
  if (isStoreHost()) {
    window.sendTextData?.(text, extension);
    return Promise.resolve();
  }
  return new Promise((resolve) => {
    const base64data = utf8ToBase64(text);
    sendNativeAction({ action: 'sendfile', base64data, extension, mimetype: mimeType }, () => resolve());
  });
}
