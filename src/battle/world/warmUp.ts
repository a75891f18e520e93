/** A picture goes to the graphics side when something of it is first shown, which holds an old phone for up to half a
 *  second. That happens behind the cover, with a dot of each, and not in the middle of the fight. */
import { GValue } from '../../common/GValue';
import { act, Node, Sprite } from '../../engine';

const SECONDS = 0.2;

export function warmUp(parent: Node): void {
  const { Atlas_Enemy, Atlas_Shadow, Atlas_Boss, Atlas_Snake, Atlas_Octopus, Atlas_Siamese, Atlas_Flower, Atlas_Test } =
    GValue;
  const dots = new Node('warmUp');
  for (const atlas of [
    Atlas_Enemy,
    Atlas_Shadow,
    Atlas_Boss,
    Atlas_Snake,
    Atlas_Octopus,
    Atlas_Siamese,
    Atlas_Flower,
    Atlas_Test,
  ]) {
    if (!atlas?.first) continue;
    const dot = Object.assign(new Node(), { opacity: 1 });
    const sprite = dot.getOrAdd(Sprite);
    sprite.sizeMode = 'fixed';
    sprite.frame = atlas.first;
    Object.assign(dot, { width: 1, height: 1 });
    dots.add(dot);
  }
  parent.add(dots);
  dots.run(act.sequence(act.wait(SECONDS), act.destroySelf()));
}
