/** What a host that keeps several knowledge bases lets the page do with them. */
export interface KnowledgeBaseFiles {
  /**
   * Opens another one in this page, with its name in the title and in the address of the page. A changed note is saved
   * or asked about first. False: the user stayed, or it could not be opened.
   */
  open(id: number, name: string): Promise<boolean>;
  /** The same for whoever has no user before it: a changed note is saved without a question, and nothing is told. */
  openUnasked(id: number, name: string): Promise<boolean>;
  /** Some were made or deleted, but not by the user: the panel lists those that there are now. */
  listAnew(): void;
}
