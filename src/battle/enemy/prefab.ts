/** The enemy as it comes out of its pool. Its pictures are set once the atlas is there, and it lives without any. */
import { Collider, definePrefab, Node, Sprite } from '../../engine';
import { circle } from '../contact/addCollider';
import { EntityEnemy } from './EntityEnemy';
import { addBurst, addSlashes } from './lights';

function add(parent: Node, name: string, hidden = false): Node {
  const node = new Node(name);
  if (hidden) node.opacity = 0;
  parent.add(node);
  return node;
}

export function buildEnemy(root: Node): void {
  const enemy = root.getOrAdd(EntityEnemy);

  enemy.colliderNode = add(root, 'nCollider');
  enemy.colliderNode.group = 'enemy';
  enemy.colliderNode.getOrAdd(Collider).shape = circle(66);

  enemy.uiNode = add(root, 'ui');
  const body = add(enemy.uiNode, 'role');
  enemy.roleSpr = add(body, 'role').getOrAdd(Sprite);
  add(enemy.uiNode, 'role_shine');
  enemy.bloodNum = add(enemy.uiNode, 'blood');

  enemy.animNode = add(root, 'anim');
  add(enemy.animNode, 'dbNode');
  addBurst(enemy.animNode);
  enemy.hurtLightNode = add(enemy.animNode, 'hurt', true);
  enemy.hurtLightNode.getOrAdd(Sprite);
  addSlashes(enemy.animNode, 'cross1');
  add(enemy.animNode, 'hurt1', true).getOrAdd(Sprite);
}

export function defineEnemyPrefab(): void {
  definePrefab('prefab/battle/enemy/Enemy', [], buildEnemy);
}
