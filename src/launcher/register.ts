import { register } from '../engine';
import { Launcher } from './Launcher';
import { defineLauncher } from './scene';

export function registerLauncher(): void {
  register('Launcher', Launcher);
  defineLauncher();
}
