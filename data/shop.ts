/** What the shop would sell for money. The game itself never reads this catalogue; the sandbox does. */
import { row } from './rows';

/** A pack with gold and stamina. Rewards are written as "kind*count": kind 1 is gold, 2 is stamina. */
const pack = (id: number, gId: string, po: string, pn: string, look: number, gold: number, stamina: number) =>
  row({
    id,
    gId,
    po,
    pn,
    mark: 0,
    gift: look,
    time: 3600,
    rl: `1*${gold}`,
    el: `1*${gold}#2*${stamina}`,
    count: 1,
  });
const goods = (id: number, gId: string, price: string, mark: number, rl: string, el = '0') =>
  row({ id, gId, po: price, pn: price, mark, gift: 0, time: 0, rl, el, count: '' });

export const catalogue = {
  goods: [
    pack(1, 'super_bundle_1_499', '13.99', '4.99', 1, 100_000, 60),
    pack(2, 'super_bundle_2_499', '13.99', '4.99', 1, 250_000, 60),
    pack(3, 'super_bundle_3_499', '13.99', '4.99', 1, 500_000, 60),
    pack(4, 'super_bundle_4_999', '29.99', '9.99', 1, 1_000_000, 60),
    pack(5, 'super_bundle_5_999', '29.99', '9.99', 1, 3_000_000, 60),
    pack(31, 'mega_bundle_1_', '29.99', '9.99', 2, 220_000, 120),
    pack(32, 'mega_bundle_2_999', '29.99', '9.99', 2, 550_000, 120),
    pack(33, 'mega_bundle_3_999', '29.99', '9.99', 2, 1_100_000, 120),
    pack(34, 'mega_bundle_4_1399', '44.99', '13.99', 2, 2_200_000, 120),
    pack(35, 'mega_bundle_5_1399', '44.99', '13.99', 2, 6_600_000, 120),
    goods(61, 'coins_pile_99', '.99', 1, '1*20000'),
    goods(62, 'coins_heap_499', '4.99', 0, '1*100000'),
    goods(63, 'coins_bucket_999', '9.99', 2, '1*200000', '1*200000'),
    goods(64, 'coins_barrel_1999', '19.99', 0, '1*400000', '1*500000'),
    goods(65, 'coins_chest_4999', '49.99', 0, '1*1000000', '1*200000'),
    goods(66, 'coins_cart_9999', '99.99', 0, '1*2000000', '1*500000'),
    goods(67, 'energy_pile_99', '.99', 0, '2*15'),
    goods(68, 'energy_heap_199', '1.99', 0, '2*30'),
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
