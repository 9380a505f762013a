import { isRecord } from '../../core';
import { AgentError, asAgentError } from '../agentError';
import { readList } from '../arguments';
import type { Tool, ToolTable } from '../command';

interface Step {
  cmd: string;
  args: Record<string, unknown>;
}

function readSteps(value: unknown): Step[] {
  const steps = readList(value).map((step): Step => {
    const { cmd, args } = isRecord(step) ? step : {};
    return { cmd: String(cmd ?? ''), args: isRecord(args) ? args : {} };
  });
  if (!steps.length) throw new AgentError('INVALID_ARGS', 'steps darf nicht leer sein.');
  return steps;
}

const tvl_batch: Tool = async (args, command) => {
  const steps = readSteps(args.steps);
  for (const [index, { cmd }] of steps.entries()) {
    if (cmd === 'tvl_batch') {
      throw new AgentError('INVALID_ARGS', 'tvl_batch darf nicht verschachtelt werden.');
    }
    if (!command.knows(cmd)) {
      throw new AgentError('UNKNOWN_CMD', `Unbekannter Befehl in Schritt ${index}: ${cmd}`);
    }
  }
  const undoLabel = command.label('agent_undo_batch', { count: steps.length });
  const run = async () => {
    for (const [index, { cmd, args: own }] of steps.entries()) {
      try {
        const result = await command.call(cmd, own, { dryRun: command.isDryRun, undoLabel });
        command.partial.push({ cmd, ok: true, result });
      } catch (failure) {
        // In another knowledge base nothing goes on.
        command.checkPlace();
        const error = asAgentError(failure).toRecord();
        command.partial.push({ cmd, ok: false, error });
        if (args.onError !== 'continue') {
          throw new AgentError('ACTION_FAILED', `Abbruch in Schritt ${index}.`, error);
        }
      }
    }
  };
  // All of its steps are called so.
  await (command.isDryRun ? run() : command.knowledge.steps.inOne(undoLabel, run, true));
  return { steps: command.partial.length };
};

/** Several tools in a row. */
export const batchTools: ToolTable = { tvl_batch };
