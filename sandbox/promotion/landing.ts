/** `?promotion=landing`: the picture of a game before the jump to it, 1.5 seconds long. `?promotion=start`: the same at the
 *  start of a game that was opened for another one. */
import { QuilloData } from '../../src/promotion/QuilloData';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  const { Quillo } = await import('../../src/promotion/Quillo');
  Quillo.registerCancelCallback(host);
  const item = QuilloData.moreDatas.find(({ newPush }) => newPush)!;
  item.locationIndex = 5;
  QuilloData.startOtherGame(item);
}
