/** Actions that a node runs over time, such as movements, fades and waits. Slow motion slows them down. */
import { callSafely } from '../log';
import { lifecycle } from '../node/life';
import type { Node } from '../node/Node';
import type { Action, Color, Look, Step } from '../types';
import { EPSILON } from './timers';

/** Moves an action on by `dt` seconds. Returns RUNNING or, if the action ends, the seconds that it didn't use. */
type Run = (dt: number) => number;
const RUNNING = -1;

interface Playable extends Action {
  begin(node: Node, wholeAction: RunningAction): Run;
}

export interface RunningAction {
  readonly tag: number | undefined;
  readonly run: Run;
  readonly startedInTick: number;
  readonly startedInPhase: number;
  isStopped: boolean;
}

/** An action that takes `seconds`. `start` is called when it begins, and returns a function that is then called with
 *  the share of the time that has passed: 0 to 1, or slightly below 0 because of a rounding error. */
function timedAction(seconds: number, start: (node: Node) => (share: number) => void): Action {
  const step: Playable = {
    seconds,
    begin(node) {
      const apply = start(node);
      let time = 0;
      return (dt) => {
        time += dt;
        const ends = time >= seconds - EPSILON;
        apply(ends ? 1 : time / seconds);
        const unusedSeconds = time - seconds;
        return ends ? unusedSeconds : RUNNING;
      };
    },
  };
  return step;
}

/** Like `timedAction`, but `add` gets only the share since its last call, so that two actions can change the same
 *  value. */
const additiveAction = (seconds: number, add: (node: Node, share: number) => void): Action =>
  timedAction(seconds, (node) => {
    let last = 0;
    return (share) => {
      add(node, share - last);
      last = share;
    };
  });

function instantAction(fn: (node: Node) => void): Action {
  const step: Playable = {
    seconds: 0,
    begin: (node) => (dt) => {
      callSafely('action callback', () => fn(node), node);
      return dt;
    },
  };
  return step;
}

const toAction = (step: Step) => (typeof step === 'function' ? instantAction(() => step()) : step) as Playable;

const interpolate = (from: number, to: number, share: number) => (share === 1 ? to : from + (to - from) * share);

/** Degrees to turn from one direction to another, by half a turn at most. Half a turn has the sign of `to - from`. */
function shorterTurn(from: number, to: number): number {
  const turn = (to - from) % 360;
  return turn > 180 ? turn - 360 : turn < -180 ? turn + 360 : turn;
}

/** Runs the steps one after the other. If a step ends within a tick, the next step can use the rest of the tick. */
function sequence(...steps: Step[]): Action {
  const parts = steps.map(toAction);
  if (parts.length === 1) return parts[0]!;
  const step: Playable = {
    seconds: parts.reduce((sum, part) => sum + part.seconds, 0),
    begin(node, wholeAction) {
      let i = 0;
      let run: Run | undefined;
      return (dt) => {
        while (i < parts.length) {
          run ??= parts[i]!.begin(node, wholeAction);
          const unusedSeconds = run(dt);
          if (unusedSeconds === RUNNING) return RUNNING;

          run = undefined;
          i++;
          // The step may have stopped or paused the actions, or made the node inactive: no next step may begin now.
          const mustWait = wholeAction.isStopped || !node.canRunActions;
          if (mustWait && i < parts.length) return RUNNING;
          dt = unusedSeconds;
        }
        return dt; // the seconds that no step has used
      };
    },
  };
  return step;
}

/** Runs the steps at the same time, and ends with the last of them. */
function together(...steps: Step[]): Action {
  const parts = steps.map(toAction);
  const step: Playable = {
    seconds: parts.reduce((most, p) => Math.max(most, p.seconds), 0),
    begin(node, wholeAction) {
      const unfinished: (Run | null)[] = parts.map((part) => part.begin(node, wholeAction));
      return (dt) => {
        let unusedSeconds = dt; // in the end, those of the step that ended last
        let isAnyRunning = false;
        for (let i = 0; i < unfinished.length && !wholeAction.isStopped; i++) {
          const run = unfinished[i];
          if (!run) continue;

          const unusedByStep = run(dt);
          if (unusedByStep === RUNNING) isAnyRunning = true;
          else {
            unfinished[i] = null;
            unusedSeconds = Math.min(unusedSeconds, unusedByStep);
          }
        }
        const mustWait = isAnyRunning || wholeAction.isStopped; // a stopped action must not begin another step
        return mustWait ? RUNNING : unusedSeconds;
      };
    },
  };
  return step;
}

function repeat(times: number, ...steps: Step[]): Action {
  const inner = sequence(...steps) as Playable;
  const step: Playable = {
    seconds: times * inner.seconds,
    begin(node, wholeAction) {
      let finishedRounds = 0;
      let run: Run | undefined;
      return (dt) => {
        while (finishedRounds < times) {
          run ??= inner.begin(node, wholeAction);
          const unusedSeconds = run(dt);
          if (unusedSeconds === RUNNING) return RUNNING;

          run = undefined;
          finishedRounds++;
          // The next round of a paused action begins in a later tick, that of a stopped action never.
          // Endless rounds that take no time run only once per tick: otherwise this loop would never end.
          const isInterrupted = wholeAction.isStopped || !node.canRunActions;
          const isEndlessWithoutTime = unusedSeconds === dt && times === Number.POSITIVE_INFINITY;
          const mustWait = isInterrupted || isEndlessWithoutTime;
          if (mustWait && finishedRounds < times) return RUNNING;
          dt = unusedSeconds;
        }
        return dt;
      };
    },
  };
  return step;
}

