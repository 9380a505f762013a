import { type Point, type Rgb, readColor, type Session, toCssRgb } from '../../../core';
import type { DiagramView } from '../../diagramView';
import { pageColor } from '../../model/pageColor';
import type { CanvasLayers } from '../canvas/canvasLayers';
import type { DiagramPage } from '../canvas/diagramPage';
import { loadPattern, paintPattern } from './backgroundPatterns';

const pictureStyles = ['image-from-root', 'image-from-repository'];
const sceneStyles = ['starfield', 'grid'];
const night: Rgb = [8, 10, 22];
/** These do not repeat: they fill the view and stay in place while the diagram scrolls. */
const staticStyles = [
  ...pictureStyles,
  'none',
  'perspective',
  'edge-circles',
  'triangles',
  'phyllotaxis-full',
  'nebula',
];

const isImageBackground = (style: string): boolean => pictureStyles.includes(style);

/** What lies behind the diagram: a colour, a pattern or a picture. */
export class Background {
  readonly #view: DiagramView;
  readonly #session: Session;
  readonly #elements: DiagramPage;
  readonly #layers: CanvasLayers;
  /** Finds the picture of a style that shows one. */
  loadPicture: (style: string) => Promise<HTMLImageElement | undefined> = async () => undefined;
  /** The picture shown last. */
  image: HTMLImageElement | undefined;
  #drawn = '';
  #newest = 0;

  constructor(view: DiagramView, session: Session, elements: DiagramPage, layers: CanvasLayers) {
    this.#view = view;
    this.#session = session;
    this.#elements = elements;
    this.#layers = layers;
  }

  get style(): string {
    return this.#session.diagramProperties.bp ?? 'perspective';
  }

  get style3D(): string {
    return this.#session.diagramProperties.bp3d ?? 'starfield';
  }

  isStaticBackgroundStyle(): boolean {
    return staticStyles.includes(this.style);
  }

  /** The colour behind the diagram; of the 3D view with its own backgrounds a night sky. */
  getBackgroundColor(is3D = false): Rgb {
    const stored = readColor(this.#session.diagramProperties.bc);
    if (stored) return stored;
    return is3D && sceneStyles.includes(this.style3D) ? night : pageColor();
  }

  /** Draws the background when it looks different from before; `again` also looks for its picture anew. */
  refresh(resized: boolean, again: boolean): void {
    const look = this.#look();
    // The knowledge base's colour shows through a translucent background, not the page's.
    const { bc } = this.#session.diagramProperties;
    this.#elements.page.style.backgroundColor = readColor(bc) ? toCssRgb(bc) : '';
    const mayDiffer = this.style === 'image-from-root' || (again && isImageBackground(this.style));
    if (resized || mayDiffer || look !== this.#drawn) void this.drawBackground();
  }

  /** Draws on where the page has scrolled to. */
  followScroll(): void {
    if (!this.isStaticBackgroundStyle()) void this.drawBackground();
  }

  /** Paints the layer behind the diagram. The newest call wins. */
  async drawBackground(): Promise<void> {
    const own = ++this.#newest;
    this.#drawn = this.#look();
    const canvas = this.#elements.background;
    const isStatic = this.isStaticBackgroundStyle();
    const image = await this.#loadImage();
    if (own !== this.#newest) return;
    this.#drawn = this.#look();
    canvas.classList.toggle('tvl-fixed-background', isStatic);
    canvas.style.opacity = String(this.#session.diagramProperties.ba ?? 1);
    if (isStatic) canvas.style.left = canvas.style.top = '0px';
    const offset = isStatic ? { x: 0, y: 0 } : this.#layers.placeBackground();
    if (!canvas.width || !canvas.height) return;
    // Shown as a picture: browsers copy canvases with every change of the page.
    const painted = new OffscreenCanvas(canvas.width, canvas.height);
    const context = painted.getContext('2d') as unknown as CanvasRenderingContext2D;
    this.#paint(context, canvas, image, offset, this.#layers.ratio);
    canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(painted.transferToImageBitmap());
  }

  /** Paints a picture's background over the plain colour; `offset` is the picture's place on the surface. */
  async drawPicture(canvas: HTMLCanvasElement, offset: Point, scale: number): Promise<void> {
    const image = await this.#loadImage();
    const context = canvas.getContext('2d');
    if (!context) return;
    context.save();
    context.setTransform(1, 0, 0, 1, 0, 0);
    context.fillStyle = toCssRgb(this.getBackgroundColor());
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.globalAlpha = this.#session.diagramProperties.ba ?? 1;
    this.#paint(context, canvas, image, offset, scale);
    context.restore();
  }

  #look(): string {
    const { changeCounter, itemImageCache, diagramProperties } = this.#session;
    // A picture that is missing may be there after the next change.
    const missing = isImageBackground(this.style) && !this.image;
    const since = missing ? changeCounter : itemImageCache.cleared;
    const { ba, bpi } = diagramProperties;
    const { zoom } = this.#view;
    return [this.getBackgroundColor(), this.style, bpi, ba, missing, since, zoom].join('|');
  }

  async #loadImage(): Promise<HTMLImageElement | undefined> {
    const pattern = loadPattern(this.style);
    if (pattern) await pattern;
    this.image = isImageBackground(this.style) ? await this.loadPicture(this.style) : undefined;
    return this.image;
  }

  #paint(
    context: CanvasRenderingContext2D,
    canvas: HTMLCanvasElement,
    image: HTMLImageElement | undefined,
    offset: Point,
    ratio: number,
  ): void {
    // A pattern starts at the surface's corner, wherever the canvas lies on it.
    const width = canvas.width / ratio + offset.x;
    const height = canvas.height / ratio + offset.y;
    if (image) {
      const scale = Math.max(width / image.naturalWidth, height / image.naturalHeight) * ratio;
      const [shownWidth, shownHeight] = [image.naturalWidth * scale, image.naturalHeight * scale];
      const x = (width * ratio - shownWidth) / 2 - offset.x * ratio;
      const y = (height * ratio - shownHeight) / 2 - offset.y * ratio;
      context.drawImage(image, x, y, shownWidth, shownHeight);
      return;
    }
    const style = isImageBackground(this.style) ? 'none' : this.style;
    const place = { x: -offset.x, y: -offset.y };
    const { zoom } = this.#view;
    paintPattern(context, style, this.getBackgroundColor(), { width, height, offset: place, zoom, ratio });
  }
}
