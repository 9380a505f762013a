/*
 * Builds just enough of a workspace to draw diagrams with the real drawing code, and hands tests
 * the means to do so as `window.page`. A scene names only what matters to a test; it is filled up
 * to a complete reply, put into a diagram and painted. View and drawing are shared by all calls,
 * so timing frames and reading pixels refer to the scene drawn last.
 */
import '../../src/strings';
import '../../src/tokens.css';
import type { DiagramProperties, ItemProperties, RelationProperties } from '../../protocol';
import { Core, defaultOptions, Session } from '../../src/core';
import { DiagramRoom } from '../../src/diagram';
import { Diagram } from '../../src/diagram/model/diagram';
import type { LaidOutItem, LaidOutRelation, LaidOutReply } from '../../src/diagram/records';
import type { Workspace } from '../../src/workspace';

/** Draws diagrams without a host and without a layout: the tests say where everything is. */
const element = document.querySelector<HTMLElement>('#diagram')!;
const container = document.createElement('div');
container.className = 'diagramcontainer';
element.append(container);

const rooms = { shell: {}, editing: {}, notes: {}, views: {} };
/**
 * The cast hides that this workspace is incomplete: shell, editing and notes are empty objects,
 * and code that reaches into them finds nothing.
 */
const grix = { element, container, options: defaultOptions, ...rooms } as unknown as Workspace;
const session = new Session('');
// The order counts: the diagram room receives the workspace itself, so session and core are put
// there before it, and the views get their flat view only from the finished room.
Object.assign(grix, { session, core: new Core(session, defaultOptions) });
Object.assign(grix, { diagram: new DiagramRoom(grix) });
Object.assign(grix.views, { shown: grix.diagram.flatView });
const { view, drawing } = grix.diagram;
Object.assign(view, { layout: 0, displayMode: 0, markRoot: 1, expandItems: 0, lightCards: 0, maxLevels: 4 });

/**
 * Places are required because no layout runs here; everything else has a default.
 */
export interface SceneItem extends Partial<LaidOutItem> {
  x: number;
  y: number;
  style?: ItemProperties;
}
interface SceneRelation extends Partial<LaidOutRelation> {
  f: number;
  t: number;
  style?: RelationProperties;
}
export interface Scene {
  items: SceneItem[];
  relations?: SceneRelation[];
  reply?: Partial<LaidOutReply>;
}

/** A laid-out reply from what a test cares about; item ids count from 1, the first one is the root. */
function replyOf({ items, relations = [], reply = {} }: Scene): LaidOutReply {
  // At zoom 1 the root gets a label width of 230 and a radius of 17, items on other levels 192 and
  // 10.
  const size = (level: number) => (level === 0 ? 1.15 : 0.96);
  const records = items.map((item, index): LaidOutItem => {
    const level = item.l ?? (index === 0 ? 0 : 1);
    const factor = size(level) * view.zoom;
    // The scene's own values are spread last, so whatever a test gives wins over these defaults.
    return {
      i: index + 1,
      n: `Item ${index + 1}`,
      u: '',
      o: '',
      dt: '',
      d: 0,
      ti: -1,
      tg: [],
      p: index === 0 ? -1 : 0,
      l: level,
      c: index === 0 ? items.length - 1 : 0,
      sn: index * 10,
      a: -1,
      mr: 0,
      hr: 0,
      tb: [],
      k: '',
      s: 0,
      f: 0,
      properties: item.style ?? null,
      z: 0,
      radius: Math.round(12 * (level === 0 ? 1.4 : 0.8) * view.zoom),
      textSize: Math.round(130 * factor),
      labelWidth: Math.round(200 * factor),
      ...item,
    };
  });
  const lines = relations.map(
    (relation, index): LaidOutRelation => ({
      r: index + 1,
      l: '',
      s: '',
      tr: -1,
      tg: [],
      v: 999999999,
      o: '',
      n: 0,
      c: 1,
      sn: 0,
      u: '',
      properties: relation.style ?? null,
      ...relation,
    }),
  );
  // Items and relations come after the spread, so `reply` can change the other fields but not
  // these two.
  return { n: 0, d: 1, p: '', ui: [], ri: [], it: [], rt: [], hl: [], ...reply, i: records, r: lines };
}

/** Shows a scene; with `from` as the transition between the two at a progress below 1000. */
async function draw(scene: Scene, settings: DiagramProperties = {}, from?: Scene, progress = 1000) {
  grix.session.readDiagramProperties(JSON.stringify(settings));
  const diagram = new Diagram(view, session);
  diagram.width = grix.diagram.page.clientWidth;
  diagram.height = grix.diagram.page.clientHeight;
  // The earlier scene is built first and the new one applied to the same diagram, which then knows
  // both ends of the transition. Without it there is nothing to move from.
  if (from) diagram.buildFromMap(replyOf(from));
  view.drawn = diagram;
  view.reply = replyOf(scene);
  diagram.updateFromMap(view.reply);
  drawing.fitLayers(true);
  await drawing.drawFrameWhenImagesLoaded(0, progress);
}

/** Milliseconds of script for each frame of a transition, as the browser shows them one after the other. */
async function frameTimes(frames: number, work = (progress: number) => drawing.drawFrame(progress)) {
  const times: number[] = [];
  for (let frame = 1; frame <= frames; frame++) {
    await new Promise(requestAnimationFrame);
    const started = performance.now();
    // The progress stays strictly between start and end: nine frames give 100, 200 and so on up to
    // 900.
    work(Math.round((1000 * frame) / (frames + 1)));
    times.push(performance.now() - started);
  }
  return times;
}

/** Colour and opacity of the drawn diagram at a point of the surface: on one of its tiles, or on what moves. */
function pixelAt(x: number, y: number): number[] {
  const { surface, tiles, diagram } = drawing.elements;
  const corner = surface.getBoundingClientRect();
  const [left, top] = [x + corner.left, y + corner.top];
  // Hidden layers have no width and are passed over. Right and bottom edges don't count, so a
  // point where two tiles meet belongs to one of them. Tiles are tried before the moving layer.
  const canvas = [...tiles.querySelectorAll('canvas'), diagram].find((layer) => {
    const box = layer.getBoundingClientRect();
    return box.width && left >= box.left && left < box.right && top >= box.top && top < box.bottom;
  });
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  // Where no layer covers the point, the canvas stays empty and the result is four zeros.
  if (canvas) {
    const box = canvas.getBoundingClientRect();
    // A canvas can hold more pixels than it takes up on the page. With 800 across 400 the ratio is
    // 2, so a point 10 from the left is pixel 20, and the picture is shifted by -20 to bring it
    // onto the single pixel that is read.
    const ratio = canvas.width / box.width;
    context.drawImage(canvas, -Math.round((left - box.left) * ratio), -Math.round((top - box.top) * ratio));
  }
  return [...context.getImageData(0, 0, 1, 1).data];
}

const page = { grix, view, drawing, draw, replyOf, frameTimes, pixelAt };
export type DrawingPage = typeof page;
Object.assign(window, { page });
