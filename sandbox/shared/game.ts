/** Opens the game's home screen with a new player, for pages that show a part of the game. Nothing is saved, so a game
 *  that the developer plays in the same browser stays as it is. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';
import { loadJson } from '../../src/config/files';
import { GConfig } from '../../src/config/GConfig';
import { E_GuideId } from '../../src/config/records/guide';
import { Component, engine, memoryStorage } from '../../src/engine';
import { createGame } from '../../src/game';
import { tables } from '../../src/launcher/tables';
import { TData } from '../../src/save/TData';

/** Makes the hero invincible again in each tick of a battle, since invincibility lasts only for some seconds. */
class Protection extends Component {
  world!: CEntityWorld;
  /** Attack of the hero's knives; with 0 their attack stays as it is. */
  attack = 0;
  override update(): void {
    const { player, m_gameOver } = this.world;
    if (m_gameOver) return;
    Object.assign(player, { invincible: true, invincibleTime: 9 });
    if (this.attack) player.curAttack = this.attack;
  }
}

export function protectHero(world: CEntityWorld, knifeAttack = 0): void {
  Object.assign(world.node.getOrAdd(Protection), { world, attack: knifeAttack });
}

const nextFrame = () => new Promise(requestAnimationFrame);

/** `seed=7` in the address: `engine.random` always gives the same numbers. `prepare` may change the player's record. */
export async function openGame(
  options: URLSearchParams,
  prepare: () => void | Promise<void> = () => {},
): Promise<CEntityWorld> {
  const seed = options.get('seed');
  createGame(seed ? { seed: Number(seed) } : {}).storage = memoryStorage();

  const { width, height } = engine.view;
  GValue.Size_View = { width, height };
  GValue.ViewCenter = { x: width / 2, y: height / 2 };
  GValue.WorldRect = { x: 0, y: 0, width, height };

  // after the view's size is set, because some table cells are shares of it
  for (const { path, fill } of tables) await new Promise((done) => loadJson(path, { enciphered: false }, fill, done));
  GValue.initCommonValue(GConfig);

  TData.initData();
  // marks the tutorial of the home screen as done: otherwise it could block the page
  TData.LastData.list_guide = Object.values(E_GuideId);
  await prepare();

  engine.assets.load('prefab', 'prefab/ui/MainMapUI', (_error, prefab) => {
    GValue.pf_mainmapui = prefab;
  });
  engine.scenes.load('Game');
  // a page may start a stage or open the stage map at once, so home screen and map must be ready
  while (!GValue.MainShow || !GValue.pf_mainmapui) await nextFrame();
  return GValue.EntityWorld;
}
