import type { Page } from 'playwright-core';
import type { AgentEnvelope, AgentReply, AgentTool } from '../protocol';
import type {} from './pages/component';

/** Sends a command to the page as a relay does, and gives the reply. */
export const sendCommand = (
  page: Page,
  cmd: AgentTool,
  args: object = {},
  more: Partial<AgentEnvelope> = {},
): Promise<AgentReply> =>
  page.evaluate(
    (envelope) => new Promise<AgentReply>((answer) => window.app!.agent.commands.receive(envelope, answer)),
    { v: 1, type: 'cmd', id: cmd, cmd, args, ...more } as object,
  );

/** The result of a command that has to succeed. */
export async function askAgent<Result = Record<string, unknown>>(
  ...command: Parameters<typeof sendCommand>
): Promise<Result> {
  const reply = await sendCommand(...command);
  if (!reply.ok)
    throw new Error(
      `${reply.error.code}: ${reply.error.message} ${JSON.stringify(reply.error.detail) ?? ''}`,
    );
  return reply.result as Result;
}
