/*
 * Checks that moveApart clears a frame of bodies that are not its members, be it a single body or
 * a second frame with two. The frame's edges are worked out from the members' final places, as
 * they may move too.
 */
import { expect, it } from 'vitest';
import { Arrangement, type Body } from './arrangement';

const body = (x: number, y: number): Body => ({ x, y, width: 80, height: 40 });

it.each([
  ['in line with its members', [body(0, 0), body(300, 0), body(150, 0)]],
  ['together with a frame of its own', [body(0, 0), body(400, 0), body(150, 0), body(250, 0)]],
])('takes out of a frame what stands there %s', (_, bodies) => {
  const padding = 14;
  const strangers = bodies.slice(2);
  const groups = [{ leaves: [0, 1], groups: [], padding }];
  if (strangers.length > 1) groups.push({ leaves: [2, 3], groups: [], padding });
  new Arrangement(bodies, [], groups).moveApart();
  const members = bodies.slice(0, 2);
  // With side -1 the maximum becomes a minimum: members at x 0 and 300 give edges at -54 and 354.
  const edge = (axis: 'x' | 'y', size: 'width' | 'height', side: 1 | -1) =>
    side * Math.max(...members.map((member) => side * member[axis] + member[size] / 2 + padding));
  for (const { x, y, width, height } of strangers) {
    const across =
      Math.min(edge('x', 'width', 1), x + width / 2) - Math.max(edge('x', 'width', -1), x - width / 2);
    const down =
      Math.min(edge('y', 'height', 1), y + height / 2) - Math.max(edge('y', 'height', -1), y - height / 2);
    // Boxes cover each other only if they overlap on both axes, so one small overlap is enough.
    expect(Math.min(across, down)).toBeLessThan(1);
  }
});
