import './diagramPage.css';

/** The scrolled page of the diagram with its stacked layers, from back to front. */
export interface DiagramPage {
  /** The scrolling element. */
  page: HTMLElement;
  /** As large as the diagram; holds the layers. */
  surface: HTMLElement;
  background: HTMLCanvasElement;
  /** Shows the diagram while it moves. */
  diagram: HTMLCanvasElement;
  /** Holds what is drawn of the diagram when it rests. */
  tiles: HTMLElement;
  /** Spotlight, hover marks and rubber lines. */
  marks: HTMLCanvasElement;
  textLayer: HTMLElement;
}

/** Builds the page of the diagram as the last child of the container. */
export function buildDiagramPage(container: HTMLElement): DiagramPage {
  const page = addTo(container, 'div', 'grixpage restoredscreengrixpage');
  const surface = addTo(page, 'div', 'igrix');
  const layers = {
    background: addTo(surface, 'canvas', 'canvas1'),
    diagram: addTo(surface, 'canvas', 'canvas5'),
    tiles: addTo(surface, 'div', 'tvl-tiles'),
    marks: addTo(surface, 'canvas', 'canvas9'),
  };
  // Canvases are as small as possible until something is drawn on them.
  for (const canvas of surface.querySelectorAll('canvas')) canvas.width = canvas.height = 0;
  const textLayer = addTo(surface, 'div', 'textlayer');
  return { page, surface, ...layers, textLayer };
}

function addTo<K extends 'div' | 'canvas'>(
  parent: HTMLElement,
  tag: K,
  className: string,
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  element.className = className;
  parent.append(element);
  return element;
}
