/** `?promotion=full&type=1`, or 2 or 3: a full-screen page with games. Its back button appears after 3 seconds. Any key
 *  opens the page again. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const show = () => Quillo.createQuilloUI_FullScreenIcon(host, { screenType: Number(options.get('type') ?? 1) });
  show();
  addEventListener('keydown', show);
}
