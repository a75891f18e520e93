/** The third ally throws a double blade at the farthest enemy in view, or boss. Others on the way are cut, too. */
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigFriend3Data } from '../../../config/records/upgrades';
import type { Node, Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { Direction } from '../../map/path';
import { pointAlong, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import { Aim } from '../../world/Aim';
import { addCuttingCollider } from '../Cut';
import { randomHeadingToRear } from '../entry';
import { Rearguard } from '../Rearguard';

/** Where the ally's flight into the view ends (see `flyIn`), and in how many animation frames it then turns upright. */
const DEPTH = 200;
const ASIDE = 100;
const TURN_FRAMES = 7;
/** How far behind the ally a shot's node starts. The two blades are in front of this node, one behind the other. */
const START_BEHIND = 50;
const BLADES = [
  { y: 90, scale: 0.8 },
  { y: 163, scale: 1 },
];
const BLADE_RADIUS = 46;

interface Shot {
  node: Node;
  heading: Vec2;
  /** Units that the shot has flown. At first it may still be outside the view. */
  distance: number;
}

export class CEntityFriend3 extends Rearguard<ConfigFriend3Data, Aim> {
  protected readonly look = {
    body: 'f3',
    shadow: 'fs3',
    white: 'friend3_white',
    trailColor: { r: 76, g: 240, b: 28 },
    charge: 'skel_friend3_charge',
    shotLayer: { layer: 'mapWall', z: 9999 },
    framesUntilLeaving: 4,
    framesUntilTrail: 8,
    stretchAtBounce: [1.5, 2.5],
  } as const;
  private shots: Shot[] = [];

  protected override comeIn(): void {
    super.comeIn();
    const pathDirection = GValue.EntityWorld.mapMgr.curDirTag;
    this.flyIn(pathDirection, DEPTH, ASIDE, pathDirection === Direction.Up ? 0 : TURN_FRAMES);
    this.roaming.heading = randomHeadingToRear(pathDirection);
  }

  protected override takeAim(): Aim | null {
    const target = GValue.EntityWorld.getFarthestEnemys(this.node.toWorld());
    return target && new Aim(target);
  }

  protected override launch(aim: Aim): void {
    const from = this.shotsNode.toLocal(this.node.toWorld());
    const heading = unitVector(subtract(aim.positionOn(this.shotsNode), from));
    // the target is exactly where the ally is, so there is no direction
    if (heading.x === 0 && heading.y === 0) return;

    const node = addNode(this.shotsNode, 'shot', {
      ...pointAlong(from, heading, -START_BEHIND),
      rotation: rotationFromUp(heading),
    });
    for (const { y, scale } of BLADES) {
      const blade = addImage(node, 'friend3_bullet', { name: 'blade', y, scale }, GValue.Atlas_Enemy);
      addCuttingCollider(blade, 'knife', BLADE_RADIUS, this);
    }
    this.shots.push({ node, heading, distance: 0 });
  }

  protected override moveShots(dt: number): void {
    const step = this.data.speedBullet * dt;
    this.shots = this.shots.filter((shot) => {
      Object.assign(shot.node, pointAlong(shot.node, shot.heading, step));
      shot.distance += step;

      const isStarting = shot.distance <= START_BEHIND;
      if (this.mayFight && (isStarting || GFunc.isInScreen(shot.node.toWorld()))) return true;
      shot.node.destroy();
      return false;
    });
  }
}
