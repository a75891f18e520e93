/** When an image file is rendered for the first time, it is uploaded to the GPU, which freezes an old phone for up to
 *  half a second. So a dot of each file is rendered behind the black cover, before the fight. All other images are
 *  removed from the GPU first, to make room. */
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import { act, engine, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { CHARGES } from '../hero/charges';
import { isAllyDue } from './allyOffer';
import type { CEntityWorld } from './CEntityWorld';

const SECONDS = 0.2;
const HUD = 'images/gameUI/package_gameui';
/** Images for the offer of an ally, which opens as soon as the fight begins. */
const OFFER = 'images/friend/package_panelFriend';
/** Images for the skeletons of all effects. */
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
