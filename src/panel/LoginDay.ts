/** One day of the calendar: a card with a caption, what the day gives, and a cover once it is past. */
import { AtlasImages, addLabel, addNode, INK, setLook } from '../common/widgets/parts';
import { Component, type Node, Skeleton, Sprite, type Vec2 } from '../engine';
import { GFunc } from '../services/GFunc';
import { addAmount } from './parts';

export const loginRewardUI = new AtlasImages('images/loginReward/package_loginreward', [
  'bg',
  'btn_close',
  // The tabs, with their names
  'week',
  'week_on',
  'week2',
  'week3',
  'week4',

  // Days: bands for small cards, and large ones with a present each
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

  // Tips
  'getknife',
  'getfriend',
  'getknifethree',
  'getcharacter',
]);
export type CalendarPicture = (typeof loginRewardUI.names)[number];

export interface Size {
  width: number;
  height: number;
}

export class LoginDay extends Component {
  readonly node_content = addNode(this.node, 'node_content');
  readonly node_day = addLabel(this.node, 'node_day', '', 26, { color: INK });
  readonly node_gold = loginRewardUI.add(this.node, 'node_gold', { active: false });
  readonly node_energy = loginRewardUI.add(this.node, 'node_energy', { active: false });
  readonly node_gray = loginRewardUI.stretch(this.node, 'node_gray', { active: false }, 'node_gray', 'sliced');
  readonly got = loginRewardUI.add(this.node_gray, 'got');

  constructor() {
    super();
    Object.assign(this.node.getOrAdd(Sprite), { sizeMode: 'fixed', drawMode: 'sliced' });
  }

  initLoginDay(parent: Node, background: CalendarPicture, size: Size, { x, y }: Vec2): void {
    loginRewardUI.show(this.node, background);
    Object.assign(this.node, { ...size, x, y });
    Object.assign(this.node_gray, size);
    parent.add(this.node);
  }

  setDay(text: string, y: number): void {
    this.node_day.text = text;
    this.node_day.node.y = y;
  }

  /** Gold and stamina: the place of the icon, and that of the amount seen from there; `scale` is the icon's. */
  setGold(amount: number, icon: Vec2, number: Vec2, scale = 1): void {
    this.setAmount(this.node_gold, amount, icon, number, scale);
  }
  setEnergy(amount: number, icon: Vec2, number: Vec2, scale = 1): void {
    this.setAmount(this.node_energy, amount, icon, number, scale);
  }
  private setAmount(icon: Node, amount: number, { x, y }: Vec2, number: Vec2, scale: number): void {
    setLook(icon, { active: true, x, y, scale });
    const holder = addNode(icon, 'amount', { x: number.x / scale, y: number.y / scale });
    addAmount(holder, 0.4 / scale, 4).setString(GFunc.getNumString(amount));
  }

  createSpine(path: string, animation: string, at: Vec2): void {
    const skeleton = addNode(this.node_content, 'skel', at).getOrAdd(Skeleton);
    GFunc.load_skel(path, (data) => {
      if (!skeleton.isValid) return;
      skeleton.data = data;
      skeleton.play(animation, true);
    });
  }
  /** With a size it is stretched between its edges. */
  createSprite(picture: CalendarPicture, at: Vec2, size?: Size): Node {
    if (size) return loginRewardUI.stretch(this.node_content, picture, { ...at, ...size }, picture, 'sliced');
    return loginRewardUI.add(this.node_content, picture, at);
  }
}
