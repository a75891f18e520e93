/** When an image file is rendered for the first time, it is uploaded to the GPU, which freezes an old phone for up to
 *  half a second. So, while a black cover is shown, a dot from most files that the stage needs is rendered. The images
 *  of all other atlases are removed from the GPU first, to make room. */
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import { act, engine, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { traitsOf } from '../deputy/traits';
import { isAllyDue } from './allyOffer';
import type { CEntityWorld } from './CEntityWorld';

const DOTS_SECONDS = 0.2;
const HUD_ATLAS = 'images/gameUI/package_gameui';
const ALLY_OFFER_ATLAS = 'images/friend/package_panelFriend';
export const EFFECTS_ATLAS = 'skel/package_light';

export function replaceImagesOnGpu(world: CEntityWorld): void {
  const { Atlas_Game, Atlas_Enemy, Atlas_Shadow, AtlasArr: bossAtlases, SkelArr: bossSkeletons } = GValue;
  const atlasPaths = [world.levelData.wallAtlas, HUD_ATLAS, EFFECTS_ATLAS];
  if (isAllyDue(world)) atlasPaths.push(ALLY_OFFER_ATLAS);
  atlasPaths.push(...bossAtlases);

  const chargeSkeletons = traitsOf(TData.getCurSubFun()).charge?.skeletons ?? [];
  const skeletonPaths = chargeSkeletons.map(({ path }) => path);
  skeletonPaths.push(...bossSkeletons.map((name) => `skel/${name}/${name}`));

  const neededAtlases = new Set([
    Atlas_Game,
    Atlas_Enemy,
    Atlas_Shadow,
    ...atlasPaths.map((path) => engine.assets.getLoaded('atlas', path)),
    ...skeletonPaths.map((path) => engine.assets.getLoaded('skeleton', path)?.atlas),
  ]);
  engine.assets.freeGraphicsExcept(neededAtlases);

  // to render a dot of an image file is enough: the whole file is uploaded to the GPU
  const dots = addNode(world.gameUINode, 'warmUp');
  for (const frame of [...neededAtlases].flatMap((atlas) => atlas?.oneFramePerImage ?? [])) {
    const dot = addNode(dots, '', { width: 1, height: 1, opacity: 1 });
    Object.assign(dot.getOrAdd(Sprite), { sizeMode: 'fixed', frame });
  }
  dots.run(act.wait(DOTS_SECONDS), act.destroySelf);
}
