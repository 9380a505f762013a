/*
 * Steers a presentation for the agent and turns down the tools that need another host. A call
 * names an action, with status as the default. Start and stop are handled on their own, and the
 * other actions come from a table that is reached once a presentation runs. What an action gives
 * back is laid over the state read after it has finished, so the answer shows the place that was
 * arrived at. The refused tools share one body, which points to the matching screenplay step.
 */
import type { AgentStageTool } from '../../../protocol';
import type { Grix } from '../../component';
import { AgentError } from '../agentError';
import { type Arguments, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { loadView } from '../shared/loadingView';

type Slides = Grix['presentation']['slides'];

/** What can be done with a presentation that runs. Each gives what the answer says beside the state. */
const actions: Record<string, (slides: Slides, args: Arguments, command: Command) => unknown> = {
  next: (slides) => step(slides, true),
  previous: (slides) => step(slides, false),
  goto(slides, args) {
    const { steps } = slides.getPresentationState();
    // A missing step becomes -1 and fails the range check like a number that is too high. With 5
    // steps, 0 to 4 pass.
    const wanted = readWhole(args.step) ?? -1;
    if (wanted < 0 || wanted >= steps) {
      throw new AgentError('INVALID_ARGS', `step muss zwischen 0 und ${steps - 1} liegen.`);
    }
    // Comes after the check, so a refused goto leaves a playing slideshow as it is.
    slides.pauseSlideshow();
    slides.goTo(wanted);
    return { moved: true };
  },
  play(slides) {
    slides.startSlideshow();
    return { playing: true };
  },
  pause(slides) {
    slides.pauseSlideshow();
    return { playing: false };
  },
  async showImage(slides, args, { grix }) {
    // Without an itemId, the item of the current step is meant.
    const itemId = readWhole(args.itemId) ?? slides.getPresentationState().itemId;
    if (itemId === undefined || !grix.diagram.view.drawn?.getItem(itemId)) {
      throw new AgentError('ITEM_NOT_FOUND', 'Das Element ist nicht gezeichnet.');
    }
    // A picture that can't be shown is an ordinary answer with a reason, not an error, so the
    // agent can go on with the presentation.
    if (await slides.pictures.showPresentationImage(itemId, true)) return { itemId };
    const reason = 'Kein Bild an diesem Element oder es ließ sich nicht laden.';
    return { imageShown: false, reason };
  },
  hideImage({ pictures }) {
    // Has to be read before the hiding, or the answer couldn't tell whether a picture was there.
    const hidden = pictures.isShown;
    pictures.hidePresentationImage();
    return { hidden };
  },
};

/**
 * Pauses the slideshow even when there is nowhere to go. At the last step, a step forward then
 * gives moved: false with atEnd: true, and no error.
 */
function step(slides: Slides, isForward: boolean) {
  slides.pauseSlideshow();
  if (!slides.canStep(isForward))
    return { moved: false, ...(isForward ? { atEnd: true } : { atStart: true }) };
  slides.presentationStep(isForward);
  return { moved: true };
}

async function start(slides: Slides, args: Arguments, command: Command) {
  // A second start changes nothing: neither the start item nor the picture settings of the call
  // are taken over.
  if (slides.isRunning) return { warning: 'Die Präsentation lief bereits.' };
  const drawn = await command.drawn();
  const wanted = readWhole(args.itemId) ?? -1;
  // A missing or negative itemId means the root of the session.
  const item = wanted >= 0 ? wanted : command.grix.session.root;
  if (!drawn.getItem(item)) {
    const message = 'Das Startelement ist nicht gezeichnet. Erst mit tvl_focus_node dorthin navigieren.';
    throw new AgentError('ITEM_NOT_FOUND', message);
  }
  // Both settings are made before the presentation starts. Pictures are off unless the call says
  // true, whereas the zoom keeps its earlier value when the call doesn't mention it.
  slides.pictures.isOn = args.images === true;
  if (typeof args.imageZoom === 'boolean') slides.pictures.zooms = args.imageZoom;
  await loadView(command, () => slides.startPresentation(item));
  if (args.showFirstStep !== false) slides.presentationStep(true);
  return { started: true };
}

const tvl_presentation: Tool = async (args, command) => {
  const { slides } = command.grix.presentation;
  const action = args.action ?? 'status';
  // The later spread wins, so what an action reports replaces a field of the same name in the
  // state.
  const answer = (more: unknown) => ({ ...slides.getPresentationState(), ...(more as object) });
  if (action === 'status') return answer({});
  if (action === 'start') return answer(await start(slides, args, command));
  // The table is a plain object, so hasOwn keeps out inherited names such as "toString". This
  // check comes before the one for a running presentation: a misspelt action is reported as such
  // in either case.
  const isKnown = typeof action === 'string' && (action === 'stop' || Object.hasOwn(actions, action));
  if (!isKnown) {
    throw new AgentError(
      'INVALID_ARGS',
      'action muss start, stop, next, previous, goto, play, pause, showImage, hideImage oder status sein.',
    );
  }
  if (!slides.isRunning) {
    const message = 'Es läuft keine Präsentation. Erst tvl_presentation mit action "start".';
    throw new AgentError('NOT_SUPPORTED', message);
  }
  if (action !== 'stop') return answer(await actions[action]!(slides, args, command));
  slides.stopPresentation();
  return { running: false, stopped: true };
};

/** Tools that need a host which lends its own hand: its function, and the step of a screenplay that does the same. */
const ofOtherHosts: Partial<Record<AgentStageTool, [name: string, step: string]>> = {
  tvl_animate_cursor_move: ['screenplayMoveMouseCursorToPos', 'oit {in} or ci {i}'],
  tvl_animate_click: ['screenplayClickItem', 'oit {in} or ci {i}'],
  tvl_animate_drag: ['screenplayDragItemFromTo', 'dift {inf, int} or dib {i, dx, dy}'],
  tvl_animate_kanban_move: ['screenplayDragItemAtAnchorBy', 'kbm {in, col, lane}'],
  tvl_animate_type_text: ['screenplayTypeText', 'tt {i, t}'],
  tvl_narrate_speech: ['screenplaySpeak', 'spt {t}'],
  tvl_show_overlay_panel: ['screenplayShowTextPanel', 'stp {t}, atp {t}, htp'],
  tvl_show_callout: ['screenplayShowCallout', 'sco {co}, hco {cid}, hcoa'],
  tvl_show_media: ['screenplayShowMediaOverlay', 'smo {mo}, hmo'],
  tvl_present_node: ['screenplayGetItemByName', 'pi {in, spt: true}'],
};

/**
 * Each entry becomes a tool that throws whatever its arguments are. For tvl_narrate_speech the
 * message names screenplaySpeak, and the advice reads "Use tvl_run_screenplay: spt {t}."
 */
const refused = Object.fromEntries(
  Object.entries(ofOtherHosts).map(([tool, [name, step]]): [string, Tool] => [
    tool,
    () => {
      const message = `${name} steht in dieser Fassung nicht zur Verfügung.`;
      throw new AgentError('NOT_SUPPORTED', message, `Use tvl_run_screenplay: ${step}.`);
    },
  ]),
);

/** Showing the diagram to others. */
export const presentationTools: ToolTable = { tvl_presentation, ...refused };