/** Runs an action at a changing speed: `curve` turns the share of time that has passed into the share of the action. */
function easedAction(action: Action, curve: (share: number) => number): Action {
  const { seconds, begin: beginInner } = action as Playable;
  const step: Playable = {
    seconds,
    begin(node, wholeAction) {
      const runInner = beginInner(node, wholeAction);
      let time = 0;
      let innerTime = 0;
      return (dt) => {
        time += dt;
        const ends = time >= seconds - EPSILON;
        // `time` may be slightly below 0, because of a rounding error in the time that the previous step didn't use.
        const nextInnerTime = ends ? seconds : curve(Math.max(0, time / seconds)) * seconds;
        runInner(nextInnerTime - innerTime); // its result isn't needed: it ends together with this action
        innerTime = nextInnerTime;
        const unusedSeconds = time - seconds;
        return ends ? unusedSeconds : RUNNING;
      };
    },
  };
  return step;
}

export const act = {
  moveTo: (s: number, x: number, y: number): Action =>
    timedAction(s, (node) => {
      const { x: x0, y: y0 } = node;
      return (share) => {
        node.x = interpolate(x0, x, share);
        node.y = interpolate(y0, y, share);
      };
    }),
  moveBy: (s: number, x: number, y: number): Action =>
    additiveAction(s, (node, share) => {
      node.x += x * share;
      node.y += y * share;
    }),
  scaleTo: (s: number, x: number, y = x): Action =>
    timedAction(s, (node) => {
      const { scaleX, scaleY } = node;
      return (share) => {
        node.scaleX = interpolate(scaleX, x, share);
        node.scaleY = interpolate(scaleY, y, share);
      };
    }),
  /** Multiplies the scale, so that an action by 2 and another by 0.5 cancel out, even if they overlap. */
  scaleBy: (s: number, x: number, y = x): Action =>
    timedAction(s, (node) => {
      let [lastX, lastY] = [1, 1];
      return (share) => {
        const [nextX, nextY] = [interpolate(1, x, share), interpolate(1, y, share)];
        node.scaleX *= lastX === 0 ? 1 : nextX / lastX;
        node.scaleY *= lastY === 0 ? 1 : nextY / lastY;
        [lastX, lastY] = [nextX, nextY];
      };
    }),
  rotateTo: (s: number, degrees: number): Action =>
    timedAction(s, (node) => {
      const from = node.rotation;
      const turn = shorterTurn(from, degrees);
      return (share) => {
        node.rotation = share === 1 ? degrees : from + turn * share;
      };
    }),
  rotateBy: (s: number, degrees: number): Action =>
    additiveAction(s, (node, share) => {
      node.rotation += degrees * share;
    }),
  fadeTo: (s: number, opacity: number): Action =>
    timedAction(s, (node) => {
      const from = node.opacity;
      return (share) => {
        node.opacity = interpolate(from, opacity, share);
      };
    }),
  tintTo: (s: number, color: Color): Action =>
    timedAction(s, (node) => {
      const { r, g, b } = node.color;
      return (share) => {
        node.color = {
          r: interpolate(r, color.r, share),
          g: interpolate(g, color.g, share),
          b: interpolate(b, color.b, share),
        };
      };
    }),
  wait: (s: number): Action => timedAction(s, () => () => {}),
  set: (values: Partial<Look>): Action => instantAction((node) => Object.assign(node, values)),
  /** Used without `()`: this is an action itself, not a function that returns one. */
  destroySelf: instantAction((node) => node.destroy()),
  sequence,
  together,
  repeat,
  forever: (...steps: Step[]): Action => repeat(Number.POSITIVE_INFINITY, ...steps),
  easeOut: (rate: number, a: Action): Action => easedAction(a, (share) => share ** (1 / rate)),
};

export function createRunningAction(node: Node, steps: Step[], tag: number | undefined): RunningAction {
  const action = sequence(...steps) as Playable;
  let runSteps: Run | undefined;
  const running: RunningAction = {
    tag,
    run(dt) {
      // the action begins on its first run, not when it is created: steps read the node's values when they begin
      runSteps ??= action.begin(node, running);
      return runSteps(dt);
    },
    startedInTick: lifecycle.tick, // `runActions` passes 0 seconds in this tick
    startedInPhase: lifecycle.schedulerPhases, // `runActions` skips the action in this phase
    isStopped: false,
  };
  return running;
}

const nodes: Node[] = [];

export function runActions(dt: number): void {
  for (const node of lifecycle.nodesWithActions) nodes.push(node);
  for (const node of nodes)
    for (const running of node.actions) {
      if (running.isStopped || !node.canRunActions || running.startedInPhase === lifecycle.schedulerPhases) continue;
      const isNew = running.startedInTick === lifecycle.tick;
      const unusedSeconds = running.run(isNew ? 0 : dt);
      if (unusedSeconds !== RUNNING) node.endAction(running);
    }
  nodes.length = 0;
}
