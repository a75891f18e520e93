/** `?promotion=box`: the first screen of a box, an app that offers many games. `ad=1`: an ad has brought the player. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const { wx } = globalThis as { wx?: { setStorage(given: object): void; getLaunchOptionsSync(): object } };
  wx?.setStorage({ key: 'userType', data: '1' });
  if (wx && options.get('ad')) wx.getLaunchOptionsSync = () => ({ scene: 1, query: { adChannelId: '7' } });
  Quillo.createQuilloUI_Box(host);
}
