/** One day of the login calendar: its caption, its gifts, and a grey cover when the day is past or claimed. */
import { AtlasImages, addLabel, addNode, INK, setLook } from '../common/widgets/parts';
import { Component, type Node, Skeleton, Sprite, type Vec2 } from '../engine';
import { GFunc } from '../services/GFunc';
import { addDigits } from './parts';

export const loginRewardUI = new AtlasImages('images/loginReward/package_loginreward', [
  'bg',
  'btn_close',
  'week',
  'week_on',
  'week2',
  'week3',
  'week4',

  'bggray1',
  'bggray2',
  'bg3',
  'bg7',
  'bg14',
  'bg21',
  'goldedge',
  'day3',
  'day7',
  'title3',
  'title7',
  'title14',
  'title21',
  'title28',
  'lastforever',
  'node_gold',
  'node_energy',
  'get1',
  'get2',
  'node_gray',
  'got',

  // images that appear when the player gets a present to keep for good
  'getknife',
  'getfriend',
  'getknifethree',
  'getcharacter',
]);
export type CalendarImage = (typeof loginRewardUI.names)[number];

export interface Size {
  width: number;
  height: number;
}

/** Position and scale of an icon, and the position of its amount relative to the icon. */
interface AmountLook {
  icon: Vec2;
  numberOffset: Vec2;
  scale?: number;
}

export class LoginDay extends Component {
  readonly node_content = addNode(this.node, 'node_content');
  readonly node_day = addLabel(this.node, 'node_day', '', 26, { color: INK });
  readonly node_gold = loginRewardUI.add(this.node, 'node_gold', { active: false });
  readonly node_energy = loginRewardUI.add(this.node, 'node_energy', { active: false });
  readonly node_gray = loginRewardUI.addStretched(this.node, 'node_gray', { active: false }, 'node_gray', 'sliced');
  readonly got = loginRewardUI.add(this.node_gray, 'got');

  constructor() {
    super();
    Object.assign(this.node.getOrAdd(Sprite), { sizeMode: 'fixed', drawMode: 'sliced' });
  }

  initLoginDay(parent: Node, background: CalendarImage, size: Size, { x, y }: Vec2): void {
    loginRewardUI.setImage(this.node, background);
    Object.assign(this.node, { ...size, x, y });
    Object.assign(this.node_gray, size);
    parent.add(this.node);
  }

  setDay(text: string, y: number): void {
    this.node_day.text = text;
    this.node_day.node.y = y;
  }

  setGold(amount: number, look: AmountLook): void {
    this.showAmount(this.node_gold, amount, look);
  }
  setEnergy(amount: number, look: AmountLook): void {
    this.showAmount(this.node_energy, amount, look);
  }
  private showAmount(iconNode: Node, amount: number, { icon, numberOffset, scale = 1 }: AmountLook): void {
    setLook(iconNode, { active: true, x: icon.x, y: icon.y, scale });
    // the number is a child of the icon: the divisions undo the icon's scale
    const holder = addNode(iconNode, 'amount', { x: numberOffset.x / scale, y: numberOffset.y / scale });
    addDigits(holder, { scale: 0.4 / scale, spacing: 4 }).setString(GFunc.getNumString(amount));
  }

  createSpine(path: string, animation: string, at: Vec2): void {
    const skeleton = addNode(this.node_content, 'skel', at).getOrAdd(Skeleton);
    GFunc.load_skel(path, (data) => {
      if (!skeleton.isValid) return;
      skeleton.data = data;
      skeleton.loop(animation);
    });
  }
  /** With a `size`, the image is stretched to it, except its corners. */
  createSprite(image: CalendarImage, at: Vec2, size?: Size): Node {
    if (size) return loginRewardUI.addStretched(this.node_content, image, { ...at, ...size }, image, 'sliced');
    return loginRewardUI.add(this.node_content, image, at);
  }
}
