/** Opens a page with a drawer at the left edge of the screen (`right=1`: at the right edge), and its button. */
import { engine, type Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from './widgets';

export async function openDrawerPage(
  options: URLSearchParams,
  create: (host: Node, options: object) => void,
): Promise<void> {
  const host = await openPromotionPage(options);
  const isRight = options.get('right') === '1';
  host.x = isRight ? engine.view.width : 0;

  const onButtonCreated = (btnNode: Node) => create(host, { isRight, btnNode });
  Quillo.createQuillo_FloatBtn(host, { isRight, callback: onButtonCreated });
}
