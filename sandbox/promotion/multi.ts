/** `?promotion=multi`: up to three small frames with games. If there are more, they are picked anew every 5 seconds. */
import { Quillo } from '../../src/promotion/Quillo';
import { QuilloData } from '../../src/promotion/QuilloData';
import { addNodeAt } from '../shared/page';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  QuilloData.mainRecAmount = 3;
  const places = [-180, 0, 180].map((x) => addNodeAt('place', x, 0, host));
  Quillo.createQuilloUI_MultipleMain(places, []);
}
