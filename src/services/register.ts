import { register } from '../engine';
import { CPoolMgr } from './CPoolMgr';
import { Test } from './Test';

export function registerServices(): void {
  register('CPoolMgr', CPoolMgr);
  register('Test', Test);
}
