/** `?play=`: the whole game from its first screen, open to whoever drives it from outside, like the browser tests. The
 *  page's global `game` tells where things are, and can play: `?play=all` does so at once, from stage to stage. */
import { GValue } from '../src/common/GValue';
import { debugOptions, engine, Label, Sprite } from '../src/engine';
import { startGame } from '../src/game';
import { TData } from '../src/save/TData';
import { Eyes, find } from '../tools/autoplay/eyes';
import { Finger } from '../tools/autoplay/Finger';
import { Menus } from '../tools/autoplay/menus';
import { Thumb } from '../tools/autoplay/Thumb';

/** Extra ticks in one frame, at most, and milliseconds that they may take. */
const MOST = 20;
const BUDGET = 25;
const TICK = 1 / 60;
/** Seconds that the finger moves in one frame, at most. */
const LONGEST = 1 / 30;
/** Seconds between two looks of the player. */
const GLANCE = 0.1;

const driver = {
  /** Middle of a node that can be seen, in pixels of the page. */
  where(name: string): { x: number; y: number } | null {
    const node = find(engine.scenes.root, name);
    if (!node) return null;
    const { x, y, width, height } = node.worldBox();
    const canvas = document.querySelector('canvas')!.getBoundingClientRect();
    const { view } = engine;
    return {
      x: canvas.left + ((x + width / 2) / view.width) * canvas.width,
      y: canvas.top + (1 - (y + height / 2) / view.height) * canvas.height,
    };
  },
  /** All sentences on the screen. */
  texts: () =>
    engine.scenes.root
      .getAllInSubtree(Label)
      .filter(({ node }) => node.isActive)
      .map(({ text }) => String(text)),
  /** What a number in pictures reads. */
  number: (name: string) =>
    (find(engine.scenes.root, name)?.getAllInSubtree(Sprite) ?? [])
      .filter(({ node }) => node.opacity > 0)
      .map(({ frame }) => /^n_\d+_(.+)$/.exec(frame?.name ?? '')?.[1] ?? '')
      .join(''),
  get record() {
    return TData.LastData;
  },
  get hero() {
    return GValue.EntityWorld.player.node.toWorld();
  },
  get isFighting() {
    return GValue.EntityWorld?.m_gameStart === true && !GValue.EntityWorld.m_gameOver;
  },
  /** Who drags the hero: nobody, a thumb, or a whole player who presses the buttons, too. */
  plays: 'nothing' as 'nothing' | 'battle' | 'all',
  /** More ticks than pictures. */
  hurries: false,
  /** Milliseconds of each tick with a picture. */
  frames: [] as number[],
};
declare global {
  var game: typeof driver;
}

export default function open(options: URLSearchParams): void {
  globalThis.game = driver;
  if (options.get('play') === 'all') driver.plays = 'all';
  startGame({ seed: Number(options.get('seed') ?? 7) }).scenes.load('Launcher');
  const { step } = engine;
  engine.step = (dt, ticks) => {
    const start = performance.now();
    step.call(engine, dt, ticks);
    if (!debugOptions.skipRendering) driver.frames.push(performance.now() - start);
  };

  const finger = new Finger(engine);
  const eyes = new Eyes(finger);
  const thumb = new Thumb(finger, 7, 'usual');
  const menus = new Menus(finger);
  let nextLook = 0;
  const act = (dt: number) => {
    finger.advance(dt);
    if (driver.plays === 'nothing') return thumb.lift();
    if (finger.seconds >= nextLook) {
      nextLook = finger.seconds + GLANCE;
      const sight = eyes.look();
      if (driver.plays === 'all' && (menus.pressPopupButton(sight) || menus.closePage())) thumb.lift();
      else if (driver.isFighting || driver.where('fingerGuide')) thumb.think(sight);
      else if (driver.plays === 'all') menus.pressStart();
    }
    if (!menus.isBusy && GValue.EntityWorld) thumb.move(dt);
  };
  let last = performance.now();
  const frame = (now: number) => {
    // in a frame that takes long the finger would jump through enemies
    act(Math.min((now - last) / 1000, LONGEST));
    last = now;
    debugOptions.skipRendering = true;
    // not from the start of the frame: on a slow machine the time would be over before the first extra tick
    const start = performance.now();
    for (let i = 0; driver.hurries && i < MOST && performance.now() - start < BUDGET; i++) {
      engine.step(TICK);
      act(TICK);
    }
    debugOptions.skipRendering = false;
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}
