import { overlayCount, type Point, untilUncovered } from '../../core';
import { type ReportedItems, type ViewReport, viewSettings } from '../../views';
import { AgentError } from '../agentError';
import { type Arguments, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { wakeLater } from '../connection/wakeLater';
import { leavePresentedItem } from '../shared/loadingView';

const adjustTime = 500;
const flightTime = 600;

/** A number that may come as text; undefined where none was given. */
function readNumber(args: Arguments, name: string): number | undefined {
  const value = args[name];
  if (value === undefined || value === null) return undefined;
  const number = typeof value === 'string' && !value.trim() ? Number.NaN : Number(value);
  if (Number.isFinite(number)) return number;
  throw new AgentError('INVALID_ARGS', `${name} muss eine Zahl sein.`);
}

const look = ({ grix }: Command) => {
  const { zoom, stretch, rotation, perspective } = grix.diagram.view;
  return { zoom, distance: stretch, rotation, perspective };
};
type Look = ReturnType<typeof look>;

/** One after the other, as far as something changes by it. */
async function adjust(command: Command, wanted: Partial<Look>, duration: number): Promise<void> {
  const { zoom } = command.grix.editing;
  const change: Record<keyof Look, (value: number) => Promise<void>> = {
    zoom: (value) => zoom.setZoom(value, duration),
    distance: (value) => zoom.setStretch(value, duration),
    rotation: (value) => zoom.turn('rotation', value, duration),
    perspective: (value) => zoom.turn('perspective', value, duration),
  };
  for (const name of Object.keys(change) as (keyof Look)[]) {
    const value = wanted[name];
    if (value !== undefined && value !== look(command)[name]) await change[name](value);
  }
}

const tvl_adjust_view: Tool = async (args, command) => {
  const { zoom, stretch, rotation, perspective } = viewSettings;
  const wanted = {
    zoom: readNumber(args, 'zoom'),
    distance: readNumber(args, 'distance') ?? readNumber(args, 'stretch'),
    rotation: readNumber(args, 'rotation'),
    perspective: readNumber(args, 'perspective'),
  };
  const duration = args.animate === false ? 0 : adjustTime;
  await command.drawn();
  leavePresentedItem(command);
  if (args.reset) {
    const usual = { zoom: 1, distance: 1, rotation: 0, perspective: 0 };
    await adjust(command, usual, duration);
    return { reset: true, ...usual };
  }
  const within = {
    zoom: zoom.read(wanted.zoom),
    distance: stretch.read(wanted.distance),
    rotation: rotation.read(wanted.rotation),
    perspective: perspective.read(wanted.perspective),
  };
  await adjust(command, within, duration);
  command.emit('view_changed', look(command));
  return { adjusted: true, ...look(command) };
};

function readItems(items: unknown): ReportedItems | undefined {
  if (items === 'all' || items === 'visible') return items;
  return Array.isArray(items) ? items.flatMap((id) => readWhole(id) ?? []) : undefined;
}

const readPoint = (value: unknown): Point | undefined => {
  const { x, y } = (value ?? {}) as Partial<Point>;
  return typeof x === 'number' && typeof y === 'number' ? { x, y } : undefined;
};

/** Waits until nothing loads or moves; true when that took too long. */
async function waitUntilIdle(command: Command, timeout: number): Promise<boolean> {
  const idle = async () => {
    await command.catchUp();
    await command.grix.views.whenStill();
    await untilUncovered();
    return false;
  };
  let callOff = () => {};
  const tooLong = new Promise<boolean>((resolve) => {
    callOff = wakeLater(timeout, () => resolve(overlayCount > 0));
  });
  try {
    return await Promise.race([idle(), tooLong]);
  } finally {
    callOff();
  }
}

const tvl_measure_view: Tool = async (args, command) => {
  const { places } = command.grix.views;
  const measure = () => places.measureView(readItems(args.items), readPoint(args.nearestTo));
  if (!args.waitUntilIdle) {
    await command.drawn();
    return measure();
  }
  const start = performance.now();
  const timedOut = await waitUntilIdle(command, readNumber(args, 'timeoutMs') ?? 15_000);
  const waitedMs = Math.floor(performance.now() - start);
  return { ...measure(), waitedMs, timedOut };
};

const goals = ['all', 'labelHeight', 'coverage'] as const;

interface Fit {
  goal: (typeof goals)[number];
  margin: number;
  labelHeight: number;
  coverage: number;
  minZoom: number;
  maxZoom: number;
}

function readFit(args: Arguments): Fit {
  const { goal = 'all' } = args as Partial<Fit>;
  if (!goals.includes(goal))
    throw new AgentError('INVALID_ARGS', 'goal muss all, labelHeight oder coverage sein.');
  return {
    goal,
    margin: readNumber(args, 'margin') ?? 40,
    labelHeight: readNumber(args, 'labelHeight') ?? 90,
    coverage: readNumber(args, 'coverage') ?? 0.55,
    minZoom: readNumber(args, 'minZoom') ?? 0.15,
    maxZoom: readNumber(args, 'maxZoom') ?? 3,
  };
}

/** How much larger things have to become for labels to be read, or the area to be filled. */
function enlargement({ goal, labelHeight, coverage }: Fit, report: ViewReport): number {
  if (goal === 'labelHeight') return labelHeight / (report.label?.medianHeight || labelHeight);
  if (goal === 'coverage') return Math.sqrt(coverage / Math.max(0.01, report.coverage ?? coverage));
  return 1;
}

const between = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value));

