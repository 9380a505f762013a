import { escapeHtml, isRichLabel } from '../../core';

/** A text from outside as a name or description: it is never markup, however it begins. */
export const toLabelText = (text: string): string =>
  isRichLabel(text.trim()) ? `<html>${escapeHtml(text.trim())}</html>` : text.trim();
