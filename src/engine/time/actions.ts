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
  readonly createdInTick: number;
  readonly createdInPhase: number;
  isStopped: boolean;
}

/** An action that takes `seconds`. `start` is called when it begins, and returns a function that is then called with
 *  the share of the time that has passed: 0 to 1, or slightly below 0 if the previous step left a negative rest. */
function timedAction(
  seconds: number,
  start: (node: Node, wholeAction: RunningAction) => (share: number) => void,
): Action {
  const result: Playable = {
    seconds,
    begin(node, wholeAction) {
      const apply = start(node, wholeAction);
      let time = 0;
      return (dt) => {
        time += dt;
        const hasEnded = time >= seconds - EPSILON; // a rounding error must not delay the end by a tick
        apply(hasEnded ? 1 : time / seconds);
        if (!hasEnded) return RUNNING;

        const unusedSeconds = time - seconds; // at least -EPSILON, so it is never equal to RUNNING, which is -1
        return unusedSeconds;
      };
    },
  };
  return result;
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
  const result: Playable = {
    seconds: 0,
    begin: (node) => (dt) => {
      callSafely('action callback', () => fn(node), node);
      return dt;
    },
  };
  return result;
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
  const stepActions = steps.map(toAction);
  if (stepActions.length === 1) return stepActions[0]!;

  const result: Playable = {
    seconds: stepActions.reduce((sum, step) => sum + step.seconds, 0),
    begin(node, wholeAction) {
      let i = 0;
      let runStep: Run | undefined;
      return (secondsLeft) => {
        while (i < stepActions.length) {
          runStep ??= stepActions[i]!.begin(node, wholeAction);
          const unusedSeconds = runStep(secondsLeft); // or RUNNING
          if (unusedSeconds === RUNNING) return RUNNING;

          secondsLeft = unusedSeconds;
          runStep = undefined;
          i++;

          // The step may have stopped or paused the actions, or made the node inactive: no other step may begin now.
          const isInterrupted = wholeAction.isStopped || !node.canRunActions;
          const hasNextStep = i < stepActions.length;
          if (hasNextStep && isInterrupted) return RUNNING;
        }
        return secondsLeft; // all steps have ended
      };
    },
  };
  return result;
}

/** Runs the steps at the same time, and ends with the last of them. */
function together(...steps: Step[]): Action {
  const stepActions = steps.map(toAction);
  const result: Playable = {
    seconds: stepActions.reduce((most, step) => Math.max(most, step.seconds), 0),
    begin(node, wholeAction) {
      const unfinished: (Run | null)[] = stepActions.map((step) => step.begin(node, wholeAction));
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
  return result;
}

/** Runs the steps `times` times. If a round ends within a tick, the next round can use the rest of the tick. */
function repeat(times: number, ...steps: Step[]): Action {
  const round = sequence(...steps) as Playable;
  const result: Playable = {
    seconds: times * round.seconds,
    begin(node, wholeAction) {
      let finishedRounds = 0;
      let runRound: Run | undefined;
      return (secondsLeft) => {
        while (finishedRounds < times) {
          runRound ??= round.begin(node, wholeAction);
          const unusedSeconds = runRound(secondsLeft);
          if (unusedSeconds === RUNNING) return RUNNING;

          runRound = undefined;
          finishedRounds++;
          const tookNoTime = unusedSeconds === secondsLeft;
          secondsLeft = unusedSeconds;

          // The round may have stopped or paused the actions. If endless rounds take no time, a tick runs only one.
          const isInterrupted = wholeAction.isStopped || !node.canRunActions;
          const wouldLoopForever = tookNoTime && times === Number.POSITIVE_INFINITY;
          const mustWait = isInterrupted || wouldLoopForever;
          if (mustWait && finishedRounds < times) return RUNNING;
        }
        return secondsLeft;
      };
    },
  };
  return result;
}

/** Runs an action at a changing speed: `curve` turns the share of time that has passed into the share of the action. */
function easedAction(action: Action, curve: (share: number) => number): Action {
  const { seconds, begin } = action as Playable;
  return timedAction(seconds, (node, wholeAction) => {
    const runInner = begin(node, wholeAction);
    let innerTime = 0;
    return (share) => {
      const nextInnerTime = curve(Math.max(0, share)) * seconds;
      runInner(nextInnerTime - innerTime); // its result isn't needed: it ends together with this action
      innerTime = nextInnerTime;
    };
  });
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
      const unusedSeconds = runSteps(dt); // or RUNNING
      return unusedSeconds;
    },
    // An action gets no time in the tick in which it is created. `runActions` lets it begin there, with 0 seconds, but
    // only if it was created before that tick's scheduler phase (timers, actions and animations).
    createdInTick: lifecycle.tick,
    createdInPhase: lifecycle.schedulerPhase,
    isStopped: false,
  };
  return running;
}

const nodes: Node[] = [];

export function runActions(dt: number): void {
  for (const node of lifecycle.nodesWithActions) nodes.push(node);
  for (const node of nodes)
    for (const running of node.actions) {
      if (running.isStopped || !node.canRunActions || running.createdInPhase === lifecycle.schedulerPhase) continue;
      const isNew = running.createdInTick === lifecycle.tick;
      const unusedSeconds = running.run(isNew ? 0 : dt);
      if (unusedSeconds !== RUNNING) node.endAction(running);
    }
  nodes.length = 0;
}
