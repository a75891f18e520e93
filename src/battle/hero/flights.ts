/** The hero's flights: off the home screen, into a stage, out of a won stage, and onto the result screen. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { addImage } from '../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { Direction } from '../map/path';
import { distance } from '../motion/headings';
import type { CEntityPlayer } from './CEntityPlayer';

/** Speed of the hero's flight out of a won stage, in units per second. */
const LEAVE_SPEED = 3000;
/** Flights into a stage begin this far outside the view, flights out of the view end there. */
const OUTSIDE = 100;
const WIND_UP = 35;

/** Size of the view in units of the battle layer. */
const viewSize = () => ({
  width: GValue.Size_View.width / GValue.MapScale,
  height: GValue.Size_View.height / GValue.MapScale,
});

/** Scales the knife rings and the second weapon. `done` is called at the end. */
function scaleRings(hero: CEntityPlayer, scale: number, seconds: number, done?: () => void): void {
  for (const { node } of hero.ringHolders()) {
    const scaling = act.scaleTo(seconds, scale);
    const isMainRing = node === hero.followPlayerOut.node;
    node.stop();
    node.run(isMainRing && done ? act.sequence(scaling, done) : scaling);
  }
}

const hideRings = (hero: CEntityPlayer, seconds: number) => scaleRings(hero, 0, seconds);
const showRings = (hero: CEntityPlayer, done?: () => void) => scaleRings(hero, GValue.playerScale, 4 * frameTime, done);

function addTrail(hero: CEntityPlayer): Node {
  return addImage(hero.uiNode, 'pTail', { name: 'tail', z: -10, y: -30, anchorY: 1 });
}

function playTrailFlyingOut(
  hero: CEntityPlayer,
  { growFrames, shrinkFrames }: Record<'growFrames' | 'shrinkFrames', number>,
  done?: () => void,
): void {
  addTrail(hero).run(
    act.scaleTo(growFrames * frameTime, 1, 4.2),
    act.scaleTo(shrinkFrames * frameTime, 1, 0.7),
    act.fadeTo(frameTime, 0),
    () => done?.(),
  );
}

/** For flights into the view: a long trail stays for some animation frames, then shrinks and fades. */
function playTrailFlyingIn(
  hero: CEntityPlayer,
  { stayFrames, shrinkFrames }: Record<'stayFrames' | 'shrinkFrames', number>,
): void {
  const trail = hero.uiNode.child('tail') ?? addTrail(hero);
  trail.scaleY = 3.1;
  trail.opacity = 255;

  trail.run(
    act.wait(stayFrames * frameTime),
    act.scaleTo(shrinkFrames * frameTime, 1, 0.5),
    act.fadeTo(frameTime, 0),
    act.destroySelf,
  );
}

export function leaveHomeScreen(hero: CEntityPlayer, done?: () => void): void {
  const { node } = hero;
  hideRings(hero, 4 * frameTime);
  GAudio.playSound(Enum_Audio.playerFly_1);
  hero.after(4 * frameTime, () =>
    node.run(act.moveBy(4 * frameTime, 0, -WIND_UP), act.moveTo(7 * frameTime, node.x, viewSize().height + OUTSIDE)),
  );
  hero.after(9 * frameTime, () => playTrailFlyingOut(hero, { growFrames: 4, shrinkFrames: 2 }, done));
}

/** Calls `arrived` at the end of the flight, and `ringsShown` when the rings have opened after that. */
export function enterStage(hero: CEntityPlayer, arrived?: () => void, ringsShown?: () => void): void {
  const { node } = hero;
  const { width, height } = viewSize();
  const direction = GValue.EntityWorld.mapMgr.curDirTag;
  hero.inDirTag = direction;

  const arrive = () => {
    arrived?.();
    showRings(hero, ringsShown);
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

  playTrailFlyingIn(hero, { stayFrames: 5, shrinkFrames: 6 }); // begins with the flight, and ends before it
  GAudio.playSound(Enum_Audio.playerFly);
}

export function leaveStage(hero: CEntityPlayer, done?: () => void): void {
  hideRings(hero, 5 * frameTime);
  GAudio.playSound(Enum_Audio.playerFly_1);
  hero.after(5 * frameTime, () => flyOutWithAllies(hero));
  hero.after(10 * frameTime, () => playTrailFlyingOut(hero, { growFrames: 5, shrinkFrames: 3 }, done));
}

/** The path leads upwards even if the map leads down, and to the right if it leads diagonally. `start` is on the view's
 *  middle line, level with the hero, but not too close to the edge where the path ends. */
function pathOutOfView({ x, y }: Vec2): { start: Vec2; end: Vec2; stepBack: Vec2; rotation: number } {
  const { width, height } = viewSize();
  const direction = GValue.EntityWorld.mapMgr.curDirTag;

  if (direction === Direction.Up || direction === Direction.Down) {
    const start = { x: width / 2, y: Math.min(y, 0.75 * height) };
    const end = { x: width / 2, y: height + OUTSIDE };
    return { start, end, stepBack: { x: 0, y: -WIND_UP }, rotation: 0 };
  }

  if (direction === Direction.Left) {
    const start = { x: Math.max(x, 0.25 * width), y: height / 2 };
    const end = { x: -OUTSIDE, y: height / 2 };
    return { start, end, stepBack: { x: WIND_UP, y: 0 }, rotation: -90 };
  }

  const start = { x: Math.min(x, 0.75 * width), y: height / 2 };
  const end = { x: width + OUTSIDE, y: height / 2 };
  return { start, end, stepBack: { x: -WIND_UP, y: 0 }, rotation: 90 };
}

/** The hero and all allies fly to the point that is `stepBack` away from `start`, and then out of the view to `end`. */
function flyOutWithAllies(hero: CEntityPlayer): void {
  const { node } = hero;
  const { start, end, stepBack, rotation } = pathOutOfView(node);
  const turningPoint = { x: start.x + stepBack.x, y: start.y + stepBack.y };
  const seconds = distance(turningPoint, end) / LEAVE_SPEED;
  node.run(
    act.together(act.moveTo(5 * frameTime, turningPoint.x, turningPoint.y), act.rotateTo(5 * frameTime, rotation)),
    act.moveTo(seconds, end.x, end.y),
  );

  const heroLayer = node.parent;
  for (const allies of GValue.EntityWorld.allies) {
    for (const ally of allies.values()) {
      const allyLayer = ally.node.parent;
      if (!heroLayer || !allyLayer) continue;
      const toAllyLayer = (point: Vec2) => allyLayer.toLocal(heroLayer.toWorld(point));
      ally.moveOut(toAllyLayer(start), toAllyLayer(end), stepBack, rotation);
    }
  }
}

export function enterResultScreen(hero: CEntityPlayer, from: Vec2, to: Vec2, done?: () => void): void {
  const { node } = hero;
  Object.assign(node, { x: from.x, y: from.y, rotation: 0 });
  // the hero is now in front of the screen's buttons, and must not take their touches
  Object.assign(hero.touchNode, { width: 0, height: 0 });

  const openRings = () => showRings(hero, done);
  node.run(act.easeOut(4, act.moveTo(10 * frameTime, to.x, to.y)), act.rotateTo(6 * frameTime, 0), openRings);
  playTrailFlyingIn(hero, { stayFrames: 3, shrinkFrames: 5 });
  GAudio.playSound(Enum_Audio.playerFly);
}
