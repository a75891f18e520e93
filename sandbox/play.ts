/** `?play=`: the whole game from its first screen on, for browser tests: the global object `game` tells them what the
 *  screen shows, and can play. `?play=all`: a simulated player plays from stage to stage. */
import { GValue } from '../src/common/GValue';
import { debugOptions, engine, Label, Sprite } from '../src/engine';
import { createGame } from '../src/game';
import { TData } from '../src/save/TData';
import { Eyes, findVisible } from '../tools/autoplay/eyes';
import { Finger } from '../tools/autoplay/Finger';
import { Menus } from '../tools/autoplay/menus';
import { Thumb } from '../tools/autoplay/Thumb';

/** Extra ticks in one frame while the game runs faster than usual: their limits, and the seconds of a tick. */
const MAX_EXTRA_TICKS = 20;
const MAX_EXTRA_MS = 25;
const TICK = 1 / 60;
/** After a longer frame, the simulated player acts as if only this many seconds had passed. */
const MAX_FINGER_SECONDS = 1 / 30;
/** Seconds after which the simulated player looks at the screen again. */
const LOOK_INTERVAL = 0.1;

const driver = {
  /** Centre of the node that `findVisible` finds, in pixels of the web page; null if it finds none. */
  pagePositionOf(name: string): { x: number; y: number } | null {
    const node = findVisible(engine.scenes.root, name);
    if (!node) return null;
    const { x, y, width, height } = node.worldBox();
    const canvas = document.querySelector('canvas')!.getBoundingClientRect();
    const { view } = engine;
    return {
      x: canvas.left + ((x + width / 2) / view.width) * canvas.width,
      y: canvas.top + (1 - (y + height / 2) / view.height) * canvas.height,
    };
  },
  shownTexts: () =>
    engine.scenes.root
      .getAllInSubtree(Label)
      .filter(({ node }) => node.isActive)
      .map(({ text }) => String(text)),
  /** What a node shows with images of digits, spelled as in the names of the images: "1pt50k" for 1.50k. */
  shownNumber: (name: string) =>
    (findVisible(engine.scenes.root, name)?.getAllInSubtree(Sprite) ?? [])
      .filter(({ node }) => node.opacity > 0)
      .map(({ frame }) => /^n_\d+_(.+)$/.exec(frame?.name ?? '')?.[1] ?? '')
      .join(''),
  get record() {
    return TData.LastData;
  },
  get heroPosition() {
    return GValue.EntityWorld.player.node.toWorld();
  },
  get isFighting() {
    return GValue.EntityWorld?.m_gameStart === true && !GValue.EntityWorld.m_gameOver;
  },
  /** What the simulated player does: nothing, drag the hero in battles, or also press buttons. */
  plays: 'nothing' as 'nothing' | 'battle' | 'all',
  /** Whether the game runs faster than usual, with several ticks in each frame. */
  hurries: false,
  /** Milliseconds that each rendered step of the engine took. */
  frameTimes: [] as number[],
};
declare global {
  var game: typeof driver;
}

export default function open(options: URLSearchParams): void {
  globalThis.game = driver;
  if (options.get('play') === 'all') driver.plays = 'all';
  createGame({ seed: Number(options.get('seed') ?? 7) }).scenes.load('Launcher');

  const { step } = engine;
  engine.step = (dt, ticks) => {
    const start = performance.now();
    step.call(engine, dt, ticks);
    const isRendered = !debugOptions.skipRendering;
    if (isRendered) driver.frameTimes.push(performance.now() - start);
  };

  const finger = new Finger(engine);
  const eyes = new Eyes(finger);
  const thumb = new Thumb(finger, 'quick', 7, 'usual');
  const menus = new Menus(finger);
  let nextLook = 0;
  const actAsPlayer = (dt: number) => {
    finger.advance(dt);
    if (driver.plays === 'nothing') return thumb.lift();

    if (finger.seconds >= nextLook) {
      nextLook = finger.seconds + LOOK_INTERVAL;
      const sight = eyes.look();
      const pressesButtons = driver.plays === 'all';
      if (pressesButtons && (menus.pressPopupButton(sight) || menus.closePage())) thumb.lift();
      else if (driver.isFighting || driver.pagePositionOf('fingerGuide')) thumb.chooseGoal(sight);
      else if (pressesButtons) menus.pressStart();
    }

    if (!menus.isBusy && GValue.EntityWorld) thumb.move(dt);
  };

  let lastFrameAt = performance.now();
  const frame = (now: number) => {
    // limited: otherwise the thumb could jump far after a long frame
    actAsPlayer(Math.min((now - lastFrameAt) / 1000, MAX_FINGER_SECONDS));
    lastFrameAt = now;

    debugOptions.skipRendering = true;
    // measured from here, not from the frame's start: otherwise a slow machine would have no time for extra ticks
    const start = performance.now();
    for (let i = 0; driver.hurries && i < MAX_EXTRA_TICKS && performance.now() - start < MAX_EXTRA_MS; i++) {
      engine.step(TICK);
      actAsPlayer(TICK);
    }
    debugOptions.skipRendering = false;

    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}
