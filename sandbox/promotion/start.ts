/** `?promotion=start`: the first page for players whom another app sends through Tolvane to a third game. */
import { Quillo } from '../../src/promotion/Quillo';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  const launch = { scene: 1037, query: {}, referrerInfo: { appId: 'other', extraData: { togame: 'game2' } } };
  Quillo.createQuilloUI_ScreenPage(host, { launch, customEnterGame: () => console.log('enters the game') });
}
