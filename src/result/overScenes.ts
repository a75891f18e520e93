/** Animations of the result screen: the title, the next stage, the gold that counts up, and the buttons. The number
 *  at the beginning of each entry for `playTimeline` is an animation frame. */
import { hudImages } from '../battle/hud/pictures';
import { actInFrames, playTimeline } from '../common/beats';
import { Enum_Audio, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { WeaponCount as knivesAtStart } from '../common/rings';
import { addNode, addNumber, setLook, showNumberResizingParent } from '../common/widgets/parts';
import { act, type Node, Sprite } from '../engine';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import { turnKnivesIntoCoins } from './knivesToCoins';
import type { PanelOver } from './PanelOver';
import { slideStrip } from './passStrip';
import { overUI } from './pictures';

const BOX_SLIDE_DISTANCE = 73;
const YELLOW = { r: 255, g: 204, b: 0 };
const BARELY_VISIBLE = 1;

function hidePartsAndBlockTouches(panel: PanelOver): void {
  const { btnGet3Node, times3Node, btnGetNode, btnGet10Node } = panel;
  panel.shieldNode.active = true;
  for (const node of [panel.levelNode, panel.rewardNode, panel.goldGroup]) node.active = false;
  for (const node of [btnGet3Node, times3Node, btnGetNode, btnGet10Node]) node.opacity = 0;
}

export function animateLoss(panel: PanelOver): void {
  const { levelNode: stageNumber, layerNode: overlay, faildNode: title } = panel;
  hidePartsAndBlockTouches(panel);
  title.opacity = 0;

  const { x, y } = GValue.GameUI.curLevNum.parent!;
  const positionInHud = { x, y };
  const finalPosition = { x: stageNumber.x, y: stageNumber.y + 70 };
  const goldFrame = 18;

  playTimeline(panel, [
    [0, stageNumber, { active: true, ...positionInHud }, actInFrames.moveTo(11, finalPosition.x, finalPosition.y)],
    [0, overlay, { opacity: BARELY_VISIBLE }],
    [5, () => GAudio.playSound(Enum_Audio.overFailed)],
    [5, title, { scale: 2.8, opacity: 255 }, actInFrames.scaleTo(5, 0.85), actInFrames.scaleTo(3, 1)],
    [10, overlay, {}, actInFrames.fadeTo(6, 255)],
    [goldFrame, () => openBoxHalfway(panel)],
    [goldFrame, () => includeGoldAndPlanPlainButton(panel, goldFrame)],
    [22, () => showGoldCountingUp(panel, 6 * frameTime)],
    [42, () => openBoxFully(panel)],
    [50, () => panel.showGift()],
    [50, () => showTripleButtonIfOffered(panel)],
  ]);
}

/** Decides only now whether there is gold to triple, because coins may still have been flying when the hero died. */
function includeGoldAndPlanPlainButton(panel: PanelOver, currentFrame: number): void {
  panel.includeBattleGold();
  const canTriple = panel.totalGold > 0;
  if (!canTriple) panel.removeTripleButton();

  const plainButtonFrame = canTriple ? 90 : 50;
  playTimeline(panel, [[plainButtonFrame - currentFrame, () => showPlainButton(panel)]]);
}

export function animateWin(panel: PanelOver): void {
  const { successNode, sucFontNode: title, sucRewardNode: stamina, levelNode: stageNumber, outcome } = panel;
  const { layerNode: overlay } = panel;
  hidePartsAndBlockTouches(panel);
  stamina.opacity = 0;
  overlay.opacity = BARELY_VISIBLE;

  const hideTitleAndGoOn = () => {
    successNode.active = false;
    stageNumber.active = false;
    overlay.opacity = 255;
    showProgressAndReward(panel);
  };
  const onHeroLeaving = () => panel.isValid && panel.after(8 * frameTime, hideTitleAndGoOn);
  const leaveMap = () => GValue.EntityWorld.gamePass(onHeroLeaving);
  const hasHeroDied = outcome.goldFail; // in a gold stage, which always counts as won

  GAudio.playSound(Enum_Audio.overSuccess);
  playTimeline(panel, [
    [0, title, { scale: 2.8 }, actInFrames.scaleTo(5, 0.85), () => addFadingCopy(title), actInFrames.scaleTo(3, 1)],
    [5, () => addRays(title)],
    [5, stageNumber, { active: true }],
    [13, stamina, {}, actInFrames.fadeTo(5, 255)],
    hasHeroDied ? [31, hideTitleAndGoOn] : [21, leaveMap],
  ]);
}

function addRays(title: Node): void {
  const sun = addNode(title.parent!, 'sun', { z: -1, scaleX: 0.3, scaleY: 0.2 });
  sun.run(actInFrames.scaleTo(3, 1.15, 0.72), actInFrames.scaleTo(4, 1, 0.62));
  overUI.add(sun, 'rays').run(act.forever(act.rotateBy(1, 15)));
}

function addFadingCopy(title: Node): void {
  const copy = addNode(title.parent!, 'echo', { x: title.x, y: title.y, scale: 0.85 });
  copy.getOrAdd(Sprite).frame = title.get(Sprite)!.frame;
  copy.run(act.together(actInFrames.scaleTo(5, 1.65), actInFrames.fadeTo(5, 0)), act.destroySelf);
}

/** Shows the reward. If the player's newest stage was won, the stage map may open first. */
function showProgressAndReward(panel: PanelOver): void {
  const evenBeforeThisWin = true;
  panel.isMainmap = GFunc.is_mainmap_unlock(evenBeforeThisWin);

  const isAfterWin = true;
  const closed = () => panel.isValid && panel.after(frameTime, () => showStripAndReward(panel));
  if (panel.isMainmap && panel.outcome.isNewStage) panel.after(0.5, () => GFunc.popup_mainmap(isAfterWin, closed));
  else showStripAndReward(panel);
}

function showStripAndReward(panel: PanelOver): void {
  const { passNode: strip, isMainmap, lvList } = panel;
  const hasStrip = !isMainmap; // players with a stage map see their progress there
  strip.active = hasStrip;
  strip.y += 60;
  strip.run(actInFrames.moveBy(6, 0, -60));

  panel.includeBattleGold();

  // the reward waits until the strip with the player's progress has stopped moving
  const framesToRest = 17;
  let rewardFrame = hasStrip ? framesToRest : 0;
  const hasNextStage = lvList[2]!.active;
  if (hasStrip && hasNextStage) {
    const slideFrame = 21;
    panel.after(slideFrame * frameTime, () => slideStrip(panel));
    rewardFrame = slideFrame + framesToRest;
  }
  panel.after(rewardFrame * frameTime, () => showReward(panel));
}

/** Opens the reward box. The hero enters below it, spare knives turn into coins, and then the buttons appear. All
 *  timelines run at the same time: their numbers are frames from now. */
function showReward(panel: PanelOver): void {
  const { player } = GValue.EntityWorld;
  const { height } = GValue.Size_View;

  const enterHero = () => {
    // both in the panel's units; `MapScale` is at most 1, and only moves the start further down
    const belowScreen = { x: 0, y: (-0.5 * height) / GValue.MapScale - 100 };
    const belowBox = { x: 0, y: -0.3 * height };
    GFunc.changePlayerParentToUI(panel.node);
    player.playMoveAct(belowScreen, belowBox);
  };

  openBoxHalfway(panel);
  playTimeline(panel, [
    [2, () => showGoldCountingUp(panel, 14 * frameTime)],
    [20, enterHero],
  ]);

  const spareKnives = player.getKnivesCount() - knivesAtStart;
  if (spareKnives > 0)
    playTimeline(panel, [
      [41, () => turnKnivesIntoCoins(panel, spareKnives)],
      [56, () => showBonusAndCountUp(panel)],
    ]);

  const framesForKnives = spareKnives > 0 ? 20 : 0;
  playTimeline(panel, [
    [56 + framesForKnives, () => GFunc.changePlayerParentToMap()],
    [56 + framesForKnives, () => openBoxFully(panel, () => showButtonsIfTenTimes(panel))],
  ]);

  // if tenfold gold is offered, `showButtonsIfTenTimes` shows the buttons
  if (panel.tenTimesIcon) return;
  const isTripleOffered = panel.btnGet3Node.active;
  const plainButtonFrame = isTripleOffered ? 120 : 83;
  playTimeline(panel, [
    [63 + framesForKnives, () => showTripleButtonIfOffered(panel)],
    [plainButtonFrame + framesForKnives, () => showPlainButton(panel)],
  ]);
}

/** Shows the bonus for spare knives beside the gold, then counts the gold up by it. */
function showBonusAndCountUp(panel: PanelOver): void {
  const { addNode: bonusNode, addNum: numberHolder, goldCount } = panel;
  const { bonus } = panel.outcome;
  panel.addGoldCount = bonus; // for a press on a button, which shows all gold at once

  const number = addNumber(numberHolder, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 2, scale: 0.56 });
  showNumberResizingParent(number, `+${KVTools.numberToString(bonus)}`);
  number.color = YELLOW;

  const countBonus = () => {
    GAudio.playSound(Enum_Audio.overGoldChange);
    panel.countUp({ added: bonus, to: goldCount + bonus, seconds: 7 * frameTime });
  };

  setLook(bonusNode, { active: true, scale: 0.7 });
  bonusNode.run(actInFrames.scaleTo(4, 1), actInFrames.wait(30), actInFrames.fadeTo(2, 0), countBonus);
}

