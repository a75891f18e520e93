/** Measures a second weapon, for `npm run bench` and the sandbox: a hero without knives stands among enemies that don't
 *  move. Each enemy that dies is soon replaced, and the deaths are counted. */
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
/** The crowd stands in three circles around the hero. All distances and radii are in map units. */
const circles = [
  { count: 6, distance: 150 },
  { count: 8, distance: 260 },
  { count: 10, distance: 380 },
];
const RADIUS = 40;
const boss = { distance: 200, radius: 130 };
/** Blades that circle the hero don't reach enemies beyond this distance. */
const FAR = 200;
/** Seconds until a dead enemy is replaced. */
const BACK = 1;

interface Place {
  at: Vec2;
  far: boolean;
  radius: number;
  enemy: EntityEnemy | null;
  /** Seconds until the next enemy comes here. */
  empty: number;
}

export class Crowd extends Component {
  felled = 0;
  /** How many of the felled enemies stood further away than `FAR`. */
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

/** Surrounds the hero with enemies that have as much blood as the crowd of that stage. */
export function gather(world: CEntityWorld, stage: number): Crowd {
  const { hits, attack } = expected(stage);
  const crowd = open(world, Math.round(hits * attack));
  for (const { count, distance } of circles) {
    const turned = 360 * engine.random();
    for (let i = 0; i < count; i++) crowd.stand(distance, turned + (360 / count) * i, RADIUS);
  }
  return crowd;
}

/** Puts one large enemy beside the hero, with as much blood as the boss of that stage. */
export function gatherBoss(world: CEntityWorld, stage: BossStage): Crowd {
  const crowd = open(world, Math.round(bossHits[stage] * expected(stage).attack));
  crowd.stand(boss.distance, 360 * engine.random(), boss.radius);
  return crowd;
}
