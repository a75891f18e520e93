/** `?promotion=banner`: shows wide images of games in turn. `vertical=1`: the next image comes from below. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const size = { width: 540, height: 180 };
  Quillo.createQuilloUI_GameBanner(host, { isOffSwitch: true, isVerticle: options.get('vertical') === '1', size });
}
