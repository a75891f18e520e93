/*
 * Checks the visible widgets: numbers built from glyph images, frame animations and floating tips.
 * The numbers work on a node alone, while animations and tips need a headless game that is stepped
 * forward. Tips are created through `GFunc` and end up below `GValue.Root_Canvas`, which must
 * exist before the first tip. The atlases are generated, so the sizes and names of the images are
 * known exactly.
 */
import { expect, test, vi } from 'vitest';
import { Enum_Num } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { PfFrameAnim } from '../../src/common/widgets/PfFrameAnim';
import { PfNum } from '../../src/common/widgets/PfNum';
import { registerWidgets } from '../../src/common/widgets/register';
import { type Engine, engine, Node, Sprite } from '../../src/engine';
import { Atlas, Pixels } from '../../src/engine/resources/atlas';
import { GFunc } from '../../src/services/GFunc';
import { makeAtlas, makeAtlasFile, makeUniformAtlas } from '../support/pictures';
import { runSeconds, startHeadlessGame } from '../support/run';

const files = { 'resources/images/homeUI/package_homeui.json': makeAtlasFile({ tip_bg: [90, 60] }) };

function makeNumber(text: string, anchor = { x: 0.5, y: 0.5 }) {
  const num = new Node().getOrAdd(PfNum);
  num.setParam(Enum_Num.Blood, anchor, 2, makeUniformAtlas(20, 30));
  num.setString(text);
  return num;
}
const row = (num: PfNum) => num.node.children[0]!;
/**
 * Glyphs that are not needed stay in the row with an opacity of 0, so they have to be filtered
 * out.
 */
const shownImages = (num: PfNum) =>
  row(num)
    .children.filter((glyph) => glyph.opacity > 0)
    .map((glyph) => glyph.get(Sprite)?.frame?.name);

test('a number made of images is centred on its anchor, with the spacing before every glyph', () => {
  const num = makeNumber('12');
  // Each glyph is 20 wide with a spacing of 2: the first starts at 2, the second at 2 + 20 + 2 =
  // 24.
  expect(row(num).children.map((glyph) => glyph.x)).toEqual([2, 24]);
  expect(num.size).toEqual({ width: 44, height: 30 });
  // The anchor (0.5, 0.5) moves the row back by half of its 44 by 30 units.
  expect([row(num).x, row(num).y]).toEqual([-22, -15]);
});

test('a number shows signs by special image names, and hides unused glyphs when its text gets shorter', () => {
  const num = makeNumber('-12.5k+');
  expect(shownImages(num)).toEqual(['n_1_sub', 'n_1_1', 'n_1_2', 'n_1_pt', 'n_1_5', 'n_1_k', 'n_1_add']);
  num.setNum(7);
  expect(shownImages(num)).toEqual(['n_1_7']);
  // The hidden glyphs do not count for the width: 2 + 20 = 22.
  expect([num.size.width, num.value]).toEqual([22, 7]);
});

test('in a number, only the first glyph has its full outline on the left', () => {
  const frame = { x: 0, y: 0, w: 26, h: 30 };
  const kept = { x: 1, y: 4, w: 24, h: 22 };
  // The image is 26 wide for a source of 20, so it extends 3 units beyond it on the left and on
  // the right.
  const cell = { frame, kept, sourceSize: { w: 20, h: 30 }, spriteSourceSize: { x: -3, y: 0 }, joint: 2 };
  const sheet = { frames: { n_1_7: cell }, meta: { image: 'a.webp' } };
  const num = new Node().getOrAdd(PfNum);
  num.setParam(Enum_Num.Blood, { x: 0, y: 0 }, 0, new Atlas(sheet, { rest: new Pixels('a', 26, 30, null) }));
  num.setString('77');
  const [first, second] = row(num).children.map((glyph) => glyph.get(Sprite)!.frame);
  // the second image lacks 2 units at its left, but the rest is at the same position, and both need the same space
  expect([first!.area.x, first!.width, first!.offset.x]).toEqual([0, 26, 0]);
  // Taking 2 units off the left moves the middle of the image by 1, which the offset makes up for.
  expect([second!.area.x, second!.width, second!.offset.x]).toEqual([2, 24, 1]);
  // the part of the file that is shown lacks them, too
  expect([first!.kept.x, first!.kept.width, second!.kept.x, second!.kept.width]).toEqual([1, 24, 2, 23]);
  // The width follows the source size, 2 * 20, and not the 26 units with the outline.
  expect(num.size.width).toBe(40);
});

