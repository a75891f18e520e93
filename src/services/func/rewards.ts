/** Rewards of gold and stamina: shows them as a row of icons or in a tip, and gives them to the player. */
import { Enum_Num, Enum_Reward } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { getNumK } from '../../common/texts';
import { addImage, addNode, addNumber, type NodeLook, setLook } from '../../common/widgets/parts';
import type { ConfigRewardData } from '../../config/records/upgrades';
import { type Atlas, act, Node, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { load_atlas } from './loading';

/** Returns a centred row: icon, amount, "+", icon, amount … The returned node has the row's width. */
export function getNodeReward(rewards: readonly ConfigRewardData[], atlas: Atlas, numberScale = 0.8): Node {
  const holder = new Node('reward');
  const row = addNode(holder, 'row');
  let width = 0;
  const addIcon = (name: string, look: NodeLook) => addImage(row, name, { anchorX: 0, ...look }, atlas);

  for (const [i, reward] of rewards.entries()) {
    if (i > 0) {
      const gap = 20;
      const plus = addIcon('n_21_add', { x: width + gap, skewX: 10 });
      width += plus.width + 2 * gap;
    }

    const icon = addIcon(reward.type === Enum_Reward.Power ? 'shop_power' : 'shop_gold', { x: width });
    width += icon.width;

    const gapBeforeAmount = 10;
    const amount = addNumber(row, Enum_Num.ShopReward, { atlas, spacing: 2, scale: numberScale, anchorX: 0 });
    amount.setString(getNumK(reward.count));
    setLook(amount.node, { x: width + gapBeforeAmount, skewX: 10 });
    width += gapBeforeAmount + amount.size.width * numberScale;
  }

  row.x = -width / 2;
  return setLook(holder, { width });
}

/** Shows a rising tip with the total gold and the total stamina of both lists. */
export function showRewardsTip(first: readonly ConfigRewardData[], second: readonly ConfigRewardData[]): void {
  const rewards = [...first, ...second];
  const total = (type: Enum_Reward) =>
    rewards.reduce((sum, reward) => sum + (reward.type === type ? reward.count : 0), 0);
  const totals = [Enum_Reward.Gold, Enum_Reward.Power]
    .map((type) => ({ type, count: total(type) }))
    .filter(({ count }) => count > 0);

  load_atlas('images/shop/package_shop', (atlas) => {
    if (!GValue.Root_Canvas?.isValid) return;

    const tip = addImage(GValue.Root_Canvas, 'tip_bg', { name: 'rewardsTip' }, GValue.Atlas_HomeUI);
    const row = setLook(getNodeReward(totals, atlas), { scale: 0.8 });
    tip.add(row);

    Object.assign(tip.get(Sprite)!, { drawMode: 'sliced', sizeMode: 'fixed' });
    const rowWidth = row.width * row.scaleX;
    const margin = 40;
    tip.width = Math.max(tip.width, rowWidth + 2 * margin);

    tip.run(act.moveBy(1.5, 0, 100), act.fadeTo(0.2, 0), act.destroySelf);
  });
}

export function addReward({ type, count }: ConfigRewardData, { save } = { save: true }): void {
  const redraw = true;
  if (type === Enum_Reward.Gold) TData.setGold(TData.getGold() + count, save, redraw);
  else if (type === Enum_Reward.Power) TData.setPower(TData.getPower() + count, save, redraw);
}
export function addRewards(rewards: readonly ConfigRewardData[], { save } = { save: true }): void {
  for (const reward of rewards) addReward(reward, { save });
}
