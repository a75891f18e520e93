/** `?enemy=102&attr=500`: one enemy with skin 102 and skill row 500 (`attr=500*900`: both rows), and buttons for
 *  what can happen to an enemy. `mov=2`: how it moves (an `EnemyMoveType`). `size=150`: its size in percent.
 *  `blood=50`: its blood. The hero has no knives; `weapon=6`: the hero has second weapon 6. */
import { HitKind } from '../src/battle/enemy/events';
import { GValue } from '../src/common/GValue';
import { EnemyBuff, PropType } from '../src/common/Types';
import { GConfig } from '../src/config/GConfig';
import { ConfigEnemyData } from '../src/config/records/stages';
import { skins } from '../src/config/skins';
import { equipWeapon, openArena } from './shared/arena';
import { addButtons } from './shared/buttons';

const ENEMY_ID = 999_997;
const DAMAGE = 7;

export default async function open(options: URLSearchParams): Promise<void> {
  const { player, addEntitySys } = await openArena(options, () => equipWeapon(options));
  const knifeRing = player.followPlayerOut.node;
  knifeRing.active = false;

  const size = Number(options.get('size') ?? 100);
  const blood = Number(options.get('blood') ?? 100);
  const row = {
    id: ENEMY_ID,
    imageId: Number(options.get('enemy')) || Number(Object.keys(skins)[0]),
    attr: (options.get('attr') ?? '').split('*').filter(Boolean).map(Number),
    moveType: Number(options.get('mov') ?? 1),
    size: { x: size, y: size },
    blood: { x: blood, y: blood },
    speed: { x: 60, y: 60 },
    hurtSpeed: 0.5,
    playerInSpeed: 0.5,
  };
  GConfig.addEnemyData(Object.assign(new ConfigEnemyData(), row));

  const addEnemy = () => {
    const { x, y } = player.getPositionForMap();
    return addEntitySys.addBossFireEnemys(ENEMY_ID, { x: 0, y: -1 }, { x, y: y + 400 })!;
  };
  let enemy = addEnemy();

  const buttons: Record<string, () => void> = {};
  for (const [name, kind] of Object.entries(HitKind))
    buttons[`hit: ${name}`] = () => enemy.hurt(kind, [DAMAGE, kind === HitKind.effect ? player.node : null]);
  for (const [name, buff] of Object.entries(EnemyBuff)) buttons[`buff: ${name}`] = () => enemy.addBuff(buff);
  for (const [name, prop] of Object.entries(PropType)) buttons[`prop: ${name}`] = () => GValue.PropMgr.addProp(prop);
  addButtons({
    ...buttons,
    wake: () => enemy.awake(),
    kill: () => enemy.die(),
    remove: () => enemy.removeSelf(),
    another: () => {
      enemy = addEnemy();
    },
  });
}
