/** Short light effects on enemies and bosses, animated by clips: a bright burst at death, and slashes of a hit. */
import { addNode } from '../../common/widgets/parts';
import { ClipPlayer, engine, type Node, Sprite } from '../../engine';
import { setEnemyImage } from './pictures';

/** Adds a hidden node, and below it a node for each node path that the clip animates. Paths must not share nodes. */
function addHiddenLight(parent: Node, name: string, clip: string, paths: readonly string[]): Node {
  const light = addNode(parent, name, { opacity: 0 });
  const player = light.getOrAdd(ClipPlayer);
  const path = `animation/${clip}`;
  const knownClip = engine.assets.getLoaded('clip', path);
  // some bosses play the light in the tick in which it is added, which is too early for the callback of `load`
  if (knownClip) player.clips = [knownClip];
  else
    engine.assets.load('clip', path, (_error, loaded) => {
      if (loaded && player.isValid) player.clips = [loaded];
    });

  for (const path of paths) {
    let node = light;
    for (const childName of path.split('/')) node = addNode(node, childName);
    node.getOrAdd(Sprite); // on the last node of the path
  }
  return light;
}

export const addHiddenBurst = (parent: Node): Node =>
  addHiddenLight(parent, 'die', 'die', ['1', 's1', 's2', 's3', 's4', 's5', 's6', 's7']);
export const addHiddenSlashes = (parent: Node, name: string): Node =>
  addHiddenLight(parent, name, 'cross', ['n1/s1', 'n2/s2']);

/** Call this after the enemy atlas has loaded. */
export function setLightImages(burst: Node, slashes: Node): void {
  for (const spark of burst.children) setEnemyImage(spark, spark.name === '1' ? 'die1' : 'die3');
  for (const { children } of slashes.children) for (const slash of children) setEnemyImage(slash, 'cross');
}

export function playLight(light: Node): void {
  light.opacity = 255;
  light.get(ClipPlayer)?.play();
}
