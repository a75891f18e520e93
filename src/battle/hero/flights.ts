/** The hero's flights: off the home screen, into a stage, out of a won stage, and onto the result screen. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { addImage } from '../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { Direction } from '../map/path';
import type { CEntityPlayer } from './CEntityPlayer';

/** Pixels per second. */
const LEAVE_SPEED = 3000;
/** The hero's flights into and out of the view begin and end this far outside it. */
const OUTSIDE = 100;
const WIND_UP = 35;

/** Size of the view in units of the battle layer. */
const viewSize = () => ({
  width: GValue.Size_View.width / GValue.MapScale,
  height: GValue.Size_View.height / GValue.MapScale,
});

/** Scales everything that turns around the hero; a scale of 0 closes the rings. Calls `done` once. */
function scaleRings(hero: CEntityPlayer, scale: number, frames: number, done?: () => void): void {
  for (const { node } of hero.ringHolders()) {
    const scaling = act.scaleTo(frames * frameTime, scale);
    const isMainRing = node === hero.followPlayerOut.node;
    node.stop();
    node.run(isMainRing && done ? act.sequence(scaling, done) : scaling);
  }
}

function addTrail(hero: CEntityPlayer): Node {
  return addImage(hero.uiNode, 'pTail', { name: 'tail', z: -10, y: -30, anchorY: 1 });
}

/** Start of a flight: the trail grows, shrinks and fades. `grow` and `shrink` are numbers of animation frames. */
function playTrailAtStart(hero: CEntityPlayer, grow: number, shrink: number, done?: () => void): void {
  addTrail(hero).run(
    act.scaleTo(grow * frameTime, 1, 4.2),
    act.scaleTo(shrink * frameTime, 1, 0.7),
    act.fadeTo(frameTime, 0),
    () => done?.(),
  );
}

/** End of a flight: a long trail stays for `hold` animation frames, then shrinks for `shrink` frames and fades. */
function playTrailAtEnd(hero: CEntityPlayer, hold: number, shrink: number): void {
  const trail = hero.uiNode.child('tail') ?? addTrail(hero);
  trail.scaleY = 3.1;
  trail.opacity = 255;

  trail.run(
    act.wait(hold * frameTime),
    act.scaleTo(shrink * frameTime, 1, 0.5),
    act.fadeTo(frameTime, 0),
    act.destroySelf,
  );
}

export function leaveHomeScreen(hero: CEntityPlayer, done?: () => void): void {
  const { node } = hero;
  scaleRings(hero, 0, 4);
  GAudio.playSound(Enum_Audio.playerFly_1);
  hero.after(4 * frameTime, () =>
    node.run(act.moveBy(4 * frameTime, 0, -WIND_UP), act.moveTo(7 * frameTime, node.x, viewSize().height + OUTSIDE)),
  );
  hero.after(9 * frameTime, () => playTrailAtStart(hero, 4, 2, done));
}

export function enterStage(hero: CEntityPlayer, arrived?: () => void, ringsShown?: () => void): void {
  const { node } = hero;
  const { width, height } = viewSize();
  const direction = GValue.EntityWorld.mapMgr.curDirTag;
  hero.inDirTag = direction;

  const arrive = () => {
    arrived?.();
    scaleRings(hero, GValue.playerScale, 4, ringsShown);
  };
  const flyTo = ({ x, y }: Vec2) => act.easeOut(4, act.moveTo(18 * frameTime, x, y));

  // the hero comes from below even if the map leads down, and from the left if it leads diagonally
  if (direction === Direction.Up || direction === Direction.Down) {
    node.y = -OUTSIDE;
    node.run(flyTo(GValue.PlayerPosV), arrive);
  } else {
    const fromRight = direction === Direction.Left;
    const { x, y } = GValue.PlayerPosH;
    node.rotation = fromRight ? -90 : 90;
    node.x = fromRight ? width + OUTSIDE : -OUTSIDE;
    node.y = height / 2;
    node.run(flyTo({ x: fromRight ? width - x : x, y }), act.rotateTo(6 * frameTime, 0), arrive);
  }

  playTrailAtEnd(hero, 5, 6);
  GAudio.playSound(Enum_Audio.playerFly);
}

export function leaveStage(hero: CEntityPlayer, done?: () => void): void {
  scaleRings(hero, 0, 5);
  GAudio.playSound(Enum_Audio.playerFly_1);
  hero.after(5 * frameTime, () => flyOut(hero));
  hero.after(10 * frameTime, () => playTrailAtStart(hero, 5, 3, done));
}

/** The path out of the stage: first to a point a short step `back` from `start`, then to `end` outside the view. */
function pathOut({ x, y }: Vec2): { start: Vec2; end: Vec2; back: Vec2; angle: number } {
  const { width, height } = viewSize();
  const direction = GValue.EntityWorld.mapMgr.curDirTag;

  if (direction === Direction.Up || direction === Direction.Down) {
    const end = { x: width / 2, y: height + OUTSIDE };
    return { start: { x: end.x, y: Math.min(y, 0.75 * height) }, end, back: { x: 0, y: -WIND_UP }, angle: 0 };
  }
  if (direction === Direction.Left) {
    const end = { x: -OUTSIDE, y: height / 2 };
    return { start: { x: Math.max(x, 0.25 * width), y: end.y }, end, back: { x: WIND_UP, y: 0 }, angle: -90 };
  }

  const end = { x: width + OUTSIDE, y: height / 2 };
  return { start: { x: Math.min(x, 0.75 * width), y: end.y }, end, back: { x: -WIND_UP, y: 0 }, angle: 90 };
}

function flyOut(hero: CEntityPlayer): void {
  const { node } = hero;
  const { start, end, back, angle } = pathOut(node);
  const from = { x: start.x + back.x, y: start.y + back.y };
  const seconds = Math.hypot(end.x - from.x, end.y - from.y) / LEAVE_SPEED;
  node.run(
    act.together(act.moveTo(5 * frameTime, from.x, from.y), act.rotateTo(5 * frameTime, angle)),
    act.moveTo(seconds, end.x, end.y),
  );

  const heroLayer = node.parent;
  for (const allies of GValue.EntityWorld.allies) {
    for (const ally of allies.values()) {
      const allyLayer = ally.node.parent;
      if (!heroLayer || !allyLayer) continue;
      const toAllyLayer = (point: Vec2) => allyLayer.toLocal(heroLayer.toWorld(point));
      ally.moveOut(toAllyLayer(start), toAllyLayer(end), back, angle);
    }
  }
}

export function flyFromTo(hero: CEntityPlayer, from: Vec2, to: Vec2, done?: () => void): void {
  const { node } = hero;
  Object.assign(node, { x: from.x, y: from.y, rotation: 0 });
  // the hero is now in front of the screen's buttons, and must not take their touches
  Object.assign(hero.touchNode, { width: 0, height: 0 });

  const openRings = () => scaleRings(hero, GValue.playerScale, 4, done);
  node.run(act.easeOut(4, act.moveTo(10 * frameTime, to.x, to.y)), act.rotateTo(6 * frameTime, 0), openRings);
  playTrailAtEnd(hero, 3, 5);
  GAudio.playSound(Enum_Audio.playerFly);
}
