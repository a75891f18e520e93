/** `?promotion=landing`: the landing page, which shows a game for 1.5 seconds before that game opens. */
import { QuilloData } from '../../src/promotion/QuilloData';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const { Quillo } = await import('../../src/promotion/Quillo');
  Quillo.registerCancelCallback(host);
  const item = QuilloData.moreDatas.find(({ newPush }) => newPush)!;
  item.locationIndex = 5;
  QuilloData.startOtherGame(item);
}
