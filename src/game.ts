/** Creates the engine and registers the parts of the game, in the browser and in plain Node. */
import { registerHud } from './battle/hud/register';
import { registerBattle } from './battle/register';
import { registerWidgets } from './common/widgets/register';
import { collidingPairs, collisionGroups } from './config/collision';
import { createEngine, type Engine, type EngineOptions } from './engine';
import { registerHome } from './home/register';
import { registerLauncher } from './launcher/register';
import { registerPanels } from './panel/register';
import { registerResult } from './result/register';
import { registerServices } from './services/register';

const parts = [
  registerWidgets,
  registerServices,
  registerBattle,
  registerHud,
  registerResult,
  registerHome,
  registerPanels,
  registerLauncher,
];

export function createGame(options: Pick<EngineOptions, 'seed' | 'headless'> = {}): Engine {
  const engine = createEngine({ groups: collisionGroups, pairs: collidingPairs, ...options });
  for (const register of parts) register();
  return engine;
}
