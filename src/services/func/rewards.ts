/** Rewards of gold and stamina: as a row of pictures, as a tip, and into the saved record. */
import { Enum_Num, Enum_Reward } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { getNumK } from '../../common/texts';
import { PfNum } from '../../common/widgets/PfNum';
import type { ConfigRewardData } from '../../config/records/upgrades';
import { type Atlas, act, Node, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { load_atlas } from './loading';

/** A centred row: icon, amount, "+" … The answered node has the row's width. */
export function getNodeReward(rewards: readonly ConfigRewardData[], atlas: Atlas, numberScale = 0.8): Node {
  const holder = new Node('reward');
  const row = new Node('row');
  holder.add(row);
  let width = 0;
  const picture = (name: string, x: number) => {
    const node = new Node(name);
    node.anchorX = 0;
    node.getOrAdd(Sprite).frame = atlas.frame(name);
    node.x = x;
    row.add(node);
    return node;
  };
  for (const [i, reward] of rewards.entries()) {
    if (i > 0) {
      const plus = picture('n_21_add', width + 20);
      plus.skewX = 10;
      width += plus.width + 40;
    }
    width += picture(reward.type === Enum_Reward.Power ? 'shop_power' : 'shop_gold', width).width;

    const node = GValue.pf_num.instantiate();
    row.add(node);
    const amount = node.getOrAdd(PfNum);
    amount.setParam(Enum_Num.ShopReward, { x: 0, y: 0.5 }, 2, atlas);
    amount.setString(getNumK(reward.count));
    node.scaleX = numberScale;
    node.scaleY = numberScale;
    node.skewX = 10;
    node.x = width + 10;
    width += amount.size.width * numberScale + 10;
  }
  row.x = -width / 2;
  holder.width = width;
  holder.height = 0;
  return holder;
}

/** One rising tip with the sums of both lists, gold first. */
export function showRewardsTip(first: readonly ConfigRewardData[], second: readonly ConfigRewardData[]): void {
  const sums = [Enum_Reward.Gold, Enum_Reward.Power].map((type) => ({
    type,
    count: [...first, ...second].reduce((sum, reward) => sum + (reward.type === type ? reward.count : 0), 0),
  }));
  load_atlas('images/shop/package_shop', (atlas) => {
    if (!GValue.Root_Canvas?.isValid) return;
    const tip = new Node('rewardsTip');
    GValue.Root_Canvas.add(tip);
    const board = tip.getOrAdd(Sprite);
    board.frame = GValue.Atlas_HomeUI?.frame('tip_bg') ?? null;
    const row = getNodeReward(
      sums.filter(({ count }) => count > 0),
      atlas,
    );
    row.scaleX = 0.8;
    row.scaleY = 0.8;
    tip.add(row);
    board.draw = 'sliced';
    board.sizeMode = 'fixed';
    tip.width = Math.max(tip.width, row.width * 0.8 + 80);
    tip.run(act.moveBy(1.5, 0, 100), act.fadeTo(0.2, 0), act.destroySelf);
  });
}

/** Other kinds than gold and stamina change nothing. */
export function addReward({ type, count }: ConfigRewardData, save = true): void {
  if (type === Enum_Reward.Gold) TData.setGold(TData.getGold() + count, save, true);
  else if (type === Enum_Reward.Power) TData.setPower(TData.getPower() + count, save, true);
}
export function addRewards(rewards: readonly ConfigRewardData[], save = true): void {
  for (const reward of rewards) addReward(reward, save);
}
