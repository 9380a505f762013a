/**
 * What rooms that are not built yet will be asked for. Whoever builds an operation takes its entry out of
 * here and drops the question marks at its callers.
 */
// biome-ignore-all lint/suspicious/noEmptyInterface: filled by the callers
export interface ShellRoom {}
export interface EditingRoom {}
export interface NotesRoom {}
export interface ViewsRoom {}
export interface ExchangeRoom {}
export interface LearningRoom {
  /** Learn-map status by item id; undefined while the learn map is off. */
  getLearnStatusByItem?(): Map<number, number> | undefined;
}
export interface PresentationRoom {}
export interface AgentRoom {}
