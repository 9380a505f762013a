import type { Grix } from '../../component';
import { wholeChips } from '../../diagram';
import { AgentError } from '../agentError';
import type { Tool, ToolTable } from '../command';
import { whenOpened } from '../shared/shortAnimations';

/** What lies over the application and belongs to the picture. */
const overlays = '.tvl-media-layer, .tvl-callout-layer';

const within = (value: unknown, usual: number, least: number, most: number): number =>
  Math.max(least, Math.min(most, Number(value) || usual));

/** Takes the place of a canvas in the copy of the page. */
function pictureOf(canvas: HTMLCanvasElement, source = canvas): HTMLImageElement {
  const { left, top, width, height } = canvas.getBoundingClientRect();
  const corner = canvas.offsetParent?.getBoundingClientRect() ?? new DOMRect();
  const picture = new Image();
  picture.src = source.toDataURL();
  const place = { left: left - corner.left, top: top - corner.top, width, height };
  picture.style.setProperty('position', 'absolute', 'important');
  for (const [name, value] of Object.entries(place))
    picture.style.setProperty(name, `${value}px`, 'important');
  return picture;
}

/** The whole window as the user sees it. */
async function drawPage({ views }: Grix, scale: number): Promise<HTMLCanvasElement> {
  const { snapdom } = await import('@zumer/snapdom');
  const scene = views.scene?.scene;
  const resolveNode = (node: Element) => {
    if (!(node instanceof HTMLCanvasElement)) return undefined;
    // An empty one would be seen as a picture that can't be loaded.
    if (!node.width || !node.height) return null;
    // What the graphics card has drawn is gone by the time it is asked for.
    if (node === scene?.canvas) return pictureOf(node, scene.takePicture(1));
    // The copy does not scroll, and what keeps its place in the window would lose it.
    return getComputedStyle(node).position === 'sticky' ? pictureOf(node) : undefined;
  };
  return snapdom.toCanvas(document.body, {
    scale,
    dpr: 1,
    clip: 'viewport',
    backgroundColor: '#ffffff',
    // Most of the page is closed panels.
    exclude: (node) => !node.checkVisibility(),
    excludeMode: 'remove',
    plugins: [{ name: 'canvases', resolveNode }, wholeChips],
  });
}

const tvl_capture_view: Tool = async (args, command) => {
  const start = performance.now();
  const quality = within(args.quality, 0.8, 0.3, 0.95);
  const scale = Math.min(1, within(args.maxSize, 1280, 320, 1920) / Math.max(innerWidth, innerHeight));
  await command.catchUp();
  await whenOpened();
  const { grix } = command;
  let picture: HTMLCanvasElement;
  try {
    picture = await drawPage(grix, scale);
  } catch (error) {
    throw new AgentError('ACTION_FAILED', `Aufnahme fehlgeschlagen: ${(error as Error)?.message ?? error}`);
  }
  const [, data] = picture.toDataURL('image/jpeg', quality).split(',');
  const layers = [...document.querySelectorAll(overlays)].filter((layer) => layer.checkVisibility());
  return {
    mimeType: 'image/jpeg',
    data,
    width: picture.width,
    height: picture.height,
    displayMode: grix.diagram.view.displayMode,
    rootItemId: grix.session.root,
    layers: 1 + layers.length,
    ms: Math.round(performance.now() - start),
  };
};

export const captureTools: ToolTable = { tvl_capture_view };
