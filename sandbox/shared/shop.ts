/** Connects the shop to a simulated app store, and offers gift packs. Options in the page's address: `packs=3` (0 to 3
 *  gift packs) or `pack=31` (only that one), `soldout=1`, `store=refuses` or `store=silent`. */
import { getCurTimestamp } from '../../src/common/clock';
import { loadJson } from '../../src/config/files';
import { GConfig } from '../../src/config/GConfig';
import { TData } from '../../src/save/TData';
import { connectStore } from '../../src/services/store';
import { SimulatedStore } from './store';

const ALL_PACKS = [1, 31, 2];

export async function connectShop(options: URLSearchParams): Promise<void> {
  const fillTables = (content: unknown) => GConfig.setShopData(content as object);
  await new Promise((done) => loadJson('config/shop', { enciphered: false }, fillTables, done));

  const onlyPack = Number(options.get('pack') ?? 0);
  const packs = onlyPack ? [onlyPack] : ALL_PACKS.slice(0, Number(options.get('packs') ?? 2));
  const offerOnAllStages = { min: 1, max: 449, list_gifts: packs };
  for (const group of Object.values(GConfig.ShopGiftsDict)) Object.assign(group, offerOnAllStages);

  TData.LastData.shopGiftTime = getCurTimestamp();
  if (options.get('soldout')) for (const pack of packs) TData.addShopGiftBuyCount(pack);

  const behaviour = options.get('store') as SimulatedStore['behaviour'] | null;
  connectStore(new SimulatedStore(behaviour ?? 'pays'));
}
