/** Login calendar: four weeks of daily gifts. Days without play don't count. Each week ends with a lasting present. */
import { Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { ConfigLoginRewardData } from '../config/records/upgrades';
import { engine, Layout, type Node } from '../engine';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { type CalendarImage, LoginDay, loginRewardUI, type Size } from './LoginDay';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addMainButton, giveStamina, makeButton } from './parts';

/** Position of the centre, and size, of the card for one day. */
type Slot = readonly [x: number, y: number, width: number, height: number];
const weekOne: readonly Slot[] = [
  [-148, 319, 225, 185],
  [-148, 120, 225, 185],
  [120, 219, 280, 383],
  [147, -65.2, 224, 149],
  [147, -227, 224, 149],
  [147, -387, 224, 149],
  [-122, -226, 283, 470],
];
/** Cards of weeks 2 to 4. In week 3 the lower three are mirrored (`side` is -1). */
const slotsOfLaterWeeks = (side: 1 | -1): readonly Slot[] => [
  [-135, 315, 254, 188],
  [135, 315, 254, 188],
  [-135, 112, 254, 188],
  [135, 112, 254, 188],
  [-157 * side, -111, 210, 224],
  [-157 * side, -352, 210, 224],
  [112 * side, -232, 302, 462],
];
const slots = { 1: weekOne, 2: slotsOfLaterWeeks(1), 3: slotsOfLaterWeeks(-1), 4: slotsOfLaterWeeks(1) };
type Week = keyof typeof slots;

/** A gift that the player keeps for good, like a knife ring or an ally. */
interface Present {
  background: CalendarImage;
  title: CalendarImage;
  skeleton: string;
  tip: CalendarImage;
  give(): void;
}
const presents: Readonly<Record<Week, Readonly<Record<number, Present>>>> = {
  1: {
    3: {
      background: 'bg3',
      title: 'title3',
      skeleton: 'skel_knife',
      tip: 'getknife',
      give: GFunc.addPlayerEdgeKnife,
    },
    7: {
      background: 'bg7',
      title: 'title7',
      skeleton: 'skel_friend',
      tip: 'getfriend',
      give() {
        TData.addFriend();
        GValue.HomeUI?.refreshFriend2();
      },
    },
  },
  2: {
    7: {
      background: 'bg14',
      title: 'title14',
      skeleton: 'skel_knife_three',
      tip: 'getknifethree',
      give: GFunc.addPlayerSideKnife,
    },
  },
  3: {
    7: {
      background: 'bg21',
      title: 'title21',
      skeleton: 'skel_friend_three',
      tip: 'getfriend',
      give() {
        TData.addFriend3();
        GValue.HomeUI?.refreshFriend3();
      },
    },
  },
  4: {
    7: {
      background: 'bg14',
      title: 'title28',
      skeleton: 'skel_character',
      tip: 'getcharacter',
      give: () => TData.addListSub(DWType.Mecha),
    },
  },
};

const dayPrefab = 'prefab/ui/LoginReward/LoginDay';
/** Height of the title band at the upper edge of a small card. */
const BAND_HEIGHT = 44;
const SUBSCRIBE_MESSAGE = 2;
const CHOSEN_TAB_HEIGHT = 185;
const TAB_HEIGHT = 145;

type State = 'past' | 'today' | 'future';

export class PanelLoginReward extends PanelBase {
  static prefabPath = 'prefab/ui/PanelLoginReward';

  /** Preloads the animated presents of the current week. The popup also opens without them. */
  static preloadAnimations(): void {
    for (const { skeleton } of Object.values(presents[TData.getLoginRewardWeek() as Week] ?? {}))
      GFunc.load_skel(`images/loginReward/${skeleton}`);
  }

  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = addNode(this.node, 'ui');
  /** The tabs of weeks 2 to 4. */
  readonly toggleContainer = addNode(this.body, 'toggleContainer', { x: 329 });
  readonly card = loginRewardUI.add(this.body, 'bg');
  readonly days = ['one', 'two', 'three', 'four', 'five', 'six', 'seven'].map((name) =>
    addNode(this.card, `node_${name}`),
  );
  readonly btn_close = makeButton(
    loginRewardUI.add(this.card, 'btn_close', { x: 272, y: 452 }),
    () => this.close(),
    this,
  );

