/*
 * Turns pseudocode into a graph of nodes and named arrows. FlowChart.read is the way in: it gets a
 * flat list of statements and walks it once with a shared position, by methods that call each
 * other for nested blocks. Each reader receives the open arrows that lead to its statement, ties
 * them to the nodes it adds, and gives back the arrows still open behind it; an empty flow means
 * that nothing leads on. Jumps leave by the arrays in Exits, which the enclosing loop, switch or
 * function collects. Calls are joined to functions only after the last statement, because a
 * function may be defined below its call.
 */
import { escapeHtml, inPieces, translate } from '../../core';
import { sourceNote } from '../text/sourceNote';
import {
  type ArrowKind,
  type FlowNode,
  type NodeKind,
  nodeKinds,
  statementName,
  terminalName,
} from './flowNodes';
import { readStatements, type Statement } from './statements';

/** An arrow whose end is still open. */
interface Arrow {
  from: FlowNode;
  name: string;
  description: string;
  kind: ArrowKind;
}

export interface FlowLink extends Arrow {
  to: FlowNode;
}

/** The ways on from the statements read so far. */
type Flow = Arrow[];

/** Where the statements of a block can leave it. */
interface Exits {
  /** What `continue` goes back to. */
  loop?: FlowNode;
  /**
   * The block that owns this array hands it down, and each `break` pushes its arrows into it; the
   * owner adds them to its own way out.
   */
  breaks: Flow;
  /**
   * Filled by `return` and emptied into one end node by the function; a loop or switch inside
   * passes the same array on.
   */
  returns: Flow;
}

/**
 * Kinds without an entry get no heading: their node shows the text of the statement alone.
 */
const labels: Partial<Record<Statement['kind'], string>> = {
  if: 'pc_if_command',
  'else if': 'pc_if_command',
  elif: 'pc_if_command',
  switch: 'pc_switch_command',
  while: 'pc_while_command',
  do: 'pc_do_command',
  for: 'pc_for_command',
  function: 'pc_function',
  call: 'pc_call_command',
};

/** In more blocks than these every statement is a plain step. */
const deepest = 200;

const arrow = (from: FlowNode, kind: ArrowKind, name = '', description = ''): Arrow => ({
  from,
  kind,
  name,
  description,
});
/**
 * Keeps only where the arrows start. The old name goes, so a "no" that closes a loop body becomes
 * a plain way back.
 */
const relabel = (flow: Flow, kind: ArrowKind, name: string): Flow =>
  flow.map(({ from }) => arrow(from, kind, name));

