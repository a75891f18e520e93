/** Pictures of other games, which lie at addresses outside the game. */
import { Clip, ClipPlayer, cutFrame, engine, type Frame, type Node, Sprite } from '../engine';

/** What has come stays for the run: one game stands in many lists. What has not is asked for anew. */
const known = new Map<string, Frame>();
type Loaded = (frame: Frame | null) => void;
const asked = new Map<string, Loaded[]>();

/** Calls back at once when the picture is there already; without one when it can't be had. */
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

/** The node keeps its size. Until the picture comes, and when it never does, it shows what it showed. */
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

/** Plays a sheet of 4 × 4 pictures over and over, at so many times 16 a second. */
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
