/*
 * Checks the parts of the promotion that act on the screen: lists that scroll by themselves, the
 * log of visible games, and work spread over frames, together with the filter for invitations.
 * `openList` builds a real scroll view in the engine, and `runSeconds` advances it, so positions
 * can be compared at exact moments. Mocks and globals are restored after each test, because a
 * faked clock or console would otherwise reach the next one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Engine, engine, Node, ScrollView } from '../../src/engine';
import { InviteGameFilter } from '../../src/promotion/core/invite';
import { QuilloData, ScrollTween_Type } from '../../src/promotion/QuilloData';
import { QuilloFrameLoading } from '../../src/promotion/QuilloFrameLoading';
import { runSeconds } from '../support/run';
import { ids, item, passTime, preparePromotion } from './support';

let run: Engine;
beforeEach(() => {
  ({ run } = preparePromotion());
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Opens a list in the middle of the screen. At scale 1 it is 300 high, and its cells are 100 high. */
function openList(count: number, scale = 1): ScrollView {
  const node = new Node('list');
  Object.assign(node, { x: 360, y: 640, width: 200, height: 300, scaleX: scale, scaleY: scale });
  engine.scenes.root.add(node);

  const view = node.getOrAdd(ScrollView);
  // The content is anchored at its top, so the cells lie at negative heights: the first has its
  // centre at -50, the fourth at -350.
  Object.assign(view.content, { width: 200, height: 100 * count, anchorY: 1 });

  for (let i = 0; i < count; i++) {
    const cell = new Node(`g${i}`);
    Object.assign(cell, { width: 100, height: 100, y: -50 - 100 * i });
    const icon = new Node('icon');
    Object.assign(icon, { width: 100, height: 100 });
    cell.add(icon);
    view.content.add(cell);
  }

  runSeconds(run, 0.1);
  return view;
}

test('one second after the call of `scrollviewAction`, a long list begins to scroll back and forth by itself', () => {
  const view = openList(8);
  // A list must have more games than the last argument to scroll: 8 are not more than 8, so it
  // stays still, but they are more than the 5 used below.
  QuilloData.scrollviewAction(view, 1.5, 8);
  runSeconds(run, 3);
  expect(view.offset.y).toBe(0);

  QuilloData.scrollviewAction(view, 1.5, 5);
  runSeconds(run, 0.95);
  expect(view.offset.y).toBe(0);

  // The first 0.05 seconds complete the wait of one second. One way then takes 10.5 seconds, so
  // half of that reaches the middle, the other half the end, and another 10.5 lead back to the
  // top.
  runSeconds(run, 0.05 + 10.5 / 2);
  expect(view.offset.y / view.maxOffset.y).toBeCloseTo(0.5, 1);
  runSeconds(run, 10.5 / 2);
  expect(view.offset.y / view.maxOffset.y).toBeCloseTo(1, 1);
  runSeconds(run, 10.5);
  expect(view.offset.y / view.maxOffset.y).toBeCloseTo(0, 1);
});

test('a list with `Type_One` scrolls to its end, and then starts from the top again', () => {
  const view = openList(8);
  QuilloData.scrollviewAction(view, 1.5, 5, 2, ScrollTween_Type.Type_One);
  // The wait of 1 second and a run of 2 end at 3 seconds. At 3.1 the second run is at 0.1 / 2 =
  // 0.05 of the way, and one second later at 1.1 / 2 = 0.55.
  runSeconds(run, 3.1);
  expect(view.offset.y).toBeLessThan(view.maxOffset.y * 0.1);
  runSeconds(run, 1);
  expect(view.offset.y / view.maxOffset.y).toBeCloseTo(0.55, 1);
});

test('a list does not scroll by itself while a finger holds it', () => {
  const view = openList(8);
  QuilloData.scrollviewAction(view, 1.5, 5);
  // The finger comes down during the wait, so the moment at which the list would start falls into
  // the hold.
  runSeconds(run, 0.5);

  engine.touch('start', 1, 360, 640);
  runSeconds(run, 1 / 60);
  engine.touch('move', 1, 360, 660);
  engine.touch('move', 1, 360, 700);
  runSeconds(run, 0.1);
  const at = view.offset.y;
  expect(at).toBeGreaterThan(0);
  runSeconds(run, 2);
  expect(view.offset.y).toBe(at);

  engine.touch('end', 1, 360, 700);
  runSeconds(run, 1 / 60);
  // After the release a new call waits one second again, and then goes on from where the finger
  // left the list, not from the top.
  QuilloData.scrollviewAction(view, 1.5, 5);
  runSeconds(run, 0.95);
  expect(view.offset.y).toBe(at);
  runSeconds(run, 0.5);
  expect(view.offset.y).toBeGreaterThan(at);
});

