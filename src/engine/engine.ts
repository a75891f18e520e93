/** One run of the game: makes the parts, and takes them through each tick in a fixed order.
 *
 *  How a part of the engine joins in:
 *  - The tick: `tick` below calls one part after the other.
 *  - Components: extend `Component` like game code. `onLoad` = added and active for the first time, `onEnable` /
 *    `onDisable` = became active / inactive (node, parents and `enabled` taken together), `onDestroy`. `update(dt)` is
 *    real time; `[ANIMATE](dt)` (node/life.ts) comes in the scheduler phase after timers and actions, on scaled time:
 *    skeletons, clips. `[SHOWS](pixels)` keeps a shown picture from being released. `describe()` is what `dump` prints.
 *    `component[STATE].on` tells whether it is active now.
 *  - Listeners: `Listeners` (node/events.ts) is every `on…(fn, owner)`; `node.hears(name)` tells if somebody listens.
 *  - Space: `node.matrix()` is the world place as a, b, c, d, x, y, computed only after a move; don't keep it.
 *  - Drawing: `takeChanges(fn)` (node/changes.ts) hands over each node that changed since the last picture, with bits
 *    of `Changed`; a component that changes its own look calls `mark(node, Changed.Picture)`. Show a node only while
 *    `node.isActive && node.ready`. `node.drawn` is the drawing's own slot; free it on `Changed.Gone`.
 *  - Layouts: an `Arranger` that attends a node (node/arrange.ts) is asked to `arrange()` after a change of that node's
 *    size, or of the number, order, size or activity of its children, before anybody reads a size or a place.
 *  - Frames: a `Frame` (resources/atlas.ts) knows its `pixels` and its place in them.
 *  - Assets: `kinds` (resources/kinds.ts) says how each kind is made of files. */
import './browsers';
import { App, watchPage } from './app';
import { Player } from './audio/Player';
import { WebOutput } from './audio/web';
import { createContacts } from './collision/contacts';
import { dump } from './dump';
import { Requests } from './http/requests';
import { Touches } from './input/touches';
import { forgetLog, guard } from './log';
import { updateLayouts } from './node/arrange';
import { takeChanges } from './node/changes';
import { groups } from './node/groups';
import { lifecycle, resetLifecycle } from './node/life';
import { Scenes } from './node/scenes';
import { headlessFiles, pageFiles } from './resources/files';
import { Loader } from './resources/loader';
import { memoryStorage, pageStorage } from './storage/storage';
import { runActions } from './time/actions';
import { Clock } from './time/clock';
import { LONGEST, Pace } from './time/pace';
import { seeded } from './time/random';
import { runTimers } from './time/timers';
import type { Engine, EngineOptions } from './types';
import { loadFontTables } from './view/fonts';
import { openScreen } from './view/screen';
import { viewSize, watchWindow, windowSize } from './view/size';

const TICK = 1 / 60;
/** The day on which every run in plain Node begins. */
const FIRST_DAY = new Date(2024, 0, 1, 12).getTime();

export let engine: Engine;

export function createEngine(options: EngineOptions): Engine {
  const { headless, seed = Date.now() } = options;
  forgetLog();
  resetLifecycle();
  takeChanges();
  groups.names = options.groups;

  /** Milliseconds of a headless run. */
  let passed = 0;
  const start = headless?.now ?? FIRST_DAY;
  const clock = headless
    ? new Clock(
        () => passed,
        () => Math.round(start + passed),
      )
    : new Clock(() => performance.now(), Date.now);
  const view = viewSize(headless?.css ?? windowSize());
  const touches = new Touches(view);
  const audio = new Player(clock, headless ? null : new WebOutput());
  const contacts = createContacts(options);
  const app = new App(() => audio.resume());
  app.onHide(() => touches.cancelAll(), touches);
  app.onHide(() => audio.pause(), audio);
  const files = headless ? headlessFiles(headless.read) : pageFiles();
  const loader = new Loader(files, clock);
  const requests = new Requests(clock, headless?.answer ?? 'network');
  const scenes = new Scenes(loader, () => audio.stopLoops());

  const tick = (dt: number) => {
    lifecycle.tick++;
    guard('touches', () => touches.run());
    guard('sounds', () => audio.keepTime());
    clock.run();
    app.greet();
    lifecycle.startNewComponents();
    lifecycle.update.run(dt);
    lifecycle.schedulerPhases++;
    const scaled = (dt > LONGEST ? TICK : dt) * made.timeScale;
    runTimers(scaled);
    runActions(scaled);
    lifecycle.animate.run(scaled);
    lifecycle.startNewComponents();
    lifecycle.lateUpdate.run(dt);
    updateLayouts();
    guard('contacts', () => contacts.update());
    lifecycle.finishDestroying();
  };

  const made: Engine = {
    timeScale: 1,
    step(dt: number, ticks = 1) {
      passed += dt * 1000;
      // the first callback after a while in the background brings all of that time
      if (app.hidden) return app.rest(Math.min(dt, LONGEST));
      for (let i = 0; i < ticks && !app.hidden; i++) tick(dt / ticks);
      guard('drawing', () => made.draw(dt));
      takeChanges();
      scenes.openWantedScene();
    },
    draw() {},
    drawBetween() {},
    touch: touches.add.bind(touches),
    onPress: touches.presses.add.bind(touches.presses),
    view,
    scenes,
    assets: loader,
    contacts,
    audio,
    storage: headless ? memoryStorage(headless.storage) : pageStorage,
    request: requests.send.bind(requests),
    app,
    clock,
    random: seeded(seed),
    dump: (node = scenes.root) => dump(node),
  };
  engine = made;
  if (headless) loadFontTables(files);
  else {
    watchPage(app);
    watchWindow(view);
    void openScreen(engine, files).then(() => run(engine, app));
  }
  return engine;
}

/** Makes ticks of the browser's display callbacks, and pictures between them. */
function run(made: Engine, app: App): void {
  const pace = new Pace();
  app.onHide(() => pace.restart(), pace);
  const frame = (now: number) => {
    if (made !== engine) return;
    requestAnimationFrame(frame);
    const due = pace.next(now);
    if (due?.ticks) made.step(due.seconds, due.ticks);
    else if (due && !app.hidden) guard('drawing', () => made.drawBetween(due.seconds));
  };
  requestAnimationFrame(frame);
}
