/** Brings the second weapons: who carries one, and its blades. */
import { register } from '../../engine';
import { defineBlade, EntityDWKnife } from './EntityDWKnife';
import { defineHolder, EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';

export function registerDeputy(): void {
  register('EntityDWKnife', EntityDWKnife);
  register('EntityPlayerDeputyFollow', EntityPlayerDeputyFollow);
  defineBlade();
  defineHolder();
}
