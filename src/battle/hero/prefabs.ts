/** The hero as it comes out of its pool, and the empty holder of a knife ring. */
import { Collider, definePrefab, Node, Skeleton, Sprite } from '../../engine';
import { circle } from '../contact/addCollider';
import { CEntityFollowPlayer } from '../knife/CEntityFollowPlayer';
import { CEntityPlayer } from './CEntityPlayer';

/** Around the hero, so large that it takes touches on nearly all of the screen. */
const TOUCH_AREA = { width: 2000, height: 4000 };

function buildHero(root: Node): void {
  root.group = 'hero';
  const hero = root.getOrAdd(CEntityPlayer);
  const add = (parent: Node, name: string) => {
    const node = new Node(name);
    parent.add(node);
    return node;
  };
  hero.uiNode = add(root, 'ui');
  hero.skinSpr = add(hero.uiNode, 'skin').getOrAdd(Sprite);

  hero.colliderNode = add(root, 'nCollider');
  hero.colliderNode.group = 'hero';
  hero.colliderNode.getOrAdd(Collider).shape = circle(10);

  hero.touchNode = add(root, 'nTouch');
  Object.assign(hero.touchNode, TOUCH_AREA);

  hero.skel_die = add(root, 'die').getOrAdd(Skeleton);
  hero.skel_die.node.active = false;
  hero.skel_revive = add(root, 'revive').getOrAdd(Skeleton);
  hero.skel_revive.node.active = false;
}

function buildRingHolder(root: Node): void {
  root.getOrAdd(CEntityFollowPlayer);
}

export function defineHeroPrefabs(): void {
  definePrefab('prefab/battle/hero/Hero', [], buildHero);
  definePrefab('prefab/battle/hero/heroMainFollow', [], buildRingHolder);
}
