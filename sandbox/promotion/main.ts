/** `?promotion=main`: the main push, a small frame that shows another game every 5 seconds. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  Quillo.createQuilloUI_Main(await openPromotionPage(options), {});
}
