/** `?promotion=more`: the popup with many games, and the button that opens it. `vertical=0`: in landscape format. */
import type { Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const isVerticle = options.get('vertical') !== '0';
  const callback = (btnNode: Node) => Quillo.createQuilloUI_MoreGame(host, { btnNode, isVerticle, isShowNow: true });
  Quillo.createQuillo_MoreGameBtn(host, { callback });
}
