/*
 * Runs the full-screen pages, the game icons and the shared image loader on a staged game whose
 * clock moves forward as a test awaits `stage.seconds`. Exposures reach a test in three steps: the
 * widget notes a game in view, `exposureLogMerge` hands the notes on, and a wait of zero seconds
 * lets the log arrive before `stage.seen` reads it. That list grows through the whole test, so
 * later checks cut off the entries they already know.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Label, type Node } from '../../../src/engine';
import { loadImage } from '../../../src/promotion/pictures';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloData, type RecommendItem } from '../../../src/promotion/QuilloData';
import { type CellOptions, Quillo_Icon } from '../../../src/promotion/widgets/cells';
import type { QuilloUI_FullScreen } from '../../../src/promotion/widgets/FullScreen';
import { QuilloCreateIcons, QuilloCreateStripIcon } from '../../../src/promotion/widgets/makeCells';
import { LOCATION, type Stage, startWithGames } from './stage';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * The short wait lets the page build its nodes. It also counts towards the 3 s after which games
 * in view are logged.
 */
const openFull = async (stage: Stage, screenType: number, more: object = {}) => {
  Quillo.createQuilloUI_FullScreenIcon(stage.host, { screenType, ...more });
  await stage.seconds(0.1);
};

test('a full-screen page logs visible games after 3 s, others when they appear, and those in view again after reopening', async () => {
  const stage = await startWithGames(16);
  const closed = vi.fn();
  await openFull(stage, 1, { closeEvent: closed });
  expect(stage.find('back').active).toBe(false);
  await stage.seconds(3);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  expect(stage.seen(LOCATION.fullScreen)).toEqual(Array.from({ length: 15 }, (_, i) => `g${i + 1}`));
  // With the 3.1 s already spent, the page has now been open for 7.6 s, long enough for the
  // sixteenth game to appear by itself.
  await stage.seconds(4.5);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  expect(stage.seen(LOCATION.fullScreen).slice(15)).toEqual(['g16']);

  stage.click('back');
  expect([closed.mock.calls.length, stage.find('layer').active]).toEqual([1, false]);
  // the same page opens again, and logs the 15 games in view again
  await openFull(stage, 1);
  expect(stage.host.children.length).toBe(1);
  await stage.seconds(3.1);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  // 15 games at first, g16 later and 15 again after reopening make 31.
  expect(stage.seen(LOCATION.fullScreen).length).toBe(31);
});

test.each([591, 720, 864, 960])(
  'on a screen %i wide, the back button and the last game of each full-screen page can be reached',
  async (width) => {
    for (const type of [1, 2, 3]) {
      const stage = await startWithGames(24);
      // The size must be set before the page opens, because the page is laid out for the view it
      // finds.
      Object.assign(stage.run.view, { width, height: 1280 });
      await openFull(stage, type);
      await stage.seconds(3.1);
      const { backButton, view } = stage.host.children[0]!.components[0] as QuilloUI_FullScreen;
      view.scrollTo(view.maxOffset);
      const last = view.content.children.at(-1)!;
      // Half the height below the centre of the last cell is its lower edge, so the check fails if
      // even a part of the last row stays below the screen.
      const end = last.toWorld({ x: 0, y: -last.height / 2 });
      // Keeps the points that lie off the screen. The page type stands next to them in the
      // comparison so that a failure tells which page is wrong.
      const outside = [backButton.toWorld({ x: 0, y: 0 }), end].filter(
        ({ x, y }) => x < 0 || x > width || y < 0 || y > 1280,
      );
      expect([type, outside]).toEqual([type, []]);
    }
  },
);

test('a full-screen page inside a hidden node logs no games, and opens no other game by itself', async () => {
  const stage = await startWithGames(16);
  await openFull(stage, 1);
  Quillo.openFullAutoNavigate(true);
  // The first opening lasted only 0.1 s, so nothing is logged yet when the host is hidden. The 4 s
  // that follow would be enough for both the log and a jump.
  stage.host.active = false;
  await openFull(stage, 1);
  await stage.seconds(4);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  expect([
    stage.seen(LOCATION.fullScreen),
    stage.wx.calls.filter(({ name }) => name === 'navigateToMiniProgram'),
  ]).toEqual([[], []]);
});

