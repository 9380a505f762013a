import { Group, PerspectiveCamera, Scene, Vector2, Vector3, WebGLRenderer } from 'three';
import { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import { getSetting, isPageSeen } from '../../core';
import type { Diagram } from '../../diagram';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import { CameraFlights, flightSpeed } from './camera/cameraFlights';
import { type CameraPlace, moveCamera, placeOfCamera, type SceneMeasures } from './camera/cameraPlace';
import { halfView, measureOnPage, measureScene, startPosition } from './camera/measures';
import { RootOrbit } from './camera/rootOrbit';
import { ImmersiveView } from './immersiveView';
import { SceneInput } from './input/sceneInput';
import { disposeObjects3D } from './labels/labelObjects';
import { LabelPictures } from './labels/labelPictures';
import { SharpLabels } from './labels/sharpLabels';
import { buildScene3D } from './objects/buildScene';
import { DrawnTogether } from './objects/drawnTogether';
import { findItemBody } from './objects/sceneObjects';
import { scaleHalos, updateSelectionHighlight3D } from './objects/selectionMarks';
import { lightScene, makeBackground, updateFog3D } from './objects/surroundings';
import { SceneFocus } from './sceneFocus';
import { leaveScene, SceneTransition3D } from './sceneTransition';

/** What is on the screen until the next reply comes. */
interface Shown {
  diagram: Diagram;
  scene: Scene;
  /** All that belongs to items and relations. */
  group: Group;
  together: DrawnTogether;
  measures: SceneMeasures;
}

/** From where a scene was seen. */
export interface Outlook3D {
  key: string;
  place: CameraPlace;
}

type Point3D = Record<'x' | 'y' | 'z', number>;

/** Moves something before a frame is drawn, by the milliseconds since the last one; true while it wants to go on. */
export type Motion = (passed: number) => boolean;

/** What moves goes on where it stopped when frames took longer than this. */
const longestStep = 100;

/** The knowledge base in space. It draws only when something changed. */
export class Scene3D {
  readonly #grix: Workspace;
  readonly canvas: HTMLCanvasElement;
  readonly renderer: WebGLRenderer;
  readonly camera = new PerspectiveCamera((2 * halfView * 180) / Math.PI, 1, 0.1, 100_000);
  readonly controls: OrbitControls;
  readonly #labels: LabelPictures;
  readonly #sharpLabels: SharpLabels;
  readonly input: SceneInput;
  readonly flights: CameraFlights;
  readonly focus: SceneFocus;
  readonly #orbit: RootOrbit;
  readonly #immersive = new ImmersiveView();
  /** The view turns by itself. */
  #spins = false;
  #isTouched = false;
  #shown: Shown | undefined;
  /** The scene before: until the new one is drawn it keeps on the graphics card what both need. */
  #outgoing: Shown | undefined;
  /** Resolves when all labels of the scene are there. */
  ready: Promise<void> = Promise.resolve();
  /** Root, layout, zoom and width of what was shown last: while they stay, the viewer stays where he is. */
  #key = '';
  /** Whoever comes back to the same scene stands where he stood. */
  #left: Outlook3D | undefined;
  /** Run before each frame, as long as there is one to draw. */
  readonly motions = new Set<Motion>();
  /** Whoever waits for the end of all motions that have one. */
  #waiting: (() => void)[] = [];
  /** Bring what lies over the scene to its new place after each frame. */
  readonly followers = new Set<() => void>();
  #transition: SceneTransition3D | undefined;
  #frame = 0;
  #last = 0;
  #needsRender = false;
  /** Not only the viewer has moved. */
  #isChanged = false;
  /** A video is made: its frames are drawn when it asks for them. */
  #isFilmed = false;

  constructor(grix: Workspace, left?: Outlook3D) {
    this.#grix = grix;
    this.#left = left;
    this.canvas = document.createElement('canvas');
    this.canvas.className = 'canvas6';
    // It begins in its size: another one would have to wait until the graphics card is ready.
    const { clientWidth: width, clientHeight: height } = grix.diagram.page;
    Object.assign(this.canvas, { width, height });
    Object.assign(this.canvas.style, { width: `${width}px`, height: `${height}px` });
    this.renderer = new WebGLRenderer({ canvas: this.canvas, antialias: true });
    this.controls = new OrbitControls(this.camera, this.canvas);
    // The style sheet says when touches are theirs.
    this.canvas.style.touchAction = '';
    this.#labels = new LabelPictures(grix.diagram.drawing.cards);
    const { controls } = this;
    this.#orbit = new RootOrbit(this.camera, controls);
    controls.enableDamping = true;
    controls.dampingFactor = 0.1;
    controls.screenSpacePanning = false;
    controls.minDistance = 0.1;
    controls.maxDistance = 50_000;
    this.input = new SceneInput(grix, this);
    this.flights = new CameraFlights(grix, this);
    this.focus = new SceneFocus(grix, this);
    this.followers.add(() => this.input.follow());
    this.#sharpLabels = new SharpLabels(this, this.#labels);
    this.followers.add(() => this.#sharpLabels.follow());
    controls.addEventListener('change', () => {
      if (this.#isTouched) this.focus.release();
      this.#requestLook();
    });
    controls.addEventListener('start', () => {
      this.#isTouched = true;
      this.flights.end();
      this.releaseViewer();
      this.#turnAboutRoot();
    });
    controls.addEventListener('end', () => {
      this.#isTouched = false;
    });
    document.addEventListener('visibilitychange', this.#endUnseen);
  }

  /** What is ahead of the viewer and nearest to the root becomes what the view turns about. Nothing moves by that. */
  #turnAboutRoot(): void {
    const { target } = this.controls;
    const ahead = target.clone().sub(this.camera.position).normalize();
    const root = this.#shown?.measures.target.clone().setY(0) ?? target.clone();
    const distance = Math.max(1, root.sub(this.camera.position).dot(ahead));
    target.copy(this.camera.position).addScaledVector(ahead, distance);
  }

  get group(): Group | undefined {
    return this.#shown?.group;
  }
  get diagram(): Diagram | undefined {
    return this.#shown?.diagram;
  }
  /** Undefined where the view began: that place goes with the size of the scene. */
  get outlook(): Outlook3D | undefined {
    const isKept = this.#shown && !this.#isAtStart(this.#shown);
    return isKept ? { key: this.#key, place: placeOfCamera(this.camera, this.controls) } : undefined;
  }
  #isAtStart({ measures }: Shown): boolean {
    return this.camera.position.distanceTo(startPlace(measures).position) < 1;
  }
  get measures(): SceneMeasures | undefined {
    return this.#shown?.measures;
  }

  /** Brings a diagram that was laid out in space onto the screen. Its labels follow. */
  show(diagram: Diagram): void {
    const { view } = diagram;
    const before = this.#shown;
    const key = [diagram.rootId, view.layout3D, view.zoom, view.stretch].join('|');
    const from = before && placeOfCamera(this.camera, this.controls);
    const isSame = key === this.#key;
    this.#key = key;
    const wantsMotion = view.animateTransitions !== 0 && !standsStill();
    const leaving = before && wantsMotion ? leaveScene(before.group, diagram) : undefined;
    this.#disposeOutgoing();
    this.#outgoing = before;
    this.motions.clear();
    if (this.#spins) this.move(this.#spin);
    // In the same scene he flies on.
    if (isSame) this.flights.goOn();
    else this.flights.end();

    const scene = new Scene();
    scene.matrixWorldAutoUpdate = false;
    const group = new Group();
    scene.add(group, this.camera);
    const together = new DrawnTogether(group);
    this.ready = buildScene3D(group, {
      diagram,
      labels: this.#labels,
      orientation: { planes: view.textOrientation3D > 0, radial: view.textOrientation3D === 2 },
      resolution: 1,
      onChange: () => this.requestRender(),
      isWanted: () => this.#shown?.group === group,
    });
    // The labels have their sizes by now.
    const measures = measureOnPage(diagram, group, this.#grix.diagram.page);
    this.#shown = { diagram, scene, group, together, measures };
    lightScene(this.#grix, this, scene, measures);
    void this.#addBackground(scene, measures.radius);
    this.fit();
    const follows = this.flights.follows;
    const stays = follows || (isSame && !this.#transition?.bringsViewer);
    this.#transition = undefined;
    const left = this.#left?.key === key ? this.#left.place : undefined;
    this.#left = undefined;
    const to = (from && stays ? from : left) ?? startPlace(measures);
    moveCamera(this.camera, this.controls, to);
    this.markSelection();
    this.focus.renew();
    if (leaving && from) {
      const flight = to === from ? undefined : { from, to };
      const transition = new SceneTransition3D(group, leaving, this.camera, this.controls, flight);
      this.#transition = transition;
      const advance = (passed: number) => {
        this.requestRender();
        return transition.advance(passed);
      };
      if (transition.isNeeded) this.move(advance);
      else transition.advance(Number.POSITIVE_INFINITY);
    }
    if (follows) this.flights.follow(this.timeToArrive);
    void this.ready.then(() => this.#shown?.group === group && this.flights.scheduleCameraFit3D());
    this.#tellStill();
  }

  /** Milliseconds until everything is where it belongs. */
  get timeToArrive(): number {
    return this.#transition?.rest ?? 0;
  }
  /** Does something as if that was now. */
  asArrived<T>(work: () => T): T {
    return this.#transition ? this.#transition.asArrived(work) : work();
  }
  /** The transition moves the viewer no more. */
  releaseViewer(): void {
    this.#transition?.releaseCamera();
  }

  async #addBackground(scene: Scene, radius: number): Promise<void> {
    const background = await makeBackground(this.#grix, this, scene, radius);
    if (!background || this.#shown?.scene !== scene) return;
    scene.add(background);
    this.requestRender();
  }

  /** The page has another size. Who still looks from where the view began sees everything again. */
  resize(): void {
    this.fit();
    const shown = this.#shown;
    if (!shown) return;
    const isAtStart = this.#isAtStart(shown);
    const { diagram, group, measures } = shown;
    shown.measures = measureOnPage(diagram, group, this.#grix.diagram.page, measures.direction);
    if (isAtStart) moveCamera(this.camera, this.controls, startPlace(shown.measures));
  }

  /** Takes the size of the page over. */
  fit(): void {
    if (this.#isFilmed) return;
    const { clientWidth, clientHeight } = this.#grix.diagram.page;
    const { camera, renderer } = this;
    camera.aspect = clientWidth / Math.max(1, clientHeight);
    camera.updateProjectionMatrix();
    const ratio = Math.min(window.devicePixelRatio || 1, 2);
    // Each of them waits until the graphics card has finished.
    if (renderer.getPixelRatio() !== ratio) renderer.setPixelRatio(ratio);
    const { x, y } = renderer.getSize(new Vector2());
    if (x !== clientWidth || y !== clientHeight) renderer.setSize(clientWidth, clientHeight);
    this.requestRender();
  }

  /** Shows all that is seen now in the size of a video, and draws only when told, until `endFilm`. */
  startFilm(width: number, height: number): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = this.#last = 0;
    this.#spins = false;
    this.motions.delete(this.#spin);
    this.#settle();
    const { camera, renderer } = this;
    // What lies at the sides stays in sight; where a film is wider than the page, it needs less above and below.
    const aspect = width / height;
    const { diagram, group, measures } = this.#shown!;
    const closer = () => measures.start / measureScene(diagram, group, aspect, measures.direction).start;
    camera.zoom = aspect < camera.aspect ? aspect / camera.aspect : closer();
    camera.aspect = aspect;
    camera.updateProjectionMatrix();
    renderer.setSize(width, height, false);
    this.#isFilmed = true;
  }

  get #moves(): boolean {
    return [...this.motions].some((motion) => motion !== this.#spin);
  }

  /** Brings everything to where it is going. */
  #settle(): void {
    for (const motion of [...this.motions]) {
      if (motion === this.#spin) continue;
      motion(Number.POSITIVE_INFINITY);
      this.motions.delete(motion);
    }
    // Somebody may ask where things are before a frame is drawn.
    this.camera.updateMatrixWorld();
    this.#tellStill();
  }

  /** Resolves when nothing moves any more but a view that turns by itself. */
  whenStill(): Promise<void> {
    return new Promise((resolve) => {
      this.#waiting.push(resolve);
      this.#tellStill();
    });
  }
  #tellStill(): void {
    if (!this.#moves) for (const resolve of this.#waiting.splice(0)) resolve();
  }

  /** Behind other windows no frame comes in which anything could move. */
  readonly #endUnseen = () => {
    if (!isPageSeen()) this.#settle();
  };

  endFilm(): void {
    this.#isFilmed = false;
    this.camera.zoom = 1;
    this.fit();
  }

  /** The next frame shows what has changed. */
  requestRender(): void {
    this.#isChanged = true;
    this.#requestLook();
  }

  /** The next frame shows the same as before, but from elsewhere. */
  #requestLook(): void {
    this.#needsRender = true;
    if (this.#isFilmed) return;
    this.#frame ||= requestAnimationFrame((now) => {
      this.#frame = 0;
      this.renderFrame3D(now);
    });
  }

  /** Draws one frame, for the given time, if there is anything new to see. */
  renderFrame3D(now: number): void {
    const shown = this.#shown;
    // Glasses have frames of their own.
    if (!shown || this.#immersive.isOn) return;
    const passed = Math.min(longestStep, now - this.#last);
    this.#last = now;
    for (const motion of [...this.motions]) {
      if (motion(passed)) this.#requestLook();
      else this.motions.delete(motion);
    }
    this.#tellStill();
    // Tells of a change as long as the view still turns, which asks for another frame.
    this.controls.update();
    if (!this.#needsRender) return;
    this.#needsRender = false;
    this.#draw(shown);
    for (const follow of this.followers) follow();
  }

  /** Shows what is selected, as far as that is shown. */
  markSelection(): void {
    if (!this.#shown) return;
    updateSelectionHighlight3D(this.#shown.group, this.#grix);
    this.requestRender();
  }

  get rotates(): boolean {
    return this.#spins;
  }
  /** Turns about the root item until it is told to stop. */
  rotate(on: boolean): void {
    this.#spins = on;
    this.move(this.#spin);
  }

  readonly #spin = (passed: number): boolean => {
    const { group, diagram } = this.#shown ?? {};
    const root = group && findItemBody(group, diagram!.rootId)?.position;
    const speed = this.#spins && !this.#isTouched ? orbitSpeed(getSetting('rotationspeed3d')) : 0;
    return this.#orbit.rotateAroundRootItem3D(root, speed, passed) || this.#spins;
  };

  /** Turns about the root item by an angle, at once. */
  turnBy(angle: number): void {
    const { group, diagram } = this.#shown ?? {};
    const root = group && findItemBody(group, diagram!.rootId);
    this.#orbit.turnBy(root?.position ?? new Vector3(), angle);
    this.controls.update();
    this.#requestLook();
  }

  /** Goes into virtual reality, or comes back. */
  async toggleImmersiveVR(): Promise<void> {
    const shown = this.#shown;
    if (!shown) return;
    const { scene, group, measures, diagram } = shown;
    const { textOrientation3D } = diagram.view;
    await this.#immersive.toggleImmersiveVR({
      renderer: this.renderer,
      group,
      distance: measures.radius - 0.25 * measures.near,
      turnsAllWays: textOrientation3D <= 0,
      startsPaused: textOrientation3D === 2,
      draw: () => {
        scene.updateMatrixWorld();
        this.renderer.render(scene, this.camera);
      },
      onEnd: () => {
        this.fit();
        if (this.#spins) this.move(this.#spin);
      },
    });
  }

  /** Starts a motion with the next frame. */
  move(motion: Motion): void {
    if (!this.#frame) this.#last = performance.now();
    this.motions.add(motion);
    this.#requestLook();
    this.#endUnseen();
  }

  #draw({ scene, group, together, measures }: Shown): void {
    const { camera, renderer } = this;
    if (this.#isChanged) {
      scene.updateMatrixWorld();
      together.update();
    } else camera.updateMatrixWorld();
    this.#isChanged = false;
    const height = renderer.getSize(new Vector2()).y;
    together.fit(camera, height);
    updateFog3D(scene, measures, this);
    scaleHalos(group, camera, height);
    renderer.render(scene, camera);
    this.#disposeOutgoing();
  }

  #disposeOutgoing(): void {
    const { scene, group } = this.#outgoing ?? {};
    this.#outgoing = undefined;
    if (!scene || !group) return;
    disposeObjects3D([scene]);
    // What moves on in the new scene still knows this group, and would keep one scene after the other in memory.
    group.removeFromParent();
    group.children.length = 0;
  }

  #disposeShown(): void {
    this.#disposeOutgoing();
    if (this.#shown) disposeObjects3D([this.#shown.scene]);
    this.#shown = undefined;
  }

  /** Puts the viewer elsewhere, and has him look in another direction, given as angles; else at the same as before. */
  placeCamera(position: Point3D | undefined, rotation: Point3D | undefined): void {
    const { camera, controls } = this;
    this.flights.end();
    this.releaseViewer();
    const distance = Math.max(1, camera.position.distanceTo(controls.target));
    if (position) camera.position.set(position.x, position.y, position.z);
    if (rotation) {
      camera.rotation.set(rotation.x, rotation.y, rotation.z);
      controls.target.copy(camera.position).add(camera.getWorldDirection(new Vector3()).setLength(distance));
    }
    controls.update();
    this.requestRender();
  }

  /** What is seen now, as a picture of its own. */
  takePicture(scale: number): HTMLCanvasElement {
    const { renderer } = this;
    const ratio = renderer.getPixelRatio();
    renderer.setPixelRatio(scale);
    if (this.#shown) this.#draw(this.#shown);
    const picture = document.createElement('canvas');
    picture.width = this.canvas.width;
    picture.height = this.canvas.height;
    picture.getContext('2d')?.drawImage(this.canvas, 0, 0);
    renderer.setPixelRatio(ratio);
    this.requestRender();
    return picture;
  }

  /** Another knowledge base is opened: nothing of this one is carried over. */
  forget(): void {
    this.#labels.forget();
    this.#disposeShown();
    this.#key = '';
  }

  /** Stops, and gives back what the graphics card holds. */
  dispose(): void {
    cancelAnimationFrame(this.#frame);
    document.removeEventListener('visibilitychange', this.#endUnseen);
    this.flights.end();
    this.motions.clear();
    this.#tellStill();
    this.#disposeShown();
    this.input.dispose();
    this.#sharpLabels.dispose();
    this.controls.dispose();
    this.renderer.dispose();
    this.renderer.forceContextLoss();
    this.canvas.remove();
  }
}

/** How fast the view turns by itself, for a setting from 0 to 200 %. */
const orbitSpeed = (percent: number): number => 0.25 * flightSpeed(percent);

const startPlace = (measures: SceneMeasures): CameraPlace => ({
  position: startPosition(measures),
  up: new Vector3(0, 1, 0),
  target: measures.target,
});
