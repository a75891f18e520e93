/** One run of the game: makes the parts, and takes them through each tick in a fixed order.
 *
 *  How a part of the engine joins in:
 *  - Phases: a part has an `install…(options)` that `createEngine` calls; there it calls `onPhase('input' | 'contacts' |
 *    'draw' | 'scene', fn)` (phases.ts). `input` comes first in the tick, `contacts` after `lateUpdate`, `draw` last;
 *    `scene` just before an old scene goes.
 *  - Components: extend `Component` like game code. `onLoad` = added and active for the first time, `onEnable` /
 *    `onDisable` = became active / inactive (node, parents and `enabled` taken together), `onDestroy`. `update(dt)` is
 *    real time; `animate(dt)` comes in the scheduler phase after timers and actions, on scaled time: skeletons, clips.
 *    `describe()` is what `dump` prints. `component[STATE].on` (node/life.ts) tells whether it is active now.
 *  - Listeners: `Listeners` (node/events.ts) is every `on…(fn, owner)`; `node.hears(name)` tells if somebody listens.
 *  - Space: `node.matrix()` is the world place as a, b, c, d, x, y, computed only after a move; don't keep it.
 *  - Drawing: `takeChanges(fn)` (node/changes.ts) hands over each node that changed since the last picture, with bits
 *    of `Changed`; a component that changes its own look calls `mark(node, Changed.Picture)`. Show a node only while
 *    `node.isActive && node.ready`. `node.drawn` is the drawing's own slot; free it on `Changed.Gone`.
 *  - Layouts: an `Arranger` (node/arrange.ts) in `node.arrangers` is asked to `arrange()` after a change of that node's
 *    size, or of the number, order, size or activity of its children, before anybody reads a size or a place.
 *  - Frames: `frame as Picture` (resources/atlas.ts) has the source image and the place in it. */
import { installContacts } from './collision/contacts';
import { forgetLog } from './log';
import { takeChanges } from './node/changes';
import { groups } from './node/groups';
import { life, renewLife } from './node/life';
import { Node } from './node/Node';
import { clearPhases, runPhase } from './phases';
import { runActions } from './time/actions';
import { seeded } from './time/random';
import { runTimers } from './time/timers';
import type { Engine, EngineOptions } from './types';
import { viewSize } from './view/size';

/** A longer frame time is a hitch, not time that passed in the game. */
const LONGEST = 0.2;
const TICK = 1 / 60;

export let engine: Engine;

export function createEngine(options: EngineOptions): Engine {
  forgetLog();
  renewLife();
  clearPhases();
  takeChanges();
  groups.names = options.groups;
  const root = new Node('root');
  life.root = root;
  root.wake();

  const made = {
    timeScale: 1,
    step(dt: number) {
      life.tick++;
      runPhase('input', dt);
      life.startNew();
      life.update.run(dt);
      life.schedules++;
      const scaled = (dt > LONGEST ? TICK : dt) * made.timeScale;
      runTimers(scaled);
      runActions(scaled);
      life.animate.run(scaled);
      life.startNew();
      life.lateUpdate.run(dt);
      runPhase('contacts', dt);
      life.buryDoomed();
      runPhase('draw', dt);
      takeChanges();
    },
    view: viewSize(options.headless?.css ?? { x: innerWidth, y: innerHeight }),
    scenes: { root },
    contacts: installContacts(options),
    random: seeded(options.seed ?? Date.now()),
  };
  engine = made as unknown as Engine;
  return engine;
}