function openBoxHalfway({ rewardNode, rewardBgNode }: PanelOver): void {
  setLook(rewardNode, { active: true, y: rewardNode.y - BOX_SLIDE_DISTANCE });
  rewardNode.run(actInFrames.moveBy(4, 0, BOX_SLIDE_DISTANCE));
  rewardBgNode.scaleY = 0.06;
  rewardBgNode.run(actInFrames.scaleTo(4, 1, 0.5));
}
function openBoxFully({ rewardBgNode }: PanelOver, done = () => {}): void {
  rewardBgNode.run(actInFrames.scaleTo(4, 1, 1.05), actInFrames.scaleTo(3, 1), done);
}

function showGoldCountingUp(panel: PanelOver, seconds: number): void {
  GAudio.playSound(Enum_Audio.overGoldChange);
  panel.setGoldShow(0);
  panel.goldGroup.active = true;

  panel.goldIcon.run(actInFrames.scaleTo(5, 1.65), actInFrames.scaleTo(4, 1));
  setLook(panel.goldNum, { scale: 0.6 });
  panel.goldNum.run(
    actInFrames.scaleTo(8, 2.05),
    actInFrames.scaleTo(6, 1.85),
    actInFrames.scaleTo(2, 0.95),
    actInFrames.scaleTo(4, 1),
  );

  const { goldCount } = panel;
  panel.countUp({ added: goldCount, to: goldCount, seconds });
}