// The fourth cell touches the edge of the window and must count as inside at every scale, although
// edges computed with a scale like 1 / 3 are not exact.
test.each([1, 1.2, 0.7, 1 / 3])(
  'at scale %f games inside the window are logged as seen, and all others are hidden',
  (scale) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const view = openList(8, scale);
    const { x, y, width, height } = view.node.worldBox();
    const cells = view.content.children;
    const games = cells.slice(1).map(({ name }) => item(name));
    const window = [x, x + width, y, y + height] as const;

    // the first cell has no game in the list; the fourth one begins exactly where the window ends
    expect(QuilloData._checkExposureInview1(cells, true, games, 3, ...window)).toBe(3);
    expect(QuilloData.logObj).toEqual({ 3: 'g1,g2,g3,' });
    expect(warn).toHaveBeenCalledExactlyOnceWith('数据丢失 appid:', 'g0');

    // A cell counts as shown only if its icon is active too: hiding switches off the icon, while
    // the cell itself stays active.
    const shown = () => cells.map((cell) => Number(cell.active && cell.children[0]!.active)).join('');
    // These four cells all lie outside the window. If none of the given cells is inside, nothing
    // is hidden.
    QuilloData._hideShowChild(cells.slice(4), true, ...window);
    expect(shown()).toBe('11111111');
    QuilloData._hideShowChild(cells, true, ...window);
    expect(shown()).toBe('11110000');
    expect(cells.every((cell) => cell.active)).toBe(true);
  },
);

// Rounding would give 1.3 for the second number and 1 for the third.
test.each([
  [2, 1, 2],
  [1.25, 1, 1.2],
  [0.96875, 1, 0.9],
])('`getSubFloatNumber` cuts %f off after %i decimal place, without rounding', (number, digits, cut) =>
  expect(QuilloData.getSubFloatNumber(number, digits)).toBe(cut),
);

test('a player is invited only to games whose conditions are met; when all are, the progress is not read again', async () => {
  const promotion = preparePromotion();
  const conditions = (list: unknown) => ({ goodCondition: typeof list === 'string' ? list : JSON.stringify(list) });
  const level = { type: 'level', num: 3 };
  // With level 5 and 50 coins only `a` passes, as `b` also needs 100 coins, given as a text. A
  // condition on a value that the progress lacks is not met, even if it asks for 0. Empty, broken
  // or absent conditions do not count as met either.
  const games = [
    item('a', conditions([level])),
    item('b', conditions([level, { type: 'coins', num: '100' }])),
    item('zero', conditions([{ type: 'nothing', num: 0 }])),
    item('empty', conditions([])),
    item('broken', conditions('[{')),
    item('none'),
  ];

  const passed = async () => {
    const done = vi.fn();
    QuilloData.getQuilloInviteGameFilterDatas(done);
    await passTime(promotion);
    return ids(done.mock.calls[0]![0]);
  };

  // This flag belongs to the class and not to the state that `preparePromotion` renews, so the
  // test sets it itself.
  InviteGameFilter.inviteGameAllInLine = false;
  expect(await passed()).toBe('');

  QuilloData.friendInviteGameDatas = games;
  promotion.wx.stored.set('QL_USER_DATA', { level: 5, coins: 50 });
  expect(await passed()).toBe('a');

  QuilloData.friendInviteGameDatas = games.slice(0, 2);
  promotion.wx.stored.set('QL_USER_DATA', { level: 5, coins: 100 });
  expect(await passed()).toBe('a b');
  // From now on a read would fail. The result stays the same because all games passed before, and
  // the count of three reads shows that the fourth call made none.
  promotion.wx.refuses.add('getStorage');
  expect(await passed()).toBe('a b');
  expect(promotion.wx.argumentsOf('getStorage')).toHaveLength(3);
});

test('`frameingLoad` does steps of long work in each frame until the given time has passed', async () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const done: number[] = [];
  function* work(steps: number) {
    for (let i = 0; i < steps; i++) {
      // Each step pretends to take 8 milliseconds. With a limit of 12 a second step still begins
      // at 8, and at 16 the work pauses, so two steps fit into a frame.
      now += 8;
      done.push(i);
      yield;
    }
    if (steps === 3) throw new Error('broken');
  }

  const owner = openList(1);
  const loading = QuilloFrameLoading.frameingLoad(owner, work(5), 12);
  const counts = [done.length];
  for (let i = 0; i < 2; i++) {
    runSeconds(run, 1 / 60);
    counts.push(done.length);
  }
  // The first two steps run during the call itself, before any frame.
  expect(counts).toEqual([2, 4, 5]);
  await loading;

  const broken = QuilloFrameLoading.frameingLoad({}, work(3), 12);
  // Five steps of the first work and two of this one make 7. The third step and the error come in
  // the next frame, and the error must reach whoever waits for the promise.
  expect(done).toHaveLength(7);
  runSeconds(run, 1 / 60);
  await expect(broken).rejects.toThrow('broken');
});
