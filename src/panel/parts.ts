/** Functions that popups share, for example to add overlays, buttons and numbers, or to give stamina. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_AdShareType, type Enum_Gb, Enum_Num, Enum_Reward } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { type AtlasImages, addNode, addNumber, type NodeLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Button, Layout, type Node, Skeleton, TouchBlocker } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

const GOLD = { r: 255, g: 205, b: 70 };

/** Darkens everything behind the popup and keeps touches from it. */
export function addDarkOverlay(root: Node, opacity: number, name = 'layer'): Node {
  const overlay = hudImages.addStretched(root, 'hei', { width: 3000, height: 3000, opacity }, name);
  overlay.getOrAdd(TouchBlocker);
  return overlay;
}

export function makeButton(node: Node, click: () => void, owner: object): Node {
  const button = node.getOrAdd(Button);
  button.pressedScale = 0.94;
  button.onClick(click, owner);
  return node;
}

/** Adds a popup's most important button, which pulses and shines. Returns its image, whose parent is the button. */
export function addMainButton<N extends string>(
  parent: Node,
  name: string,
  images: AtlasImages<N>,
  frame: N,
  look: NodeLook,
  click: () => void,
  owner: object,
): Node {
  const button = makeButton(addNode(parent, name, look), click, owner);
  const face = images.add(button, frame);
  const { width, height } = face;
  Object.assign(button, { width, height });

  // the shine animation was made for a button of 282 x 132
  const light = addNode(face, 'light', { scaleX: width / 282, scaleY: height / 132 }).getOrAdd(Skeleton);
  KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', light);
  GFunc.set_action_btn(face, light);

  return face;
}

export function addRow(parent: Node, name: string, gap: number, look: NodeLook = {}): Node {
  const row = addNode(parent, name, look);
  row.getOrAdd(Layout).gap.x = gap;
  return row;
}

export const addDigits = (holder: Node, { scale = 1, spacing = 2 } = {}): PfNum =>
  addNumber(holder, Enum_Num.Blood, { atlas: hudImages.atlas, spacing, scale });
export function addGoldenDigits(holder: Node, { scale = 1 } = {}): PfNum {
  const number = addDigits(holder, { scale });
  number.color = GOLD;
  return number;
}

export function giveStamina(amount: number): void {
  GValue.HomeUI?.reducePowerAction(amount, { minus: false });
  TData.setPower(TData.getPower() + amount);
  GValue.HomeUI?.refreshPower();
}

export function onOfferShown(method: Enum_AdShareType, point: number): void {
  if (method === Enum_AdShareType.Ad) GSDK.sendVideoShow(point);
  else if (method === Enum_AdShareType.Share) ADShareMgr.clearShareProbCount(point);
}

/** Reads rewards from a parameter like "1*500#2*30" (`type*amount`, joined by "#"). Ignores parts without an amount. */
export function readRewards(parameter: Enum_Gb): { gold: number; power: number } {
  const rewards = { gold: 0, power: 0 };
  for (const pair of GConfig.getGbData(parameter).split('#')) {
    const [type, amount = Number.NaN, ...more] = KVTools.stringToNumber(pair, '*');
    if (!Number.isFinite(amount) || more.length > 0) continue;
    if (type === Enum_Reward.Gold) rewards.gold = amount;
    else if (type === Enum_Reward.Power) rewards.power = amount;
  }
  return rewards;
}
