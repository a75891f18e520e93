/*
 * Checks how `QuilloMgr` puts the widgets of the promotion into the two nodes of a battle world,
 * and how calls to show or hide them take effect. Most tests begin with `startWorld`, wait until
 * the first node has children, and compare names, positions and visibility through `slotStates`.
 * Calls made before the widgets exist have to count as well. The later tests cover the start by a
 * real battle world and the button on the home screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Enum_Channel, Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import { Node } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { Quillo } from '../../src/promotion/Quillo';
import { QuilloMgr } from '../../src/promotion/QuilloMgr';
import { factories } from '../../src/promotion/widgets';
import { addLevel, openWorld } from '../support/battle';
import { type Promotion, passTime, preparePromotion } from './support';

let promotion: Promotion;
/**
 * Read once when the module loads and put back after each test, because `GConfig` is shared.
 */
const { environment } = GConfig;
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  promotion = preparePromotion();
  GConfig.environment = Enum_EnvironmentType.Publish;
  settings.promotion.banner = 'unit';
  // The size for which the positions are laid out: with a scale of 1 they appear unchanged, and
  // tests for other screens overwrite both values.
  GValue.Size_View = { width: 720, height: 1280 };
  GValue.MapScale = 1;
});
afterEach(() => {
  GConfig.environment = environment;
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Starts the promotion like a battle world does, and returns the world's two nodes for widgets. */
function startWorld(): [Node, Node] {
  const nodes = [new Node('quilloNode'), new Node('quilloBanner')] as const;
  for (const node of nodes) promotion.run.scenes.root.add(node);
  QuilloMgr.init(...nodes);
  // A copy, since `nodes` is a read-only tuple and the return type is not.
  return [...nodes];
}
/**
 * Widgets are found by their names, whichever of the two nodes holds them, so the names have to
 * differ between the nodes.
 */
const slotStates = (...nodes: Node[]) =>
  Object.fromEntries(nodes.flatMap((node) => node.children.map(({ name, x, y, active }) => [name, [x, y, active]])));

test('the promotion requests nothing before a battle world has started it', async () => {
  QuilloMgr.setFullScreenShow(true);
  QuilloMgr.setMainNodeShow(true);
  await passTime(promotion);
  // Calls to show a widget do not start the promotion by themselves; that is left to `init`.
  expect(promotion.asked).toEqual([]);
});

test('the widgets get their positions in the battle world, and show and hide in the order of the calls', async () => {
  const opened = vi.spyOn(factories, 'QuilloCreateFullScreen').mockImplementation(() => {});
  const world = startWorld();

  // All four calls come before the widgets exist. `float` is hidden and then shown, so it has to
  // end visible; if the calls were applied in another order, it could stay hidden.
  QuilloMgr.setFullScreenShow(true);
  QuilloMgr.setMainNodeShow(false);
  QuilloMgr.setFloatShow(false);
  QuilloMgr.setFloatShow(true);

  await vi.waitUntil(() => world[0].children.length > 0, 20_000);
  await passTime(promotion);
  expect(slotStates(...world)).toEqual({
    main: [-290, 260, false],
    floatBtn: [-360, -100, true],
    float: [0, 0, true],
    fullScreen: [0, 0, true],
    strip: [0, -540, false],
  });
  // As the last child of its node, the full-screen page comes after the other widgets there.
  expect(world[0].children.at(-1)!.name).toBe('fullScreen');
  expect(opened).toHaveBeenCalledTimes(2);
});

test('on a long screen the widgets move with the map; in development they can not be hidden', async () => {
  GValue.Size_View = { width: 591.4, height: 1280 };
  // About 0.82. The results fit two different rules. `main` keeps 70 from the left edge of the
  // view: -360 + 70 = -290 on the usual screen, and -295.7 + 70 = -225.7 here. `floatBtn` moves
  // with the map: -100 / 0.82 gives about -121.7, and its x stays the same.
  GValue.MapScale = 591.4 / 720;
  GConfig.environment = Enum_EnvironmentType.Develop;

  const world = startWorld();
  // Has no effect in the development environment: `main` is expected to be visible below.
  QuilloMgr.setMainNodeShow(false);
  await vi.waitUntil(() => world[0].children.length > 0, 20_000);
  await passTime(promotion);
  const { main, floatBtn, strip } = slotStates(...world);
  expect(main).toEqual([expect.closeTo(-225.7, 1), 260, true]);
  expect(floatBtn).toEqual([expect.closeTo(-360, 1), expect.closeTo(-121.7, 1), true]);
  expect(strip).toEqual([0, -540, true]);
});

test('after four stages only the newest banner of the platform exists, and the strip of games is above it', async () => {
  const create = vi.spyOn(Quillo, 'createQuilloUI_WechatBanner');
  let world = startWorld();
  // Three rounds after the first world make four worlds. In each round the widgets have to be
  // there before the nodes are destroyed, so that each world gets its own banner.
  for (let stage = 1; stage < 4; stage++) {
    await vi.waitUntil(() => world[0].children.length > 0, 20_000);
    for (const node of world) node.destroy();
    world = startWorld();
  }

  // a world that is destroyed before the widgets are ready gets none
  const gone = startWorld();
  // Losing one of its two nodes is enough: the other one stays empty too, and no fifth banner is
  // created. The world before it still gets its widgets.
  gone[1].destroy();
  await vi.waitUntil(() => world[0].children.length > 0, 20_000);
  await passTime(promotion);
  expect(gone[0].children).toEqual([]);
  expect(promotion.wx.banners.map(({ destroyed }) => destroyed)).toEqual([true, true, true, false]);

  vi.spyOn(GSDK, 'getSystemInfo').mockReturnValue({ screenWidth: 360, screenHeight: 640 });
  // The last result belongs to the newest world, whose banner is the only one left. Once it is
  // shown, the strip moves up by 200, from -540 to -340.
  create.mock.results.at(-1)!.value.showBanner();
  QuilloMgr.setQuilloBannerShow(true);
  await passTime(promotion);
  expect(slotStates(world[1]).strip).toEqual([0, -540 + 200, true]);
});

test.each([
  [Enum_Channel.WeiXin, 1],
  [Enum_Channel.Local, 0],
])('on channel %i a battle world starts the promotion %i times, and each stage hides the widgets', (channel, times) => {
  const usual = GConfig.channel;
  GConfig.channel = channel;
  // Replaced, so that opening the world only records the call and starts nothing.
  const init = vi.spyOn(QuilloMgr, 'init').mockImplementation(() => {});
  const calls: string[] = [];
  for (const name of ['setMainNodeShow', 'setFloatBtnShow', 'setFullScreenShow', 'setFloatShow'] as const)
    vi.spyOn(QuilloMgr, name).mockImplementation((on) => void calls.push(`${name} ${on}`));

  const { world, start } = openWorld();
  const layers = world.canvas.children[0]!.children.map(({ name }) => name);
  // With 0 times the expected list is empty, so `init` must not be called at all on that channel.
  expect(init.mock.calls).toEqual(Array(times).fill([world.quilloNode, world.bannerNode]));
  // `panel1` lies between the two nodes: one node for widgets comes before it and the banner's
  // node after it, so the order of the three layers matters.
  expect(layers.slice(-3)).toEqual(['quilloNode', 'panel1', 'quilloBanner']);

  addLevel({ level: 2 });
  start();
  // Holds for both channels, so these calls also have to work where `init` was never called.
  expect(calls).toEqual([
    'setMainNodeShow false',
    'setFloatBtnShow false',
    'setFullScreenShow false',
    'setFloatShow false',
  ]);
  GConfig.channel = usual;
});

test.each([
  [Enum_EnvironmentType.Publish, 1],
  [Enum_EnvironmentType.Develop, 0],
])('in environment %i the home screen gets %i buttons that open more games', async (environment, count) => {
  GConfig.environment = environment;
  const opened = vi.spyOn(factories, 'QuilloCreateFullScreen').mockImplementation(() => {});
  const made = vi
    .spyOn(factories, 'QuilloCreateMoreGameBtn')
    .mockImplementation((_parent, options) => options?.clickEvent?.());

  const [host] = startWorld();
  const column = new Node('column');
  QuilloMgr.addMoreGamesButton(column);
  await vi.waitUntil(() => host.children.length > 0);
  await passTime(promotion);
  await passTime(promotion);
  expect(made.mock.calls.map(([parent]) => parent)).toEqual(Array(count).fill(column));
  // called for the hidden page when the world begins, and again when the button opens that page
  expect(opened).toHaveBeenCalledTimes(2 * count);
  // Visible in both rows, for different reasons: in the publish environment the button has opened
  // the page, and in development widgets cannot be hidden.
  expect(host.child('fullScreen')!.active).toBe(true);
});
