import { Control } from './registry';

export interface PressState {
  /** Negative: a plain button; 0: an on/off button that is off; else one that is on. */
  selected?: number;
  enabled?: boolean;
}

/** A control that is pressed: an action, or a switch that each press turns on or off. */
export abstract class PressableControl extends Control {
  protected readonly toggles: boolean;
  protected selected: boolean;
  protected enabled: boolean;

  constructor(element: HTMLElement, id = '', kind = '', { selected = -1, enabled = true }: PressState = {}) {
    super(element, id, kind);
    this.toggles = selected >= 0;
    this.selected = selected > 0;
    this.enabled = enabled;
  }

  isselected(): boolean {
    return this.selected;
  }

  /** Plain buttons can be selected too, by those who keep one of many. */
  setselected(flag: boolean): void {
    if (flag === this.selected) return;
    this.selected = flag;
    this.showState();
  }

  isenabled(): boolean {
    return this.enabled;
  }

  setenabled(flag: boolean): void {
    if (flag === this.enabled) return;
    this.enabled = flag;
    this.showState();
  }

  protected showState(): void {
    this.element.ariaDisabled = String(!this.enabled);
    this.element.ariaPressed = this.toggles || this.selected ? String(this.selected) : null;
  }
}
