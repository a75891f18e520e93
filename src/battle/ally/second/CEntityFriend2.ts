/** The second ally sends moons at the enemies in view with the most blood; if they are too few, also at some bosses. */
import { GValue } from '../../../common/GValue';
import type { ConfigFriend2Data } from '../../../config/records/upgrades';
import { GFunc } from '../../../services/GFunc';
import { Aim } from '../../world/Aim';
import { Rearguard } from '../Rearguard';
import { BURST_SKELETON, Moon } from './Moon';

/** Where the ally's flight into the view ends: this far inside the edge, and this far from the edge's middle. */
const DEPTH = 200;
const ASIDE = -100;

export class CEntityFriend2 extends Rearguard<ConfigFriend2Data, Aim[]> {
  protected readonly look = {
    body: 'friend2_role',
    shadow: 'friend2_role_s',
    white: 'friend2_white',
    charge: 'skel_friend2_charge',
    shotLayer: { layer: 'mapWall', z: 999 },
    framesUntilLeaving: 4,
    framesUntilTrail: 8,
  } as const;
  private moons: Moon[] = [];

  protected override comeIn(): void {
    super.comeIn();
    GFunc.load_skel(`skel/${BURST_SKELETON}/${BURST_SKELETON}`);
    this.flyIn(GValue.EntityWorld.mapMgr.curDirTag, DEPTH, ASIDE);
  }

  protected override takeAim(): Aim[] | null {
    const targets = GValue.EntityWorld.getScreenHpMaxEnemys(this.data.bulletCount);
    return targets.length > 0 ? targets.map((target) => new Aim(target)) : null;
  }

  protected override launch(aims: readonly Aim[]): void {
    const from = this.shotsNode.toLocal(this.node.toWorld());
    for (const aim of aims) this.moons.push(new Moon(this.shotsNode, from, aim));
  }

  protected override moveShots(dt: number): void {
    const { speedBullet, attackFactor } = this.data;
    this.moons = this.moons.filter((moon) => moon.fly(dt, speedBullet, attackFactor));
  }
}