  curDay = 0;
  curWeek = 1;

  constructor() {
    super();
    for (const week of [2, 3, 4] as const) {
      const tab = loginRewardUI.addStretched(this.toggleContainer, 'week', { width: 40 }, `${week}`, 'sliced');
      loginRewardUI.add(tab, `week${week}`);
      makeButton(tab, () => this.setLoginReward(week), this);
    }
    Object.assign(this.toggleContainer.getOrAdd(Layout), { kind: 'column', fitToContent: true });
  }

  init(closed?: (kind: number) => void): void {
    this.setCloseCall(closed);
    this.curDay = TData.getLoginRewardDay();
    this.curWeek = TData.getLoginRewardWeek();
    this.toggleContainer.active = this.curWeek > 1;
    this.setLoginReward(this.curWeek as Week);
  }

  override start(): void {
    this._panelType = Enum_Panel.LoginReward;
    GFunc.adjustScreen(this.node);
  }

  /** Shows the cards of a week's seven days, and highlights the week's tab. Week 1 has no tab. */
  setLoginReward(week: Week): void {
    for (const tab of this.toggleContainer.children) {
      const chosen = tab.name === `${week}`;
      loginRewardUI.setImage(tab, chosen ? 'week_on' : 'week');
      tab.height = chosen ? CHOSEN_TAB_HEIGHT : TAB_HEIGHT;
    }

    for (const [i, holder] of this.days.entries()) {
      holder.destroyChildren();
      this.addCard(holder, week, i + 1);
    }
  }

  private addCard(holder: Node, week: Week, day: number): void {
    const card = engine.assets.getLoaded('prefab', dayPrefab)!.instantiate().get(LoginDay)!;
    const state = this.stateOfDay(week, day);
    card.node_gray.active = state === 'past';

    const present = presents[week][day];
    const plainBackground = week === 1 && day <= 2 ? 'bggray1' : 'bggray2';
    const [centreX, centreY, width, height] = slots[week][day - 1]!;
    card.initLoginDay(holder, present?.background ?? plainBackground, { width, height }, { x: centreX, y: centreY });

    if (present) this.fillPresentCard(card, present, week, day, state);
    else this.fillPlainCard(card, week, day, state);
  }

  /** A claimed day counts as past. */
  private stateOfDay(week: number, day: number): State {
    if (week !== this.curWeek) return week < this.curWeek ? 'past' : 'future';
    if (day !== this.curDay) return day < this.curDay ? 'past' : 'future';
    return TData.getIsLoginRewardCollected() === 1 ? 'past' : 'today';
  }

  /** Shows the caption of a day, its gold and stamina, and on today's card the claim button below them. */
  private fillPlainCard(card: LoginDay, week: number, day: number, state: State): void {
    const { width, height } = card.node;
    const bottomMargin = 6;
    const bandBottom = height / 2 - BAND_HEIGHT; // 0 is the middle of the card, and y grows upwards
    const cardBottom = bottomMargin - height / 2;
    card.setDay(`${day} Day`, bandBottom + 20);

    const row = giftRow(week, day);
    if (!row) return; // the table has no gift for this day
    const { mon: gold, ene: stamina } = row;

    if (state !== 'today') {
      const y = (bandBottom + cardBottom) / 2 + 15;
      const numberOffset = { x: 0, y: -40 };
      card.setGold(gold, { icon: { x: -width / 4, y }, numberOffset });
      card.setEnergy(stamina, { icon: { x: width / 4, y }, numberOffset });
      return;
    }

    this.addGoldenEdge(card, { extraSize: week === 1 ? 8 : 0 });
    const hasRoomBelowIcons = height >= 160;
    if (hasRoomBelowIcons) {
      const y = bandBottom - 27;
      const numberOffset = { x: 0, y: -36 };
      card.setGold(gold, { icon: { x: -width / 4, y }, numberOffset });
      card.setEnergy(stamina, { icon: { x: width / 4, y }, numberOffset });
      this.createBtnGet(card, 'get2', { y: cardBottom + 24 });
    } else {
      const y = bandBottom - 22;
      card.setGold(gold, { icon: { x: -86, y }, numberOffset: { x: 58, y: 0 }, scale: 0.7 });
      card.setEnergy(stamina, { icon: { x: 38, y }, numberOffset: { x: 40, y: 0 }, scale: 0.7 });
      this.createBtnGet(card, 'get2', { y: cardBottom + 25, scale: 0.84 });
    }
  }

