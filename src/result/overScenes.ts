/** Animations of the result screen: the title, the next stage, the gold that counts up, and the buttons. All times
 *  in `playTimeline` are in frames. */
import { hudImages } from '../battle/hud/pictures';
import { actInFrames, playTimeline } from '../common/beats';
import { Enum_Audio, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { WeaponCount } from '../common/rings';
import { addNode, addNumber, setLook, showNumber } from '../common/widgets/parts';
import { act, type Node, Sprite } from '../engine';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import { turnKnivesIntoCoins } from './knivesToCoins';
import type { PanelOver } from './PanelOver';
import { slideStrip } from './passStrip';
import { overUI } from './pictures';

const { fadeTo, moveBy, moveTo, scaleTo, wait } = actInFrames;

/** Distance by which the reward box slides in. */
const BOX_SLIDE = 73;
const YELLOW = { r: 255, g: 204, b: 0 };

function hideParts(panel: PanelOver): void {
  const { btnGet3Node, times3Node, btnGetNode, btnGet10Node } = panel;
  panel.shieldNode.active = true;
  for (const node of [panel.levelNode, panel.rewardNode, panel.goldGroup]) node.active = false;
  for (const node of [btnGet3Node, times3Node, btnGetNode, btnGet10Node]) node.opacity = 0;
}

// --- After a lost stage

export function enterLost(panel: PanelOver): void {
  const { levelNode, layerNode, faildNode, btnGet3Node } = panel;
  hideParts(panel);
  faildNode.opacity = 0;

  const number = { x: levelNode.x, y: levelNode.y + 70 };
  const { x, y } = GValue.GameUI.curLevNum.parent!;

  playTimeline(panel, [
    [0, levelNode, { active: true, x, y }, moveTo(11, number.x, number.y)],
    [0, layerNode, { opacity: 1 }],
    [5, () => GAudio.playSound(Enum_Audio.overFailed)],
    [5, faildNode, { scale: 2.8, opacity: 255 }, scaleTo(5, 0.85), scaleTo(3, 1)],
    [10, layerNode, {}, fadeTo(6, 255)],
    [18, () => openBox(panel)],
    [18, () => panel.takeBattleGold()],
    [22, () => countGold(panel, 6)],
    [42, () => unfoldBox(panel)],
    [50, () => panel.showGift()],
    [50, () => showTripleButton(panel)],
    [btnGet3Node.active ? 90 : 50, () => showPlainButton(panel)],
  ]);
}

// --- After a won stage

export function enterWon(panel: PanelOver): void {
  const { successNode, sucFontNode: title, sucRewardNode, levelNode, layerNode, outcome } = panel;
  hideParts(panel);
  sucRewardNode.opacity = 0;
  layerNode.opacity = 1;

  const goOn = () => {
    successNode.active = false;
    levelNode.active = false;
    layerNode.opacity = 255;
    showNextStage(panel);
  };

  GAudio.playSound(Enum_Audio.overSuccess);
  playTimeline(panel, [
    [0, title, { scale: 2.8 }, scaleTo(5, 0.85), () => addEcho(title), scaleTo(3, 1)],
    [5, () => addRays(title)],
    [5, levelNode, { active: true }],
    [13, sucRewardNode, {}, fadeTo(5, 255)],
    outcome.goldFail
      ? [31, goOn]
      : [21, () => GValue.EntityWorld.gamePass(() => panel.isValid && panel.after(8 * frameTime, goOn))],
  ]);
}

/** Adds rays that turn behind the title. Together they look like a flat sun. */
function addRays(title: Node): void {
  const sun = addNode(title.parent!, 'sun', { z: -1, scaleX: 0.3, scaleY: 0.2 });
  sun.run(scaleTo(3, 1.15, 0.72), scaleTo(4, 1, 0.62));
  overUI.add(sun, 'rays').run(act.forever(act.rotateBy(1, 15)));
}

function addEcho(title: Node): void {
  const copy = addNode(title.parent!, 'echo', { x: title.x, y: title.y, scale: 0.85 });
  copy.getOrAdd(Sprite).frame = title.get(Sprite)!.frame;
  copy.run(act.together(scaleTo(5, 1.65), fadeTo(5, 0)), act.destroySelf);
}

/** If the stage map is unlocked, it shows a newly reached stage. Until then the strip of stage numbers does. */
function showNextStage(panel: PanelOver): void {
  panel.isMainmap = GFunc.is_mainmap_unlock(true);

  const passed = () => panel.isValid && panel.after(frameTime, () => showStripAndReward(panel));

  if (panel.isMainmap && panel.outcome.isNewStage) panel.after(0.5, () => GFunc.popup_mainmap(true, passed));
  else showStripAndReward(panel);
}

function showStripAndReward(panel: PanelOver): void {
  const { passNode, isMainmap, lvList } = panel;
  passNode.active = !isMainmap;
  passNode.y += 60;
  passNode.run(moveBy(6, 0, -60));

  panel.takeBattleGold();

  let rewardFrame = isMainmap ? 0 : 17;
  const hasNextStage = lvList[2]!.active;
  if (!isMainmap && hasNextStage) {
    playTimeline(panel, [[21, () => slideStrip(panel)]]);
    rewardFrame = 38;
  }
  panel.after(rewardFrame * frameTime, () => showReward(panel));
}

/** Opens the reward box. The hero enters below it, and its spare knives turn into gold. */
function showReward(panel: PanelOver): void {
  const { player } = GValue.EntityWorld;
  const spare = player.getKnivesCount() - WeaponCount;
  const { height } = GValue.Size_View;

  const enterHero = () => {
    GFunc.changePlayerParentToUI(panel.node);
    player.playMoveAct({ x: 0, y: (-0.5 * height) / GValue.MapScale - 100 }, { x: 0, y: -0.3 * height });
  };

  const delay = spare > 0 ? 20 : 0;
  openBox(panel);
  playTimeline(panel, [
    [2, () => countGold(panel, 14)],
    [20, enterHero],
    ...(spare > 0
      ? ([
          [41, () => turnKnivesIntoCoins(panel, spare)],
          [56, () => showBonus(panel)],
        ] as const)
      : []),
    [56 + delay, () => GFunc.changePlayerParentToMap()],
    [56 + delay, () => unfoldBox(panel, () => showTenTimesButton(panel))],
  ]);

  if (panel.tenTimesIcon) return;
  playTimeline(panel, [
    [63 + delay, () => showTripleButton(panel)],
    [(panel.btnGet3Node.active ? 120 : 83) + delay, () => showPlainButton(panel)],
  ]);
}

function showBonus(panel: PanelOver): void {
  const { addNode, addNum, outcome, goldCount } = panel;
  panel.addGoldCount = outcome.bonus;
  const number = addNumber(addNum, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 2, scale: 0.56 });
  showNumber(number, `+${KVTools.numberToString(outcome.bonus)}`);
  number.color = YELLOW;

  const count = () => {
    GAudio.playSound(Enum_Audio.overGoldChange);
    panel.countUp(goldCount + outcome.bonus, outcome.bonus, 7 * frameTime);
  };

  setLook(addNode, { active: true, scale: 0.7 });
  addNode.run(scaleTo(4, 1), wait(30), fadeTo(2, 0), count);
}

