import { fromJsonSchema, type JsonSchemaType, McpServer } from '@modelcontextprotocol/server';
import { version } from '../package.json';
import { answerOf } from './answers';
import type { Assistant } from './assistant';
import { refusal } from './command';
import {
  actsInDryRun,
  explainUnknown,
  explainUnknownInSteps,
  listedTools,
  readNumbers,
  type Schema,
} from './tools';

const instructions = `Tavrel shows the user a knowledge base: items joined by relations, drawn around one root item. You work in the page that is open, while the user watches and works on.
Look first (tvl_get_ui_state, tvl_search_nodes, tvl_get_neighborhood). Ids are whole numbers. Dates are written YYYY, YYYY-MM, YYYY-MM-DD or YYYY-MM-DDThh:mm; years before 0 have a minus sign. Pictures inside texts are read as "picture://…" addresses, and written as these.
undoLabel names a change in the user's list of steps to undo: write it in the user's language. dryRun answers what would happen, and changes nothing.
When an answer says DB_CHANGED, the user has opened another knowledge base: look again before you change anything.`;

type Arguments = Record<string, unknown>;

function inputOf(schema: Schema) {
  const { '~standard': standard } = fromJsonSchema<Arguments>(schema as JsonSchemaType);
  const validate: typeof standard.validate = (value) => {
    const message = explainUnknown(value, schema);
    return message ? { issues: [{ message }] } : standard.validate(readNumbers(value, schema));
  };
  return { '~standard': { ...standard, validate } };
}

/** Offers the tools in the Model Context Protocol. */
export function makeAssistantServer(assistant: Assistant): McpServer {
  const server = new McpServer({ name: 'tavrel', version }, { instructions });
  for (const { name, description, schema } of listedTools) {
    server.registerTool(
      name,
      { description, inputSchema: inputOf(schema) },
      async ({ dryRun, undoLabel, ...args }, { mcpReq }) => {
        const unknown = name === 'tvl_batch' && explainUnknownInSteps(args.steps as { cmd: string }[]);
        if (unknown) return answerOf(refusal('INVALID_ARGS', `${unknown} Nothing was done.`));
        const acting = dryRun ? actsInDryRun(name, args) : undefined;
        if (acting) return answerOf(refusal('INVALID_ARGS', `${acting} has no dry run. Nothing was done.`));
        return assistant.call(
          { cmd: name, args, dryRun: dryRun as boolean, undoLabel: undoLabel as string },
          mcpReq.signal,
        );
      },
    );
  }
  return server;
}
