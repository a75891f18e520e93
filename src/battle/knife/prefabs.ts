/** The knife as it comes out of its pool, and the flash of two clashing ones. */
import { ClipPlayer, Collider, definePrefab, engine, Node, Sprite } from '../../engine';
import { box } from '../contact/addCollider';
import { CEntityKnife } from './CEntityKnife';
import { KnifeRivalEffect } from './KnifeRivalEffect';

const CLASH = { kind: 'clip', path: 'animation/kfEffect' } as const;
const GAME = { kind: 'atlas', path: 'images/game/package_game' } as const;

function buildKnife(root: Node): void {
  root.width = 100;
  root.height = 40;
  const knife = root.getOrAdd(CEntityKnife);
  const addCollider = (name: string, group: string, width: number, height: number) => {
    const node = new Node(name);
    node.group = group;
    node.getOrAdd(Collider).shape = box(width, height);
    root.add(node);
    return node;
  };
  // the tip that cuts, placed for the picture, and the body that meets walls
  knife.attackNode = addCollider('colliderNode', 'knife', 4, 10);
  Object.assign(knife.attackNode, { x: 32, y: 10 });
  knife.colNode = knife.attackNode;
  knife.landNode = addCollider('landNode', 'landKnife', 90, 30);
  knife.skinNode = new Node('skinNode');
  knife.skinNode.getOrAdd(Sprite);
  root.add(knife.skinNode);
}

function buildClash(root: Node): void {
  root.getOrAdd(Sprite).frame = engine.assets.loaded(GAME.kind, GAME.path)?.frame('KnifeRivalEffect') ?? null;
  const effect = root.getOrAdd(KnifeRivalEffect);
  effect.anim = root.getOrAdd(ClipPlayer);
  const clip = engine.assets.loaded(CLASH.kind, CLASH.path);
  effect.anim.clips = clip ? [clip] : [];
}

export function defineKnifePrefabs(): void {
  definePrefab('prefab/battle/knife/knife', [], buildKnife);
  definePrefab('prefab/battle/effect/KnifeRivalEffect', [GAME, CLASH], buildClash);
}