test('the colour of a number applies to its current glyphs and to later ones', () => {
  const num = makeNumber('1');
  num.color = { r: 9, g: 8, b: 7 };
  // The second glyph is created only after the colour was set, so it must get the colour by
  // itself.
  num.setString('12');
  expect(row(num).children.map((glyph) => glyph.color)).toEqual([num, num].map(() => ({ r: 9, g: 8, b: 7 })));
});

function makeAnimation(calls: string[] = []) {
  const engine = startHeadlessGame();
  GValue.PauseSlowRatio = 1;
  const node = new Node();
  engine.scenes.root.add(node);
  const anim = node.getOrAdd(PfFrameAnim);
  const note = (name: string) => () => calls.push(name);
  // Three frames of 0.05 s each make a loop of 0.15 s, or 9 ticks.
  anim.init(makeUniformAtlas(20, 30), 'ol', 3, 0.05, note('loop'), note('stop'), note('reset'));
  // A hidden animation keeps its node, so the opacity tells whether a frame is visible.
  const frame = () => (node.opacity > 0 ? anim.sprite.frame?.name : undefined);
  return { engine, anim, frame, calls };
}

test('a frame animation shows its frames in order and hides itself after its last loop', () => {
  const { engine, anim, frame, calls } = makeAnimation();
  expect(frame()).toBeUndefined();

  anim.reset();
  anim.setMaxPlayTimes(1);
  const seen = new Set<string | undefined>();
  // 15 ticks are 0.25 s, enough for one loop and for some ticks after it.
  for (let i = 0; i < 15; i++) {
    seen.add(frame());
    engine.step(1 / 60);
  }
  expect([...seen]).toEqual(['ol0', 'ol1', 'ol2', undefined]);
  expect(anim.playTimes).toBe(1);
  // Reaching the maximum number of loops does not call the stop callback.
  expect(calls).toEqual(['reset', 'loop']);
});

test('a frame animation slows down with the battle, and setWillStop stops it at the end of the loop', () => {
  const { engine, anim, frame, calls } = makeAnimation();
  anim.reset();
  GValue.PauseSlowRatio = 0.02;
  runSeconds(engine, 1);
  // One second at a ratio of 0.02 moves the animation by only 0.02 s, less than one frame.
  expect(frame()).toBe('ol0');

  GValue.PauseSlowRatio = 1;
  anim.setWillStop();
  runSeconds(engine, 1);
  expect([frame(), anim.playTimes]).toEqual([undefined, 1]);
  // The running loop is completed first, so its callback comes before the one for stopping.
  expect(calls).toEqual(['reset', 'loop', 'stop']);

  // A stopped animation can be set up again with other images, and `reset` shows it from its first
  // frame.
  anim.init(makeUniformAtlas(20, 30), 'other', 2, 1);
  anim.reset();
  expect(frame()).toBe('other0');
});

/** Starts a game that can show tips. */
function startGameWithTips(): Engine {
  const engine = startHeadlessGame({ files });
  registerWidgets();
  replaceCanvas();
  return engine;
}
function replaceCanvas(): void {
  GValue.Root_Canvas = new Node('canvas');
  engine.scenes.root.add(GValue.Root_Canvas);
}

