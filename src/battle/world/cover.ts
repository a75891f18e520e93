/** The loading cover, which becomes visible only if the player has to wait for some seconds. */
import { addNode } from '../../common/widgets/parts';
import { act, type Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { hudImages } from '../hud/pictures';
import type { CEntityWorld } from './CEntityWorld';

const COVER_DELAY = 3;
const DARK_OVERLAY = 'veil';

export function buildLoadingCover(cover: Node): void {
  hudImages.addStretched(cover, 'hei', { width: 3000, height: 3000, opacity: 150 }, DARK_OVERLAY);
  GFunc.create_skel(addNode(cover, 'hopper'), 'skel_loading', 'idle2', { loop: true });
}

export function showLoadingCover({ loadingNode, m_gameStart }: CEntityWorld, on: boolean): void {
  loadingNode.stop();
  Object.assign(loadingNode, { active: on, opacity: 0 });
  // the dark overlay is needed only if a battle is visible behind the cover
  loadingNode.child(DARK_OVERLAY)!.active = m_gameStart;
  if (on) loadingNode.run(act.wait(COVER_DELAY), act.set({ opacity: 255 }));
}
