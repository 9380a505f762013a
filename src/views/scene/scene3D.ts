import {
  AmbientLight,
  Color,
  Fog,
  Group,
  PerspectiveCamera,
  PointLight,
  Scene,
  SRGBColorSpace,
  WebGLRenderer,
} from 'three';
import { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import type { Grix } from '../../component';
import type { Diagram } from '../../diagram';
import { buildScene3D } from './buildScene';
import { type CameraPlace, moveCamera, placeOfCamera, type SceneMeasures } from './cameraPlace';
import { shares } from './itemBodies';
import { disposeObjects3D } from './labelObjects';
import { LabelPictures } from './labelPictures';
import { halfView, measureScene } from './measures';

/** What is on the screen until the next reply comes. */
interface Shown {
  diagram: Diagram;
  scene: Scene;
  /** All that belongs to items and relations. */
  group: Group;
  measures: SceneMeasures;
}

/** Moves something before a frame is drawn, by the milliseconds since the last one; true while it wants to go on. */
export type Motion = (passed: number) => boolean;

/** What moves goes on where it stopped when frames took longer than this. */
const longestStep = 100;

/** The knowledge base in space. It draws only when something changed. */
export class Scene3D {
  readonly #grix: Grix;
  readonly canvas: HTMLCanvasElement;
  readonly renderer: WebGLRenderer;
  readonly camera = new PerspectiveCamera((2 * halfView * 180) / Math.PI, 1, 0.1, 100_000);
  readonly controls: OrbitControls;
  readonly #labels: LabelPictures;
  #shown: Shown | undefined;
  /** Root, layout, zoom and width of what was shown last: while they stay, the viewer stays where he is. */
  #key = '';
  /** Run before each frame, as long as there is one to draw. */
  readonly motions = new Set<Motion>();
  /** Bring what lies over the scene to its new place after each frame. */
  readonly followers = new Set<() => void>();
  #frame = 0;
  #last = 0;
  #needsRender = false;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.canvas = document.createElement('canvas');
    this.canvas.className = 'canvas6';
    this.renderer = new WebGLRenderer({ canvas: this.canvas, antialias: true });
    this.controls = new OrbitControls(this.camera, this.canvas);
    this.#labels = new LabelPictures(grix.diagram.drawing.cards);
    const { controls } = this;
    controls.enableDamping = true;
    controls.dampingFactor = 0.1;
    controls.screenSpacePanning = false;
    controls.minDistance = 0.1;
    controls.maxDistance = 50_000;
    controls.panSpeed = 0.3;
    controls.rotateSpeed = 0.4;
    controls.zoomSpeed = 1;
    controls.addEventListener('change', () => this.requestRender());
    controls.addEventListener('start', () => this.requestRender());
  }

  get group(): Group | undefined {
    return this.#shown?.group;
  }
  get diagram(): Diagram | undefined {
    return this.#shown?.diagram;
  }
  get measures(): SceneMeasures | undefined {
    return this.#shown?.measures;
  }

  /** Brings a diagram that was laid out in space onto the screen. Resolves when its labels are there. */
  show(diagram: Diagram): Promise<void> {
    const { view } = diagram;
    const before = this.#shown;
    const key = [diagram.rootId, view.layout3D, view.zoom, view.stretch].join('|');
    const kept = before && key === this.#key ? placeOfCamera(this.camera, this.controls) : undefined;
    this.#key = key;
    if (before) disposeObjects3D([before.scene]);

    const measures = measureScene(diagram);
    const scene = new Scene();
    const group = new Group();
    scene.add(group, this.camera);
    this.#light(scene, measures);
    const shown = { diagram, scene, group, measures };
    this.#shown = shown;
    this.fit();
    moveCamera(this.camera, this.controls, kept ?? startPlace(measures));
    const ready = buildScene3D(group, {
      diagram,
      labels: this.#labels,
      orientation: { planes: view.textOrientation3D > 0, radial: view.textOrientation3D === 2 },
      resolution: 1,
      onChange: () => this.requestRender(),
      isWanted: () => this.#shown === shown,
    });
    scene.updateMatrixWorld();
    return ready;
  }

  #light(scene: Scene, { radius }: SceneMeasures): void {
    const { background } = this.#grix.diagram.drawing;
    const color = new Color().setRGB(...shares(background.getBackgroundColor(true)), SRGBColorSpace);
    this.renderer.setClearColor(color);
    scene.add(new AmbientLight(0xffffff, 1.6));
    // Goes along with the viewer; it reaches as far as the scene does.
    this.camera.clear();
    const lamp = new PointLight(0xffffff, 2.6, 0, 0);
    lamp.position.set(radius, radius, -0.25 * radius);
    this.camera.add(lamp);
    if (this.#grix.diagram.view.depthFog > 0) scene.fog = new Fog(color, 1, 1000);
  }

  /** Takes the size of the page over. */
  fit(): void {
    const { clientWidth, clientHeight } = this.#grix.diagram.page;
    this.camera.aspect = clientWidth / Math.max(1, clientHeight);
    this.camera.updateProjectionMatrix();
    this.renderer.setPixelRatio(Math.min(window.devicePixelRatio || 1, 2));
    this.renderer.setSize(clientWidth, clientHeight);
    this.requestRender();
  }

  /** The next frame shows what has changed. */
  requestRender(): void {
    this.#needsRender = true;
    this.#frame ||= requestAnimationFrame((now) => {
      this.#frame = 0;
      this.renderFrame3D(now);
    });
  }

  /** Draws one frame, for the given time, if there is anything new to see. */
  renderFrame3D(now: number): void {
    const shown = this.#shown;
    if (!shown) return;
    const passed = Math.min(longestStep, now - this.#last);
    this.#last = now;
    for (const motion of [...this.motions]) {
      if (motion(passed)) this.requestRender();
      else this.motions.delete(motion);
    }
    // Tells of a change as long as the view still turns, which asks for another frame.
    this.controls.update();
    if (!this.#needsRender) return;
    this.#needsRender = false;
    this.#updateFog(shown);
    this.renderer.render(shown.scene, this.camera);
    for (const follow of this.followers) follow();
  }

  /** Starts a motion with the next frame. */
  move(motion: Motion): void {
    if (!this.#frame) this.#last = performance.now();
    this.motions.add(motion);
    this.requestRender();
  }

  /** What is seen now, as a picture of its own. */
  takePicture(scale: number): HTMLCanvasElement {
    const { renderer, camera } = this;
    const ratio = renderer.getPixelRatio();
    renderer.setPixelRatio(scale);
    if (this.#shown) renderer.render(this.#shown.scene, camera);
    const picture = document.createElement('canvas');
    picture.width = this.canvas.width;
    picture.height = this.canvas.height;
    picture.getContext('2d')?.drawImage(this.canvas, 0, 0);
    renderer.setPixelRatio(ratio);
    this.requestRender();
    return picture;
  }

  #updateFog({ scene, measures }: Shown): void {
    if (!(scene.fog instanceof Fog)) return;
    const distance = this.camera.position.distanceTo(this.controls.target);
    const share = Math.min(1, distance / (1.5 * measures.fog)) ** 4;
    scene.fog.near = Math.max(0.1, distance - 0.5 * measures.fog * share);
    scene.fog.far = distance + 1.5 * measures.fog;
  }

  /** Stops, and gives back what the graphics card holds. */
  dispose(): void {
    cancelAnimationFrame(this.#frame);
    if (this.#shown) disposeObjects3D([this.#shown.scene]);
    this.#shown = undefined;
    this.controls.dispose();
    this.renderer.dispose();
    this.renderer.forceContextLoss();
    this.canvas.remove();
  }
}

const startPlace = ({ target, radius }: SceneMeasures): CameraPlace => {
  const camera = new PerspectiveCamera();
  return { position: camera.position.clone().set(0, 0, radius), up: camera.up.clone(), target };
};
