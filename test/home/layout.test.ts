/*
 * Opens the home screen at several screen sizes, lets it come to rest, and compares the boxes of
 * its widgets in pairs. The first test makes the optional widgets appear through the record and
 * checks edges and overlaps; the second adds the box of a platform menu to the comparison.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GConfig } from '../../src/config/GConfig';
import type { Node, Rect } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { openHome } from './fixture';

afterEach(() => vi.restoreAllMocks());

/**
 * Boxes must share more than one unit in both directions, so a common edge or a rounding error of
 * 0.5 does not count.
 */
const overlap = (a: Rect, b: Rect) =>
  Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x) > 1 &&
  Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y) > 1;

test.each([
  [360, 640],
  [390, 844],
  [360, 900],
  [768, 1024],
])('the widgets of the home screen fit on a screen of %i x %i without overlapping', (x, y) => {
  const record = {
    stage: 446,
    power: 1090,
    hasGiftGold: 1,
    hasGiftPower: 1,
    loginRewardDay: 1,
    isLoginRewardCollected: 1,
  };
  const { home, frames, engine } = openHome({ record: { ...record, list_sub: [1], cur_sub: 1 }, css: { x, y } });
  frames(40);
  const { com_stage: strip } = home;
  const widgets: Node[] = [home.node_logo, home.btn_start, home.btn_setting, home.node_gold_icon];
  widgets.push(home.node_offline, home.node_loginReward, home.gift_power, home.gift_gold);
  widgets.push(
    strip.btn_mainmap,
    strip.icon_mainmap,
    ...strip.nodes_stage,
    ...home.pageButtons.map(({ background }) => background),
  );
  const boxes = widgets.map((node) => ({ name: node.name, ...node.worldBox() }));
  // A hidden widget would make the checks of its box meaningless, so the record has to bring all
  // of them up.
  expect(widgets.filter((node) => !node.active)).toEqual([]);
  const { width, height } = engine.view;
  // y grows upwards, so the last condition catches what sticks out at the top.
  expect(boxes.filter((box) => box.x < 0 || box.x + box.width > width || box.y + box.height > height)).toEqual([]);
  // Takes each pair once: three boxes a, b, c give ab, ac and bc.
  const pairs = boxes.flatMap((a, i) => boxes.slice(i + 1).map((b) => [a, b] as const));
  expect(pairs.filter(([a, b]) => overlap(a, b)).map(([a, b]) => `${a.name} ${b.name}`)).toEqual([]);
  // the background of the stage strip reaches from edge to edge
  const bar = strip.bar.worldBox();
  expect([bar.x <= 0.01, bar.x + bar.width >= width - 0.01]).toEqual([true, true]);
});

test.each([
  [360, 640],
  [390, 844],
  [360, 780],
])('the menu that a platform puts over the home screen covers no button at %i x %i', (x, y) => {
  vi.spyOn(GConfig, 'isWx', 'get').mockReturnValue(true);
  // 8 points from the right edge and 24 from the top, converted to units from the middle of the screen
  const unit = 1280 / y;
  // At 360 x 640 a unit is 2, which gives x = 170 and width 174. The right edge at 344 is 16
  // units, or 8 points, from the screen edge at 360.
  const menu = { x: (x / 2 - 95) * unit, y: 640 - 56 * unit, width: 87 * unit, height: 32 * unit };
  vi.spyOn(GSDK, 'getWxMenuButtonBoundingClientRect').mockReturnValue(menu);
  const { home, frames, engine } = openHome({ css: { x, y } });
  frames(40);
  const { width, height } = engine.view;
  // World boxes count from the corner of the screen, not its middle, hence the shift by half the
  // view.
  const covered = { ...menu, x: menu.x + width / 2, y: menu.y + height / 2 };
  const widgets = [home.btn_setting, home.node_addprogram, home.node_gold_icon, home.node_power_icon];
  const boxes = [covered, ...widgets.map((node) => node.worldBox())];
  expect(widgets.every((node) => node.active)).toBe(true);
  expect(boxes.flatMap((a, i) => boxes.slice(i + 1).filter((b) => overlap(a, b)))).toEqual([]);
});
