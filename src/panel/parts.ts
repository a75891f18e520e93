/** What popups have in common: the veil behind them, their buttons, how an offer for a video is shown, and what the tables
 *  promise for a visit. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_AdShareType, type Enum_Gb, Enum_Num, Enum_Reward } from '../common/CommonEnum';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { type AtlasImages, addNode, addNumber, type NodeLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Button, Layout, type Node, Skeleton, TouchBlocker } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { GFunc } from '../services/GFunc';

const GOLD = { r: 255, g: 205, b: 70 };

/** Darkens what lies behind and keeps touches from it. */
export function addDarkOverlay(root: Node, opacity: number, name = 'layer'): Node {
  const veil = hudImages.stretch(root, 'hei', { width: 3000, height: 3000, opacity }, name);
  veil.getOrAdd(TouchBlocker);
  return veil;
}

export function makeButton(node: Node, click: () => void, owner: object): Node {
  const button = node.getOrAdd(Button);
  button.pressedScale = 0.94;
  button.onClick(click, owner);
  return node;
}

/** The button that a popup wants to be pressed: its face pulses and light runs over it. Answers the face. */
export function addMainButton<N extends string>(
  parent: Node,
  name: string,
  pictures: AtlasImages<N>,
  frame: N,
  look: NodeLook,
  click: () => void,
  owner: object,
): Node {
  const button = makeButton(addNode(parent, name, look), click, owner);
  const face = pictures.add(button, frame);
  const { width, height } = face;
  Object.assign(button, { width, height });
  // the light is made for a button of 282 x 132
  const light = addNode(face, 'light', { scaleX: width / 282, scaleY: height / 132 }).getOrAdd(Skeleton);
  KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', light);
  GFunc.set_action_btn(face, light);
  return face;
}

/** What is put in stands side by side. */
export function addRow(parent: Node, name: string, gap: number, look: NodeLook = {}): Node {
  const row = addNode(parent, name, look);
  row.getOrAdd(Layout).gap.x = gap;
  return row;
}

export const addAmount = (holder: Node, scale = 1, spacing = 2): PfNum =>
  addNumber(holder, Enum_Num.Blood, spacing, hudImages.atlas, scale);
/** The amount that a popup is about, in gold. */
export function addGoldAmount(holder: Node): PfNum {
  const number = addAmount(holder);
  number.color = GOLD;
  return number;
}

export function reportOffer(method: Enum_AdShareType, point: number): void {
  if (method === Enum_AdShareType.Ad) GSDK.sendVideoShow(point);
  else if (method === Enum_AdShareType.Share) ADShareMgr.clearShareProbCount(point);
}

/** What a parameter promises as "type*amount", joined by "#". Whatever has another form promises nothing. */
export function readRewards(parameter: Enum_Gb): { gold: number; power: number } {
  const promised = { gold: 0, power: 0 };
  for (const pair of GConfig.getGbData(parameter).split('#')) {
    const [type, amount = Number.NaN, ...more] = KVTools.stringToNumber(pair, '*');
    if (!Number.isFinite(amount) || more.length > 0) continue;
    if (type === Enum_Reward.Gold) promised.gold = amount;
    else if (type === Enum_Reward.Power) promised.power = amount;
  }
  return promised;
}
