/** The diamond exchange and the list of invited friends. */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { addScreenPart } from '../../src/common/widgets/parts';
import { registerWidgets } from '../../src/common/widgets/register';
import { GConfig } from '../../src/config/GConfig';
import { DiamondExchangeData, InviteData } from '../../src/config/records/upgrades';
import { type Engine, Label, Node } from '../../src/engine';
import { DiamondExItem } from '../../src/panel/exchange/DiamondExItem';
import type { PanelDiamondEx } from '../../src/panel/exchange/PanelDiamondEx';
import { InviteItem } from '../../src/panel/invite/InviteItem';
import type { PanelInvite } from '../../src/panel/invite/PanelInvite';
import { registerPanels } from '../../src/panel/register';
import { GNetUp } from '../../src/platform/network/GNetUp';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { makeAtlasFile } from '../support/pictures';
import { POPUP_TAP_DELAY, runSeconds, startHeadlessGame, tap } from '../support/run';

let engine: Engine;
beforeEach(() => {
  vi.restoreAllMocks();
  engine = startHeadlessGame({
    // A path ending in .json is answered with the bytes of an atlas built from an empty object,
    // and other paths give null, so the tests need no picture files.
    read: (path) => (path.endsWith('.json') ? new TextEncoder().encode(JSON.stringify(makeAtlasFile({}))) : null),
  });
  registerWidgets();
  registerPanels();
  // Both fields point at the scene root. The function open passes PanelParent on as the parent of
  // a popup, so it must be set before a test opens one.
  GValue.Root_Canvas = GValue.PanelParent = engine.scenes.root;
  engine.assets.load('prefab', 'prefab/common/PfNum', (_error, prefab) => {
    GValue.pf_num = prefab!;
  });
  runSeconds(engine, 0.05);
});

/**
 * The panel is handed over in a callback and kept in a variable until the popup accepts taps; a
 * popup that has just opened ignores them. The return type follows from the name, so callers need
 * no cast, but the compiler cannot check it: if the callback has not run by then, the result is
 * null.
 */
function open<N extends 'PanelDiamondEx' | 'PanelInvite'>(name: N) {
  let opened: unknown = null;
  GFunc.createPrefabByName(name, GValue.PanelParent, (panel) => {
    opened = panel;
  });
  runSeconds(engine, POPUP_TAP_DELAY);
  return opened as N extends 'PanelInvite' ? PanelInvite : PanelDiamondEx;
}
const texts = (node: Node) => node.getAllInSubtree(Label).map(({ text }) => text);

test('the diamond exchange: a purchase that takes the last diamond succeeds, the next one fails', () => {
  // An offer reads price*amount: '10*200' gives 200 gold for 10 diamonds. Row 1 has no eg3, and
  // the stage range '1*9' ends before stage 10. Row 99999 holds the offers for stamina.
  const rows = {
    1: { stage: '1*9', eg1: '9*100', eg2: '10*200', eg4: '100*300' },
    99999: { stage: '1*9', eg1: '5*30' },
  };
  for (const [id, row] of Object.entries(rows)) {
    const record = new DiamondExchangeData();
    record.loadData({ id, ...row });
    GConfig.addDiamondExchangeData(Number(id), record);
  }
  TData.LastData.diamond = 15;
  const panel = open('PanelDiamondEx');
  panel.create(null);
  const [gold, power] = [panel.goldNode, panel.powerNode].map((node) => node.getAllInSubtree(DiamondExItem)) as [
    DiamondExItem[],
    DiamondExItem[],
  ];
  // Three offers make three rows, 85 apart. The missing eg3 leaves no gap between the second and
  // the third.
  expect(gold.map(({ node }) => node.y)).toEqual([140, 55, -30]);

  const coins = vi.spyOn(GFunc, 'flyGold').mockImplementation(() => {});
  // The player has 15 diamonds. The second gold offer costs 10 and leaves 5, the stamina offer
  // costs exactly these 5 and leaves 0, and the last call asks for 9 and must change nothing. The
  // saved record therefore ends with 200 gold, 30 stamina and 0 diamonds.
  tap(engine, gold[1]!.button);
  power[0]!.onBtnExClicked();
  gold[0]!.onBtnExClicked();
  expect(JSON.parse(engine.storage.get('LastData')!)).toMatchObject({ gold: 200, power: 30, diamond: 0 });
  expect(coins).not.toHaveBeenCalled();
  // the row with the offers for stamina must not be used for a stage
  expect(GConfig.getDiamondExchangeGoldData(10)).toBeNull();
});

