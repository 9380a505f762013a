/** The message says where a text breaks; the user reads it in the dialog. */
export class UnreadableText extends Error {
  override readonly name = 'UnreadableText';
}
