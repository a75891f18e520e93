/** `?promotion=wall`: a framed grid of games inside a screen. `vertical=0`: the wide grid for landscape screens. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  Quillo.createQuilloUI_SmallMatrixWall(host, { isVerticle: options.get('vertical') !== '0' });
}
