/** The enemy as it comes out of its pool. Its pictures are set once the atlas is there, and it lives without any. */
import { ClipPlayer, Collider, definePrefab, engine, Node, Sprite } from '../../engine';
import { EntityEnemy } from './EntityEnemy';

function add(parent: Node, name: string, hidden = false): Node {
  const node = new Node(name);
  if (hidden) node.opacity = 0;
  parent.add(node);
  return node;
}

/** A hidden node whose children a clip moves. */
function addClip(parent: Node, name: string, clip: string, pictures: readonly string[]): Node {
  const node = add(parent, name, true);
  const player = node.getOrAdd(ClipPlayer);
  engine.assets.load('clip', `animation/${clip}`, (_error, loaded) => {
    if (loaded && player.isValid) player.clips = [loaded];
  });
  for (const path of pictures) {
    const [holder = '', picture] = path.split('/');
    const outer = add(node, holder);
    (picture ? add(outer, picture) : outer).getOrAdd(Sprite);
  }
  return node;
}

export function buildEnemy(): Node {
  const root = new Node('Enemy');
  const enemy = root.getOrAdd(EntityEnemy);

  enemy.colliderNode = add(root, 'nCollider');
  enemy.colliderNode.group = 'enemy';
  enemy.colliderNode.getOrAdd(Collider).shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: 66 };

  enemy.uiNode = add(root, 'ui');
  const body = add(enemy.uiNode, 'role');
  add(body, 'eye0');
  add(body, 'eye1');
  enemy.roleSpr = add(body, 'role').getOrAdd(Sprite);
  add(enemy.uiNode, 'role_shine');
  enemy.bloodNum = add(enemy.uiNode, 'blood');

  enemy.animNode = add(root, 'anim');
  add(enemy.animNode, 'dbNode');
  addClip(enemy.animNode, 'die', 'die', ['1', 's1', 's2', 's3', 's4', 's5', 's6', 's7']);
  enemy.hurtLightNode = add(enemy.animNode, 'hurt', true);
  enemy.hurtLightNode.getOrAdd(Sprite);
  addClip(enemy.animNode, 'cross1', 'cross', ['n1/s1', 'n2/s2']);
  add(enemy.animNode, 'hurt1', true).getOrAdd(Sprite);
  return root;
}

export function defineEnemyPrefab(): void {
  definePrefab('prefab/battle/enemy/Enemy', [], buildEnemy);
}
