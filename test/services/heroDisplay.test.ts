/** How the hero is shown outside the battle, tested with the real battle world. */
import { expect, test } from 'vitest';
import { CEntityKnife } from '../../src/battle/knife/CEntityKnife';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { ConfigFriendData, ConfigPropertyArmsMainData } from '../../src/config/records/upgrades';
import { Collider, Node } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { addUpgradeRow } from '../battle/deputy/weapons';
import { openWorld } from '../support/battle';

test('the hero and its knife rings keep their positions when they move into another screen and back', () => {
  const { world } = openWorld({ css: { x: 390, y: 844 } });
  const { player, addEntitySys } = world;
  const parts = [player.node, ...player.ringHolders().map(({ node }) => node)];
  // World coordinates don't depend on the parent, so they can be compared before and after the
  // move. Rounding hides small errors of the conversion.
  const places = () => parts.map((node) => node.toWorld()).flatMap(({ x, y }) => [Math.round(x), Math.round(y)]);
  const before = places();
  const ui = new Node('ui');
  GValue.Root_Canvas.add(ui);
  GFunc.changePlayerParentToUI(ui);
  expect(parts.every((node) => node.parent === ui)).toBe(true);
  expect(places()).toEqual(before);

  GFunc.changePlayerParentToMap();
  expect(places()).toEqual(before);
  // The order follows `parts`, the hero first and then its rings. They go back to different
  // layers, so one common parent for all would be wrong here.
  expect(parts.map((node) => node.parent)).toEqual([
    addEntitySys.playerNode,
    ...player.ringHolders().map(() => addEntitySys.weaponNode),
  ]);
});

test('a new edge ring is saved and has its knives at once, and is hidden together with the hero', () => {
  const { world } = openWorld({ record: { stage: 20 } });
  GFunc.addPlayerEdgeKnife();
  // The knives are counted without running the engine in between, so they must exist as soon as
  // the call returns. The saved value is the stage of the record, 20.
  expect([TData.getEdgeKnifeStage(), world.player.followPlayerEdge?.knivesCmp.knives.length]).toEqual([20, 6]);
  GFunc.setPlayerVisible(false);
  // Hiding sets the opacity to 0 on the holder of every ring, the new edge ring included.
  expect(world.player.ringHolders().every(({ node }) => node.opacity === 0)).toBe(true);
});

test('the knives of previews can not hit enemies, and are destroyed with the preview', () => {
  addUpgradeRow(DWType.Fire, { atk: 33, var: '3.5*166' });
  openWorld({ record: { cur_sub: DWType.Fire } });
  // The set holds each collision group once, so comparing it with only 'default' proves that no
  // collider of the preview is in another group.
  const groupsOf = (show: Node) => new Set(show.getAllInSubtree(Collider).map(({ node }) => node.group));
  const main = Object.assign(new ConfigPropertyArmsMainData(), { imageId: 3 });
  expect(GFunc.createPlayerShow(main).children).toHaveLength(3);

  // Once an edge ring is saved, the next preview has one child more, 4 instead of 3.
  TData.addEdgeKnife();
  const show = GFunc.createPlayerShow(main);
  expect(show.children).toHaveLength(4);

  // The knives are collected before the preview is destroyed, so that their validity can be
  // checked afterwards.
  const knives = show.getAllInSubtree(CEntityKnife);
  expect(knives).toHaveLength(12);
  expect(groupsOf(show)).toEqual(new Set(['default']));

  show.destroy();
  expect(knives.some((knife) => knife.isValid)).toBe(false);

  const ally = Object.assign(new ConfigFriendData(), { knifeCount: 6, knifeRadius: 50, speedRotate: 300 });
  const friend = GFunc.createFriendShow(ally, { pulse: true });
  expect(friend.getAllInSubtree(CEntityKnife)).toHaveLength(12);
  expect(groupsOf(friend)).toEqual(new Set(['default']));
});
