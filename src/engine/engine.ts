/** Creates the engine, and defines what it does in each tick, in which order (see `tick` below).
 *
 *  How to extend the engine:
 *  - Components extend `Component`, as in the game. `onLoad` is called once, as soon as the component has an active
 *    node, `onEnable` and `onDisable` whenever the component becomes active or inactive. It is active while it is
 *    `enabled` and its node `isActive`. `update(dt)` gets real time, `[ANIMATE](dt)` (node/life.ts) time that slow
 *    motion slows down. `[SHOWS_IMAGE](pixels)` returns whether the component uses this image.
 *  - Listeners: functions like `onClick(fn, owner)` keep their listeners in a `Listeners` (node/events.ts).
 *  - Positions: `node.worldMatrix()` returns a, b, c, d, x, y in an array that is used again: copy what you keep.
 *  - Rendering: `takeChanges(fn)` (node/changes.ts) calls `fn(node, bits)` for each node that has changed since the
 *    last frame; `bits` are those of `Changed`. A component that changes what it draws calls `markChanged`.
 *  - Layouts: after a child's new size, for example, the `arrange()` of the `Arranger` (node/arrange.ts) is called
 *    before the next size or position is read. If settings of the arranger itself change, it must call `queueLayout`.
 *  - Assets: `kinds` (resources/kinds.ts) defines how each kind of asset is loaded. */
import './browsers';
import { App, guardBackButton, watchPageVisibility } from './app';
import { Player } from './audio/Player';
import { WebOutput } from './audio/web';
import { resetContacts } from './collision/contacts';
import { dump } from './dump';
import { Requests } from './http/requests';
import { Touches } from './input/touches';
import { callSafely, forgetLoggedMessages } from './log';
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
import { MAX_FRAME_TIME, Pace } from './time/pace';
import { seededRandom } from './time/random';
import { runTimers } from './time/timers';
import type { Engine, EngineOptions } from './types';
import { loadFontTables } from './view/fonts';
import { openScreen } from './view/screen';
import { reloadIfWindowChangesShape, viewSize, windowSizeHeldUpright } from './view/size';

const TICK = 1 / 60;
/** Date and time at which the game starts in Node.js, unless `headless.now` sets another. */
const DEFAULT_START = new Date(2024, 0, 1, 12).getTime();

export let engine: Engine;

/** The new engine replaces the exported `engine`: only one can be used at a time. */
export function createEngine(options: EngineOptions): Engine {
  const { headless, seed = Date.now() } = options;
  forgetLoggedMessages();
  resetLifecycle();
  takeChanges();
  groups.names = options.groups;

  /** The game's time in Node.js, in milliseconds since its start: the sum of all `dt` that `step` got. */
  let elapsedMs = 0;
  const start = headless?.now ?? DEFAULT_START;
  const clock = headless
    ? new Clock(
        () => elapsedMs,
        () => Math.round(start + elapsedMs),
      )
    : new Clock(() => performance.now(), Date.now);

  const view = viewSize(headless?.windowSize ?? windowSizeHeldUpright());
  const touches = new Touches(view);
  const audio = new Player(clock, headless ? null : new WebOutput());
  const contacts = resetContacts(options);

  const app = new App(() => audio.resume());
  app.onHide(() => touches.cancelAll(), touches);
  app.onHide(() => audio.pause(), audio);

  const files = headless ? headlessFiles(headless.read) : pageFiles();
  const loader = new Loader(files, clock);
  const requests = new Requests(clock, headless?.answer ?? 'network');
  const scenes = new Scenes(loader, () => audio.stopLoopingEffects());

  const tick = (dt: number) => {
    lifecycle.tick++;
    callSafely('touches', () => touches.processQueue());
    callSafely('sounds', () => audio.update());
    clock.callDueTimers();
    app.callOnShow();

    lifecycle.startNewComponents();
    lifecycle.update.run(dt);

    lifecycle.schedulerPhase++;
    const isHitch = dt > MAX_FRAME_TIME;
    const scaled = (isHitch ? TICK : dt) * newEngine.timeScale;
    runTimers(scaled);
    runActions(scaled);
    lifecycle.animate.run(scaled);

    lifecycle.startNewComponents();
    lifecycle.lateUpdate.run(dt);
    updateLayouts();
    callSafely('contacts', () => contacts.update());
    lifecycle.finishDestroying();
  };

  const newEngine: Engine = {
    timeScale: 1,
    step(dt: number, ticks = 1) {
      elapsedMs += dt * 1000;
      // `dt` may contain a long pause in the background, so it is limited here
      if (app.hidden) return app.reloadIfGraphicsStayLost(Math.min(dt, MAX_FRAME_TIME));

      for (let i = 0; i < ticks && !app.hidden; i++) tick(dt / ticks);
      callSafely('drawing', () => newEngine.draw(dt));
      takeChanges();
      scenes.openWantedScene();
    },
    draw() {},
    drawBetween() {},
    touch: touches.queueEvent.bind(touches),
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
    random: seededRandom(seed),
    dump: (node = scenes.root) => dump(node),
  };
  engine = newEngine;

  if (headless) loadFontTables(files);
  else {
    watchPageVisibility(app);
    guardBackButton();
    reloadIfWindowChangesShape(view);
    void openScreen(engine, files).then(() => startFrameLoop(engine, app));
  }
  return engine;
}

/** Runs ticks in step with the browser's animation frames. Some fast screens get extra frames between two ticks. */
function startFrameLoop(thisEngine: Engine, app: App): void {
  const pace = new Pace();
  app.onHide(() => pace.forgetLastCallback(), pace);
  const onAnimationFrame = (now: number) => {
    if (thisEngine !== engine) return;
    requestAnimationFrame(onAnimationFrame);
    const due = pace.planFrame(now);
    if (due?.ticks) thisEngine.step(due.seconds, due.ticks);
    else if (due && !app.hidden) callSafely('drawing', () => thisEngine.drawBetween(due.seconds));
  };
  requestAnimationFrame(onAnimationFrame);
}
