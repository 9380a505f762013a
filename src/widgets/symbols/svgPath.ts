/** A path command in absolute coordinates; an arc also keeps its start point, at the end. */
type PathCommand =
  | readonly ['M' | 'L', number, number]
  | readonly ['C', number, number, number, number, number, number]
  | readonly ['Q', number, number, number, number]
  | readonly ['A', number, number, number, number, number, number, number, number, number]
  | readonly ['Z'];

/**
 * How many numbers each command takes per repetition. A letter that is not listed here ends the
 * reading.
 */
const argumentCounts: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, T: 2, A: 7, Z: 0 };
/**
 * Letters come singly, and a sign or a second decimal point starts a new number: "M1.5.5-2" gives
 * M, 1.5, .5 and -2. Spaces and commas match nothing and so drop out.
 */
const tokenPattern = /[a-z]|[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi;
/**
 * Keyed by the path text and never emptied. Callers with the same text share one array, so it must
 * not be changed.
 */
const symbolPathCache = new Map<string, readonly PathCommand[]>();

/** The commands of SVG path data; reading ends, keeping what was read, at the first fault. */
export function parseSvgPath(path: string): readonly PathCommand[] {
  let commands = symbolPathCache.get(path);
  if (!commands) {
    // Text without a single token makes `match` return null; the empty list is cached like any
    // other result.
    commands = readCommands(path.match(tokenPattern) ?? []);
    symbolPathCache.set(path, commands);
  }
  return commands;
}

/**
 * Walks the tokens with a current point and reduces the shorthands: H and V become L, S becomes C,
 * T becomes Q, and relative coordinates become absolute.
 */
function readCommands(tokens: readonly string[]): PathCommand[] {
  const commands: PathCommand[] = [];
  let x = 0;
  let y = 0;
  let startX = 0;
  let startY = 0;
  /** The last curve's second control point, which a smooth curve reflects. */
  let control: { kind: 'C' | 'Q'; x: number; y: number } | undefined;
  let letter = '';
  let at = 0;

  while (at < tokens.length) {
    const isLetter = /^[a-z]$/i.test(tokens[at]!);
    if (isLetter) letter = tokens[at++]!;
    const kind = letter.toUpperCase();
    const count = argumentCounts[kind];
    // A number in place of a letter repeats the last command. Before any letter there is none to
    // repeat, and after Z a repeat would use up no token and loop for ever, so both end the
    // reading.
    if (count === undefined || (!isLetter && count === 0)) break;
    if (count === 0) {
      commands.push(['Z']);
      x = startX;
      y = startY;
      control = undefined;
      continue;
    }
    const numbers = tokens.slice(at, at + count).map(Number);
    // Catches data that stops short and a letter among the arguments, which `Number` turns into
    // NaN. The incomplete command is not added.
    if (numbers.length < count || numbers.some(Number.isNaN)) break;
    at += count;

    const originX = letter === kind ? 0 : x;
    const originY = letter === kind ? 0 : y;
    const point = (index: number) => [originX + numbers[index]!, originY + numbers[index + 1]!] as const;
    // Mirrors the last control point in the current point: control (2, 3) and current point (5, 5)
    // give (8, 7). After a command of another kind the current point itself serves.
    const reflected = (wanted: 'C' | 'Q') =>
      control?.kind === wanted ? ([2 * x - control.x, 2 * y - control.y] as const) : ([x, y] as const);
    let end: readonly [number, number];
    let nextControl: typeof control;
    switch (kind) {
      case 'H':
        end = [originX + numbers[0]!, y];
        commands.push(['L', ...end]);
        break;
      case 'V':
        end = [x, originY + numbers[0]!];
        commands.push(['L', ...end]);
        break;
      case 'C':
      case 'S': {
        const first = kind === 'C' ? point(0) : reflected('C');
        // Counted from the end, so that it fits both C with six numbers and S with four.
        const second = point(count - 4);
        end = point(count - 2);
        commands.push(['C', ...first, ...second, ...end]);
        nextControl = { kind: 'C', x: second[0], y: second[1] };
        break;
      }
      case 'Q':
      case 'T': {
        const only = kind === 'Q' ? point(0) : reflected('Q');
        end = point(count - 2);
        commands.push(['Q', ...only, ...end]);
        // For T this is the reflected point, so that a chain of T commands keeps reflecting.
        nextControl = { kind: 'Q', x: only[0], y: only[1] };
        break;
      }
      case 'A': {
        const [radiusX, radiusY, rotation, large, sweep] = numbers as [
          number,
          number,
          number,
          number,
          number,
        ];
        end = point(5);
        // `x` and `y` still hold the arc's start here; they move to its end only after the switch.
        commands.push(['A', radiusX, radiusY, rotation, large, sweep, ...end, x, y]);
        break;
      }
      default:
        end = point(0);
        commands.push([kind as 'M' | 'L', ...end]);
    }
    // Undefined after anything but a curve, which stops a later S or T from reflecting an outdated
    // point.
    control = nextControl;
    [x, y] = end;
    if (kind === 'M') {
      startX = x;
      startY = y;
      // Further pairs of numbers after a move are lines.
      letter = letter === 'M' ? 'L' : 'l';
    }
  }
  return commands;
}

/** Starts a new path in a drawing context and traces SVG path data into it. */
export function traceSvgPath(context: CanvasRenderingContext2D, path: string): void {
  context.beginPath();
  for (const command of parseSvgPath(path)) {
    switch (command[0]) {
      case 'M':
        context.moveTo(command[1], command[2]);
        break;
      case 'L':
        context.lineTo(command[1], command[2]);
        break;
      case 'C':
        context.bezierCurveTo(command[1], command[2], command[3], command[4], command[5], command[6]);
        break;
      case 'Q':
        context.quadraticCurveTo(command[1], command[2], command[3], command[4]);
        break;
      case 'A':
        traceArc(context, command);
        break;
      case 'Z':
        context.closePath();
    }
  }
}

type ArcCommand = Extract<PathCommand, readonly ['A', ...number[]]>;

/** SVG gives an arc by its two ends, a canvas wants centre and angles. */
function traceArc(context: CanvasRenderingContext2D, command: ArcCommand): void {
  const [, givenX, givenY, degrees, large, sweep, endX, endY, startX, startY] = command;
  // Also keeps `spread` below from being zero, as it is a divisor.
  if (startX === endX && startY === endY) return;
  let radiusX = Math.abs(givenX);
  let radiusY = Math.abs(givenY);
  if (radiusX === 0 || radiusY === 0) {
    context.lineTo(endX, endY);
    return;
  }
  const rotation = (degrees * Math.PI) / 180;
  const cos = Math.cos(rotation);
  const sin = Math.sin(rotation);
  const halfX = (startX - endX) / 2;
  const halfY = (startY - endY) / 2;
  // Half the chord, turned into the ellipse's own axes.
  const chordX = cos * halfX + sin * halfY;
  const chordY = cos * halfY - sin * halfX;
  const tooSmall = (chordX / radiusX) ** 2 + (chordY / radiusY) ** 2;
  // Radii that cannot span the chord grow in proportion until they just do: radius 1 for ends 4
  // apart gives 4 here, and so radius 2.
  if (tooSmall > 1) {
    radiusX *= Math.sqrt(tooSmall);
    radiusY *= Math.sqrt(tooSmall);
  }
  const spread = (radiusX * chordY) ** 2 + (radiusY * chordX) ** 2;
  // Rounding after such growth can push the root's argument just below zero, hence the `max`. The
  // sign picks one of the two possible centres: from (0, 0) to (6, 0) with radii 5, large 0 and
  // sweep 1, the distance is 4/3 and the centre (3, 4).
  const distance =
    Math.sqrt(Math.max(0, ((radiusX * radiusY) ** 2 - spread) / spread)) * (large === sweep ? -1 : 1);
  const centreX = (distance * radiusX * chordY) / radiusY;
  const centreY = (-distance * radiusY * chordX) / radiusX;
  // Dividing by the radii gives angles on the unit circle, which the scaling below stretches into
  // the ellipse.
  const from = Math.atan2((chordY - centreY) / radiusY, (chordX - centreX) / radiusX);
  const to = Math.atan2((-chordY - centreY) / radiusY, (-chordX - centreX) / radiusX);

  context.save();
  context.translate(
    cos * centreX - sin * centreY + (startX + endX) / 2,
    sin * centreX + cos * centreY + (startY + endY) / 2,
  );
  context.rotate(rotation);
  context.scale(radiusX, radiusY);
  context.arc(0, 0, 1, from, to, sweep === 0);
  // The path keeps the points already traced, while the caller's later stroke is spared the uneven
  // scale.
  context.restore();
}
