import { htmlToText } from '../../../core';
import type { CalloutOptions } from '../../callouts/calloutOptions';
import { findTargets } from '../../callouts/calloutTargets';
import { showInMiddle } from '../../hand/scrolling';
import { loadTime } from '../../hand/spots';
import type { MediaOptions } from '../../media/mediaOverlay';
import { isVisible } from '../../selectors';
import { type Act, textOf } from '../action';
import { itemByName } from '../items';
import { screenplaySpeak } from '../speech';

/** Bubbles are smaller in a window in which they would cover much. */
const largeWindow = 800;
const leastScale = 0.75;

const besides = '.itemtoolbar, .relationtoolbar, .ttip, .tvl-format-popup';

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** What a slow machine may need to lead to an item. */
const focusTime = 10_000;

export const overlayActions: Record<string, Act> = {
  /** Leads to an item as a presentation does, and reads it aloud when that is wanted. */
  async pi({ in: name, hi, spt }, grix) {
    const { hand, run, slides } = grix.presentation;
    hand.hide();
    const item = itemByName(grix, name, hi);
    if (!item) return false;
    await run.within(focusTime, slides.focusPresentationItem(item.id));
    if (spt === true && !run.isSilent) {
      // The diagram may have been loaded without descriptions.
      const stored = grix.knowledge.items.get(item.id).catch(() => undefined);
      const description = htmlToText((await run.within(loadTime, stored))?.t ?? '');
      await screenplaySpeak([item.text, description].filter(Boolean).join(' '), run);
    }
    return true;
  },

  /** Brings something into sight and points at it. */
  async sco({ co }, grix) {
    const { presentation, shell, views } = grix;
    const { callouts, hand } = presentation;
    if (!isRecord(co)) return false;
    const options: CalloutOptions = { ...co };
    const find = () => findTargets(grix, options.target ?? {});
    const [first] = find();
    if (first) await hand.openMenuOf(first);
    const element = find().find(isVisible);
    if (element) await showInMiddle(grix, element);
    // What has opened beside an item would lie around it.
    if (options.style === 'bubble' && !element?.closest(besides)) shell.besides.hideNow();
    const place = options.target && callouts.targets.getCalloutTargetPlace(options.target);
    if (place && views.shown.traits.flat) {
      await presentation.sidePanels.uncoverDiagram(presentation.run);
      await views.places.show(place);
    }
    const fitting = Math.round((100 * Math.min(innerWidth, innerHeight)) / largeWindow) / 100;
    if (options.style === 'bubble' && !options.scale && fitting < 1)
      options.scale = Math.max(leastScale, fitting);
    hand.goal = undefined;
    return callouts.isSeen(callouts.screenplayShowCallout(options));
  },
  hco({ cid }, { presentation: { callouts } }) {
    callouts.screenplayHideCallout(textOf(cid));
  },
  hcoa(_, { presentation: { callouts } }) {
    callouts.screenplayHideAllCallouts();
  },

  /** Shows a picture over everything. Without it the screenplay goes on as well. */
  async smo({ mo }, { presentation: { media } }) {
    if (!isRecord(mo)) return false;
    const shown = media.screenplayShowMediaOverlay(mo as MediaOptions);
    return shown.then(
      () => true,
      () => false,
    );
  },
  hmo: (_, { presentation: { media } }) => media.screenplayHideMediaOverlay(),
};
