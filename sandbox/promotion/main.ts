/** `?promotion=main`: the main push, a small frame that shows one game after the other. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  Quillo.createQuilloUI_Main(await openPromotionPage(options), {});
}
