/** A picture goes to the graphics side when something of it is first shown, which holds an old phone for up to half a
 *  second. That happens behind the cover, with a dot of each, and not in the middle of the fight. What only the home
 *  screen has shown makes room. */
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import { act, engine, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { CHARGES } from '../hero/charges';
import { isAllyDue } from './allyOffer';
import type { CEntityWorld } from './CEntityWorld';

const SECONDS = 0.2;
const HUD = 'images/gameUI/package_gameui';
/** The ally's offer opens in the first moment of the fight. */
const OFFER = 'images/friend/package_panelFriend';
/** Of all effects. */
export const LIGHT = 'skel/package_light';

export function warmUp(world: CEntityWorld): void {
  const { Atlas_Game, Atlas_Enemy, Atlas_Shadow, AtlasArr, SkelArr } = GValue;
  const charge = CHARGES[TData.getCurSubFun()]?.skeletons ?? [];
  const atlases = new Set([
    Atlas_Game,
    Atlas_Enemy,
    Atlas_Shadow,
    ...[world.levelData.wallAtlas, HUD, LIGHT, ...(isAllyDue(world) ? [OFFER] : []), ...AtlasArr].map((path) =>
      engine.assets.loaded('atlas', path),
    ),
    ...[...charge.map(({ path }) => path), ...SkelArr.map((name) => `skel/${name}/${name}`)].map(
      (path) => engine.assets.loaded('skeleton', path)?.atlas,
    ),
  ]);
  engine.assets.clearGraphics(atlases);
  const dots = addNode(world.gameUINode, 'warmUp');
  for (const frame of [...atlases].flatMap((atlas) => atlas?.samples ?? [])) {
    const dot = addNode(dots, '', { width: 1, height: 1, opacity: 1 });
    Object.assign(dot.getOrAdd(Sprite), { sizeMode: 'fixed', frame });
  }
  dots.run(act.wait(SECONDS), act.destroySelf);
}
