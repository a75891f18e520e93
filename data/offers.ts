/** Texts of shared messages, and offers of reward points. `embeddedShares` and `embeddedOffers` have Chinese texts, and
 *  are only for the channel "WeiXin". */
import merged from './given/merged.json';
import { row } from './rows';

const shareRow = (id: number, text: string) => row({ id, url: 'resources/share.png', text });

export const shares = [
  shareRow(1, 'Rotate to kill the enemy, come and try how many levels you can survive!'),
  shareRow(3, '[Someone@you] is out of the siege and waits for you'),
];

export const embeddedShares = [
  '在吗？快来和我一起耍飞刀~~',
  '小姐姐向你求助中，快来看看...',
  '快来和我一起挑战boss，十八把飞刀耍起来~',
  '正在boss挑战，等你就位！',
  '一不小心就超过你了，要挑战我吗？',
  '不服来战！高手都在这里等你！',
].map((text, i) => shareRow(i + 1, text));

const extraOffers = [100, 101, 102, 103].map((id) => ({
  id: String(id),
  type: '1',
  vars: Array(11).fill(1).join('*'),
}));
export const embeddedOffers = [...merged.advershare, ...extraOffers].map((offer) => ({
  ...offer,
  shareid: '1*2*3*4*5*6',
  suc: '分享成功',
}));
