/** Measures a second weapon, for `npm run bench` and the sandbox: a hero without knives stands among enemies that don't
 *  move. Each enemy that dies is soon replaced, and the deaths are counted. */
import { type BossStage, bossHits, planFor } from '../../data/balance';
import type { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { pointAtRotation } from '../../src/battle/motion/headings';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { EnemyMoveType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { ConfigEnemyData } from '../../src/config/records/stages';
import { Component, engine, type Vec2 } from '../../src/engine';

const ENEMY_ID = 999_998;
const baseRow = {
  id: ENEMY_ID,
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
const ENEMY_RADIUS = 40;
const ENEMY_HITS = 7;
const bossPlace = { distance: 200, radius: 130 };
/** Enemies beyond this distance count as far away: most blades that circle the hero don't reach them. */
const BLADE_REACH = 200;
const RESPAWN_SECONDS = 1;

interface Place {
  offsetFromHero: Vec2;
  isFar: boolean;
  radius: number;
  enemy: EntityEnemy | null;
  secondsUntilRespawn: number;
}

export class Crowd extends Component {
  kills = 0;
  farKills = 0;
  seconds = 0;
  world!: CEntityWorld;
  private readonly places: Place[] = [];

  addPlace(distance: number, rotation: number, radius: number): void {
    const offsetFromHero = pointAtRotation(rotation, distance);
    const isFar = distance > BLADE_REACH;
    this.places.push({ offsetFromHero, isFar, radius, enemy: null, secondsUntilRespawn: 0 });
  }

  override update(dt: number): void {
    Object.assign(this.world.player, { invincible: true, invincibleTime: 9 });
    this.seconds += dt;
    for (const place of this.places) {
      if (place.enemy?.isDead) {
        place.enemy = null;
        place.secondsUntilRespawn = RESPAWN_SECONDS;
        this.kills++;
        if (place.isFar) this.farKills++;
      }

      place.secondsUntilRespawn -= dt;
      if (!place.enemy && place.secondsUntilRespawn <= 0) place.enemy = this.spawnEnemy(place);
    }
  }

  private spawnEnemy({ offsetFromHero, radius }: Place): EntityEnemy {
    const { player, addEntitySys } = this.world;
    const hero = player.getPositionForMap();
    const at = { x: hero.x + offsetFromHero.x, y: hero.y + offsetFromHero.y };
    const enemy = addEntitySys.addBossFireEnemys(ENEMY_ID, { x: 0, y: -1 }, at)!;
    enemy.setRadius(radius / enemy.node.scaleX);
    return enemy;
  }
}

/** Hides the hero's knives. The returned crowd has no enemies yet. Its updates keep the hero invincible. */
function prepareCrowd(world: CEntityWorld, blood: number): Crowd {
  const row = { ...baseRow, blood: { x: blood, y: blood } };
  GConfig.addEnemyData(Object.assign(new ConfigEnemyData(), row));

  const knifeRing = world.player.followPlayerOut.node;
  knifeRing.active = false;

  const crowd = world.node.getOrAdd(Crowd);
  crowd.world = world;
  return crowd;
}

/** Surrounds the hero with enemies that take `ENEMY_HITS` hits by knives of the level that is planned for the stage. */
export function surroundHero(world: CEntityWorld, stage: number): Crowd {
  const crowd = prepareCrowd(world, Math.round(ENEMY_HITS * planFor(stage).attack));
  for (const { count, distance } of circles) {
    const firstAngle = 360 * engine.random();
    for (let i = 0; i < count; i++) crowd.addPlace(distance, firstAngle + (360 / count) * i, ENEMY_RADIUS);
  }
  return crowd;
}

/** Puts one large enemy beside the hero, with the blood that `bossHits` plans for the boss fight of that stage. */
export function addBossStandIn(world: CEntityWorld, stage: BossStage): Crowd {
  const crowd = prepareCrowd(world, Math.round(bossHits[stage] * planFor(stage).attack));
  crowd.addPlace(bossPlace.distance, 360 * engine.random(), bossPlace.radius);
  return crowd;
}
