/** `?promotion=wall`: a wall of games inside a screen; `vertical=0` is the wide one, for a lying screen. */
import { Quillo } from '../../src/promotion/Quillo';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  Quillo.createQuilloUI_SmallMatrixWall(host, { isVerticle: options.get('vertical') !== '0' });
}
