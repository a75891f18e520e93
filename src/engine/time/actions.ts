/** Actions: movements, waits and calls that a node runs by itself, in scheduler time. */
import { guard } from '../log';
import { lifecycle } from '../node/life';
import type { Node } from '../node/Node';
import type { Action, Color, Look, Step } from '../types';
import { EPSILON } from './timers';

/** Takes the time that has passed; gives back what it did not need, or RUNNING. */
type Run = (dt: number) => number;
const RUNNING = -1;

interface Playable extends Action {
  begin(node: Node, running: RunningAction): Run;
}

export interface RunningAction {
  readonly tag: number | undefined;
  readonly run: Run;
  /** Tick and scheduler phase in which it was made. */
  readonly tick: number;
  readonly schedule: number;
  stopped: boolean;
}

/** `start` reads what the step needs when it begins and returns what to do at each share (0 to 1) of its time. */
function over(seconds: number, start: (node: Node) => (share: number) => void): Action {
  const step: Playable = {
    seconds,
    begin(node) {
      const apply = start(node);
      let time = 0;
      return (dt) => {
        time += dt;
        const ends = time >= seconds - EPSILON;
        apply(ends ? 1 : time / seconds);
        return ends ? time - seconds : RUNNING;
      };
    },
  };
  return step;
}

/** As `over`, but told only how much of the whole was added, so that other movements mix in. */
const growing = (seconds: number, add: (node: Node, share: number) => void): Action =>
  over(seconds, (node) => {
    let last = 0;
    return (share) => {
      add(node, share - last);
      last = share;
    };
  });

function instant(fn: (node: Node) => void): Action {
  const step: Playable = {
    seconds: 0,
    begin: (node) => (dt) => {
      guard('action callback', () => fn(node), node);
      return dt;
    },
  };
  return step;
}

const playable = (step: Step) => (typeof step === 'function' ? instant(() => step()) : step) as Playable;

const between = (from: number, to: number, share: number) => (share === 1 ? to : from + (to - from) * share);

/** The way from one direction to another by the shorter side; half a turn goes as written. */
function shorterTurn(from: number, to: number): number {
  const way = (to - from) % 360;
  return way > 180 ? way - 360 : way < -180 ? way + 360 : way;
}

function sequence(...steps: Step[]): Action {
  const parts = steps.map(playable);
  if (parts.length === 1) return parts[0]!;
  const step: Playable = {
    seconds: parts.reduce((sum, part) => sum + part.seconds, 0),
    begin(node, running) {
      let i = 0;
      let run: Run | undefined;
      return (dt) => {
        while (i < parts.length) {
          run ??= parts[i]!.begin(node, running);
          const left = run(dt);
          if (left === RUNNING) return RUNNING;
          run = undefined;
          i++;
          dt = left;
          // The step may have ended the action or put the node to rest.
          if (i < parts.length && (running.stopped || !node.runsActions)) return RUNNING;
        }
        return dt;
      };
    },
  };
  return step;
}

function together(...steps: Step[]): Action {
  const parts = steps.map(playable);
  const step: Playable = {
    seconds: parts.reduce((most, p) => Math.max(most, p.seconds), 0),
    begin(node, running) {
      const runs: (Run | null)[] = parts.map((part) => part.begin(node, running));
      return (dt) => {
        let rest = dt;
        let busy = false;
        for (let i = 0; i < runs.length && !running.stopped; i++) {
          const left = runs[i]?.(dt);
          if (left === undefined) continue;
          if (left === RUNNING) busy = true;
          else {
            runs[i] = null;
            rest = Math.min(rest, left);
          }
        }
        return busy || running.stopped ? RUNNING : rest;
      };
    },
  };
  return step;
}

function repeat(times: number, ...steps: Step[]): Action {
  const inner = sequence(...steps) as Playable;
  const step: Playable = {
    seconds: times * inner.seconds,
    begin(node, running) {
      let done = 0;
      let run: Run | undefined;
      return (dt) => {
        while (done < times) {
          run ??= inner.begin(node, running);
          const left = run(dt);
          if (left === RUNNING) return RUNNING;
          run = undefined;
          done++;
          // A round that takes no time comes once a tick, or it would never end.
          const waits = running.stopped || !node.runsActions || (left === dt && times === Number.POSITIVE_INFINITY);
          if (waits && done < times) return RUNNING;
          dt = left;
        }
        return dt;
      };
    },
  };
  return step;
}

