/** `?promotion=full&type=1` to `3`: a page of games over everything. Its back button comes after 3 seconds; any key
 *  opens it again. */
import { Quillo } from '../../src/promotion/Quillo';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  const show = () => Quillo.createQuilloUI_FullScreenIcon(host, { screenType: Number(options.get('type') ?? 1) });
  show();
  addEventListener('keydown', show);
}
