/** `?promotion=more`: the window with many games, open, and its button; `vertical=0` is the one for a lying screen. */
import type { Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  const isVerticle = options.get('vertical') !== '0';
  const callback = (btnNode: Node) => Quillo.createQuilloUI_MoreGame(host, { btnNode, isVerticle, isShowNow: true });
  Quillo.createQuillo_MoreGameBtn(host, { callback });
}
