/*
 * Covers the widgets that offer other games beside the running game: `Main`, the two kinds of
 * drawer and the popup "more games". Each test builds a widget through `Quillo`, lets the clock
 * run, and checks both the nodes and the games logged for the location of the widget.
 * `startOtherGame` is replaced where a tap would leave the game, so its arguments show what the
 * widget passes on. Some tests change the gateway's settings in `QuilloData` or the size of the
 * view, and do so before they create the widget that reads them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Button, type Frame, Node, Sprite } from '../../../src/engine';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloData } from '../../../src/promotion/QuilloData';
import { QuilloUI_MoreGame } from '../../../src/promotion/widgets/MoreGame';
import { LOCATION, type Stage, startWithGames } from './stage';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const logged = async (stage: Stage, location: number) => {
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  return stage.seen(location);
};

test('the widget `Main` ignores an image that loads after its game has changed; a tap also shows the next game', async () => {
  const stage = await startWithGames(3);
  // Delays in milliseconds; an address that is not listed loads after 0. The widget turns to its
  // second game after 5 s, so the first image arrives at about 7 s, when its game is no longer
  // showing.
  const late: Record<string, number> = { first: 7000, second: 100 };
  vi.spyOn(stage.run.assets, 'loadImage').mockImplementation((url, done) => {
    stage.run.clock.after(late[url] ?? 0, () => done(null, { name: url } as Frame));
  });
  for (const [i, url] of ['first', 'second', 'third'].entries())
    Object.assign(QuilloData.mainRecDatas[i]!, { iconImg: url });
  const jump = vi.spyOn(QuilloData, 'startOtherGame').mockImplementation(() => {});
  Quillo.createQuilloUI_Main(stage.host, { cancelType: 1 });
  const shown = () => stage.find('icon').get(Sprite)!.frame?.name;
  await stage.seconds(5.3);
  expect(shown()).toBe('second');
  // 7.3 s have passed, so the late image has arrived by now and must have been dropped.
  await stage.seconds(2);
  expect(shown()).toBe('second');
  stage.click('btn');
  expect(jump.mock.lastCall).toEqual([QuilloData.mainRecDatas[1], null, null, 1, { QuilloUiId: 4 }]);
  expect(QuilloData.mainRecDatas[1]!.locationIndex).toBe(1);
  // The next change by time would come at 10 s, so g3 can be here only because of the tap.
  expect(await logged(stage, LOCATION.main)).toEqual(['g1', 'g2', 'g3']);
});

test('as many widgets `Main` as the gateway allows change their games every 5 s, until one of their nodes is destroyed', async () => {
  const stage = await startWithGames(5);
  QuilloData.mainRecAmount = 2;
  const hosts = [1, 2, 3].map((i) => new Node(`host${i}`));
  for (const host of hosts) stage.host.add(host);
  // Fixes the draw: the indexes 4 and 0 count from zero and stand for g5 and g1.
  const draw = vi.spyOn(QuilloData, 'getGamesIndex').mockReturnValue([4, 0]);
  Quillo.createQuilloUI_MultipleMain(hosts, []);
  await stage.seconds(0.2);
  // Two widgets are allowed, so the third host stays empty.
  expect(hosts.map(({ children }) => children.length)).toEqual([1, 1, 0]);
  expect(await logged(stage, LOCATION.main)).toEqual(['g1', 'g2']);
  await stage.seconds(5);
  expect(await logged(stage, LOCATION.main)).toEqual(['g1', 'g2', 'g5', 'g1']);
  hosts[0]!.destroy();
  // Two more periods of 5 s fit into this time, but the draws must still come to no more than 2 in
  // all.
  await stage.seconds(11);
  expect(draw).toHaveBeenCalledTimes(2);
});

test.each([
  ['createQuilloUI_Float', 'QuilloUI_Float', -322.9, 277.9],
  ['createQuillo_FloatBanner', 'QuilloUI_FloatBanner', -157.5, 112.5],
] as const)(
  '%s: the drawer opens after a tap on its button, and stays open if it is opened again while it closes',
  async (create, name, closed, open) => {
    const stage = await startWithGames(6);
    // The left drawer is made in the callback of the button, which hands over its node, so that a
    // tap on the button can open it. The right one has no button.
    const button = { callback: (btnNode: Node) => Quillo[create](stage.host, { btnNode }) };
    Quillo.createQuillo_FloatBtn(stage.host, button);
    Quillo[create](stage.host, { isRight: true });
    await stage.seconds(0.1);
    await stage.seconds(0.2);
    const [right, left] = stage.host.children.filter((node) => node.name === name);
    // The drawers mirror each other, so the right one rests at the negated position. Zero digits
    // allow a difference of less than 0.5.
    expect([left!.x, right!.x]).toEqual([expect.closeTo(closed, 0), expect.closeTo(-closed, 0)]);
    stage.click('Quillo_FloatBtn');
    await stage.seconds(0.3);
    expect(left!.x).toBeCloseTo(open, 0);
    const tab = left!.child('bg')!.child('close')!;
    const seen = await logged(stage, LOCATION.drawer);
    expect(seen.length).toBeGreaterThan(3);
    tab.get(Button)!.onTouch('end');
    // Too short for the drawer to close fully, so the tap on the button meets it on its way out.
    await stage.seconds(0.1);
    stage.click('Quillo_FloatBtn');
    await stage.seconds(0.5);
    expect([left!.x, left!.child('bg')!.active]).toEqual([expect.closeTo(open, 0), true]);
    // each time the drawer opens, it logs its games again
    expect((await logged(stage, LOCATION.drawer)).length).toBe(2 * seen.length);
  },
);

test('a drawer on the main page is hidden with its button if the gateway has switched it off', async () => {
  const stage = await startWithGames(6);
  QuilloData._pageOpen = 0;
  const callback = (btnNode: Node) => Quillo.createQuilloUI_Float(stage.host, { btnNode, isMainPage: true });
  Quillo.createQuillo_FloatBtn(stage.host, { callback });
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  // Both children are checked, since a button without its drawer would do nothing when tapped.
  expect(stage.host.children.map(({ active }) => active)).toEqual([false, false]);
});

test('the popup "more games" logs each game only once when it comes into view, and again after reopening', async () => {
  const stage = await startWithGames(24);
  Quillo.createQuilloUI_MoreGame(stage.host, { isShowNow: true, cancelType: 0 });
  await stage.seconds(0.4);
  const first = await logged(stage, LOCATION.moreGames);
  expect(first.slice(0, 4)).toEqual(['g1', 'g2', 'g3', 'g4']);
  const { view } = stage.host.getAllInSubtree(QuilloUI_MoreGame)[0]!.variants.V;
  view.scrollTo(view.maxOffset);
  await stage.seconds(0.1);
  const all = await logged(stage, LOCATION.moreGames);
  // A quick scroll to the end may skip games in the middle, so the size of the set is compared
  // with the length of the log and not with 24.
  expect([all.at(-1), new Set(all).size]).toEqual(['g24', all.length]);
  const jump = vi.spyOn(QuilloData, 'startOtherGame').mockImplementation(() => {});
  stage.find('g24').getAllInSubtree(Button)[0]!.onTouch('end');
  // The popup was created with `cancelType` 0, yet the jump receives 3.
  expect(jump.mock.lastCall!.slice(3)).toEqual([3, { QuilloUiId: 5 }]);
  stage.click('cross');
  expect(stage.find('V').active).toBe(false);
  // The widget adds this method to its host at run time, so the type `Node` does not know it.
  (stage.host as unknown as { openQuilloMoreGame(): void }).openQuilloMoreGame();
  await stage.seconds(0.4);
  // Just the first window is logged again: the list starts at the top when it reopens.
  expect((await logged(stage, LOCATION.moreGames)).slice(all.length)).toEqual(first);
});

test('in landscape the popup "more games" is wide and keeps its cancelType, but the widget `Main` has none', async () => {
  const stage = await startWithGames(11);
  Object.assign(stage.run.view, { width: 1280, height: 720 });
  const jump = vi.spyOn(QuilloData, 'startOtherGame').mockImplementation(() => {});
  Quillo.createQuilloUI_Main(stage.host, { cancelType: 1 });
  Quillo.createQuilloUI_MoreGame(stage.host, { isShowNow: true, cancelType: 2 });
  await stage.seconds(0.2);
  await stage.seconds(0.2);
  const { H, V } = stage.host.getAllInSubtree(QuilloUI_MoreGame)[0]!.variants;
  expect([H.node.active, V.node.active]).toEqual([true, false]);
  // Cells of one row share the same y, so the number of different rounded values is the number of
  // rows.
  const rows = new Set(H.view.content.children.map(({ y }) => Math.round(y)));
  expect(rows.size).toBe(3);
  stage.click('btn');
  stage.find('g1').getAllInSubtree(Button)[0]!.onTouch('end');
  // The first jump comes from `Main`, which drops the 1 it was given; the second comes from the
  // popup, which passes on its 2.
  expect(jump.mock.calls.map(([, , , cancelType]) => cancelType)).toEqual([undefined, 2]);
});
