/** `?weapon=fire`: the hero with that second weapon, and enemies that stand still. `boost=1`: the weapon is boosted.
 *  `strong=1`: the hero is in the strong state. `level=20`: upgrade level of the weapon. `crowd=100` measures the
 *  weapon: a hero without knives stands among enemies with the blood of stage 100, and the page counts how many die. */
import { planFor } from '../data/balance';
import type { CEntityWorld } from '../src/battle/world/CEntityWorld';
import { Enum_PropertyId } from '../src/common/CommonEnum';
import { DWType, EnemyMoveType, HeroState } from '../src/common/Types';
import { GConfig } from '../src/config/GConfig';
import { ConfigEnemyData } from '../src/config/records/stages';
import { TData } from '../src/save/TData';
import { findByName, openArena } from './shared/arena';
import { surroundHero } from './shared/crowd';

const ENEMY_ID = 999_999;
const baseRow = { size: { x: 100, y: 100 }, speed: { x: 0, y: 0 }, adjustDuration: { x: 1, y: 1 }, imageId: 102 };

export default async function open(options: URLSearchParams): Promise<void> {
  const weapon = findByName(DWType, options.get('weapon')!, DWType.Knife);
  const crowdStage = options.has('crowd') ? Math.max(5, Number(options.get('crowd'))) : 0;
  const usualLevel = crowdStage ? planFor(crowdStage).level : 1;
  const giveWeapon = () => {
    TData.addListSub(weapon);
    TData.setCurSubFun(weapon);
    TData.setPropertyLv(Enum_PropertyId.ArmsMain, 1);
    TData.setPropertyLv_Sub(weapon, Number(options.get('level') ?? usualLevel));
  };
  const world = await openArena(options, giveWeapon, [], crowdStage || undefined);

  const { player } = world;
  if (options.get('boost')) player.enterDWStrong(true);
  if (options.get('strong')) player.updateState(HeroState.StrongIII);

  if (crowdStage) measureWithCrowd(world, crowdStage);
  else keepAddingStandingEnemies(world);
}

function measureWithCrowd(world: CEntityWorld, stage: number): void {
  const crowd = surroundHero(world, stage);
  const label = document.body.appendChild(document.createElement('p'));
  label.style.cssText = 'position: fixed; left: 12px; bottom: 4px; color: #fff6e4; font: 14px sans-serif';
  world.every(0.2, () => {
    label.textContent = `${Math.floor(crowd.seconds)} s: ${crowd.kills} enemies killed, ${crowd.farKills} of them far away`;
  });
}

function keepAddingStandingEnemies(world: CEntityWorld): void {
  const row = { ...baseRow, id: ENEMY_ID, moveType: EnemyMoveType.Static, blood: { x: 900, y: 1500 } };
  GConfig.addEnemyData(Object.assign(new ConfigEnemyData(), row));

  const { player, addEntitySys, Enemys } = world;
  world.every(1, () => {
    if (Enemys.length > 0) return;
    const { x, y } = player.getPositionForMap();
    for (const dx of [-200, 0, 200]) {
      const dy = 260 - Math.abs(dx) / 4;
      addEntitySys.addBossFireEnemys(ENEMY_ID, { x: 0, y: -1 }, { x: x + dx, y: y + dy });
    }
  });
}