test('a tip shows its text, rises by 100 units in 1.5 s and is removed 0.2 s later', () => {
  const engine = startGameWithTips();
  GFunc.showFloatTips('Hello', null, 'unused', { x: 300, y: 300 });
  runSeconds(engine, 2 / 60);
  const tip = GValue.Root_Canvas.child('PfTip')!;
  // The tip has been rising for two ticks already, so its height is compared with a tolerance of 5
  // units.
  expect([tip.x, tip.y]).toEqual([0, expect.closeTo(-150, -1)]);
  expect([tip.child('bg/font')?.active, tip.child('bg/sp')?.active]).toEqual([true, false]);
  // The background is 80 units wider than the text.
  expect(tip.child('bg')!.width).toBe(tip.child('bg/font')!.width + 80);

  runSeconds(engine, 1.5);
  expect(tip.y).toBeCloseTo(-50);

  // About 1.78 s have now passed since the tip was requested, more than the 1.5 + 0.2 s of its
  // life.
  runSeconds(engine, 0.25);
  expect(tip.isValid).toBe(false);
});

const changeNothing = () => {};
const beginStage = () => {
  GValue.IsInGame = true;
};
test.each([
  ['with a text appears at once', 'Hello', changeNothing, 3, 3],
  ['without a text waits for them, and only the last tip appears', '', changeNothing, 0, 1],
  ['without a text never appears if a stage starts meanwhile', '', beginStage, 0, 0],
  ['without a text never appears if another home screen opens meanwhile', '', replaceCanvas, 0, 0],
])('while the images for tips are still loading, a tip %s', (_what, text, meanwhile, atOnce, later) => {
  const engine = startGameWithTips();
  const { assets } = engine;
  // The original method is kept before the spy replaces it, as the replacement still has to call
  // it.
  const load = assets.load.bind(assets);
  const want = vi.spyOn(assets, 'setNeededImages');
  const late: (() => void)[] = [];
  vi.spyOn(assets, 'hasAllImages').mockReturnValue(false);
  vi.spyOn(assets, 'load').mockImplementation((kind, path, done) => {
    const startLoading = () => load(kind, path, done);
    // the atlas is late only after its download has been requested
    if (kind === 'atlas' && want.mock.lastCall?.[0] === 'rest') late.push(startLoading);
    else startLoading();
  });
  // The canvas is looked up at each call, so after `replaceCanvas` the tips on the new canvas are
  // counted.
  const tips = () => GValue.Root_Canvas.children;
  for (const name of ['a', 'b', 'c']) GFunc.showFloatTips(text, makeUniformAtlas(20, 30), name);
  runSeconds(engine, 0.5);
  expect(tips()).toHaveLength(atOnce);

  // The change happens while the atlas is still outstanding, and the held loads run only
  // afterwards.
  meanwhile();
  for (const startLoading of late) startLoading();
  runSeconds(engine, 0.1);
  // `GValue` is shared with the following tests, so the stage flag is cleared before the check can
  // fail.
  GValue.IsInGame = false;
  expect(tips()).toHaveLength(later);

  // Of the three requested tips, the one that remains shows the image of the last, `c`.
  if (text === '') expect(tips().every((tip) => tip.child('bg/sp/c'))).toBe(true);
});

test('a tip without a text shows a row of images, all as high as the first one', () => {
  const engine = startGameWithTips();
  const atlas = makeUniformAtlas(20, 30);
  const big = makeUniformAtlas(80, 60);
  // One atlas with images of two sizes: `b` is 80 by 60, and the others are 20 by 30.
  const mixed = makeAtlas((name) => (name === 'b' ? big : atlas).frame(name));
  GFunc.showFloatTipsForArr('', mixed, ['a', 'b']);
  runSeconds(engine, 2 / 60);
  const pictures = GValue.Root_Canvas.child('PfTip/bg/sp')!.children;
  // The second image is halved from 80 by 60 to reach the height of 30, and it keeps its
  // proportions.
  expect(pictures.map(({ width, height }) => [width, height])).toEqual([
    [20, 30],
    [40, 30],
  ]);
});
