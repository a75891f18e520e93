/** `?promotion=collection`: the game collection, a page with two tabs. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  Quillo.showQuilloGameCollectionPage(host, host);
}
