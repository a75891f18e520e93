/** The whole game, put together: page, sandbox, tests and autoplayer start here. */
import { registerBosses } from './battle/boss/register';
import { registerContact } from './battle/contact/register';
import { registerDeputy } from './battle/deputy/register';
import { registerEnemy } from './battle/enemy/register';
import { registerHero } from './battle/hero/register';
import { registerHud } from './battle/hud/register';
import { registerKnives } from './battle/knife/register';
import { registerMap } from './battle/map/register';
import { registerSpawn } from './battle/spawn/register';
import { registerWorld } from './battle/world/register';
import { registerWidgets } from './common/widgets/register';
import { groups, pairs } from './config/collision';
import { createEngine, type Engine, type EngineOptions } from './engine';
import { registerHome } from './home/register';
import { registerLauncher } from './launcher/register';
import { registerPanels } from './panel/register';
import { registerResult } from './result/register';
import { registerServices } from './services/register';

const parts = [
  registerWidgets,
  registerServices,
  registerWorld,
  registerMap,
  registerSpawn,
  registerContact,
  registerHero,
  registerKnives,
  registerEnemy,
  registerDeputy,
  registerBosses,
  registerHud,
  registerResult,
  registerHome,
  registerPanels,
  registerLauncher,
];

export function startGame(options: Pick<EngineOptions, 'seed' | 'headless'> = {}): Engine {
  const engine = createEngine({ groups, pairs, ...options });
  for (const register of parts) register();
  return engine;
}
