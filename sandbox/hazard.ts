/** `?hazard=1`: buttons for things that bosses use against the hero, like lasers and missiles. */
import { laserBounds } from '../src/battle/boss/hazards/lasers';
import { GValue } from '../src/common/GValue';
import { addNode } from '../src/common/widgets/parts';
import type { Vec2 } from '../src/engine';
import { addButtons } from './shared/buttons';
import { openGame } from './shared/game';

/**
 * Opens the game, hides its home screen and puts a bare node in place of a boss, above the centre
 * of the view. The buttons then call the same system that adds hazards in a battle, so no boss has
 * to exist or attack. Pressing a button again adds another hazard.
 */
export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openGame(options);
  const { addEntitySys: sys } = world;
  world.homeUINode.active = false;

  const { x, y } = GValue.ViewCenter;
  // Converts a point to the coordinates of `enemyNode`, the parent of the boss node.
  const toMap = (point: Vec2) => sys.enemyNode.toLocal(point);
  const boss = addNode(sys.enemyNode, 'boss', toMap({ x, y: y + 350 }));
  // the straight laser points nearly up from its parent node, which is upside down here because the hero is below
  const arm = addNode(boss, 'arm', { rotation: 180 });

  // The origin of the parent node, so fire lines begin at the boss and the laser at its arm.
  const start = { x: 0, y: 0 };
  const [skin, scale] = ['1', 1];
  // Shared by all hazards here except the crack.
  const warnSeconds = 1;
  const addFireLine = (rotation: number, variant: number) => {
    const [shootSeconds, burnSeconds] = [1, 2];
    sys.addFireLine(boss, start, rotation, warnSeconds, shootSeconds, burnSeconds, variant);
  };
  const addBouncingLaser = () => {
    const [activeSeconds, direction] = [1, { x: -0.7, y: -1 }];
    // The bounds are computed at each press, from the same node that `toMap` converts to.
    const [min, max] = laserBounds(sys.enemyNode);
    sys.addBounceLaster([], toMap({ x, y: 1200 }), warnSeconds, activeSeconds, direction, min, max);
  };

  addButtons({
    'fire line': () => addFireLine(20, 1),
    'fire line 2': () => addFireLine(-20, 2),
    crack: () => sys.addGroundflaw({ x, y: y + 250 }, 0, 2),
    'ice stab': () => sys.addIceStab(skin, { x: x + 120, y }, scale, warnSeconds, 1),
    missile: () => sys.addScorpionMissile(skin, { x: x - 120, y }, scale, warnSeconds, 0.5),
    laser: () => sys.addCommonLaster(arm, start, warnSeconds, 2, Math.PI, 900),
    'bouncing laser': addBouncingLaser,
  });
}
