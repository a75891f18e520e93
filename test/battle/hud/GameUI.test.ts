/*
 * Drives the HUD of a started stage and checks where its parts are placed and when its cards and
 * banners call back. startStage opens a fresh battle before every test and takes the HUD from its
 * world, so no test sees the rings or cards of another. Time passes through that battle, either in
 * animation frames with runFrames or in seconds.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GameUI } from '../../../src/battle/hud/GameUI';
import { registerHud } from '../../../src/battle/hud/register';
import { GValue } from '../../../src/common/GValue';
import { PropType } from '../../../src/common/Types';
import type { Node } from '../../../src/engine';
import { addLevel, type Battle, frameTime, openWorld } from '../../support/battle';

let battle: Battle;
let hud: GameUI;

function startStage(): void {
  battle = openWorld();
  hud = battle.world.gameUI;
  addLevel({});
  battle.start();
}
registerHud();
beforeEach(() => startStage());

const runFrames = (frames: number) => battle.step(frames, frameTime);
const roundedY = (node: Node) => Number(node.y.toFixed(1));

test('marks on the progress bar are at their part of the distance, and the cursor moves along the bar', () => {
  hud.startGame([]);
  vi.spyOn(battle.world.mapMgr, 'totalDistance', 'get').mockReturnValue(1000);
  hud.startGame([
    { x: 250, y: 0 },
    { x: 1000, y: 1 },
  ]);
  const at = (name: string) => hud.proNode.child(name)?.x;
  // The bar reaches from -233.5 to 233.5, so 250 of 1000 is at -233.5 + 0.25 × 467 = -116.75, and
  // half the distance puts the cursor at 0.
  expect([at('pause0'), at('pause1')]).toEqual([-116.75, 233.5]);
  hud.refreshDisPro(0.5);
  expect([hud.proSpr.fill.range, hud.curPro.x]).toEqual([0.5, 0]);
});

test.each([
  [false, [570, 500, 450, 450]],
  [true, [526, 456, 406, 406]],
])('with a status bar: %s, the rows of the HUD are at y = %j', (bar, rows) => {
  GValue.Has_TopBar = bar;
  // beforeEach has already built a HUD without the flag, so the stage is opened again. The flag is
  // reset before the check, as a failure would otherwise carry it into later tests. With the bar,
  // the rows are 44 lower.
  startStage();
  GValue.Has_TopBar = false;
  expect([hud.curLevNum.parent!, hud.progNode, hud.goldNode, hud.propNode].map(roundedY)).toEqual(rows);
});

test('timer rings of props are always in the same order, without gaps, and the fourth one begins a second row', () => {
  const rings = () => [...hud.rings.values()].filter((ring) => ring.active).map((ring) => [ring.name, ring.x, ring.y]);
  hud.refreshPropProgress(PropType.Gold, 1);
  hud.refreshPropProgress(PropType.Strong, 1);
  expect(rings()).toEqual([
    ['strong', 26, 0],
    ['gold', 88, 0],
  ]);
  // A value below 0 hides the ring, and gold moves up from 88 to the first place at 26.
  hud.refreshPropProgress(PropType.Strong, -0.01);
  expect(rings()).toEqual([['gold', 26, 0]]);
  for (const kind of Object.values(PropType)) hud.refreshPropProgress(kind, 0.5);
  expect(rings().at(-1)).toEqual(['dwStrong', 26, -80]);
});

test('the boss card ignores taps until it is complete, and closes 18 animation frames after a tap', () => {
  const closed = vi.fn();
  hud.showBossTips('Beware', closed);
  runFrames(34);
  hud.onBtnTip();
  runFrames(2);
  hud.onBtnTip();
  runFrames(10);
  hud.onBtnTip();
  runFrames(7);
  // If the tap at frame 34 had counted, the card would have closed at 52, before this check at 53.
  // The tap at 36 can close it at 54 at the earliest, and the one at 46 must not cause a second
  // call.
  expect(closed).not.toHaveBeenCalled();
  runFrames(30);
  expect(closed).toHaveBeenCalledTimes(1);
  expect([hud.bossTipNode.active, hud.gameNode.opacity]).toEqual([false, 255]);
});

test('a long text fits on the boss card', () => {
  hud.showBossTips(
    'Be careful to avoid the dash of the boss and its cannonballs, and hit it when it rests! '.repeat(2),
  );
  const [paper, text] = [hud.bossTips.node.parent!, hud.bossTips.node];
  expect(text.width).toBeLessThan(paper.width);
  expect(text.height).toBeLessThan(paper.height);
  // The top edge of the paper, its middle plus half its height, has to be at -67.5 for a long text
  // too.
  expect(paper.y + paper.height / 2).toBeCloseTo(-67.5);
});

test('the last wave comes 15 animation frames after its banner; in slow motion that takes fifty times as long', () => {
  const spawn = vi.fn();
  hud.showEnemyCome(spawn);
  runFrames(14);
  expect(spawn).not.toHaveBeenCalled();
  runFrames(1);
  expect(spawn).toHaveBeenCalledTimes(1);
  battle.engine.timeScale = 0.02;
  hud.showEnemyCome(spawn);
  // The 15 frames last half a second, and 0.5 / 0.02 = 25 s, which lies between the checks at 24.9
  // s and 25.1 s.
  battle.runSeconds(24.9);
  expect(spawn).toHaveBeenCalledTimes(1);
  battle.runSeconds(0.2);
  expect(spawn).toHaveBeenCalledTimes(2);
});
