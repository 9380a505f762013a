import type { AgentTool } from '../../protocol';
import { collaborationTools } from './collaboration';
import { contentTools } from './content';
import { readingTools } from './reading';
import { argumentsOf, type Schema, type ToolDescription } from './schema';
import { stageTools } from './stage';
import { explainUnknown } from './unknownNames';
import { viewTools } from './view';

export { readNumbers } from './readNumbers';
export type { Schema } from './schema';
export { explainUnknown } from './unknownNames';

/** Every tool that an assistant can use. */
const tools: Record<AgentTool, ToolDescription> = {
  ...readingTools,
  ...contentTools,
  ...viewTools,
  ...stageTools,
  ...collaborationTools,
};

/** Whether a tool changes nothing, neither what is stored nor what is shown. */
const looks = (name: string): boolean => Object.hasOwn(readingTools, name);

/** The others that mean the same in every knowledge base: they look, too, or lead to another one. */
const anywhere = new Set<string>([
  'tvl_list_databases',
  'tvl_open_database',
  'tvl_create_database',
  'tvl_export_database',
  'tvl_get_whiteboards',
  'tvl_list_bookmarks',
  'tvl_capture_view',
  'tvl_measure_view',
  'tvl_get_camera_3d',
] satisfies AgentTool[]);

/** Whether a tool does no harm in a knowledge base that the assistant doesn't know. */
export const isHarmless = (name: string): boolean => looks(name) || anywhere.has(name);

interface ListedTool {
  name: string;
  description: string;
  schema: Schema;
}

export const listedTools: ListedTool[] = Object.entries(tools).map(([name, tool]) => ({
  name,
  description: tool.says,
  schema: argumentsOf(tool),
}));

/** Tells of an argument that a step of a batch can't take; label and dry run are those of the whole batch. */
export function explainUnknownInSteps(steps: readonly { cmd: string; args?: unknown }[]): string | undefined {
  for (const [index, { cmd, args }] of steps.entries()) {
    if (!Object.hasOwn(tools, cmd)) continue;
    const { dryRun, undoLabel, ...tool } = tools[cmd as AgentTool];
    const unknown = explainUnknown(args, argumentsOf(tool), `steps/${index}/args`);
    if (unknown) return unknown;
  }
  return undefined;
}

/** Names a tool that would change something although it was asked for a preview. */
export function actsInDryRun(name: string, args: Record<string, unknown>): string | undefined {
  if (name !== 'tvl_batch') return undefined;
  const acts = ([tool, { dryRun }]: [string, ToolDescription]) => !dryRun && !looks(tool);
  const acting = new Set(
    Object.entries(tools)
      .filter(acts)
      .map(([tool]) => tool),
  );
  return (args.steps as { cmd: string }[]).find(({ cmd }) => acting.has(cmd))?.cmd;
}
