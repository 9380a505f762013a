import { AgentError, explainedAs } from '../agentError';
import { needId, readText, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { loadItem } from '../shared/items';
import { loadView } from '../shared/loadingView';
import { getActiveWhiteboardID } from '../shared/whiteboards';

const toEnter = 'tvl_set_whiteboard_mode({state:"enter"})';

function needDiagram({ grix }: Command, subject: string): void {
  if (grix.views.shown.traits.flat) return;
  const message = `${subject} nur in der Diagrammansicht - erst tvl_set_display_mode("diagram").`;
  throw new AgentError('NOT_SUPPORTED', message);
}

const tvl_create_whiteboard: Tool = async (args, command) => {
  const name = readText(args.name);
  if (!name) throw new AgentError('INVALID_ARGS', 'name erforderlich.');
  if (command.isDryRun) return { wouldCreateWhiteboard: name, dryRun: true };
  needDiagram(command, 'Whiteboards gibt es');
  const whiteboard = { name, category: readText(args.category), undoText: command.label('wb_new_board') };
  const whiteboardId = await loadView(command, () => command.grix.views.whiteboards.create(whiteboard)).catch(
    explainedAs('Das Board-Element wurde nicht angelegt.'),
  );
  command.emit('whiteboard_entered', { whiteboardId, name });
  return { whiteboardId, name, mode: true };
};

async function leave(command: Command, back: boolean) {
  const { diagram, views, session } = command.grix;
  const left = { mode: false, whiteboardId: -1 };
  if (!views.whiteboards.areShown) return { ...left, alreadyLeft: true };
  await loadView(command, () => views.whiteboards.leave(back), command.label('leave_whiteboard'));
  const seen = { layout: diagram.view.layout, rootItemId: session.root };
  command.emit('whiteboard_left', seen);
  return { ...left, ...seen };
}

async function enter(command: Command, wanted: number) {
  const { whiteboards } = command.grix.views;
  needDiagram(command, 'Der Whiteboard-Modus gilt');
  if (wanted >= 0 && !(await whiteboards.loadList()).some(({ i }) => i === wanted)) {
    const message = `Kein Whiteboard mit der ID ${wanted}. tvl_get_whiteboards listet die vorhandenen Flächen.`;
    throw new AgentError('ITEM_NOT_FOUND', message);
  }
  const message = 'Der Whiteboard-Modus wurde nicht eingeschaltet.';
  const label = command.label('enter_whiteboard');
  await loadView(command, () => whiteboards.enter(wanted), label).catch(explainedAs(message));
  const { open: whiteboardId } = whiteboards;
  if (whiteboardId < 0) throw new AgentError('ACTION_FAILED', message);
  command.emit('whiteboard_entered', { whiteboardId });
  return { mode: true, whiteboardId };
}

const tvl_set_whiteboard_mode: Tool = async (args, command) => {
  const { state = 'enter' } = args;
  if (state !== 'enter' && state !== 'leave')
    throw new AgentError('INVALID_ARGS', 'state muss enter oder leave sein.');
  const whiteboardId = args.whiteboardId === undefined ? -1 : needId(args, 'whiteboardId');
  const back = args.returnToPreviousRoot === true;
  if (!command.isDryRun) return state === 'leave' ? leave(command, back) : enter(command, whiteboardId);
  const wouldReturnToItemId = back ? command.grix.views.whiteboards.before : -1;
  return { wouldSetWhiteboardMode: state, whiteboardId, wouldReturnToItemId, dryRun: true };
};

const tvl_dissolve_whiteboard: Tool = async (_, command) => {
  await command.catchUp();
  const { whiteboards } = command.grix.views;
  const itemId = getActiveWhiteboardID(command.grix);
  if (itemId < 0) throw new AgentError('NOT_SUPPORTED', `Es ist keine Fläche offen. Erst ${toEnter}.`);
  if (command.isDryRun) return { wouldDissolveWhiteboard: itemId, dryRun: true };
  if (whiteboards.open < 0) {
    const message = 'Die Fläche wurde nicht aufgelöst - sie ist noch nicht gezeichnet.';
    throw new AgentError('ACTION_FAILED', message);
  }
  await loadView(command, () => whiteboards.dissolve(), command.label('wb_dissolve_board')).catch(
    explainedAs('Die Fläche wurde nicht aufgelöst.'),
  );
  command.emit('whiteboard_dissolved', { itemId });
  return { itemId, mode: false };
};

const tvl_convert_to_whiteboard: Tool = async (_, command) => {
  needDiagram(command, 'Whiteboards gibt es');
  await command.catchUp();
  const { diagram, views } = command.grix;
  const root = diagram.view.reply?.i[0]?.i;
  if (root === undefined)
    throw new AgentError('NOT_SUPPORTED', 'Es ist kein Diagramm geladen, das umzuwandeln wäre.');
  if (views.whiteboards.root >= 0) {
    const message = `Das Wurzelelement ist bereits eine Fläche - zum Betreten ${toEnter}.`;
    throw new AgentError('NOT_SUPPORTED', message);
  }
  if (command.isDryRun) return { wouldConvertToWhiteboard: root, dryRun: true };
  const undoText = command.label('wb_convert_to_board');
  const message = 'Das Diagramm wurde nicht umgewandelt.';
  await loadView(command, () => views.whiteboards.convert(undoText)).catch(explainedAs(message));
  if (views.whiteboards.open !== root) throw new AgentError('ACTION_FAILED', message);
  command.emit('whiteboard_entered', { whiteboardId: root, converted: true });
  return { whiteboardId: root, mode: true, converted: true };
};

const tvl_move_kanban_card: Tool = async (args, command) => {
  const itemId = readWhole(args.itemId) ?? -1;
  if (itemId < 0) throw new AgentError('INVALID_ARGS', 'itemId ungültig.');
  const [category, lane, oldLane] = [args.newStatusCategory, args.newLaneTag, args.oldLaneTag].map(readText);
  if (!category && !lane)
    throw new AgentError('INVALID_ARGS', 'newStatusCategory oder newLaneTag erforderlich.');
  if (command.isDryRun) return { wouldMoveCard: itemId, toCategory: category, toLane: lane, dryRun: true };
  const changes = { itemId, ...(category && { category }) };
  if (!lane) return command.call('tvl_update_node', changes);
  const { tg: tags } = await loadItem(command, itemId);
  const others = tags.map(({ n }) => n).filter((name) => name !== oldLane && name !== lane);
  return command.call('tvl_update_node', { ...changes, tags: [...others, lane] });
};

/** Whiteboards, and the cards of kanban boards. */
export const boardTools: ToolTable = {
  tvl_create_whiteboard,
  tvl_set_whiteboard_mode,
  tvl_dissolve_whiteboard,
  tvl_convert_to_whiteboard,
  tvl_move_kanban_card,
};
