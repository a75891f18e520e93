/** Rows about upgrades, second weapons, allies, rewards, shared messages, invited friends and the shop. */
import { Enum_Reward } from '../../common/CommonEnum';
import { int, number, numbers, real, stringToNumber, stringToPoint, text } from '../../common/cells';
import type { Vec2 } from '../../engine';
import { type Dictionary, type Row, recordClass } from './table';

/** One level of the main weapon; `gd` is the gold that the next level costs. */
export class ConfigPropertyArmsMainData extends recordClass({
  lv: ['id', int, 0],
  atk: ['atk', int, 0],
  gd: ['gd', int, 0],
  imageId: ['ima', int, 1],
}) {}

/** One level of a second weapon. */
export class ConfigPropertyArmsSubData extends recordClass({
  /** The weapon, a `DWType`. */
  fun: ['fun', int, 0],
  lv: ['lv', int, 0],
  atk: ['atk', int, 0],
  gd: ['gd', int, 0],
  /** Numbers for the weapon's effect, separated by "*". */
  var: ['var', text, ''],
}) {}

export class ConfigPropertyGoldKillData extends recordClass({
  lv: ['id', int, 0],
  val: ['val', int, 0],
  gd: ['gd', int, 0],
}) {}
export class ConfigPropertyGoldOfflineData extends recordClass({
  lv: ['id', int, 0],
  out: ['out', int, 0],
  gd: ['gd', int, 0],
  lmt: ['lmt', int, 0],
}) {}

/** With `partSeparator` "*", splits "a*b#c*d" into [a, b] and [c, d]. Groups without exactly two parts are skipped. */
const splitPairs = (cell: string, partSeparator: string) =>
  cell
    .split('#')
    .map((group) => group.split(partSeparator))
    .filter((parts) => parts.length === 2) as [string, string][];
const numberPairs = (cell: string, groupSeparator: string) =>
  cell
    .split(groupSeparator)
    .map(numbers('*'))
    .filter((group) => group.length === 2) as [number, number][];

/** The tree of second weapons: its tiers, and requirements for its weapons. */
export class ConfigUnlockArmsSub extends recordClass({
  /** Tier of the tree -> its weapons. */
  dic_star: [
    'star',
    (cell) =>
      Object.fromEntries(splitPairs(cell, '=').map(([tier, weapons]) => [int(tier), stringToNumber(weapons, '*')])),
    {} as Dictionary<number[]>,
  ],
  /** Weapon -> number of tiers, from the lowest up, that it makes visible. For Mecha, see `ArmSubUI`. */
  dic_show_star: [
    'show_star',
    (cell) => Object.fromEntries(splitPairs(cell, '*').map(([weapon, stars]) => [int(weapon), int(stars)])),
    {} as Dictionary<number>,
  ],
  /** Weapon -> stage that must be won (negative: none); in `dic_level_fun` the reverse, stage -> weapon. */
  dic_fun_level: [
    'level',
    (cell) => Object.fromEntries(splitPairs(cell, '*').map(([weapon, stage]) => [int(weapon), int(stage)])),
    {} as Dictionary<number>,
  ],
  dic_level_fun: [
    'level',
    (cell) => Object.fromEntries(splitPairs(cell, '*').map(([weapon, stage]) => [int(stage), int(weapon)])),
    {} as Dictionary<number>,
  ],
  /** Weapon -> the other weapons that it requires, with the levels that they must have reached. */
  dic_funsLv: [
    'funs',
    (cell) =>
      Object.fromEntries(
        splitPairs(cell, '=').map(([weapon, levels]) => [int(weapon), Object.fromEntries(numberPairs(levels, '&'))]),
      ),
    {} as Dictionary<Dictionary<number>>,
  ],
  dic_funsSpecial: [
    'spe',
    (cell) =>
      Object.fromEntries(
        cell
          .split('#')
          .map(numbers('*'))
          .filter((group) => group.length > 1)
          .map(([weapon, value]) => [weapon!, value!]),
      ),
    {} as Dictionary<number>,
  ],
}) {}

