import { definePrefab, engine, Sprite } from '../../engine';
import { CEntityKnife } from './CEntityKnife';
import { KnifeRivalEffect } from './KnifeRivalEffect';

const CLASH = { kind: 'clip', path: 'animation/kfEffect' } as const;
const GAME = { kind: 'atlas', path: 'images/game/package_game' } as const;

export function defineKnifePrefabs(): void {
  definePrefab('prefab/battle/knife/knife', [], (root) => {
    Object.assign(root, { width: 100, height: 40 });
    root.getOrAdd(CEntityKnife);
  });
  definePrefab('prefab/battle/effect/KnifeRivalEffect', [GAME, CLASH], (root) => {
    root.getOrAdd(Sprite).frame = engine.assets.getLoaded(GAME.kind, GAME.path)?.frame('KnifeRivalEffect') ?? null;
    const clip = engine.assets.getLoaded(CLASH.kind, CLASH.path);
    root.getOrAdd(KnifeRivalEffect).anim.clips = clip ? [clip] : [];
  });
}
