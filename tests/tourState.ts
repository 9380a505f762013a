/*
 * Takes a comparable picture of the application from inside the browser: stored data, undo labels,
 * view settings, history, notes pane, open galleries, local storage and visible overlays. Tests
 * call look before and after a tour and compare both results with toEqual, so a change in
 * something not collected here goes unnoticed. startTour only launches a tour by its id; waiting
 * for its steps is left to the caller.
 */
import type { Page } from 'playwright-core';
import type {} from './pages/component';

/** All that a tour must leave as it was. */
export const look = (page: Page) =>
  page.evaluate(async () => {
    const { core, diagram, knowledge, notes, shell, session } = window.app!;
    const jsonfilter = JSON.stringify({ id: 1, in: 1, iu: 1, io: 1, rn: 1 });
    const { i, r, it, rt } = await window.requestAction({ action: 'getalldata', jsonfilter });
    const { p, bm } = await knowledge.settings.read();
    const pane = await notes.loadEditor();
    const over = '[class*="tvl-ha-"], .tvl-assistant-overlay, .ui-dialog, .tvl-tabbed-dialog, .tvl-callout';
    // What the start remembers goes by itself soon after the first diagram.
    const kept = Object.entries(localStorage).filter(([key]) => !key.startsWith('openingdatabase'));
    // The settings are parsed so that toEqual compares their values and not the order of keys in
    // the stored text.
    return {
      stored: { i, r, it, rt, bm, settings: JSON.parse(p || '{}') },
      undo: session.undoLabels,
      root: session.root,
      view: window.scripts.allViewSettings.map((setting) => [setting.text, setting.get(window.app!)]),
      visited: core.browseHistory.history.map(({ n }) => n),
      editMode: diagram.view.editMode,
      notes: [pane.selection.automatic, pane.highlights, pane.followsSelection],
      panels: (['id-textnote', 'id-viewmode'] as const).filter((id) => shell.galleries.isOpen(id)),
      browser: Object.fromEntries(kept.sort()),
      over: [...document.querySelectorAll(over)].filter((element) => element.checkVisibility()).length,
    };
  });

export const startTour = (page: Page, id: string) =>
  page.evaluate((id) => window.app!.presentation.tours.startHelpTour(id), id);
