type EventMap = WindowEventMap & DocumentEventMap & HTMLElementEventMap;

/** The event of a name with or without its owner: KeyboardEvent for "keydown.gxEvents". */
export type EventOf<Name extends string> = Name extends `${string} ${string}`
  ? Event
  : Name extends `${infer Type}.${string}`
    ? Type extends keyof EventMap
      ? EventMap[Type]
      : Event
    : Name extends keyof EventMap
      ? EventMap[Name]
      : Event;

export type Targets = EventTarget | Iterable<EventTarget> | null | undefined;

export interface ListenOptions {
  capture?: boolean;
  passive?: boolean;
  once?: boolean;
}

interface Binding {
  type: string;
  /** Owner and finer parts: ["gxEvents", "search"]. */
  owner: string[];
  listener: (event: Event) => void;
  options: AddEventListenerOptions;
}

const bindings = new WeakMap<EventTarget, Binding[]>();

export function eachTarget(targets: Targets): EventTarget[] {
  if (!targets) return [];
  // A form or a select is iterable itself.
  return 'addEventListener' in targets ? [targets] : [...targets];
}

const splitName = (name: string): [string, string[]] => {
  const [type, ...owner] = name.split('.');
  return [type!, owner];
};

/**
 * Binds a handler under an owner: `listen(document, 'keydown.gxEvents', …)`. Several names are separated by
 * blanks. A handler that returns false prevents the default action and ends the event's way up.
 */
export function listen<Name extends string>(
  targets: Targets,
  names: Name,
  handler: (event: EventOf<Name>) => unknown,
  options: ListenOptions = {},
): void {
  for (const target of eachTarget(targets)) {
    for (const name of names.split(' ').filter(Boolean)) {
      const [type, owner] = splitName(name);
      const binding: Binding = {
        type,
        owner,
        // Browsers make touch and wheel listeners of the page passive unless told otherwise.
        options: { passive: false, ...options },
        listener(event) {
          if (options.once) release(target, (other) => other === binding);
          if (handler(event as EventOf<Name>) !== false) return;
          // A touch that scrolls already can't be taken from the browser any more.
          if (event.cancelable) event.preventDefault();
          event.stopPropagation();
        },
      };
      bindings.set(target, [...(bindings.get(target) ?? []), binding]);
      target.addEventListener(type, binding.listener, binding.options);
    }
  }
}

/** Releases by owner (".gxEvents"), by event ("keydown") or by both ("keydown.gxEvents"). */
export function unlisten(targets: Targets, names: string): void {
  for (const target of eachTarget(targets)) {
    for (const name of names.split(' ').filter(Boolean)) {
      const [type, owner] = splitName(name);
      release(
        target,
        (binding) =>
          (type === '' || binding.type === type) && owner.every((part) => binding.owner.includes(part)),
      );
    }
  }
}

function release(target: EventTarget, matches: (binding: Binding) => boolean): void {
  const kept: Binding[] = [];
  for (const binding of bindings.get(target) ?? []) {
    if (matches(binding)) target.removeEventListener(binding.type, binding.listener, binding.options);
    else kept.push(binding);
  }
  bindings.set(target, kept);
}