/** The name before the first bracket: of the function that is defined or called. */
const functionName = (text: string): string =>
  /(?<![\p{L}\p{N}_$])([\p{L}\p{N}_$]+)\s*\(/u.exec(text)?.[1] ?? '';

/**
 * How many square brackets and braces stay open: "a = [{" gives 2, "}]" gives -2. Round brackets
 * do not count.
 */
const balanceOf = (text: string): number =>
  (text.match(/[[{]/g)?.length ?? 0) - (text.match(/[\]}]/g)?.length ?? 0);

/** Follows the statements of a program and draws an arrow for every step that it can take. */
export class FlowChart {
  readonly nodes: FlowNode[] = [];
  /**
   * The key is made of start, kind and end, such as "3:yes:5", which lets #connect find an arrow
   * that is already there.
   */
  readonly #links = new Map<string, FlowLink>();
  readonly #numbers = new Map<FlowNode, number>();
  readonly #statements: Statement[];
  /**
   * Position of the next unread statement, moved by all readers. It may run past the end, where
   * #next is simply undefined.
   */
  #index = 0;
  #depth = 0;
  /**
   * Under one name the last definition counts.
   */
  readonly #functions = new Map<string, FlowNode>();
  readonly #calls: { name: string; arrow: Arrow }[] = [];

  private constructor(statements: Statement[]) {
    this.#statements = statements;
  }

  /** The first node keeps the source as its note. */
  static async read(source: string): Promise<FlowChart> {
    const chart = new FlowChart(await readStatements(source));
    await chart.#build();
    // A source without any statement to draw yields no node, and then there is nothing to hold the
    // note.
    if (chart.nodes[0]) chart.nodes[0].note = sourceNote(source);
    return chart;
  }

  async #build(): Promise<void> {
    let flow: Flow = [];
    // The generator yields the next statement without moving on; it is the #read in the callback
    // that advances, and without it the same statement would come again for ever.
    await inPieces(this.#topLevel(), () => {
      // Each outermost statement gets fresh exits that nobody reads afterwards, so a `break` or
      // `return` outside a loop or function just ends the flow.
      flow = this.#read(flow, { breaks: [], returns: [] });
    });
    for (const { name, arrow } of this.#calls) {
      const entry = this.#functions.get(name);
      // A call of a name that is not defined in the source keeps its node but gets no arrow to a
      // function.
      if (entry) this.#connect([arrow], entry);
    }
    this.#listFunctions();
  }

  /** Goes on as long as there are statements to be read. */
  *#topLevel(): Generator<Statement> {
    for (let next = this.#next; next; next = this.#next) yield next;
  }

  get links(): Iterable<FlowLink> {
    return this.#links.values();
  }

  get #next(): Statement | undefined {
    return this.#statements[this.#index];
  }

  #take(): Statement | undefined {
    return this.#statements[this.#index++];
  }

  #listFunctions(): void {
    // The list node appears only from two different function names on.
    if (this.#functions.size < 2) return;
    const list = this.#add(terminalName('pc_function_list'), 'functions');
    for (const entry of this.#functions.values()) this.#connect([arrow(list, 'function')], entry);
  }

  #add(name: string, kind: NodeKind, description = ''): FlowNode {
    const node = { name, kind, description, note: '' };
    // push returns the new length, so the first node has number 1.
    this.#numbers.set(node, this.nodes.push(node));
    return node;
  }

  /** Arrows of one kind between the same nodes are one, which has all their names. */
  #connect(flow: Flow, to: FlowNode): void {
    for (const open of flow) {
      const key = `${this.#numbers.get(open.from)}:${open.kind}:${this.#numbers.get(to)}`;
      const known = this.#links.get(key);
      // The copy matters: names are appended to the link later, and the open arrow must not change
      // with it.
      if (!known) this.#links.set(key, { ...open, to });
      else if (open.name && !known.name.split(' / ').includes(open.name)) known.name += ` / ${open.name}`;
    }
  }

  /** The node of a statement, reached from the flow. */
  #addStatement({ kind, description }: Statement, html: string, flow: Flow): FlowNode {
    const label = labels[kind];
    const group = kind === 'else if' || kind === 'elif' ? 'if' : kind;
    // Kinds without a column of their own become "cmd".
    const nodeKind = nodeKinds.find((each) => each === group) ?? 'cmd';
    const node = this.#add(statementName(label ?? '', html), nodeKind, description);
    this.#connect(flow, node);
    return node;
  }

  /** Reads one statement with all that belongs to it, and gives the flow behind it. */
  #read(flow: Flow, exits: Exits): Flow {
    this.#depth++;
    const after = this.#readStatement(flow, exits);
    this.#depth--;
    return after;
  }

  #readStatement(flow: Flow, exits: Exits): Flow {
    const statement = this.#next!;
    this.#index++;
    // Adds the node only when a case calls it, since braces and jumps have none. By default the
    // current flow is tied to it.
    const makeNode = (from = flow) => this.#addStatement(statement, escapeHtml(statement.text), from);
    // Beyond the limit no reader is called that could nest further, which bounds the recursion.
    // Headers become steps in a row, and braces are passed over.
    if (this.#depth > deepest) {
      const isBrace = statement.kind === '{' || statement.kind === '}';
      return isBrace ? flow : [arrow(makeNode(), 'next')];
    }
    switch (statement.kind) {
      case '{':
        // Steps back so that #readBlock meets the brace itself and reads up to its partner.
        this.#index--;
        return this.#readBlock(statement, flow, exits);
      case '}':
        return flow;
      case 'if':
        return this.#readIf(statement, makeNode(), exits);
      case 'switch':
        return this.#readSwitch(statement, makeNode(), exits);
      case 'while':
      case 'for':
        return this.#readLoop(statement, makeNode(), exits);
      case 'do':
        return this.#readDo(statement, makeNode(), exits);
      case 'continue':
        // A switch keeps the loop of its surroundings, so `continue` inside it still finds the
        // loop.
        if (exits.loop) this.#connect(relabel(flow, 'continueloop', translate('pc_continue')), exits.loop);
        return [];
      case 'break':
        exits.breaks.push(...flow);
        return [];
      case 'return': {
        const value = statement.text && `👉 ${statement.text}`;
        // The name of the arrow is kept before the value: "if (x) return 1; else return 2" gives
        // "Yes / 👉 1" and "No / 👉 2", which #connect joins, as both run from the same node to the
        // same end.
        const returned = flow.map(({ from, name }) =>
          arrow(from, 'return', [name, value].filter(Boolean).join(' / ')),
        );
        exits.returns.push(...returned);
        return [];
      }
      case 'function':
        // No arrow leads into the definition, and the flow around it goes on as if it were not
        // there.
        this.#readFunction(statement, makeNode([]));
        return flow;
      case 'call': {
        const node = makeNode();
        const name = functionName(statement.text);
        if (name) this.#calls.push({ name, arrow: arrow(node, 'callsubroutine', translate('pc_call')) });
        return [arrow(node, 'next')];
      }
      default:
        return this.#readCommand(statement, flow);
    }
  }

  /**
   * A plain command. What follows it in brackets is data, not steps: one node shows all of it.
   */
  #readCommand(statement: Statement, flow: Flow): Flow {
    const text = [statement.kind === 'comment' ? '' : statement.kind, statement.text]
      .filter(Boolean)
      .join(' ');
    if (!text) return flow;
    let html = escapeHtml(text);
    let balance = balanceOf(text);
    // Only a brace that comes next opens data. It is not counted yet; the loop below does that.
    let line = this.#next?.kind === '{' ? this.#take() : undefined;
    while (line) {
      const shown = escapeHtml(
        [line.kind === 'comment' ? '//' : line.kind, line.text].filter(Boolean).join(' '),
      );
      // Indents relative to the command. The lower bound is needed because repeat throws on a
      // negative count.
      html += `<br>${'&nbsp;'.repeat(Math.max(0, line.indentation - statement.indentation))}${shown}`;
      // The kind is counted too, as a brace that opens or closes a line is its kind and not in its
      // text. For "{", "b: 1", "}" after a balanced command the balance goes 1, 1, 0, and the last
      // line ends the loop.
      balance += balanceOf(line.kind + line.text);
      line = balance > 0 ? this.#take() : undefined;
    }
    return [arrow(this.#addStatement(statement, html, flow), 'next')];
  }

  /** Reads what belongs to a header: in braces, indented, or the next statement alone. */
  #readBlock(header: Statement, flow: Flow, exits: Exits): Flow {
    const first = this.#next;
    // A closing brace here belongs to a block further out, so it is left for that one and the body
    // is empty.
    if (!first || first.kind === '}') return flow;
    let after = flow;
    if (first.kind === '{') {
      this.#index++;
      while (this.#next && this.#next.kind !== '}') after = this.#read(after, exits);
      this.#index++;
    } else if (first.indentation > header.indentation) {
      // The brace also ends an indented body, which may be the last thing in a block with braces.
      while (this.#next && this.#next.kind !== '}' && this.#next.indentation > header.indentation) {
        after = this.#read(after, exits);
      }
    } else if (first.indentation === header.indentation && first.kind !== 'else') {
      // Takes a single statement as the body, but comments before it come along: the loop goes on
      // while the last one read was a comment. An `else` was excluded above because it belongs to
      // the header.
      for (let last: Statement | undefined; this.#next && (last?.kind ?? 'comment') === 'comment'; ) {
        last = this.#next;
        after = this.#read(after, exits);
      }
    }
    return after;
  }

  /** Whether the next statement continues the header: it may not belong to one further out. */
  #continues(header: Statement, ...kinds: Statement['kind'][]): Statement | undefined {
    const next = this.#next;
    // After a closing brace the indentation says nothing, as in "} else". Otherwise an `else`
    // further left than the header is left for an outer `if`.
    const isAfterBrace = this.#statements[this.#index - 1]?.kind === '}';
    const isSame =
      next && kinds.includes(next.kind) && (isAfterBrace || next.indentation >= header.indentation);
    if (!isSame) return undefined;
    this.#index++;
    return next;
  }

  #readIf(first: Statement, firstNode: FlowNode, exits: Exits): Flow {
    const before: Flow = [];
    for (let [header, node] = [first, firstNode]; ; ) {
      const after = this.#readBlock(header, [arrow(node, 'yes', translate('pc_yes'))], exits);
      const no = [arrow(node, 'no', translate('pc_no'))];
      const other = this.#continues(header, 'else if', 'elif');
      if (!other) {
        const last = this.#continues(header, 'else');
        // With `else` the "no" arrow leads into its block; without it the arrow stays open and
        // leads to whatever follows.
        const rest = last ? [...after, ...this.#readBlock(last, no, exits)] : [...no, ...after];
        return [...before, ...rest];
      }
      // Ends of this branch wait until the whole chain is read, while the next condition is
      // reached by "no" alone.
      before.push(...after);
      header = other;
      node = this.#addStatement(other, escapeHtml(other.text), no);
    }
  }

  #readSwitch(header: Statement, node: FlowNode, exits: Exits): Flow {
    const breaks: Flow = [];
    const inBraces = this.#next?.kind === '{';
    if (inBraces) this.#index++;
    let flow: Flow = [];
    let hasDefault = false;
    for (let next = this.#next; next && next.kind !== '}'; next = this.#next) {
      // Without braces, the first statement that is not indented deeper than the header ends the
      // switch.
      if (!inBraces && next.indentation <= header.indentation) break;
      if (next.kind === 'case' || next.kind === 'default') {
        this.#index++;
        hasDefault ||= next.kind === 'default';
        const name = next.kind === 'case' ? `🔶 ${next.text}` : translate('pc_default');
        // The arrows still open from the case before are kept, which gives the fall through: "case
        // 1" directly followed by "case 2" leads with both arrows to the same step.
        flow = [...flow, arrow(node, 'case', name, next.description)];
      } else if (flow.length) flow = this.#read(flow, { ...exits, breaks });
      else this.#skip();
    }
    if (inBraces) this.#index++;
    // Without a default the value may match no case, so one more arrow leads past the switch.
    const rest = hasDefault ? [] : [arrow(node, 'case', translate('pc_default'))];
    return [...breaks, ...flow, ...rest];
  }

  /** Passes over a statement that no way leads to. */
  #skip(): void {
    let depth = 0;
    // Moves on by at least one statement, and by a whole block when it starts with a brace, so the
    // loop in #readSwitch cannot stall.
    do {
      const kind = this.#next?.kind;
      if (kind === '{') depth++;
      else if (kind === '}') depth--;
      this.#index++;
    } while (depth > 0 && this.#next);
  }

  #readLoop(header: Statement, node: FlowNode, exits: Exits): Flow {
    const breaks: Flow = [];
    const into = [arrow(node, 'loop', translate('pc_loop'))];
    const after = this.#readBlock(header, into, { ...exits, loop: node, breaks });
    // The ends of the body lead back to the header; with an empty body the header leads to itself.
    this.#connect(relabel(after, 'continueloop', translate('pc_continue')), node);
    return [arrow(node, 'endloop', translate('pc_end')), ...breaks];
  }

  #readDo(header: Statement, node: FlowNode, exits: Exits): Flow {
    const breaks: Flow = [];
    const into = [arrow(node, 'loop', translate('pc_loop'))];
    const after = this.#readBlock(header, into, { ...exits, loop: node, breaks });
    // Takes the closing `while` here, since #read would take it for the start of another loop.
    const condition = this.#continues(header, 'while');
    // With no condition there is no way back, and the body runs on into what follows.
    if (!condition) return [...after, ...breaks];
    const end = this.#addStatement(condition, escapeHtml(condition.text), after);
    this.#connect([arrow(end, 'continueloop', translate('pc_continue'))], node);
    return [arrow(end, 'endloop', translate('pc_end')), ...breaks];
  }

  /** A function is a chart of its own. */
  #readFunction(header: Statement, node: FlowNode): void {
    const name = functionName(header.text);
    if (name) this.#functions.set(name, node);
    const returns: Flow = [];
    // Fresh exits keep a `break` or `continue` in the function from reaching a loop around its
    // definition.
    const end = this.#readBlock(header, [arrow(node, 'next')], { breaks: [], returns });
    // Running off the end of the body counts as returning, so these arrows join the same end node.
    returns.push(...end);
    if (returns.length) this.#connect(returns, this.#add(terminalName('pc_return'), 'return'));
  }
}