  private fillPresentCard(card: LoginDay, present: Present, week: number, day: number, state: State): void {
    const { height } = card.node;
    card.createSprite(day === 3 ? 'day3' : 'day7', { x: 0, y: height / 2 - 26 });
    card.createSprite(present.title, { x: 0, y: height / 2 - 68 });
    const animation = state === 'past' ? 'idle' : 'play';
    card.createSpine(`images/loginReward/${present.skeleton}`, animation, { x: 0, y: -13 });
    if (state === 'future' && week !== 3) card.createSprite('lastforever', { x: 0, y: 36 - height / 2 });

    if (state !== 'today') return;
    this.addGoldenEdge(card, { extraSize: week === 1 ? 8 : 1 });
    this.createBtnGet(card, 'get1', { y: 52 - height / 2 });
  }

  private addGoldenEdge(card: LoginDay, { extraSize }: { extraSize: number }): void {
    const size: Size = { width: card.node.width + extraSize, height: card.node.height + extraSize };
    card.createSprite('goldedge', { x: 0, y: 0 }, size);
  }
  /** Adds the claim button. The whole card reacts to taps, since the button alone would be too small for a thumb. */
  private createBtnGet(card: LoginDay, image: 'get1' | 'get2', { y, scale = 1 }: { y: number; scale?: number }): void {
    const centred = {};
    const face = addMainButton(
      card.node_content,
      'btn_get',
      loginRewardUI,
      image,
      centred,
      this.onBtnLoginRewardClick,
      this,
    );
    const button = face.parent!; // `face` is only its image
    const { width, height } = card.node;
    Object.assign(button, { width, height });

    // the button's pulse sets the scale of `face` itself, so `scale` needs a node around it
    const holder = addNode(button, 'face', { y, scale });
    holder.add(face);
  }

  /** Gives today's gift. The day is marked as claimed first, so that no save contains the gift without this mark. */
  onBtnLoginRewardClick(): void {
    if (TData.getIsLoginRewardCollected() === 1) return;
    const week = TData.getLoginRewardWeek() as Week;
    const day = TData.getLoginRewardDay();
    const present = presents[week]?.[day];
    const row = giftRow(week, day);
    if (!present && !row) {
      KVTools.error(`the calendar has no day ${day} in week ${week}`);
      return;
    }

    TData.setIsLoginRewardCollected(1);
    if (present) {
      GFunc.showFloatTips('', loginRewardUI.atlas, present.tip);
      present.give();
    } else giveGoldAndStamina(row!);

    if (day === 7) {
      // when a new day begins, `newDayRefresh` turns 0 into 1, the first day of the new week
      TData.setLoginRewardDay(0);
      TData.setLoginRewardWeek(week + 1);
    }
    TData.saveLastData();

    const hasOpenedByItself = this._closeCall !== null; // a tap on the home screen's button sets no callback
    // the popup for offline gold may open next, and must not ask again to subscribe to messages
    if (hasOpenedByItself) GValue.isSubscribePoped = true;
    this.close();
    GSDK.requestSubscribeMessage(SUBSCRIBE_MESSAGE);
  }

  protected override onClose(): void {
    GValue.HomeUI?.setBtnLoginReward();
  }
}

const giftRow = (week: number, day: number) => GConfig.getLoginRewardData(7 * (week - 1) + day);

function giveGoldAndStamina({ mon: gold, ene: stamina }: ConfigLoginRewardData): void {
  TData.setGold(TData.getGold() + gold);
  GValue.HomeUI?.playGoldEffect(gold);
  giveStamina(stamina);
}
