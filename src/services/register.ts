import { registerComponent } from '../engine';
import { CPoolMgr } from './CPoolMgr';
import { Test } from './Test';

export function registerServices(): void {
  registerComponent('CPoolMgr', CPoolMgr);
  registerComponent('Test', Test);
}
