import { callControl } from '../../../widgets';
import { findElement } from '../../selectors';
import { type Act, isGiven, textOf } from '../action';
import { isNarrowWindow } from '../conditions';
import { screenplaySpeak } from '../speech';
import {
  screenplayAppendTextToTextPanel,
  screenplayHideTextPanel,
  screenplayShowTextPanel,
} from '../textPanel';

const setSpeed =
  (speed: number): Act =>
  (_, { presentation }) => {
    presentation.run.speed = speed;
  };

/** Speech and texts, how fast it goes, and what is remembered for later steps. */
export const paceActions: Record<string, Act> = {
  spt({ t }, { presentation: { run } }) {
    return run.isSilent ? undefined : screenplaySpeak(textOf(t), run);
  },
  tspt(_, { presentation: { run } }) {
    run.isSilent = !run.isSilent;
  },
  stp: ({ t }, grix) => screenplayShowTextPanel(grix, textOf(t)),
  atp: ({ t }) => screenplayAppendTextToTextPanel(textOf(t)),
  htp: () => screenplayHideTextPanel(),

  slow: setSpeed(0.2),
  normal: setSpeed(1),
  fast: setSpeed(5),
  sit({ it }, { session }) {
    session.presenting.ignoresPresets = it === true;
  },
  sna({ skip }, { presentation }) {
    presentation.run.skipsNext = skip === true && !isNarrowWindow();
  },
  /** Closes a side panel at once. */
  csg({ sg }, { element }) {
    const panel = findElement(textOf(sg), element);
    const refit = (moved: boolean) => moved && dispatchEvent(new Event('resize'));
    callControl(panel, 'show', false, 0, refit);
  },

  /** Remembers the selected item; with `fcd` also all others that are shown, as older ones. */
  uis(step, { diagram, presentation }) {
    const { items } = presentation.run;
    if (isGiven(step.fcd)) {
      for (const { id, after } of diagram.view.drawn?.items ?? [])
        if (after.radius > 0 && !items.includes(id)) items.unshift(id);
    } else if (diagram.selection.primary >= 0) items.push(diagram.selection.primary);
  },
  urs(_, { diagram, presentation }) {
    const { relation } = diagram.selection;
    if (relation >= 0) presentation.run.relations.push(relation);
  },
};
