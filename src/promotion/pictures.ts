/** Loads images of other games from their servers, and shows them. */
import { Clip, ClipPlayer, cutFrame, engine, type Frame, type Node, Sprite } from '../engine';

/** Address -> image. Loaded images stay in memory, because the same game is in many lists. */
const known = new Map<string, Frame>();
type Loaded = (frame: Frame | null) => void;
const asked = new Map<string, Loaded[]>();

/** Calls `done` with the image, at once if it was loaded before; with null if it can't be loaded. */
export function loadPicture(url: string | undefined, done: Loaded): void {
  if (!url) {
    done(null);
    return;
  }
  const frame = known.get(url);
  const others = asked.get(url);
  if (frame) done(frame);
  else if (others) others.push(done);
  if (frame || others) return;
  asked.set(url, [done]);
  engine.assets.picture(url, (_error, frame) => {
    const waiting = asked.get(url) ?? [];
    asked.delete(url);
    if (frame) known.set(url, frame);
    for (const tell of waiting) tell(frame);
  });
}

/** Loads an image and shows it in the node's size. Until then, or if `wanted` returns false then, nothing changes. */
export function showPicture(node: Node, url: string | undefined, wanted = () => true): void {
  loadPicture(url, (frame) => {
    if (!frame || !node.isValid || !wanted()) return;
    const sprite = node.getOrAdd(Sprite);
    sprite.sizeMode = 'fixed';
    node.get(ClipPlayer)?.stop();
    sprite.frame = frame;
  });
}

const SIDE = 4;
const FRAMES = SIDE * SIDE;

/** Plays an animation in a loop, `speed` times a second. The file contains its 16 images in 4 rows. */
export function playSheet(node: Node, name: string, url: string, speed: number, wanted = () => true): void {
  loadPicture(url, (sheet) => {
    if (!sheet || !node.isValid || !wanted()) return;
    node.getOrAdd(Sprite).sizeMode = 'fixed';
    const frames = cutFrame(sheet, SIDE, SIDE);
    const keys = frames.map((_, i) => ({ at: i, to: `${i}` }));
    const file = { samples: FRAMES, perSecond: FRAMES * speed, loop: true, nodes: { '': { frame: keys } } };
    const player = node.getOrAdd(ClipPlayer);
    player.clips = [new Clip(name, file, { frame: (number) => frames[Number(number)] ?? null })];
    player.play();
  });
}
