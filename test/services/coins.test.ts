/** Flying coins, rewards, and the overlay that blocks touches during a payment. */
import { beforeEach, expect, test, vi } from 'vitest';
import { Enum_Gb, Enum_Reward } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { registerWidgets } from '../../src/common/widgets/register';
import { GConfig } from '../../src/config/GConfig';
import { type Engine, Node, Sprite } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { makeAtlasFile, makeUniformAtlas } from '../support/pictures';
import { runSeconds, startHeadlessGame } from '../support/run';

/**
 * One reward type per currency. A test below also uses type 9, which is neither of them.
 */
const { Gold, Power } = Enum_Reward;
/**
 * Length of one animation frame in seconds. A run of 21 frames is 21 × 0.0333, about 0.7 s.
 */
const frameTime = 0.0333;
const shop = { shop_gold: [50, 50], shop_power: [40, 50], n_21_add: [20, 20], n_21_1: [20, 30] } as const;
let engine: Engine;
let canvas: Node;

// The atlas file is handed over at the start, because the reward code looks up its pictures by
// these names. The last run gives the prefab of the number time to load, so `pf_num` is set before
// a test body begins.
beforeEach(() => {
  engine = startHeadlessGame({ files: { 'resources/images/shop/package_shop.json': makeAtlasFile(shop) } });
  registerWidgets();
  canvas = new Node('canvas');
  engine.scenes.root.add(canvas);
  GValue.Root_Canvas = canvas;
  GValue.Atlas_HomeUI = makeUniformAtlas(200, 60);
  GValue.Atlas_Game = makeUniformAtlas(10, 10);
  engine.assets.load('prefab', 'prefab/common/PfNum', (_error, prefab) => {
    GValue.pf_num = prefab!;
  });
  runSeconds(engine, 0.05);
});

// The run is 0.05 s longer than the stated frames, so flyGold has about 0.75 s and flyMostGold
// about 0.88 s. By then each coin has reported its arrival, the final callback has come once, and
// the coin nodes have left the canvas.
test.each([
  ['flyGold', 21],
  ['flyMostGold', 25],
] as const)('%s brings all coins to the counter within %d animation frames', (name, frames) => {
  const [each, last] = [vi.fn(), vi.fn()];
  GFunc[name](canvas, null, { x: 0, y: 0 }, { x: 100, y: 400 }, 18, each, last);
  expect(canvas.children).toHaveLength(18);
  runSeconds(engine, frames * frameTime + 0.05);
  expect([each.mock.calls.length, last.mock.calls.length, canvas.children.length]).toEqual([18, 1, 0]);
});

test('flyGold calls no callback without coins, and shifts the starting point after every six coins', () => {
  const last = vi.fn();
  GFunc.flyGold(canvas, null, { x: 0, y: 0 }, { x: 0, y: 0 }, 0, null, last);
  runSeconds(engine, 1);
  expect(last).not.toHaveBeenCalled();

  // A fixed random value makes the starting points exact.
  vi.spyOn(engine, 'random').mockReturnValue(0.5);
  GFunc.flyGold(canvas, null, { x: 0, y: 0 }, { x: 0, y: 0 }, 7);
  // Read before the engine runs, so these are the starting values and not points on the way.
  const starts = canvas.children.map(({ x, y, scaleX }) => [x, y, scaleX]);
  // Coins 0 to 5 start at the given point, and the seventh, with index 6, is moved by 30 and -30.
  expect(starts).toEqual(
    [1.4, 1.4, 1.5, 1.5, 1.3, 1.3, 1.4].map((scale, i) => (i < 6 ? [0, 0, scale] : [30, -30, scale])),
  );
});

test('the reward tip shows the total gold of both lists, then the total stamina', () => {
  GFunc.showRewardsTip(
    [{ type: Gold, count: 100 }],
    [
      { type: Power, count: 5 },
      { type: Gold, count: 50 },
    ],
  );
  runSeconds(engine, 0.1);
  // Walks the tree depth first, a node before its children. A node with opacity 0 gives no name,
  // but its children are still visited.
  const names = (node: Node): string[] => [
    ...(node.opacity > 0 ? [node.get(Sprite)?.frame?.name ?? []].flat() : []),
    ...node.children.flatMap(names),
  ];
  const tip = canvas.children[0]!;
  // Gold is in both lists but its icon appears once, so the counts were merged. The digits are
  // filtered out, so the totals themselves aren't compared.
  expect(names(tip).filter((name) => !name.startsWith('n_21_1'))).toEqual([
    'tip_bg',
    'shop_gold',
    'n_21_add',
    'shop_power',
  ]);

  runSeconds(engine, 1.7);
  expect(canvas.children).toEqual([]);
});

test('a row of rewards is centred', () => {
  const row = GFunc.getNodeReward([{ type: Gold, count: 1 }], makeUniformAtlas(50, 50));
  // 50 for the icon, a gap of 10, and a number of 52 at scale 0.8
  expect(row.width).toBeCloseTo(101.6);
  // The row begins half its width to the left of the middle: 101.6 / 2 = 50.8.
  expect(row.children[0]!.x).toBeCloseTo(-50.8);
});

test('rewards are added to gold and stamina, even beyond the maximum of stamina', () => {
  GConfig.addGbData(Enum_Gb.PowerMax, '60');
  TData.setPower(60);
  // 60 + 20 gives 80 although the maximum is 60. The entry of type 9 changes neither amount.
  GFunc.addRewards([
    { type: Power, count: 20 },
    { type: Gold, count: 7 },
    { type: 9, count: 1 },
  ]);
  expect([TData.getPower(), TData.getGold()]).toEqual([80, 7]);
});

test('the overlay that blocks touches during a payment disappears 30 s after the last payment began', () => {
  const failed = vi.fn();
  GFunc.pay('gem', failed, failed);
  runSeconds(engine, 10);
  GFunc.pay('gem', failed, failed);
  expect(canvas.children).toHaveLength(1);

  // Now 39 s after the first payment but only 29 s after the second, so the second one restarted
  // the wait. Both share one overlay.
  runSeconds(engine, 29);
  expect(canvas.children).toHaveLength(1);

  runSeconds(engine, 1.1);
  expect(canvas.children).toHaveLength(0);
  expect(failed).not.toHaveBeenCalled();
});