/** Columns of all allies. `attackFactor` multiplies the damage of shots. Knives of all allies use ally 1's factor. */
const ally = { id: ['id', int, 0], speedMove: ['sm', real, 0], attackFactor: ['af', real, 0] } as const;
/** For allies with knives. `buff…`: shares by which ally 1 raises gold, and damage by some of the hero's attacks. */
const ring = {
  /** Rotation in degrees a second; it is faster in the strong state. */
  speedRotate: ['sr', real, 0],
  knifeCount: ['kc', int, 0],
  knifeRadius: ['kr', int, 0],
  buffOut: ['bo', real, 0],
  buffIn: ['bi', real, 0],
  buffReward: ['br', real, 0],
} as const;
/** Columns of allies that shoot. In the strong state, `attackTimeStrong` replaces `attackTime`; both are seconds. */
const shots = {
  attackTime: ['at', real, 0],
  attackTimeStrong: ['ats', real, 0],
  speedBullet: ['sb', real, 0],
} as const;
export class ConfigFriendData extends recordClass({ ...ally, ...ring }) {}
export class ConfigFriend2Data extends recordClass({ ...ally, ...shots, bulletCount: ['bc', int, 0] }) {}
export class ConfigFriend3Data extends recordClass({ ...ally, ...shots }) {}
export class ConfigFriend4Data extends recordClass({
  ...ally,
  ...ring,
  ...shots,
  /** Seconds until a shot turns back, and its speed on the way back. */
  lastTime: ['lt', real, 0],
  speedBulletBack: ['sbb', real, 0],
}) {}

export class ConfigLoginRewardData extends recordClass({
  sid: ['sid', int, 0],
  /** Gold and stamina. Both are 0 on days with another reward, such as an ally. */
  mon: ['mon', int, 0],
  ene: ['ene', int, 0],
}) {}

/** What diamonds buy: the row with id 99999 sells stamina, all others sell gold. */
export class DiamondExchangeData extends recordClass({
  id: ['id', int, 0],
  type: ['id', (cell): number => (int(cell) === 99999 ? Enum_Reward.Power : Enum_Reward.Gold), 0],
  /** First and last stage in which this row can sell gold. */
  stageMin: ['stage', (cell) => stringToPoint(cell, '*').x, 0],
  stateMax: ['stage', (cell) => stringToPoint(cell, '*').y, 0],
}) {
  /** Offers: `x` diamonds buy `y` gold or stamina. */
  list: Vec2[] = [];

  override loadData(row: Row): void {
    super.loadData(row);
    for (const key of ['eg1', 'eg2', 'eg3', 'eg4', 'eg5'])
      if (row[key] !== undefined) this.list.push(stringToPoint(String(row[key]), '*'));
  }
}

/** Title and image of a message that players share. */
export class ShareData extends recordClass({
  id: ['id', number, -1],
  imageUrl: ['url', text, ''],
  title: ['text', text, ''],
}) {
  userId = -1;
}

/** The daily offers of a reward point, and the messages that players can share there. */
export class ADShareData extends recordClass({
  /** The reward point, an `Enum_ADShare`. */
  id: ['id', number, 0],
  /** 1: `value` says what is offered; with any other number nothing is offered. */
  type: ['type', number, 0],
  /** The offers of a day: 1 is a video, 2 a share. `getAdShare` picks the next one. */
  value: ['vars', numbers('*'), [] as number[]],
  /** Ids of `ShareData` rows. One is picked at random; if it has no row, one of all rows is picked instead. */
  shareId: ['shareid', numbers('*'), [] as number[]],
  /** Text that appears when a share is accepted, except in development. */
  suc: ['suc', text, ''],
}) {}

/** A friend who has accepted the player's invitation. */
export class InviteData extends recordClass({
  nick: ['nick', text, ''],
  avatar: ['avatar', text, ''],
  /** 1 if the player has taken the reward for this friend. */
  status: ['status', int, 0],
  openid: ['openid', text, ''],
}) {}

export class ConfigRewardData {
  /** What the player gets, an `Enum_Reward`; 0 for nothing. */
  type = 0;
  count = 0;
}

/** Reads a list of rewards, "kind*count#…". */
const readRewards = (cell: string): ConfigRewardData[] =>
  cell
    .split('#')
    .map((group) => group.split('*'))
    .filter((group) => group.length > 1)
    .map(([type, count]) => ({ type: int(type!), count: int(count!) }));
const readIds = (cell: string) => cell.split('*').map(int);

export class ConfigShopGoodsData extends recordClass({
  id: ['id', int, 0],
  /** Id of the product in the app store. */
  gId: ['gId', text, ''],
  price_old: ['po', real, 0],
  price_now: ['pn', real, 0],
  mark: ['mark', int, 0],
  gift: ['gift', int, 0],
  /** Seconds of the pack's daily countdown. When it has ended, `getPopupShopGiftData` no longer returns the pack. */
  time: ['time', int, 0],
  count: ['count', int, 0],
  reward_list: ['rl', readRewards, []],
  extra_list: ['el', readRewards, []],
}) {}
export class ConfigShopGiftsData extends recordClass({
  group: ['group', int, 0],
  min: ['min', int, 0],
  max: ['max', int, 0],
  list_gifts: ['list', readIds, []],
}) {}
export class ConfigShopListData extends recordClass({ group: ['group', int, 0], list_goods: ['list', readIds, []] }) {}
