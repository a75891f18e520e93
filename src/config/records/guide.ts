/** Rows of the tutorial: what is highlighted, and how the hand moves. */
import { int, numbers, real, stringToPoint } from '../../common/cells';
import type { Values } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { record } from './table';

/** Steps of the tutorial; the saved record keeps those that are done. */
export const E_GuideId = {
  ClickBtnSysMain: 1,
  ClickBtnLvupMain: 2,
  ClickBtnSysSub: 3,
  ClickBtnLvupSub: 4,
  ClickBtnMainMap: 5,
} as const;
export type E_GuideId = Values<typeof E_GuideId>;

export const E_GuideUIType = { None: 0, Circle: 1, Rect: 2, Screen: 3 } as const;
export type E_GuideUIType = Values<typeof E_GuideUIType>;

/** Unlike other points, one of more than two parts is (0, 0). */
const offset = (cell: string): Vec2 => (cell.split('*').length === 2 ? stringToPoint(cell, '*') : { x: 0, y: 0 });

export class GuideData extends record({
  id: ['id', int, 0],
  /** Steps that are done when this one is tapped. */
  finishIdList: ['fin', numbers('*'), [] as number[]],
  /** The highlight: an `E_GuideUIType`, its scale, and its offset from the target. */
  uiType: ['utp', int, 0],
  uiScale: ['usc', real, 1],
  uiEnd: ['uep', offset, { x: 0, y: 0 }],
  /** Seconds before it shows, and after that until taps count. */
  uiDelay: ['utm', real, 0],
  uiClickDelay: ['utd', real, 0],
  handShow: ['hs', int, 0],
  /** In frames of `GConfig.actionFrameTime`, the move in seconds. */
  handDelay: ['htm', real, 0],
  handMoveTime: ['hmtm', real, 0],
  handStart: ['hsp', offset, { x: 0, y: 0 }],
  handEnd: ['hep', offset, { x: 0, y: 0 }],
}) {}
