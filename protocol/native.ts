import type { AnyRequest, Flag, Int } from './fields';

/** Commands and notices for a native application around the page; the local host refuses them. */
interface NativeActions {
  /** The reply names a file (`f`) that holds the repository record; on the web it is an address. */
  repository: { id: Int; preview: Flag };
  loadfile: { extensions?: string; tag?: string };
  selectfile: object;
  sendfile: { base64data: string; extension: string; mimetype?: string };
  shellexecute: { file: string };
  launchfile: { file: string };
  launchurl: { file: string };
  setuserinterfacescalefact: { scalefact: number };
  onbackbtnpressedcallback: { backbtnhandled: Flag };
  diagramready: { diagramWidth: number; diagramHeight: number };
  fullscreen: { fullscreen: Flag };
  seteditmode: { editmode: Flag };
  /** Item and relation, search text, and whether it became the root. */
  onitemselected: { i: Int; r?: Int; search?: string; setasroot?: Flag; redraw?: Flag; f?: Int };
  onitemmodified: { i: Int; r?: Int; search?: string; setasroot?: Flag; redraw?: Flag; f?: Int };
  onrelationselected: { i?: Int; r: Int; redraw?: Flag };
  onrelationmodified: { r: Int };
  onsettingschanged: Record<string, unknown>;
}

export type NativeRequest = {
  [Name in keyof NativeActions]: { action: Name } & NativeActions[Name] & AnyRequest;
}[keyof NativeActions];
