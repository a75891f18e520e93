/** Checks parameters and offers from the server, so that a value in a wrong form doesn't replace the old one. */
import { Enum_Gb } from '../common/CommonEnum';
import { error } from '../common/log';
import { GConfig } from './GConfig';
import { isCell, type Row } from './records/table';

const whole = '-?\\d{1,15}';
const positive = '[1-9]\\d{0,14}';
const number = '-?(\\d{1,15}(\\.\\d{0,15})?|\\.\\d{1,15})';
/** From `least` to `most` numbers, separated by "*". */
const numberList = (least: number, most = least) => `${number}(\\*${number}){${least - 1},${most - 1}}`;
const groups = (group: string) => `${group}(#${group})*`;
const orEmpty = (shape: string) => `(${shape})?`;

const shapes: { readonly [id: number]: string } = {
  [Enum_Gb.PowerMax]: positive,
  [Enum_Gb.PowerUse]: whole,
  [Enum_Gb.PowerRecoverTime]: positive,
  [Enum_Gb.EnemyColor]: whole,
  [Enum_Gb.PropStrong]: numberList(2),
  [Enum_Gb.PropSlow]: numberList(2),
  [Enum_Gb.StagePower]: orEmpty(whole),
  [Enum_Gb.MaxLevel]: positive,
  [Enum_Gb.StrongAtk]: number,
  [Enum_Gb.ReviveAtk]: orEmpty(number),
  [Enum_Gb.WeaponReport]: orEmpty(numberList(2)),
  [Enum_Gb.ReviveFree]: orEmpty(whole),
  [Enum_Gb.PropGold]: numberList(2),
  [Enum_Gb.ReviveStrongTime]: orEmpty(whole),
  [Enum_Gb.InviteDiamond]: orEmpty(whole),
  [Enum_Gb.EdgeKnifeEnemyBlood]: orEmpty(`${numberList(2)}|${numberList(4)}`),
  [Enum_Gb.UnlockMainmap]: orEmpty(whole),
  [Enum_Gb.MainmapBg]: groups(`${whole}\\*${whole}`),
  [Enum_Gb.PropDWStrong]: orEmpty(number),
  // What the booster does for second weapons 1 to 7; weapons 8 to 10 have no parameter.
  [Enum_Gb.PropDWParam]: numberList(1),
  [Enum_Gb.PropDWParam + 1]: numberList(3),
  [Enum_Gb.PropDWParam + 2]: numberList(2),
  [Enum_Gb.PropDWParam + 3]: numberList(3),
  [Enum_Gb.PropDWParam + 4]: numberList(3),
  [Enum_Gb.PropDWParam + 5]: numberList(2),
  [Enum_Gb.PropDWParam + 6]: numberList(1),
  [Enum_Gb.adShareSwitch]: orEmpty('[01]'),
  [Enum_Gb.shareCount]: orEmpty(whole),
  [Enum_Gb.shareTime]: orEmpty(whole),
  [Enum_Gb.shareProb]: orEmpty(groups(numberList(2))),
  [Enum_Gb.addMyProgram]: orEmpty(groups(numberList(2))),
  [Enum_Gb.GiftPowerFallDown]: orEmpty(whole),
  [Enum_Gb.GiftPowerRecover]: orEmpty(whole),
  [Enum_Gb.GiftGoldStage]: orEmpty(whole),
  [Enum_Gb.OfflineTimes]: orEmpty(numberList(2)),
  [Enum_Gb.SubTryStage]: orEmpty(whole),
  [Enum_Gb.SubTryDie]: orEmpty(whole),
  [Enum_Gb.SubTryMaxCount]: orEmpty(whole),
  [Enum_Gb.officialEnter]: orEmpty(groups(numberList(2))),
  [Enum_Gb.friendLevel]: orEmpty(whole),
  [Enum_Gb.friendFailCount]: orEmpty(whole),
  [Enum_Gb.friendTodayCount]: orEmpty(whole),
  [Enum_Gb.TimesTen]: orEmpty('[01]'),
  [Enum_Gb.UnlockShop]: orEmpty(whole),
  [Enum_Gb.newPowerAdd]: orEmpty(whole),
  [Enum_Gb.YearGift]: orEmpty(`${numberList(3)}#${numberList(3)}`),
  [Enum_Gb.MatrixAdProb]: orEmpty(whole),
  [Enum_Gb.RankPower]: orEmpty(whole),
  [Enum_Gb.FriendAdSkipTimes]: orEmpty(numberList(2)),
  [Enum_Gb.PassStage]: orEmpty(numberList(1, 1000)),
  [Enum_Gb.FailShareCount]: orEmpty(whole),
};

const hasShape = (cell: unknown, shape: string) => isCell(cell) && RegExp(`^(${shape})$`, 's').test(String(cell));
export const isId = (cell: unknown) => hasShape(cell, '\\d{1,15}');

export function addParameterIfUsable({ id, ver }: Row): boolean {
  const usable = isId(id) && hasShape(ver, shapes[Number(id)] ?? '.*');
  if (usable) GConfig.addGbData(Number(id), String(ver));
  else error('remote parameter refused:', id, ver);
  return usable;
}

/** Whether a row can be read as the offers of a reward point (`ADShareData`). */
export function isOfferRow({ id, type, vars = '', shareid = '' }: Row): boolean {
  const many = orEmpty(numberList(1, 1000));
  return isId(id) && hasShape(type, whole) && hasShape(vars, many) && hasShape(shareid, many);
}
