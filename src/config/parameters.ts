/** Checks the parameters and offers that the server sends: only those that the game can read replace the old ones. */
import { Enum_Gb } from '../common/CommonEnum';
import { error } from '../common/log';
import { GConfig } from './GConfig';
import { isCell, type Row } from './records/table';

const whole = '-?\\d{1,15}';
const positive = '[1-9]\\d{0,14}';
const number = '-?(\\d{1,15}(\\.\\d{0,15})?|\\.\\d{1,15})';
/** From `least` to `most` numbers, separated by "*". */
const list = (least: number, most = least) => `${number}(\\*${number}){${least - 1},${most - 1}}`;
const groups = (group: string) => `${group}(#${group})*`;
/** For parameters that may also be empty. */
const orNone = (shape: string) => `(${shape})?`;

const shapes: { readonly [id: number]: string } = {
  [Enum_Gb.PowerMax]: positive,
  [Enum_Gb.PowerUse]: whole,
  [Enum_Gb.PowerRecoverTime]: positive,
  [Enum_Gb.EnemyColor]: whole,
  [Enum_Gb.PropStrong]: list(2),
  [Enum_Gb.PropSlow]: list(2),
  [Enum_Gb.StagePower]: orNone(whole),
  [Enum_Gb.MaxLevel]: positive,
  [Enum_Gb.StrongAtk]: number,
  [Enum_Gb.ReviveAtk]: orNone(number),
  [Enum_Gb.WeaponReport]: orNone(list(2)),
  [Enum_Gb.ReviveFree]: orNone(whole),
  [Enum_Gb.PropGold]: list(2),
  [Enum_Gb.ReviveStrongTime]: orNone(whole),
  [Enum_Gb.InviteDiamond]: orNone(whole),
  [Enum_Gb.EdgeKnifeEnemyBlood]: orNone(`${list(2)}|${list(4)}`),
  [Enum_Gb.UnlockMainmap]: orNone(whole),
  [Enum_Gb.MainmapBg]: groups(`${whole}\\*${whole}`),
  [Enum_Gb.PropDWStrong]: orNone(number),
  // What the booster does for second weapons 1 to 7; weapons 8 to 10 have no parameter.
  [Enum_Gb.PropDWParam]: list(1),
  [Enum_Gb.PropDWParam + 1]: list(3),
  [Enum_Gb.PropDWParam + 2]: list(2),
  [Enum_Gb.PropDWParam + 3]: list(3),
  [Enum_Gb.PropDWParam + 4]: list(3),
  [Enum_Gb.PropDWParam + 5]: list(2),
  [Enum_Gb.PropDWParam + 6]: list(1),
  [Enum_Gb.adShareSwitch]: orNone('[01]'),
  [Enum_Gb.shareCount]: orNone(whole),
  [Enum_Gb.shareTime]: orNone(whole),
  [Enum_Gb.shareProb]: orNone(groups(list(2))),
  [Enum_Gb.addMyProgram]: orNone(groups(list(2))),
  [Enum_Gb.GiftPowerFallDown]: orNone(whole),
  [Enum_Gb.GiftPowerRecover]: orNone(whole),
  [Enum_Gb.GiftGoldStage]: orNone(whole),
  [Enum_Gb.OfflineTimes]: orNone(list(2)),
  [Enum_Gb.SubTryStage]: orNone(whole),
  [Enum_Gb.SubTryDie]: orNone(whole),
  [Enum_Gb.SubTryMaxCount]: orNone(whole),
  [Enum_Gb.officialEnter]: orNone(groups(list(2))),
  [Enum_Gb.friendLevel]: orNone(whole),
  [Enum_Gb.friendFailCount]: orNone(whole),
  [Enum_Gb.friendTodayCount]: orNone(whole),
  [Enum_Gb.TimesTen]: orNone('[01]'),
  [Enum_Gb.UnlockShop]: orNone(whole),
  [Enum_Gb.newPowerAdd]: orNone(whole),
  [Enum_Gb.YearGift]: orNone(`${list(3)}#${list(3)}`),
  [Enum_Gb.MatrixAdProb]: orNone(whole),
  [Enum_Gb.RankPower]: orNone(whole),
  [Enum_Gb.FriendAdSkipTimes]: orNone(list(2)),
  [Enum_Gb.PassStage]: orNone(list(1, 1000)),
  [Enum_Gb.FailShareCount]: orNone(whole),
};

const fits = (cell: unknown, shape: string) => isCell(cell) && RegExp(`^(${shape})$`, 's').test(String(cell));
export const isId = (cell: unknown) => fits(cell, '\\d{1,15}');

/** Stores a parameter, and returns whether it was usable. If not, the old value stays. */
export function addRemoteParameter({ id, ver }: Row): boolean {
  const usable = isId(id) && fits(ver, shapes[Number(id)] ?? '.*');
  if (usable) GConfig.addGbData(Number(id), String(ver));
  else error('remote parameter refused:', id, ver);
  return usable;
}

/** Whether a row can be read as the offers of a reward point (`ADShareData`). */
export function isOffer({ id, type, vars = '', shareid = '' }: Row): boolean {
  const many = orNone(list(1, 1000));
  return isId(id) && fits(type, whole) && fits(vars, many) && fits(shareid, many);
}
