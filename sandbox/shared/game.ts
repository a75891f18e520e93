/** The game as far as its home screen, for pages that show a part of it: tables read, a new record, the scene "Game".
 *  Nothing of it is kept: whoever plays in the same browser goes on where they were. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';
import { loadJson } from '../../src/config/files';
import { GConfig } from '../../src/config/GConfig';
import { E_GuideId } from '../../src/config/records/guide';
import { Component, engine, memoryStorage } from '../../src/engine';
import { startGame } from '../../src/game';
import { tables } from '../../src/launcher/tables';
import { TData } from '../../src/save/TData';

/** Every frame anew: the battle lets it run out. */
class Protection extends Component {
  world!: CEntityWorld;
  /** Of the knives; 0 leaves it as it is. */
  attack = 0;
  override update(): void {
    const { player, m_gameOver } = this.world;
    if (m_gameOver) return;
    Object.assign(player, { invincible: true, invincibleTime: 9 });
    if (this.attack) player.curAttack = this.attack;
  }
}

/** Nobody hurts the hero, as long as the stage runs. */
export function protect(world: CEntityWorld, attack = 0): void {
  Object.assign(world.node.getOrAdd(Protection), { world, attack });
}

const frame = () => new Promise(requestAnimationFrame);

/** `seed=7` makes the same stage every time. `prepare` may change the new record. */
export async function openGame(
  options: URLSearchParams,
  prepare: () => void | Promise<void> = () => {},
): Promise<CEntityWorld> {
  const seed = options.get('seed');
  startGame(seed ? { seed: Number(seed) } : {}).storage = memoryStorage();
  const { width, height } = engine.view;
  GValue.Size_View = { width, height };
  GValue.ViewCenter = { x: width / 2, y: height / 2 };
  GValue.WorldRect = { x: 0, y: 0, width, height };
  // some cells are shares of the view
  for (const { path, fill } of tables) await new Promise((done) => loadJson(path, false, fill, done));
  GValue.initCommonValue(GConfig);
  TData.initData();
  // the tutorial of the home screen would lie over everything
  TData.LastData.list_guide = Object.values(E_GuideId);
  await prepare();
  engine.assets.load('prefab', 'prefab/ui/MainMapUI', (_error, prefab) => {
    GValue.pf_mainmapui = prefab;
  });
  engine.scenes.load('Game');
  // the world asks for what the home screen needs before a page starts a stage
  while (!GValue.MainShow || !GValue.pf_mainmapui) await frame();
  return GValue.EntityWorld;
}
