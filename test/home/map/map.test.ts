/*
 * Opens the stage map over the home screen and checks its stones, the start of stages, its closing
 * and the animation after a won stage. The tests go through openMap, which builds the home screen,
 * loads the prefab of the map and then opens it in one of two modes. Without a callback the map is
 * a menu for the player; with one it plays the jump of the hero to the next stage, closes by
 * itself and calls back. Messages to the player end up in a shared list that is emptied before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../../src/common/GValue';
import { StageType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { engine, ScrollView, Sprite } from '../../../src/engine';
import { MainMapUI } from '../../../src/home/MainMapUI';
import { TData } from '../../../src/save/TData';
import { GFunc } from '../../../src/services/GFunc';
import { type Home, openHome } from '../fixture';

const tips: string[] = [];

beforeEach(() => {
  // Emptied in place, since the mock pushes into this same array.
  tips.length = 0;
  vi.spyOn(GFunc, 'showFloatTips').mockImplementation((text) => {
    tips.push(text);
  });
});

interface Opened extends Home {
  map: MainMapUI;
  tapStage(level: number): void;
}
interface Setup {
  power?: number;
  /** Type of the stage that the player has reached. */
  type?: StageType;
  /** If given, the map opens as after a won stage, and calls this when it closes. */
  closed?: () => void;
}
function openMap(stage: number, { power = 60, type, closed }: Setup = {}): Opened {
  const home = openHome({ record: { stage, passStage: stage - 1, power, isLoginRewardCollected: 1 } });
  home.frames(10);
  // Changes the row after openHome has loaded the tables and before the map is built from them.
  if (type !== undefined) GConfig.getLevelData(stage)!.type = type;
  engine.assets.load('prefab', 'prefab/ui/MainMapUI', (_error, prefab) => {
    GValue.pf_mainmapui = prefab!;
  });
  // Gives the prefab a step to arrive, because the map is opened from GValue.pf_mainmapui right
  // below.
  home.step();

  const isAfterWin = closed !== undefined;
  GFunc.popup_mainmap(isAfterWin, closed);
  const map = GValue.Root_Canvas.getAllInSubtree(MainMapUI)[0]!;
  // Waits for the map to finish opening. After a won stage the tests measure time from the
  // opening, so no frames may pass here.
  if (!isAfterWin) home.frames(12);
  return { ...home, map, tapStage: (level) => home.tap(map.dic_stages.get(level)!.child('icon')!) };
}
const scrollViewOf = (map: MainMapUI) => map.node.getAllInSubtree(ScrollView)[0]!;

test('the road of the stage map is 16544 wide, and ends with a stone for future stages', () => {
  const { map, tapStage } = openMap(449);
  expect(scrollViewOf(map).content.width).toBe(16_544);
  expect(map.dic_stages.get(450)!.x - map.dic_stages.get(449)!.x).toBe(100);
  // Stage 449 is the last one with a real stone; the one after it only answers with a message.
  tapStage(450);
  expect(tips).toEqual(['Stay tuned']);
});

test('the stage map shows only the stones in view, wherever it is scrolled', () => {
  const { map, step } = openMap(200);
  const shown = () => [...map.dic_stages].filter(([, stone]) => stone.active).map(([level]) => level);
  expect([shown().includes(200), shown().length < 30]).toEqual([true, true]);
  scrollViewOf(map).scrollTo({ x: 0, y: 0 });
  step();
  expect([shown().includes(1), shown().includes(200), shown().length < 30]).toEqual([true, false, true]);
  // No step follows, so the stone must be active as soon as the position is set.
  scrollViewOf(map).scrollTo({ x: map.dic_stages.get(200)!.x - 360, y: 0 });
  expect(map.dic_stages.get(200)!.active).toBe(true);
});

test('on the stage map the player can start the current stage and ordinary passed stages', () => {
  const { map, tapStage, tap, frames, world } = openMap(12);
  // The mock keeps the battle from starting, so that the test can look at the calls and at the map
  // afterwards.
  const start = vi.spyOn(world, 'gameStart').mockImplementation(() => {});
  // With stage 12 reached, 13 is still closed, 10 is a passed boss and 11 a passed ordinary stage.
  const [futureStage, bossStage, ordinaryStage] = [13, 10, 11];

  tapStage(futureStage);
  tapStage(bossStage);
  expect(tips).toEqual(['The level is not open', 'Cannot repeat the challenge']);

  tapStage(ordinaryStage);
  expect([map.node_gray_popup.active, map.label_level_num.text]).toEqual([true, '11']);
  tap(map.btn_cancel);
  frames(5);
  expect(map.node_gray_popup.active).toBe(false);

  tapStage(ordinaryStage);
  tap(map.btn_ok);
  // The second press must neither charge nor start again: the stamina falls once, from 60 to 56.
  // The replay starts stage 11 but leaves the reached stage at 12.
  tap(map.btn_ok);
  expect(TData.getPower()).toBe(56);
  frames(12);
  expect([start.mock.calls, TData.getStage(), map.isValid]).toEqual([[[11]], 12, false]);
});

