/*
 * Rebuilds a section's undo or redo entries, but only when its array of labels is another one than
 * last time.
 */
import type { Grix } from '../../component';
import { escapeHtml } from '../../core';
import type { GallerySection } from '../../widgets';
import { uncoverDiagram } from './uncoverDiagram';

/**
 * Arrays are compared by identity, so labels changed in place would go unnoticed. The weak keys
 * let a discarded section be freed.
 */
const listed = new WeakMap<GallerySection, readonly string[]>();

/** Lists the steps that can be undone or redone; a click takes all steps down to the one clicked. */
export function fillUndoRedoSection(grix: Grix, section: GallerySection, undo: boolean): void {
  const { core } = grix;
  const labels = undo ? core.session.undoLabels : core.session.redoLabels;
  section.setenabled(labels.length > 0);
  if (labels.length === 0 || listed.get(section) === labels) return;
  listed.set(section, labels);
  section.clear();
  const kind = undo ? 'undo' : 'redo';
  const icon = undo ? 90 : 92;
  for (const [index, label] of labels.entries()) {
    const id = `id-${kind}-item-${index}`;
    section.addgalleryitem(id, escapeHtml(label), '', icon, icon + 1, true, -1, true, false, () => {
      uncoverDiagram(grix);
      // Indexes start at 0, steps at 1: the third entry takes 3 steps.
      void core.undoRedo(undo, index + 1);
    });
  }
}
