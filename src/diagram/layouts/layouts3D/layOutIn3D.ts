import { stripHtmlMarker } from '../../../core';
import type { DiagramView } from '../../diagramView';
import type { LaidOutReply } from '../../records';
import { forgetRoutes } from '../applyLayout';
import { type LayoutPurpose, layoutInWorker3D } from '../layoutInWorker';
import { layoutSettings, prepareLayout } from '../preparing/prepareLayout';
import { hasLevels } from './layout3DData';

/** Sizes in space, measured by those on the page. */
const scale = 0.8;
/** A description with a picture gets a wider label. */
const pictureWidth = 1.75;

/**
 * Writes the places of the view's 3D layout onto a reply, in units that know no zoom, and the sizes that go with
 * them. Rejects with an `AbortError` when a newer layout took over.
 */
export async function layOutIn3D(
  reply: LaidOutReply,
  view: DiagramView,
  purpose?: LayoutPurpose,
): Promise<void> {
  const layout = Math.max(0, view.layout3D);
  const expanded = view.expandItems > 0;
  const settings = {
    ...layoutSettings(view),
    kind: 'radial',
    hierarchical: hasLevels(layout),
    stretch: view.stretch || 1,
    rotation: 0,
    scaleY: 1,
  } as const;
  // Labels always face the viewer and may cover each other: their sizes have no say.
  const tree = prepareLayout(reply, view, { settings, measure: () => {} });
  const places = await layoutInWorker3D({ layout, expanded, tree }, purpose);

  forgetRoutes(reply);
  for (const [place, { index }] of tree.items.entries()) {
    const item = reply.i[index];
    Object.assign(item, places[place]);
    item.radius = Math.round(item.radius * scale * (expanded ? 2.6 : 2));
    item.textSize = Math.round(item.textSize * scale);
    const hasPicture = (stripHtmlMarker(item.dt ?? '')?.match(/<img\s[^>]*/gi) ?? []).some((tag) =>
      /\bsrc\s*=/i.test(tag),
    );
    item.labelWidth = Math.round(item.labelWidth * scale * (hasPicture ? pictureWidth : 1));
  }
  for (const { index, from, to } of tree.relations) {
    const relation = reply.r[index];
    if (relation.joint === undefined) continue;
    const [a, b] = [places[from], places[to]];
    relation.path = [{ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, z: (a.z + b.z) / 2 }];
  }
}
