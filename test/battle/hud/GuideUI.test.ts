/*
 * Plays tutorial steps over a target button and checks which may start, what can be tapped
 * meanwhile and when they end. Every test gets a new battle with its own save record, the real
 * tables and a button that counts its touches. checkGuide starts a step, tells whether it did, and
 * calls back at the end of the step. The tests tap through the engine, so a touch has to get past
 * the guide to reach the button.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GuideUI } from '../../../src/battle/hud/GuideUI';
import { registerHud } from '../../../src/battle/hud/register';
import { GValue } from '../../../src/common/GValue';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigPropertyArmsMainData } from '../../../src/config/records/upgrades';
import { Node, type TouchEvents } from '../../../src/engine';
import { TData } from '../../../src/save/TData';
import { type Battle, openWorld } from '../../support/battle';
import { loadRealTables } from '../../support/tables';

let battle: Battle;
let guide: GuideUI;
let target: Node;

registerHud();
beforeEach(() => {
  battle = openWorld({ record: { stage: 2, gold: 1e6 } });
  loadRealTables();
  guide = GValue.GuideUI;
  target = new Node('button');
  Object.assign(target, { x: 100, y: 40, width: 200, height: 300 });
  // The handler is declared further down, which works because this callback runs after the whole
  // module has been evaluated. The tests share it, so its calls are cleared here.
  target.events<TouchEvents>().on('touchStart', onButtonTouched, onButtonTouched);
  onButtonTouched.mockClear();
  battle.world.homeUINode.add(target);
});
const onButtonTouched = vi.fn();

function tap(x: number, y: number): void {
  // The engine takes screen positions, while x and y count from the middle at (360, 640), like the
  // position of the target.
  battle.engine.touch('start', 1, 360 + x, 640 + y);
  battle.engine.touch('end', 1, 360 + x, 640 + y);
  battle.step();
}

test('in the two tutorial steps of the first upgrade, only one button can be tapped, which calls the callback', () => {
  const bought = vi.fn();
  // Step 2 starts inside the callback of step 1 and has to be accepted there.
  const opened = vi.fn(() => guide.checkGuide(2, target, bought));
  expect(guide.checkGuide(1, target, opened)).toBe(true);
  expect(guide.checkGuide(3, target, vi.fn())).toBe(false);
  // This tap comes right after the start, before the circle takes taps, and must not count: the
  // check below still finds no call.
  tap(100, 160);
  battle.runSeconds(0.5);
  // first beside the circle, then on the circle, 120 above the button's middle
  tap(-100, -300);
  expect([guide.node_circle.active, opened.mock.calls.length]).toEqual([true, 0]);
  tap(100, 160);
  // Step 1 is not in the list yet; both steps are entered once the second is done.
  expect([opened.mock.results[0]?.value, TData.LastData.list_guide]).toEqual([true, []]);
  battle.runSeconds(0.75);
  expect([guide.node_rect.active, guide.node_rect.x, guide.node_rect.y]).toEqual([true, 100, 40]);
  tap(100, 40);
  // The last value, 0, shows that the taps so far did not get through to the button.
  expect([bought.mock.calls.length, TData.LastData.list_guide, onButtonTouched.mock.calls.length]).toEqual([
    1,
    [1, 2],
    0,
  ]);
  expect([guide.node_shield.active, guide.node_hand.active]).toEqual([false, false]);
  expect(guide.checkGuide(1, target, vi.fn())).toBe(false);
  // quick further taps reach the button itself
  for (let i = 0; i < 2; i++) tap(100, 40);
  expect(onButtonTouched).toHaveBeenCalledTimes(2);
});

test.each([
  ['in stage 1', { stage: 1 }, 1, false],
  ['with knives that are upgraded already', { propertys: { 1: 2 } }, 1, false],
  ['without gold', { gold: 0 }, 1, false],
  ['with one second weapon', { list_sub: [1], cur_sub: 1 }, 3, true],
  ['with two second weapons', { list_sub: [1, 2], cur_sub: 1 }, 3, false],
  ['if it has no table row', { stage: 30 }, 5, false],
] as const)('%s (%j), tutorial step %i may start: %s', (_name, record, step, may) => {
  // The row replaces whole fields of a record with stage 2 and 1e6 gold. The clone keeps later
  // writes to the record out of the shared table of cases.
  Object.assign(TData.LastData, structuredClone(record));
  expect(guide.isGuideTrigger(step)).toBe(may);
});

test('a tutorial step of an unknown kind ends after its delay and shows no hand', () => {
  // The new row inherits from the real one and overrides three fields, so the real row itself
  // stays unchanged.
  const row = Object.assign(Object.create(GConfig.getGuideData(1)!), { id: 1, uiType: 9, uiDelay: 0.5 });
  GConfig.addGuideData(1, row);
  const done = vi.fn();
  guide.checkGuide(1, null, done);
  battle.runSeconds(0.4);
  expect(done).not.toHaveBeenCalled();
  battle.runSeconds(0.2);
  expect([done.mock.calls.length, guide.node_hand.active]).toEqual([1, false]);
});

test('the tutorial for the first upgrade does not start if the player can’t pay for the upgrade', () => {
  // The price of 2e6 is above the 1e6 gold in the record.
  GConfig.addPropertyArmsMainData(Object.assign(new ConfigPropertyArmsMainData(), { lv: 1, gd: 2e6 }));
  expect(guide.isGuideTrigger(1)).toBe(false);
});
