/** `?promotion=guess`: a short strip of small icons; `vertical=1` lets it stand, `plain=1` without its title. */
import { Quillo } from '../../src/promotion/Quillo';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  const isVerticle = options.get('vertical') === '1';
  Quillo.createQuilloUI_Guess(host, { isVerticle, guessLikeUiType: Number(options.get('plain') ?? 0) });
}
