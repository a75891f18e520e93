/** Rows of the tutorial: how each step highlights a button, and how the pointing hand moves. */
import { int, numbers, real, stringToPoint } from '../../common/cells';
import type { Values } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { recordClass } from './table';

/** Ids of the tutorial's steps; the saved record lists the finished ones. */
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

/** Reads "x*y". Unlike with `stringToPoint`, a cell with more parts is (0, 0). */
const readOffset = (cell: string): Vec2 => (cell.split('*').length === 2 ? stringToPoint(cell, '*') : { x: 0, y: 0 });

export class GuideData extends recordClass({
  id: ['id', int, 0],
  /** Ids of the steps that count as finished when this one ends. */
  finishIdList: ['fin', numbers('*'), [] as number[]],
  /** The highlight: its shape (an `E_GuideUIType`), its scale, and its offset from the button that it marks. */
  uiType: ['utp', int, 0],
  uiScale: ['usc', real, 1],
  uiEnd: ['uep', readOffset, { x: 0, y: 0 }],
  /** Seconds until the highlight appears, and further seconds until a tap counts. */
  uiDelay: ['utm', real, 0],
  uiClickDelay: ['utd', real, 0],
  handShow: ['hs', int, 0],
  /** Animation frames until the hand moves, and seconds that the move takes. */
  handDelay: ['htm', real, 0],
  handMoveTime: ['hmtm', real, 0],
  handStart: ['hsp', readOffset, { x: 0, y: 0 }],
  handEnd: ['hep', readOffset, { x: 0, y: 0 }],
}) {}