// --- Showing the buttons. As soon as the first one is ready, the screen can be touched

function showTripleButtonIfOffered(panel: PanelOver): void {
  const { btnGet3Node: button, times3Node: times, skel3Light: shine, shieldNode } = panel;
  if (!button.active) return;

  const onShown = () => {
    shieldNode.active = false;
    shine.node.active = true;
    GFunc.set_action_btn(button, shine);
    setLook(times, { opacity: 255, scale: 0.5 });
    times.run(actInFrames.scaleTo(4, 1));
  };

  setLook(button, { scale: 0.75 });
  const appear = act.together(actInFrames.scaleTo(3, 1.05), actInFrames.fadeTo(3, 255));
  button.run(appear, actInFrames.scaleTo(3, 0.95), actInFrames.scaleTo(3, 1), onShown);
}

function showPlainButton(panel: PanelOver): void {
  const { btnGetNode: button, shieldNode } = panel;
  if (!button.active) return;

  const onShown = () => {
    shieldNode.active = false;
    panel.showGift();
  };

  button.opacity = 0;
  button.run(actInFrames.fadeTo(5, 255), onShown);
}

/** If tenfold gold is offered, lets its icon fly into the button for it, and later shows the plain button, too. */
function showButtonsIfTenTimes(panel: PanelOver): void {
  const { tenTimesIcon: icon, times10Icon: slot, btnGet10Node: button, times10Node: times } = panel;
  const { colorBarSkel: colorBars } = panel;
  if (!icon) return;

  const to = panel.uiNode.toLocal(slot.toWorld());
  const [jumpFrames, landFrames] = [4, 4];
  const jump = act.together(actInFrames.moveBy(jumpFrames, 40, -187), actInFrames.scaleTo(jumpFrames, 1.5));
  const land = act.together(actInFrames.moveTo(landFrames, to.x, to.y), actInFrames.scaleTo(landFrames, 1));
  const landedFrame = jumpFrames + landFrames;

  const putIconIntoSlot = () => {
    GFunc.changeParent(icon, slot);
    // centres the icon, because the slot has moved a little since the icon's flight began
    setLook(icon, { x: 0, y: 0, scale: 1 });
  };
  overUI.setImage(icon.child('icon')!, 'icon10');

  const showColorBarsAndGift = () => {
    GAudio.playSound(Enum_Audio.tenTimes);
    setLook(colorBars.node, { active: true, z: 20 });
    colorBars.play('play');
    panel.showGift();
  };

  const onShown = () => {
    shineAcross(button);
    panel.shieldNode.active = false;
    GFunc.set_action_btn(button);
    times.run(actInFrames.scaleTo(10, 1.38), actInFrames.scaleTo(5, 1));
  };

  playTimeline(panel, [
    [0, icon, {}, jump, land, actInFrames.scaleTo(3, 1.15), actInFrames.scaleTo(3, 1), putIconIntoSlot],
    [0, icon.child('light')!, {}, actInFrames.scaleTo(6, 0)],
    [landedFrame, showColorBarsAndGift],
    [
      landedFrame,
      button,
      { scale: 0.6, opacity: 255 },
      actInFrames.scaleTo(4, 1.05),
      actInFrames.scaleTo(4, 1),
      onShown,
    ],
    [67, () => showPlainButton(panel)],
  ]);
}

function shineAcross(button: Node): void {
  const light = overUI.add(button, 'light0', { x: -160, y: 8 });
  const across = act.together(actInFrames.moveTo(4, -3, 8), actInFrames.scaleTo(4, 1.1, 1));
  const away = act.together(actInFrames.moveTo(5, 184, 8), actInFrames.scaleTo(4, 0.7, 1));
  light.run(across, away, act.destroySelf);
}