/** Flies the camera to where the goal is reached; false when there is no such place. */
async function fitScene(command: Command, fit: Fit, duration: number | undefined): Promise<boolean> {
  const { places, scene } = command.grix.views;
  const { camera, controls } = scene!.scene!;
  const present = camera.position.distanceTo(controls.target);
  const factor = enlargement(fit, places.measureView());
  const whole = places.fitCamera3D(fit.margin);
  const end =
    factor === 1 || !whole ? whole : places.fitCamera3D(fit.margin, (factor * whole.distance) / present);
  if (!end) return false;
  end.distance = between(present / fit.maxZoom, end.distance, present / fit.minZoom);
  end.position.sub(end.target).setLength(end.distance).add(end.target);
  const usual = command.grix.diagram.view.animateTransitions ? flightTime : 0;
  await places.animateCamera3D(end, Math.max(0, duration ?? usual));
  return true;
}

/** Zooms until the goal is reached; gives how often. */
async function fitPage(command: Command, fit: Fit, maxRounds: number): Promise<number> {
  const { diagram, views } = command.grix;
  for (let rounds = 0; ; rounds++) {
    const report = views.places.measureView();
    const { bbox } = report;
    if (!bbox || rounds >= maxRounds) return rounds;
    const free = views.places.getFreeViewportRect();
    const room = Math.min(
      (free.width - 2 * fit.margin) / Math.max(1, bbox.width),
      (free.height - 2 * fit.margin) / Math.max(1, bbox.height),
    );
    const factor = fit.goal === 'all' ? room : enlargement(fit, report);
    const { zoom } = diagram.view;
    const wanted = between(fit.minZoom, Math.floor(100 * zoom * factor) / 100, fit.maxZoom);
    const next = viewSettings.zoom.read(wanted) ?? zoom;
    if (Math.abs(factor - 1) < 0.03 || Math.abs(next - zoom) < 0.005) return rounds;
    await adjust(command, { zoom: next }, rounds ? 0 : adjustTime);
    command.emit('view_changed', look(command));
  }
}

/** Brings the drawing to the middle of what no panel covers. */
async function center({ grix }: Command): Promise<void> {
  const { diagram, views } = grix;
  const { places } = views;
  const { bbox } = places.measureView();
  if (!bbox) return;
  await places.show({ area: bbox }, { middle: true });
  const [now, free] = [places.measureView().bbox!, places.getFreeViewportRect(bbox)];
  if (now.width > free.width || now.height > free.height) return;
  // The page doesn't scroll where everything fits into it.
  const shift = {
    x: (free.left + free.right - now.left - now.right) / 2,
    y: (free.top + free.bottom - now.top - now.bottom) / 2,
  };
  await diagram.refresh({ duration: adjustTime, shift });
}

const tvl_fit_view: Tool = async (args, command) => {
  const { views } = command.grix;
  const fit = readFit(args);
  const maxRounds = readNumber(args, 'maxRounds') ?? 5;
  const duration = readNumber(args, 'durationMs');
  await command.drawn();
  const is3D = views.scene !== undefined;
  if (is3D && !views.scene?.scene)
    throw new AgentError('NOT_SUPPORTED', '3D-Kamera noch nicht initialisiert.');
  if (command.isDryRun) return { wouldFit: fit.goal, dryRun: true };
  leavePresentedItem(command);
  const { places } = views;
  if (args.follow !== undefined)
    places.cameraFollow3D = is3D && args.follow === true ? { margin: fit.margin } : undefined;
  const rounds = is3D
    ? Number(await fitScene(command, fit, duration))
    : await fitPage(command, fit, maxRounds);
  if (views.shown.traits.flat && args.center !== false) await center(command);
  return { ...places.measureView(readItems(args.items)), rounds, goal: fit.goal };
};

type Triple = Record<'x' | 'y' | 'z', number>;

/** Without a sign for nothing. */
const round = (value: number): number => Math.round(1e4 * value) / 1e4 + 0;
const toTriple = ({ x, y, z }: Triple): Triple => ({ x: round(x), y: round(y), z: round(z) });

function readTriple(args: Arguments, name: string): Triple | undefined {
  if (args[name] === undefined) return undefined;
  const { x, y, z } = (args[name] ?? {}) as Triple;
  if ([x, y, z].every(Number.isFinite)) return { x, y, z };
  throw new AgentError('INVALID_ARGS', `${name} braucht x, y und z als Zahlen.`);
}

const tvl_set_camera_3d: Tool = async (args, command) => {
  const [position, rotation] = [readTriple(args, 'position'), readTriple(args, 'rotation')];
  await command.catchUp();
  const scene = command.grix.views.scene?.scene;
  if (!scene) return { camera3DUpdated: false, hint: '3D-Kamera noch nicht initialisiert.' };
  leavePresentedItem(command);
  scene.placeCamera(position, rotation);
  if (args.lock !== undefined) scene.controls.enabled = !args.lock;
  return { camera3DUpdated: true, locked: !scene.controls.enabled };
};

const tvl_get_camera_3d: Tool = async (_, command) => {
  await command.catchUp();
  const { camera, controls } = command.grix.views.scene?.scene ?? {};
  if (!camera || !controls) {
    const message = '3D-Kamera ist nicht initialisiert - erst in die 3D-Ansicht wechseln.';
    throw new AgentError('NOT_SUPPORTED', message);
  }
  const { fov, aspect, near, far } = camera;
  return {
    position: toTriple(camera.position),
    rotation: toTriple(camera.rotation),
    fov,
    aspect,
    near,
    far,
    target: toTriple(controls.target),
    distance: round(camera.position.distanceTo(controls.target)),
    locked: !controls.enabled,
  };
};

/** How large things are seen, from where, and what of them is in sight. */
export const cameraTools: ToolTable = {
  tvl_adjust_view,
  tvl_measure_view,
  tvl_fit_view,
  tvl_set_camera_3d,
  tvl_get_camera_3d,
};
