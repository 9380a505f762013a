import type { ScreenplayOutcome } from '../../presentation';
import { AgentError } from '../agentError';
import type { Tool, ToolTable } from '../command';
import { saveNote } from '../shared/openNote';

/** What the hand's times are divided by. */
const speeds = new Map<unknown, number>(Object.entries({ slow: 0.2, normal: 1, fast: 5 }));

type BreakPoint = NonNullable<ScreenplayOutcome['brokeOff']>;

/** The agent reads where it broke off, counted from 0, and why. */
function asError(point: BreakPoint): AgentError {
  const { reason, step, detail } = point;
  const why = {
    cancelled: 'Der Anwender hat es beendet.',
    missing: `Nichts auf der Seite passt zu ${detail}`,
    timeout: `Vergeblich gewartet auf ${detail}`,
    failed: detail,
  }[reason];
  return new AgentError('ACTION_FAILED', `Das Drehbuch endete bei script[${step}]: ${why}`, point);
}

const tvl_run_screenplay: Tool = async ({ script, speed, skipSpeech }, command) => {
  if (!Array.isArray(script)) {
    throw new AgentError('INVALID_ARGS', 'script muss ein Array von Aktionen sein.');
  }
  const { player, run } = command.grix.presentation;
  if (run.isRunning) throw new AgentError('BUSY', 'Es läuft schon ein anderes Drehbuch.');
  await saveNote(command);
  await command.catchUp();
  const { session } = command.grix;
  const { stay, undoLabels: labels } = session;
  const before = { speed: run.speed, isSilent: run.isSilent };
  run.speed = speeds.get(speed) ?? 1;
  run.isSilent = skipSpeech === true;
  try {
    // The user can't do anything meanwhile: when another knowledge base is opened, that is a step.
    const outcome = await command.open(() => player.startScreenplay(script));
    const { brokeOff, brokenMacros, stepsWithoutEffect } = outcome;
    if (brokeOff) throw asError(brokeOff);
    return {
      screenplayFinished: true,
      actions: script.length,
      ...(stepsWithoutEffect && { stepsWithoutEffect }),
      ...(brokenMacros.length > 0 && { brokenMacros }),
    };
  } finally {
    Object.assign(run, before);
    await command.catchUp();
    const { undoLabels } = session;
    // Nobody else could do anything meanwhile, but another knowledge base that it has opened has steps of its own.
    const made = session.stay === stay ? Math.max(0, undoLabels.length - labels.length) : 0;
    command.knownSteps.tell(undoLabels, made);
  }
};

/** Performing in front of the user. */
export const screenplayTools: ToolTable = { tvl_run_screenplay };
