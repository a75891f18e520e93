/** Opens a battle without map and enemies, with the hero and its rings in the middle. */
import { type MockInstance, vi } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import type { CEntityPlayer } from '../../../src/battle/hero/CEntityPlayer';
import type { CEntityWorld } from '../../../src/battle/world/CEntityWorld';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { EnemyAction } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { Node, type Vec2 } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { openWorld } from '../../support/battle';

export { frameTime, TICK } from '../../support/battle';

export interface Options {
  edge?: boolean;
  side?: boolean;
  /** Number of the equipped second weapon, 0 for none. */
  weapon?: number;
  /** Scale of the battle layer. */
  scale?: number;
  /** Returns the content of a file, or null for the usual one. */
  read?: (path: string) => Uint8Array | null;
}

export interface Stage {
  world: CEntityWorld;
  hero: CEntityPlayer;
  /** Functions of the world that the hero calls; they are replaced, so that nothing else happens. */
  setTouching: MockInstance<CEntityWorld['setTouching']>;
  isReviveAble: MockInstance<CEntityWorld['isReviveAble']>;
  addPanelRevive: MockInstance<CEntityWorld['addPanelRevive']>;
  addPanelOver: MockInstance<CEntityWorld['addPanelOver']>;
  step(ticks?: number): void;
  seconds(time: number): void;
}

export const centre = { x: 360, y: 640 };

export function openStage({ edge, side, weapon = 0, scale = 1, read }: Options = {}): Stage {
  vi.spyOn(GAudio, 'playSound')
    .mockClear()
    .mockImplementation(() => {});
  GConfig.addGbData(Enum_Gb.StrongAtk, '1.5');
  GConfig.addGbData(Enum_Gb.ReviveAtk, '5');
  GValue.StrongRT = 2;
  const { world, step, runSeconds } = openWorld({
    record: { edgeKnife: edge ? 1 : 0, sideKnife: side ? 1 : 0, cur_sub: weapon },
    ...(read && { read }),
  });
  Object.assign(world.gameNode, { scaleX: scale, scaleY: scale });
  GValue.MapScale = scale;
  Object.assign(world.player.node, centre);
  return {
    world,
    hero: world.player,
    setTouching: vi.spyOn(world, 'setTouching').mockImplementation(() => {}),
    isReviveAble: vi.spyOn(world, 'isReviveAble').mockReturnValue(false),
    addPanelRevive: vi.spyOn(world, 'addPanelRevive').mockImplementation(() => {}),
    addPanelOver: vi.spyOn(world, 'addPanelOver').mockImplementation(() => {}),
    step,
    seconds: runSeconds,
  };
}

/** An awake enemy that stands still. */
export function addEnemy(world: CEntityWorld, at: Vec2, radius: number, more: object = {}): EntityEnemy {
  const node = Object.assign(new Node('enemy'), at);
  world.addEntitySys.enemyNode.add(node);
  const enemy = {
    node,
    radius,
    isDead: false,
    isBoss: false,
    stateCom: { state: EnemyAction.Action },
    hasAttribution: () => false,
    getMoveType: () => 1,
    hurtByPlayerRevive: vi.fn(),
    ...more,
  } as unknown as EntityEnemy;
  world.Enemys.push(enemy);
  return enemy;
}

export const round = ({ x, y }: Vec2) => ({ x: Math.round(x * 100) / 100, y: Math.round(y * 100) / 100 });
