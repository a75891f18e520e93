import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import { Node } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { Quillo } from '../../src/promotion/Quillo';
import { QuilloMgr } from '../../src/promotion/QuilloMgr';
import { factories } from '../../src/promotion/widgets';
import { type Promotion, pass, preparePromotion } from './support';

let promotion: Promotion;
const { environment } = GConfig;
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  promotion = preparePromotion();
  GConfig.environment = Enum_EnvironmentType.Publish;
  settings.promotion.banner = 'unit';
  GValue.Size_View = { width: 720, height: 1280 };
  GValue.MapScale = 1;
});
afterEach(() => {
  GConfig.environment = environment;
  vi.unstubAllGlobals();
});

/** The two nodes of a battle world. */
function openWorld(): [Node, Node] {
  const nodes = [new Node('quilloNode'), new Node('quilloBanner')] as const;
  for (const node of nodes) promotion.run.scenes.root.add(node);
  QuilloMgr.init(...nodes);
  return [...nodes];
}
const slots = (...nodes: Node[]) =>
  Object.fromEntries(nodes.flatMap((node) => node.children.map(({ name, x, y, active }) => [name, [x, y, active]])));

test('nothing happens before a world has started it', async () => {
  QuilloMgr.setFullScreenShow(true);
  QuilloMgr.setMainNodeShow(true);
  await pass(promotion);
  expect(promotion.asked).toEqual([]);
});

test('the places of the widgets; they show and hide in the order of the calls', async () => {
  const opened = vi.fn();
  factories.QuilloCreateFullScreen = opened;
  const world = openWorld();
  QuilloMgr.setFullScreenShow(true);
  QuilloMgr.setMainNodeShow(false);
  QuilloMgr.setFloatShow(false);
  QuilloMgr.setFloatShow(true);
  await vi.waitUntil(() => world[0].children.length > 0);
  await pass(promotion);
  expect(slots(...world)).toEqual({
    main: [-290, 260, false],
    floatBtn: [-360, -100, true],
    float: [0, 0, true],
    fullScreen: [0, 0, true],
    strip: [0, -540, false],
  });
  expect(world[0].children.at(-1)!.name).toBe('fullScreen');
  expect(opened).toHaveBeenCalledTimes(2);
  delete factories.QuilloCreateFullScreen;
});

test('in a long view the places move with the map; in development they stay as they are', async () => {
  GValue.Size_View = { width: 591.4, height: 1280 };
  GValue.MapScale = 591.4 / 720;
  GConfig.environment = Enum_EnvironmentType.Develop;
  const world = openWorld();
  QuilloMgr.setMainNodeShow(false);
  await vi.waitUntil(() => world[0].children.length > 0);
  await pass(promotion);
  const { main, floatBtn, strip } = slots(...world);
  expect(main).toEqual([expect.closeTo(-225.7, 1), 260, true]);
  expect(floatBtn).toEqual([expect.closeTo(-360, 1), expect.closeTo(-121.7, 1), true]);
  expect(strip).toEqual([0, -540, true]);
});

test('four stages in a row: one banner of the platform lives, and the strip stands above it while it shows', async () => {
  const create = vi.spyOn(Quillo, 'createQuilloUI_WechatBanner');
  let world = openWorld();
  for (let stage = 1; stage < 4; stage++) {
    await vi.waitUntil(() => world[0].children.length > 0);
    for (const node of world) node.destroy();
    world = openWorld();
  }
  // a world that has gone before its turn gets nothing
  const gone = openWorld();
  gone[1].destroy();
  await vi.waitUntil(() => world[0].children.length > 0);
  await pass(promotion);
  expect(gone[0].children).toEqual([]);
  expect(promotion.wx.banners.map(({ destroyed }) => destroyed)).toEqual([true, true, true, false]);

  vi.spyOn(GSDK, 'getSystemInfo').mockReturnValue({ screenWidth: 360, screenHeight: 640 });
  create.mock.results.at(-1)!.value.showBanner();
  QuilloMgr.setQuilloBannerShow(true);
  await pass(promotion);
  expect(slots(world[1]).strip).toEqual([0, -540 + 200, true]);
});
