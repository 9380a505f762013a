/*
 * Adds sliders that write into session.diagramProperties while they move and store through the
 * views when let go. The first move keeps the former value in stored; store puts it back before
 * calling setDiagramProperties, so that the call does not start from previewed properties. While
 * stored is set, a refresh leaves the slider alone.
 */
import type { DiagramProperties } from '../../../protocol';
import { setOrDeleteField, translate } from '../../core';
import type { Workspace } from '../../workspace';
import type { FormatControls } from './formatControls';

type Key = 'ba' | 'ia' | 'ico';

/**
 * smallest, largest and usual are in shown units: 80 % is stored as 0.8, and a colour offset of 1
 * as 0.
 */
interface PreviewSlider {
  id: string;
  text: string;
  icon: number;
  smallest: number;
  largest: number;
  usual: number;
  suffix: string;
  toStored: (value: number) => number;
  toShown: (stored: number) => number;
}

const percent = {
  icon: 104,
  smallest: 0,
  largest: 100,
  usual: 100,
  suffix: ' %',
  toStored: (value: number) => value / 100,
  // Rounding is needed because 0.29 * 100 falls just short of 29.
  toShown: (stored: number) => Math.round(stored * 100),
};
const sliders: Record<Key, PreviewSlider> = {
  ba: { ...percent, id: 'id-background-alpha', text: 'background_alpha' },
  ia: { ...percent, id: 'id-item-alpha', text: 'item_alpha' },
  ico: {
    id: 'id-item-color-offset',
    text: 'color_offset',
    icon: 106,
    smallest: 1,
    largest: 12,
    usual: 1,
    suffix: '',
    toStored: (value) => value - 1,
    toShown: (stored) => stored + 1,
  },
};

/** Sliders whose value the diagram shows while they move. It is stored when they are let go. */
export function addPreviewSliders(
  grix: Workspace,
  controls: FormatControls<DiagramProperties>,
  keys: readonly Key[],
): void {
  const { diagram, views, session } = grix;
  // Shared by the sliders of one call, so several moves before the next frame draw only once.
  let frame = 0;
  const draw = (key: Key, value: number | undefined) => {
    cancelAnimationFrame(frame);
    if (key === 'ba') diagram.drawing.elements.background.style.opacity = String(value ?? 1);
    else frame = requestAnimationFrame(() => diagram.drawing.drawFrame(1000));
  };

  for (const key of keys) {
    const { id, text, icon, smallest, largest, usual, suffix, toStored, toShown } = sliders[key];
    /** The stored value while another one is previewed. */
    let stored: { value: number | undefined } | undefined;
    const preview = (value: number | undefined) => {
      setOrDeleteField(session.diagramProperties, key, value ?? null);
      draw(key, value);
    };
    const store = async (value: number) => {
      // stored is an object so that a former value of undefined differs from no preview at all.
      const before = stored ? stored.value : session.diagramProperties[key];
      setOrDeleteField(session.diagramProperties, key, before ?? null);
      stored = undefined;
      // Back at the former value, nothing is stored. A missing ba counts as 1, so letting go at
      // 100 ends here.
      if (toStored(value) === (before ?? toStored(usual))) return;
      try {
        await views.setDiagramProperties({ [key]: toStored(value) }, translate(text));
      } catch (error) {
        // The property was already put back above; only the picture still shows the preview.
        draw(key, before);
        throw error;
      }
    };
    const slider = controls.section.addslidergalleryitem(
      id,
      translate(text),
      '',
      icon,
      icon + 1,
      smallest,
      largest,
      1,
      usual,
      suffix,
      () => {
        slider.setvalue(usual);
        controls.change(() => store(usual));
      },
      null,
      (_, value) => {
        // Other views get no preview, but letting go still stores.
        if (!views.shown.traits.flat) return;
        // Only the first move may record the value; later ones would record a previewed one.
        stored ??= { value: session.diagramProperties[key] };
        preview(toStored(value));
      },
      (_, value) => controls.change(() => store(value)),
    );
    controls.onShow(([properties]) => {
      if (!stored) slider.setvalue(toShown(Number(properties?.[key] ?? toStored(usual))));
    });
  }
}
