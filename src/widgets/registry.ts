const controls = new WeakMap<Element, Control>();

/**
 * A reusable control on a page element. Its operations are the methods with all-lower-case names, so that
 * scripts can call them by name; everything else of a subclass stays private.
 */
export abstract class Control<E extends HTMLElement = HTMLElement> {
  readonly element: E;
  /** Inside a modern side gallery controls take their modern presentation; decided once, at creation. */
  protected readonly modern: boolean;

  /** @param id class by which scripts and tours find the control; `kind` is the control's own class */
  constructor(element: E, id = '', kind = '') {
    this.element = element;
    this.modern = element.closest('.tvl-sidegallery-modern') !== null;
    element.classList.add(...`${id} ${kind}`.split(/\s+/).filter(Boolean));
    controls.set(element, this);
  }
}

/** The control of an element: of the given class when one is given, else of any. */
export function controlOf(element: Element | null | undefined): Control | undefined;
export function controlOf<T extends Control>(
  element: Element | null | undefined,
  // biome-ignore lint/suspicious/noExplicitAny: any constructor serves to name the class
  kind: abstract new (...parameters: any[]) => T,
): T | undefined;
export function controlOf(
  element: Element | null | undefined,
  kind?: abstract new (...parameters: never[]) => Control,
): Control | undefined {
  const control = element ? controls.get(element) : undefined;
  return !kind || control instanceof kind ? control : undefined;
}

/** Calls an operation of an element's control by its name. A name that is no operation does nothing. */
export function callControl(
  element: Element | null | undefined,
  name: string,
  ...parameters: unknown[]
): unknown {
  const control = controlOf(element);
  if (!control || name === 'constructor' || !/^[a-z][a-z0-9]*$/.test(name)) return undefined;
  const operation: unknown = Reflect.get(control, name);
  return typeof operation === 'function' ? operation.apply(control, parameters) : undefined;
}
