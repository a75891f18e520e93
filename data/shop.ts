/** What the shop would sell for money. The game itself never reads this catalogue; the sandbox does. */
import { row } from './rows';

/** Rewards are written as "kind*count": kind 1 is gold, 2 is stamina. */
const packRow = (
  id: number,
  product: string,
  oldPrice: string,
  price: string,
  look: number,
  gold: number,
  stamina: number,
) =>
  row({
    id,
    gId: product,
    po: oldPrice,
    pn: price,
    mark: 0,
    gift: look,
    time: 3600,
    rl: `1*${gold}`,
    el: `1*${gold}#2*${stamina}`,
    count: 1,
  });
/**
 * Makes the row of a single item, which has no reduced price: `po` and `pn` are equal, and `time`
 * is 0. Unlike in `packRow`, the rewards arrive as finished texts, so '2*15' means 15 stamina. If
 * `extra` is omitted, its cell becomes '0'.
 */
const goodsRow = (id: number, product: string, price: string, mark: number, rewards: string, extra = '0') =>
  row({ id, gId: product, po: price, pn: price, mark, gift: 0, time: 0, rl: rewards, el: extra, count: '' });

/**
 * The lists in `gifts` and `shops` refer to ids in `goods`, so an id must be changed in both
 * places. Here the star separates ids and not kind and count: '2*32' means packs 2 and 32. The
 * ranges in `gifts` follow each other without gap or overlap, so stage 60 belongs to group 2 and
 * stage 61 to group 3; after stage 200 no group applies. Goods 61 to 66 give gold and form the
 * first shop, 67 and 68 give stamina and form the second.
 */
export const catalogue = {
  goods: [
    packRow(1, 'super_bundle_1_499', '13.99', '4.99', 1, 100_000, 60),
    packRow(2, 'super_bundle_2_499', '13.99', '4.99', 1, 250_000, 60),
    packRow(3, 'super_bundle_3_499', '13.99', '4.99', 1, 500_000, 60),
    packRow(4, 'super_bundle_4_999', '29.99', '9.99', 1, 1_000_000, 60),
    packRow(5, 'super_bundle_5_999', '29.99', '9.99', 1, 3_000_000, 60),
    packRow(31, 'mega_bundle_1_', '29.99', '9.99', 2, 220_000, 120),
    packRow(32, 'mega_bundle_2_999', '29.99', '9.99', 2, 550_000, 120),
    packRow(33, 'mega_bundle_3_999', '29.99', '9.99', 2, 1_100_000, 120),
    packRow(34, 'mega_bundle_4_1399', '44.99', '13.99', 2, 2_200_000, 120),
    packRow(35, 'mega_bundle_5_1399', '44.99', '13.99', 2, 6_600_000, 120),
    goodsRow(61, 'coins_pile_99', '.99', 1, '1*20000'),
    goodsRow(62, 'coins_heap_499', '4.99', 0, '1*100000'),
    goodsRow(63, 'coins_bucket_999', '9.99', 2, '1*200000', '1*200000'),
    goodsRow(64, 'coins_barrel_1999', '19.99', 0, '1*400000', '1*500000'),
    goodsRow(65, 'coins_chest_4999', '49.99', 0, '1*1000000', '1*200000'),
    goodsRow(66, 'coins_cart_9999', '99.99', 0, '1*2000000', '1*500000'),
    goodsRow(67, 'energy_pile_99', '.99', 0, '2*15'),
    goodsRow(68, 'energy_heap_199', '1.99', 0, '2*30'),
  ],
  /** The two packs that are offered from stage `min` to stage `max`. */
  gifts: [
    row({ group: 1, min: 1, max: 30, list: '1*31' }),
    row({ group: 2, min: 31, max: 60, list: '2*32' }),
    row({ group: 3, min: 61, max: 90, list: '3*33' }),
    row({ group: 4, min: 91, max: 150, list: '4*34' }),
    row({ group: 5, min: 151, max: 200, list: '5*35' }),
  ],
  shops: [row({ group: 1, list: '61*62*63*64*65*66' }), row({ group: 2, list: '67*68' })],
};
