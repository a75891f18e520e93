/** `?promotion=guess`: a short row of small icons. `vertical=1`: a column, which `plain=1` shows without a title. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const isVerticle = options.get('vertical') === '1';
  Quillo.createQuilloUI_Guess(host, { isVerticle, guessLikeUiType: Number(options.get('plain') ?? 0) });
}
