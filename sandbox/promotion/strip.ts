/** `?promotion=strip`: the strip of games at the lower edge of the screen. */
import { engine } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { stripMiddleFromBottom } from '../../src/promotion/widgets/Matrix';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  host.y = stripMiddleFromBottom();
  host.x = engine.view.width / 2;
  Quillo.createQuilloUI_Matrix(host, { isOffSwitch: true });
}
