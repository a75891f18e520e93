/** Loads images of other games by their addresses, and shows them. */
import { Clip, ClipPlayer, cutFrame, engine, type Frame, type Node, Sprite } from '../engine';

/** Address -> image. Loaded images stay in memory, because a game may be in several lists. */
const images = new Map<string, Frame>();
type Loaded = (frame: Frame | null) => void;
const waitingCallbacks = new Map<string, Loaded[]>();

/** Calls `done` with the image, at once if it was loaded before; with null if it can't be loaded. */
export function loadImage(url: string | undefined, done: Loaded): void {
  if (!url) {
    done(null);
    return;
  }

  const loadedBefore = images.get(url);
  if (loadedBefore) {
    done(loadedBefore);
    return;
  }

  const callbacks = waitingCallbacks.get(url);
  if (callbacks) {
    callbacks.push(done);
    return;
  }

  waitingCallbacks.set(url, [done]);
  engine.assets.loadImage(url, (_error, frame) => {
    const waiting = waitingCallbacks.get(url) ?? [];
    waitingCallbacks.delete(url);
    if (frame) images.set(url, frame);
    for (const callback of waiting) callback(frame);
  });
}

/** Loads an image, and then shows it in the node's size, unless `isStillWanted` returns false. */
export function showImage(node: Node, url: string | undefined, isStillWanted = () => true): void {
  loadImage(url, (frame) => {
    if (!frame || !node.isValid || !isStillWanted()) return;
    const sprite = node.getOrAdd(Sprite);
    sprite.sizeMode = 'fixed';
    node.get(ClipPlayer)?.stop();
    sprite.frame = frame;
  });
}

/** The file of an animated icon has this many rows, and as many columns, of images. */
const ROWS = 4;
const FRAMES = ROWS * ROWS;

/** Plays the animation of an icon in a loop, `speed` times a second. */
export function playIconAnimation(
  node: Node,
  name: string,
  url: string,
  speed: number,
  isStillWanted = () => true,
): void {
  loadImage(url, (sheet) => {
    if (!sheet || !node.isValid || !isStillWanted()) return;
    node.getOrAdd(Sprite).sizeMode = 'fixed';

    const frames = cutFrame(sheet, ROWS, ROWS);
    const keys = frames.map((_, i) => ({ at: i, to: `${i}` }));
    const file = { samples: FRAMES, perSecond: FRAMES * speed, loop: true, nodes: { '': { frame: keys } } };

    const player = node.getOrAdd(ClipPlayer);
    player.clips = [new Clip(name, file, { frame: (number) => frames[Number(number)] ?? null })];
    player.play();
  });
}