// The number of icons steps up at prices of 10 and 100, so the rows test both sides of each limit:
// 9 and 10, 99 and 100. Stamina shows half as many icons as gold.
test.each([
  [9, 10, 5],
  [10, 30, 15],
  [99, 30, 15],
  [100, 60, 30],
])('an exchange for %d diamonds shows %d flying coins, or %d flying stamina icons', (price, coins, bolts) => {
  TData.LastData.diamond = 1000;
  const panel = open('PanelDiamondEx');
  const flights = [vi.spyOn(panel, 'playGoldEffect'), vi.spyOn(panel, 'playPowerEffect')];
  // The index from entries is 0 for gold and 1 for stamina, so the type given to the item is 1 or
  // 2.
  for (const [type, holder] of [panel.goldNode, panel.powerNode].entries()) {
    const item = addScreenPart(holder, 'Panel/DiamondEx/DiamondExItem') as DiamondExItem;
    // The item is created by hand, with x as the price and y as the amount received. This allows
    // prices that no configured row offers. The amount 7 must come back as the first argument of
    // the effect.
    item.create({ x: price, y: 7 }, type + 1, panel);
    item.onBtnExClicked();
  }
  expect(flights.map(({ mock }) => mock.calls)).toEqual([[[7, coins]], [[7, bolts]]]);
  expect(panel.shieldNode.active).toBe(true);

  // The shield is up while the icons fly and must be gone within 0.75 seconds, otherwise the panel
  // would stay blocked.
  runSeconds(engine, 0.75);
  expect(panel.shieldNode.active).toBe(false);
});

test('the diamond exchange contains the gold counter of the home screen, and returns it on closing', () => {
  const home = new Node('home');
  const bar = Object.assign(new Node('bar'), { x: 30, y: 50 });
  const button = new Node('btn_ex');
  GValue.PanelParent.add(home);
  Object.assign(home, { x: 100 });
  home.add(bar);
  bar.add(button);
  // The panel needs to know the home node in order to give the bar back. The cast is needed
  // because this object has no more than that one field.
  GValue.HomeUI = { node: home } as never;
  const panel = open('PanelDiamondEx');
  panel.create(bar);
  // The bar changes its parent but keeps its place on the screen: home at x 100 plus bar at x 30
  // gives 130. Its exchange button is hidden while the panel holds it.
  expect([bar.parent, button.active, bar.toWorld()]).toEqual([panel.node, false, { x: 130, y: 50 }]);

  tap(engine, panel.btn_close);
  // The bar must leave the panel before the panel is destroyed, or it would be destroyed with it;
  // isValid checks this. Its x is 30 again, relative to home.
  expect([bar.parent, button.active, bar.x, bar.isValid]).toEqual([home, true, 30, true]);

  GValue.HomeUI = null;
});

// The list has ten rows more than there are friends, but at most 100: 3 friends give 13 rows,
// while 95 would give 105 and are cut to 100.
test.each([
  [0, 10],
  [3, 13],
  [95, 100],
  [120, 100],
])('with %d invited friends, the list has %d rows, and a button in each row with a friend', (friends, rows) => {
  const panel = open('PanelInvite');
  // the server may respond a second time while the list is open
  for (const _answer of [1, 2]) panel.create(Array.from({ length: friends }, () => new InviteData()));
  // A row is 100 high. With 3 friends the list has 13 rows and a height of 1300; if the second
  // answer added rows instead of replacing them, both numbers would be too large.
  expect([panel.listNode.height, panel.listNode.children.length]).toEqual([rows * 100, rows]);
  const claimButtons = panel.listNode.getAllInSubtree(InviteItem).filter(({ getBtn }) => getBtn.active);
  expect(claimButtons.length).toBe(Math.min(friends, rows));
  runSeconds(engine, 0.05);
  // After a short run, rows outside the visible part are switched off, so even a list of 100 rows
  // keeps fewer than ten active.
  expect(panel.listNode.children.filter(({ active }) => active).length).toBeLessThan(10);
});

test('the reward for an invited friend is paid even if the list has closed before the server accepts the claim', () => {
  GConfig.addGbData(16, '30');
  let accept = () => {};
  // The claim is not answered at once. Its callback is kept in accept, so the test decides when
  // the server agrees.
  vi.spyOn(GNetUp, 'sendInviteReward').mockImplementation((_id, done) => {
    accept = done;
  });
  const panel = open('PanelInvite');
  panel.create([new InviteData()]);
  const [item] = panel.listNode.getAllInSubtree(InviteItem) as [InviteItem];
  expect(texts(item.node)).toContain('+30Diamond');

  tap(engine, item.getBtn);
  accept();
  expect([TData.getDiamond(), item.getBtn.active, item.stateSpr.active]).toEqual([30, false, true]);

  tap(engine, panel.btn_close);
  expect(panel.isValid).toBe(false);

  // The same callback runs again after the panel is gone, as a late answer would. It must pay
  // another 30, from 30 to 60, without failing on the destroyed nodes.
  accept();
  expect(TData.getDiamond()).toBe(60);
});