/** Lets the inner action's time run by a curve from 0 to 1. */
function eased(action: Action, curve: (share: number) => number): Action {
  const { seconds, begin } = action as Playable;
  const step: Playable = {
    seconds,
    begin(node, running) {
      const run = begin(node, running);
      let time = 0;
      let inner = 0;
      return (dt) => {
        time += dt;
        const ends = time >= seconds - EPSILON;
        // What the step before left over may miss 0 by a rounding error.
        const next = ends ? seconds : curve(Math.max(0, time / seconds)) * seconds;
        run(next - inner);
        inner = next;
        return ends ? time - seconds : RUNNING;
      };
    },
  };
  return step;
}

export const act = {
  moveTo: (s: number, x: number, y: number): Action =>
    over(s, (node) => {
      const { x: x0, y: y0 } = node;
      return (share) => {
        node.x = between(x0, x, share);
        node.y = between(y0, y, share);
      };
    }),
  moveBy: (s: number, x: number, y: number): Action =>
    growing(s, (node, share) => {
      node.x += x * share;
      node.y += y * share;
    }),
  scaleTo: (s: number, x: number, y = x): Action =>
    over(s, (node) => {
      const { scaleX, scaleY } = node;
      return (share) => {
        node.scaleX = between(scaleX, x, share);
        node.scaleY = between(scaleY, y, share);
      };
    }),
  /** Multiplies, so that overlapping factors and their inverses cancel out. */
  scaleBy: (s: number, x: number, y = x): Action =>
    over(s, (node) => {
      let [lastX, lastY] = [1, 1];
      return (share) => {
        const [nextX, nextY] = [between(1, x, share), between(1, y, share)];
        node.scaleX *= lastX === 0 ? 1 : nextX / lastX;
        node.scaleY *= lastY === 0 ? 1 : nextY / lastY;
        [lastX, lastY] = [nextX, nextY];
      };
    }),
  rotateTo: (s: number, degrees: number): Action =>
    over(s, (node) => {
      const from = node.rotation;
      const way = shorterTurn(from, degrees);
      return (share) => {
        node.rotation = share === 1 ? degrees : from + way * share;
      };
    }),
  rotateBy: (s: number, degrees: number): Action =>
    growing(s, (node, share) => {
      node.rotation += degrees * share;
    }),
  fadeTo: (s: number, opacity: number): Action =>
    over(s, (node) => {
      const from = node.opacity;
      return (share) => {
        node.opacity = between(from, opacity, share);
      };
    }),
  tintTo: (s: number, color: Color): Action =>
    over(s, (node) => {
      const { r, g, b } = node.color;
      return (share) => {
        node.color = { r: between(r, color.r, share), g: between(g, color.g, share), b: between(b, color.b, share) };
      };
    }),
  wait: (s: number): Action => over(s, () => () => {}),
  set: (values: Partial<Look>): Action => instant((node) => Object.assign(node, values)),
  /** An action itself, not a function: that would pass for a step, too, and destroy nothing. */
  destroySelf: instant((node) => node.destroy()),
  sequence,
  together,
  repeat,
  forever: (...steps: Step[]): Action => repeat(Number.POSITIVE_INFINITY, ...steps),
  easeOut: (rate: number, a: Action): Action => eased(a, (share) => share ** (1 / rate)),
};

export function startAction(node: Node, steps: Step[], tag: number | undefined): RunningAction {
  const action = sequence(...steps) as Playable;
  const running: RunningAction = {
    tag,
    run: (dt) => run(dt),
    tick: lifecycle.tick,
    schedule: lifecycle.schedulerPhases,
    stopped: false,
  };
  // A step reads its start when it begins: with the first scheduler phase, not here.
  let run: Run = (dt) => {
    run = action.begin(node, running);
    return run(dt);
  };
  return running;
}

const nodes: Node[] = [];

export function runActions(dt: number): void {
  for (const node of lifecycle.nodesWithActions) nodes.push(node);
  for (const node of nodes)
    for (const running of node.actions) {
      if (running.stopped || !node.runsActions || running.schedule === lifecycle.schedulerPhases) continue;
      const left = running.run(running.tick === lifecycle.tick ? 0 : dt);
      if (left !== RUNNING) node.endAction(running);
    }
  nodes.length = 0;
}
