import { callDesktop, getSetting, isPageSeen } from '../../core';
import type { Workspace } from '../../workspace';
import { replaceDiagram } from '../loading/replaceDiagram';
import { scrollTargets } from '../shownView';

/** Time and angle of one step at a speed in percent (0 to 200). */
function rotationStep(speed: number): { milliseconds: number; degrees: number } {
  return speed >= 100
    ? { milliseconds: 500 / ((3 * speed) / 100 - 2), degrees: 10 }
    : { milliseconds: 500, degrees: 10 / (2.5 - (1.5 * speed) / 100) ** 3 };
}

/** Milliseconds in which a rotation that was ended comes to rest. */
const longestRest = 5000;

/** Turns the diagram on and on, one step after the other. */
export class RotationAnimation {
  readonly #grix: Workspace;
  #turned = 0;
  #run: Promise<void> | undefined;
  /** Ends a rest behind other windows. */
  #wake = () => {};

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  start(): Promise<void> {
    const { view } = this.#grix.diagram;
    view.rotating = true;
    view.rotationFinished = false;
    view.keepRotation = true;
    // A run that was told to end, but has not yet, goes on: two would cut each other off for ever.
    this.#run ??= this.#turn().finally(() => {
      this.#run = undefined;
    });
    return this.#run;
  }

  async #turn(): Promise<void> {
    const { diagram, views } = this.#grix;
    const { view } = diagram;
    while (view.rotating) {
      view.rotationFinished = false;
      // On a hidden page a step would take no time.
      while (view.rotating && view.reply && views.shown.traits.flat && diagram.page.offsetParent) {
        if (!isPageSeen()) {
          await this.#rest();
          continue;
        }
        const { milliseconds, degrees } = rotationStep(getSetting('rotationspeed2d'));
        replaceDiagram(this.#grix, view.reply);
        this.#turned += degrees;
        await diagram.refresh({ duration: milliseconds, rotationStep: degrees, ease: false });
      }
      if (!view.rotationFinished) await this.#end(views.shown.traits.flat);
    }
    diagram.drawing.settle();
  }

  /** Nothing turns where nobody sees it. */
  #rest(): Promise<void> {
    return new Promise((resolve) => {
      this.#wake = resolve;
      document.addEventListener('visibilitychange', () => resolve(), { once: true });
    });
  }

  /** Lets the step that runs come to its end; then the labels make room for each other at the new angle. */
  finish(): void {
    this.#grix.diagram.view.rotating = false;
    this.#wake();
    this.#grix.shell.quickAccess.showRotation('still');
  }

  /** Lets the diagram go back to where it was before; false when it does not come to rest in time. */
  async takeBack(): Promise<boolean> {
    const { view } = this.#grix.diagram;
    view.rotating = view.keepRotation = false;
    this.#wake();
    const tooLong = new Promise((resolve) => setTimeout(resolve, longestRest));
    await Promise.race([this.#run, tooLong]);
    return view.rotationFinished;
  }

  /** Ends it at once, keeping the angle reached. */
  stop(): void {
    const { view } = this.#grix.diagram;
    if (!view.rotating) return;
    void this.#end(false);
    this.#grix.shell.quickAccess.showRotation('still');
  }

  async #end(relayout: boolean): Promise<void> {
    const { core, diagram } = this.#grix;
    const { view } = diagram;
    view.rotating = false;
    this.#wake();
    if (view.keepRotation) {
      view.rotation = Math.round(view.rotation + this.#turned) % 360;
      core.changes.outlook.announce();
      callDesktop({ action: 'onsettingschanged', rotation: view.rotation });
    }
    this.#turned = 0;
    if (relayout && view.reply) {
      replaceDiagram(this.#grix, view.reply);
      await diagram.refresh({ duration: 500, target: scrollTargets.centre, relayout: true });
    }
    view.rotationFinished = true;
  }
}