// Each row gives a way to close the map and the opacity that the hidden widgets must have 12
// frames later. The current stage starts without the question that a passed one brings up.
test.each([
  ['until the player closes the map', ({ engine }: Opened) => engine.touch('start', 1, 360, 100), 255],
  ['until the map is removed', ({ map }: Opened) => map.node.destroy(), 255],
  ['for good if a stage starts on the map', ({ tapStage }: Opened) => tapStage(12), 0],
])('START and the row of stages are hidden %s', (_howLong, close, opacity) => {
  const opened = openMap(12);
  const { btn_start, node_stage } = opened.home;
  const opacities = () => [btn_start.opacity, node_stage.opacity];
  expect(opacities()).toEqual([0, 0]);
  close(opened);
  opened.frames(12);
  expect(opacities()).toEqual([opacity, opacity]);
});

test('opening the stage map twice creates only one map', () => {
  openMap(20);
  GFunc.popup_mainmap();
  expect(GValue.Root_Canvas.getAllInSubtree(MainMapUI)).toHaveLength(1);
});

test('two fingers on the stage map start only one stage', () => {
  const { map, step } = openMap(12);
  const start = vi.spyOn(GValue.HomeUI!, 'startGame').mockImplementation(() => {});
  const icon = map.dic_stages.get(12)!.child('icon')!;
  const { x, y } = icon.toWorld();
  // Both fingers go down before either is lifted, and no step runs in between, so the map has to
  // refuse the second finger by itself. One start costs 4 stamina.
  for (const phase of ['start', 'end'] as const) for (const finger of [1, 2]) engine.touch(phase, finger, x, y);
  step();
  expect([start.mock.calls, TData.getPower()]).toEqual([[[12]], 56]);
});

test('the stage map stays open if the stamina is too low, and closes on a tap beside it', () => {
  // One stamina less than the 4 that a stage costs.
  const { map, tapStage, frames, engine, step } = openMap(12, { power: 3 });
  tapStage(12);
  frames(6);
  expect([tips, TData.getPower(), map.isValid]).toEqual([['Lack of strength'], 3, true]);
  engine.touch('start', 1, 360, 100);
  step();
  frames(6);
  expect(map.isValid).toBe(false);
});

test.each([
  ['an ordinary stage', StageType.Normal, 0],
  ['a boss', StageType.Boss, 0.5],
  ['a cage', StageType.Rescue, 0.5],
  ['gold', StageType.Gold, 0],
])('after a won stage the hero on the stage map jumps to %s, and taps do nothing', (_name, type, attentionSeconds) => {
  const closed = vi.fn();
  const { map, tapStage, runSeconds } = openMap(12, { type, closed });
  // Stage 11 is the one just won and 12 the one the hero jumps to, so the icons of both change.
  const icons = () => [11, 12].map((level) => map.dic_stages.get(level)!.child('icon')!.get(Sprite)!.frame!.name);
  const before = icons();

  runSeconds(0.5);
  tapStage(12);
  // Stops 0.1 seconds before the expected end: 0.5 have passed, and 66 frames last about 2.2
  // seconds, plus the extra time for a boss or a cage. The further 0.15 seconds below cross that
  // end.
  runSeconds(66 * 0.0333 + attentionSeconds - 0.6);
  expect([closed.mock.calls.length, tips, TData.getPower()]).toEqual([0, [], 60]);

  const kind = { [StageType.Normal]: 'normal', 1: 'boss', 2: 'gold', 3: 'rescue' }[type];
  // The stones of a boss and of gold already look passed when the hero arrives, the other two only
  // unlocked.
  const current = type === StageType.Normal || type === StageType.Rescue ? 'unlock' : 'pass';
  expect([...before, ...icons()]).toEqual([
    'mm_stage_normal_unlock',
    `mm_stage_${kind}_lock`,
    'mm_stage_normal_pass',
    `mm_stage_${kind}_${current}`,
  ]);
  // The figure on the map stays visible on an ordinary stone only.
  expect(map.node_role.opacity).toBe(type === StageType.Normal ? 255 : 0);

  runSeconds(0.15);
  expect([closed.mock.calls.length, map.isValid]).toEqual([1, false]);
});

test('the stage map calls back after a won stage even if there is no path to show', () => {
  const closed = vi.fn();
  // Stage 1 has no stone before it from which the hero could jump, yet whoever waits for the
  // callback must still get it, and only once.
  openMap(1, { closed }).runSeconds(1);
  expect(closed).toHaveBeenCalledTimes(1);
});

test('without its images the stage map closes by itself after a won stage', () => {
  const closed = vi.fn();
  const { map, runSeconds } = openMap(12, { closed });
  // Without stones there is nothing to animate. The map must not stay open waiting for it.
  map.dic_stages.clear();
  runSeconds(1);
  expect([closed.mock.calls.length, map.isValid]).toEqual([1, false]);
});
