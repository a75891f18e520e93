/** The offer of an ally at the start of a stage. If the player has allies 2 and 3, all three merge into ally 4. */
import { Enum_ADShare, Enum_AdShareType, Enum_Audio, Enum_Gb } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { act, type Node, type Vec2 } from '../../engine';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { allyKinds } from '../ally/allies';
import { Direction } from '../map/path';
import type { CEntityWorld } from './CEntityWorld';

export const ONLY_ALLY_ROW = 1;
const LINE_SKELETON = 'skel_friend_mergeline';
const FLASH_SKELETON = 'skel_friend_mergeffect';
/** Positions of the three allies before they merge, relative to the centre, and rotations of their lines to it. */
const mergePoints = [
  { x: 0, y: 280, rotation: 270 },
  { x: -280, y: 0, rotation: 180 },
  { x: 280, y: 0, rotation: 0 },
];
/** Degrees by which `mergePoints` are rotated, for three directions of the path. */
const pivotRotations: Readonly<Record<number, number>> = {
  [Direction.Up]: 0,
  [Direction.Down]: 180,
  [Direction.Left]: 270,
};
const ROTATION_FOR_OTHER_DIRECTIONS = 90;

/** Whether the stage may offer an ally now: if `friend` is 0 in its table row, only after some losses in a row. */
export function isAllyDue({ curLevel, levelData }: CEntityWorld): boolean {
  if (curLevel <= GConfig.getIntegerParameter(Enum_Gb.friendLevel) || levelData.boss !== 0) return false;
  if (levelData.friend === 0 && GValue.Level_FailCount < GConfig.getIntegerParameter(Enum_Gb.friendFailCount))
    return false;
  // a missing parameter is NaN: then the comparison is false, and there is no limit
  return !(TData.getTodayFriendCount() >= GConfig.getIntegerParameter(Enum_Gb.friendTodayCount));
}

/** Pauses the battle and offers an ally in a popup, which also shows the video or share that the ally may cost. */
export function offerAllyIfDue(world: CEntityWorld): void {
  if (!isAllyDue(world)) return;

  const offerType = ADShareMgr.getActualAdShare(Enum_ADShare.AS_Friend);
  const hasVideoOrShare = offerType === Enum_AdShareType.Ad || offerType === Enum_AdShareType.Share;
  const row = GConfig.getFriendData(ONLY_ALLY_ROW);
  if (!row || !hasVideoOrShare) return;

  world.inGuide = true;
  world.player.stopMove();
  const close = () => {
    world.inGuide = false;
    world.player.resumeMove();
  };
  const accept = () => {
    if (canMerge()) mergeAllies(world);
    else world.addEntitySys.addFriend(ONLY_ALLY_ROW);
    close();
  };

  GFunc.createPrefabByName('PanelFriend', GValue.PanelParent, (panel) =>
    panel ? panel.init(row, offerType, accept, close) : close(),
  );
  world.setTouching(true); // ends slow motion, which would also slow down the popup
}

export const canMerge = () =>
  GFunc.isHaveFriend2() && GFunc.isHaveFriend3() && allyKinds[4]?.row(ONLY_ALLY_ROW) !== undefined;

/** Allies 2 and 3 wait for ally 1, then all fly to points around the middle of the view, where ally 4 replaces them. */
export function mergeAllies(world: CEntityWorld): void {
  const { enemyNode: layerOfOtherAllies, mapWall: layerOfAlly4 } = world.addEntitySys;
  for (const name of [LINE_SKELETON, FLASH_SKELETON]) GFunc.load_skel(`skel/${name}/${name}`);

  world.mapStop = true;
  const comesToMerge = true;
  world.addEntitySys.addFriend(ONLY_ALLY_ROW, comesToMerge);
  const centre = layerOfAlly4.toLocal(GValue.ViewCenter);
  const rotation = pivotRotations[world.mapMgr.curDirTag] ?? ROTATION_FOR_OTHER_DIRECTIONS;
  const pivot = addNode(layerOfAlly4, 'merge', { ...centre, rotation });
  for (const kind of [world.Friend2s, world.Friend3s]) for (const ally of kind.values()) ally.setStopMove(true);

  const gatherAllies = () =>
    [world.Friends, world.Friend2s, world.Friend3s].forEach((kind, i) => {
      const position = layerOfOtherAllies.toLocal(pivot.toWorld(mergePoints[i]!));
      for (const ally of [...kind.values()]) ally.moveToPos(position); // there the ally disappears
    });
  const playMergeEffects = () => {
    GAudio.playSound(Enum_Audio.friend_merge);
    for (const { rotation, ...at } of mergePoints) playSkeletonOnce(pivot, LINE_SKELETON, at, rotation);
  };
  const finishMerge = () => {
    playSkeletonOnce(pivot, FLASH_SKELETON, { x: 0, y: 0 }, 0);
    world.addEntitySys.addFriend4(ONLY_ALLY_ROW, centre);
    world.mapStop = false;
  };

  world.node.run(
    act.wait(25 * frameTime), // meanwhile ally 1 comes in
    gatherAllies,
    act.wait(9 * frameTime),
    playMergeEffects,
    act.wait(15 * frameTime),
    finishMerge,
  );
}

function playSkeletonOnce(parent: Node, name: string, at: Vec2, rotation: number): void {
  const node = addNode(parent, name, { ...at, rotation, z: 999 });
  GFunc.create_skel(node, name, 'idle', { skin: 'default' }).onComplete(() => node.destroy(), node);
}