// --- The reward box

function openBox({ rewardNode, rewardBgNode }: PanelOver): void {
  setLook(rewardNode, { active: true, y: rewardNode.y - BOX_SLIDE });
  rewardNode.run(moveBy(4, 0, BOX_SLIDE));
  rewardBgNode.scaleY = 0.06;
  rewardBgNode.run(scaleTo(4, 1, 0.5));
}
function unfoldBox({ rewardBgNode }: PanelOver, done = () => {}): void {
  rewardBgNode.run(scaleTo(4, 1, 1.05), scaleTo(3, 1), done);
}

function countGold(panel: PanelOver, length: number): void {
  GAudio.playSound(Enum_Audio.overGoldChange);
  panel.setGoldShow(0);
  panel.goldGroup.active = true;

  panel.goldIcon.run(scaleTo(5, 1.65), scaleTo(4, 1));
  setLook(panel.goldNum, { scale: 0.6 });
  panel.goldNum.run(scaleTo(8, 2.05), scaleTo(6, 1.85), scaleTo(2, 0.95), scaleTo(4, 1));

  panel.countUp(panel.goldCount, panel.goldCount, length * frameTime);
}

// --- Showing the buttons. As soon as the first one is ready, the screen can be touched

function showTripleButton(panel: PanelOver): void {
  const { btnGet3Node: button, times3Node: times, skel3Light: shine, shieldNode } = panel;
  if (!button.active) return;

  const ready = () => {
    shieldNode.active = false;
    shine.node.active = true;
    GFunc.set_action_btn(button, shine);
    setLook(times, { opacity: 255, scale: 0.5 });
    times.run(scaleTo(4, 1));
  };

  setLook(button, { scale: 0.75 });
  const come = act.together(scaleTo(3, 1.05), fadeTo(3, 255));
  button.run(come, scaleTo(3, 0.95), scaleTo(3, 1), ready);
}

function showPlainButton(panel: PanelOver): void {
  const { btnGetNode: button, shieldNode } = panel;
  if (!button.active) return;

  const ready = () => {
    shieldNode.active = false;
    panel.showGift();
  };

  button.opacity = 0;
  button.run(fadeTo(5, 255), ready);
}

/** Lets the "ten times" icon fly into its button. */
function showTenTimesButton(panel: PanelOver): void {
  const { tenTimesIcon: icon, times10Icon: slot, btnGet10Node: button, times10Node: times, colorBarSkel: bar } = panel;
  if (!icon) return;

  const to = panel.uiNode.toLocal(slot.toWorld());
  const jump = act.together(moveBy(4, 40, -187), scaleTo(4, 1.5));
  const land = act.together(moveTo(4, to.x, to.y), scaleTo(4, 1));

  const settle = () => {
    GFunc.changeParent(icon, slot);
    // the button may still be growing, so the icon's scale is set again
    setLook(icon, { x: 0, y: 0, scale: 1 });
  };
  overUI.setImage(icon.child('icon')!, 'icon10');

  const come = () => {
    GAudio.playSound(Enum_Audio.tenTimes);
    setLook(bar.node, { active: true, z: 20 });
    bar.play('play');
    panel.showGift();
  };

  const ready = () => {
    shineAcross(button);
    panel.shieldNode.active = false;
    GFunc.set_action_btn(button);
    times.run(scaleTo(10, 1.38), scaleTo(5, 1));
  };

  playTimeline(panel, [
    [0, icon, {}, jump, land, scaleTo(3, 1.15), scaleTo(3, 1), settle],
    [0, icon.child('light')!, {}, scaleTo(6, 0)],
    [8, come],
    [8, button, { scale: 0.6, opacity: 255 }, scaleTo(4, 1.05), scaleTo(4, 1), ready],
    [67, () => showPlainButton(panel)],
  ]);
}

function shineAcross(button: Node): void {
  const light = overUI.add(button, 'light0', { x: -160, y: 8 });
  const across = act.together(moveTo(4, -3, 8), scaleTo(4, 1.1, 1));
  const away = act.together(moveTo(5, 184, 8), scaleTo(4, 0.7, 1));
  light.run(across, away, act.destroySelf);
}
