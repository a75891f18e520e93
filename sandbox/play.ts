/** `?play=`: the whole game from its first screen, open to whoever drives it from outside, like the browser tests. The
 *  page's global `game` tells where things are and plays battles by itself; `hurry=1` runs as many ticks as fit. */
import { GValue } from '../src/common/GValue';
import { engine, Label, overlay, Sprite } from '../src/engine';
import { startGame } from '../src/game';
import { TData } from '../src/save/TData';
import { Eyes, find } from '../tools/autoplay/eyes';
import { Thumb } from '../tools/autoplay/thumb';

/** Ticks for one picture, at most, and milliseconds that they may take. */
const MOST = 20;
const BUDGET = 25;
const TICK = 1 / 60;
/** Seconds between two looks of the player. */
const GLANCE = 0.1;

const driver = {
  /** Middle of a node that can be seen, in pixels of the page. */
  where(...names: string[]): { x: number; y: number } | null {
    const node = find(engine.scenes.root, ...names);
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
      .getAllBelow(Label)
      .filter(({ node }) => node.isActive)
      .map(({ text }) => String(text)),
  /** What a number in pictures reads. */
  number: (name: string) =>
    (find(engine.scenes.root, name)?.getAllBelow(Sprite) ?? [])
      .filter(({ node }) => node.opacity > 0)
      .map(({ frame }) => /^n_\d+_(.+)$/.exec(frame?.name ?? '')?.[1] ?? '')
      .join(''),
  get record() {
    return TData.LastData;
  },
  get hero() {
    return GValue.EntityWorld.player.node.toWorld();
  },
  /** A thumb drags the hero. */
  plays: false,
  /** More ticks than pictures. */
  hurries: false,
};
export type Driver = typeof driver;

export default function open(options: URLSearchParams): void {
  Object.assign(globalThis, { game: driver });
  driver.hurries = options.has('hurry');
  startGame({ seed: Number(options.get('seed') ?? 7) }).scenes.load('Launcher');

  const phone = { engine, seconds: 0 };
  const eyes = new Eyes(phone);
  const thumb = new Thumb(phone, 7, 'usual');
  let nextLook = 0;
  const act = (dt: number) => {
    phone.seconds += dt;
    if (!driver.plays) return thumb.lift();
    if (phone.seconds >= nextLook) {
      nextLook = phone.seconds + GLANCE;
      thumb.think(eyes.look());
    }
    thumb.move(dt);
  };
  let last = performance.now();
  const frame = (now: number) => {
    act((now - last) / 1000);
    last = now;
    overlay.still = true;
    for (let i = 0; driver.hurries && i < MOST && performance.now() - now < BUDGET; i++) {
      engine.step(TICK);
      act(TICK);
    }
    overlay.still = false;
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}
