/** What a second weapon does by itself, the same for bench and sandbox: the hero stands still without its knives in a
 *  crowd that does not move, and whoever falls is soon back. */
import { type BossStage, bossHits, expected } from '../../data/balance';
import type { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { pointAtRotation } from '../../src/battle/motion/headings';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { EnemyMoveType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { ConfigEnemyData } from '../../src/config/records/stages';
import { Component, engine, type Vec2 } from '../../src/engine';

const MEMBER = 999_998;
const usual = {
  id: MEMBER,
  moveType: EnemyMoveType.Static,
  size: { x: 60, y: 60 },
  speed: { x: 0, y: 0 },
  imageId: 102,
};
/** Circles of the crowd round the hero; one body stands for a boss. Distances and radii in map units. */
const circles = [
  { count: 6, distance: 150 },
  { count: 8, distance: 260 },
  { count: 10, distance: 380 },
];
const RADIUS = 40;
const boss = { distance: 200, radius: 130 };
/** Further away than the blades of a ring reach. */
const FAR = 200;
/** Seconds until a fallen one is back. */
const BACK = 1;

interface Place {
  at: Vec2;
  far: boolean;
  radius: number;
  enemy: EntityEnemy | null;
  /** Seconds until the next one comes. */
  empty: number;
}

export class Crowd extends Component {
  felled = 0;
  /** Those of them that no blade could reach. */
  beyond = 0;
  seconds = 0;
  world!: CEntityWorld;
  private readonly places: Place[] = [];

  stand(distance: number, rotation: number, radius: number): void {
    const at = pointAtRotation(rotation, distance);
    this.places.push({ at, far: distance > FAR, radius, enemy: null, empty: 0 });
  }

  override update(dt: number): void {
    Object.assign(this.world.player, { invincible: true, invincibleTime: 9 });
    this.seconds += dt;
    for (const place of this.places) {
      if (place.enemy?.isDead) {
        place.enemy = null;
        place.empty = BACK;
        this.felled++;
        if (place.far) this.beyond++;
      }
      place.empty -= dt;
      if (!place.enemy && place.empty <= 0) place.enemy = this.add(place);
    }
  }

  private add({ at, radius }: Place): EntityEnemy {
    const { player, addEntitySys } = this.world;
    const { x, y } = player.getPositionForMap();
    const enemy = addEntitySys.addBossFireEnemys(MEMBER, { x: 0, y: -1 }, { x: x + at.x, y: y + at.y })!;
    enemy.setRadius(radius / enemy.node.scaleX);
    return enemy;
  }
}

function open(world: CEntityWorld, blood: number): Crowd {
  const row = { ...usual, blood: { x: blood, y: blood } };
  GConfig.addEnemyData(Object.assign(new ConfigEnemyData(), row));
  world.player.followPlayerOut.node.active = false;
  const crowd = world.node.getOrAdd(Crowd);
  crowd.world = world;
  return crowd;
}

/** The crowd of that stage, as strong as a player on schedule finds it. */
export function gather(world: CEntityWorld, stage: number): Crowd {
  const { hits, attack } = expected(stage);
  const crowd = open(world, Math.round(hits * attack));
  for (const { count, distance } of circles) {
    const turned = 360 * engine.random();
    for (let i = 0; i < count; i++) crowd.stand(distance, turned + (360 / count) * i, RADIUS);
  }
  return crowd;
}

/** One body with the blood of a boss. */
export function gatherBoss(world: CEntityWorld, stage: BossStage): Crowd {
  const crowd = open(world, Math.round(bossHits[stage] * expected(stage).attack));
  crowd.stand(boss.distance, 360 * engine.random(), boss.radius);
  return crowd;
}