test('the strip on the third full-screen page scrolls by itself, and logs its games under its own location', async () => {
  const stage = await startWithGames(8);
  await openFull(stage, 3);
  await stage.seconds(3.2);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  expect([stage.seen(LOCATION.strip), stage.seen(LOCATION.fullScreen).length]).toEqual([
    ['g1', 'g2', 'g3', 'g4', 'g5'],
    8,
  ]);
  await stage.seconds(9);
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  // The exact list also proves that the strip logs none of its games twice while it scrolls.
  expect(stage.seen(LOCATION.strip)).toEqual(['g1', 'g2', 'g3', 'g4', 'g5', 'g6', 'g7', 'g8']);
});

/**
 * Makes cells from the list for type 5 and puts them into the host. `change` edits the items of
 * that list before `make` reads them, so the cells are built from the edited values.
 */
const makeCells = async (
  stage: Stage,
  make: typeof QuilloCreateIcons,
  options: CellOptions,
  change: (items: RecommendItem[]) => void = () => {},
): Promise<Node[]> => {
  let cells: Node[] = [];
  change(QuilloData.getDatasByBIType(5));
  make(5, options, (made) => {
    cells = made;
    for (const cell of made) stage.host.add(cell);
  });
  await stage.seconds(0.1);
  return cells;
};

test('an icon shows the name of its game; a tap stores the location in the game and hides the dot', async () => {
  const stage = await startWithGames(3);
  const options = { size: { width: 110, height: 110 }, dataOrder: 2, quilloUiId: 8 };
  const cells = await makeCells(stage, QuilloCreateIcons, options, (items) =>
    Object.assign(items[0]!, { title: 'Seven!!', hotred: '1' }),
  );
  // Data order 2 turns the list round, which puts g1, the edited game, at index 2.
  expect(cells.map(({ name }) => name)).toEqual(['g3', 'g2', 'g1']);
  const [label] = cells[2]!.getAllInSubtree(Label);
  expect([label!.text, label!.align, label!.fontSize, label!.lineHeight]).toEqual(['Seven!!', 'left', 20, 22]);
  // Searching the stage by name finds the dot of another cell, so the dot of g1 is read by its
  // path inside its own cell.
  expect([stage.find('dot').active, cells[2]!.child('holder/dot')!.active]).toEqual([false, true]);

  const canceled = vi.fn();
  QuilloData.jumpCancleCallback = canceled;
  // The refused jump makes the cancel callback run, and it receives the 8 given as `quilloUiId`.
  stage.wx.refuses.add('navigateToMiniProgram');
  cells[2]!.get(Quillo_Icon)!.touchIconClick();
  await stage.seconds(0.1);
  expect(cells[2]!.child('holder/dot')!.active).toBe(false);
  expect(canceled).toHaveBeenCalledWith(8);
  expect(QuilloData.getDatasByBIType(5)[0]!.locationIndex).toBe(5);
});

// The value counts by its truthiness: the string '0' is not empty and shows the flame, while the
// number 0 does not.
test.each([
  ['1', true],
  ['0', true],
  [0, false],
  ['', false],
])('if hotred of a game is %j, its row in the list shows a flame: %s', async (hotred, shown) => {
  const stage = await startWithGames(1);
  const [row] = await makeCells(stage, QuilloCreateStripIcon, {}, ([first]) => Object.assign(first!, { hotred }));
  expect(row!.child('flame')!.active).toBe(shown);
});

test('an image is requested only once, even if several widgets show it; after a failure it is requested again', async () => {
  const { run, seconds } = await startWithGames(1);
  const asked = vi.spyOn(run.assets, 'loadImage');
  const frame = { name: 'a', width: 1, height: 1 };
  const shown = vi.fn();
  // The answer takes 100 ms, so the three calls in the loop share one pending request. The fourth
  // call comes after it and gets the finished image: one request, four callbacks.
  asked.mockImplementationOnce((_url, done) => void run.clock.after(100, () => done(null, frame as never)));
  for (let i = 0; i < 3; i++) loadImage('https://a.example/1.png', shown);
  await seconds(0.2);
  loadImage('https://a.example/1.png', shown);
  expect([asked.mock.calls.length, shown.mock.calls.length]).toEqual([1, 4]);
  asked.mockImplementation((_url, done) => done(new Error('lost') as never, null));
  loadImage('https://a.example/2.png', shown);
  loadImage('https://a.example/2.png', shown);
  // A failed image is not kept: two calls add two requests to the first one, which makes 3, and
  // each callback gets null.
  expect([asked.mock.calls.length, shown.mock.calls.slice(4)]).toEqual([3, [[null], [null]]]);
});
