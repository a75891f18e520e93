/** Brings the knives and their rings. */
import { register } from '../../engine';
import { CEntityFollowPlayer } from './CEntityFollowPlayer';
import { CEntityKnife } from './CEntityKnife';
import { defineKnifePrefabs } from './prefabs';

export function registerKnives(): void {
  register('CEntityKnife', CEntityKnife);
  register('CEntityFollowPlayer', CEntityFollowPlayer);
  defineKnifePrefabs();
}
