/** The end of a stage, after a win or when the hero dies and is not revived. */
import type { Stamina } from '../../common/amounts';
import { Enum_ADShare, Enum_Gb, Enum_GuideStep, Enum_Loading, Enum_PropertyId } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { DWType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { Vec2 } from '../../engine';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { GSDK } from '../../platform/GSDK';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import type { Popups } from '../../services/popupTypes';
import { registeredBosses } from '../boss/live';
import { wholeGold } from '../hud/gold';
import type { CEntityWorld } from './CEntityWorld';
import { showLoadingCover } from './cover';
import { goHome } from './goHome';
import { settleStage, tellHomeScreenGold } from './outcome';
import { SLIGHT_SECONDS } from './shake';

const RESULT_DELAY_SECONDS = 0.5;
/** Seconds from a boss's call of `winStageWithWeapon` to the result. Meanwhile the boss pays gold, and its star flies
 *  apart. */
const RESULT_DELAY_AFTER_BOSS = 1.5;
/** The longest time in seconds that `winIfOver` waits for a boss to call `winStageWithWeapon`. */
const LONGEST_BOSS_DEATH = 5;
const WON = true;
const REPORTED_STAGES = 5;
export const StageReport = { started: 1, won: 2, lost: 3 } as const;

export class Ending {
  lastDeathInView: Vec2 = { x: 0, y: 0 };
  /** Whether the win or loss is final: only the first one counts. */
  private isDecided = false;
  /** Whether a dying boss has called `winStageWithWeapon` when it was too early to win. */
  private hasBossCalledTooEarly = false;

  constructor(private readonly world: CEntityWorld) {}

  private get unlockedWeapon(): DWType | 0 {
    return GFunc.getOverUnlockFun(this.world.levelData);
  }

  /** Called at the end of each tick of the battle. Does nothing while the hero is dead. */
  winIfOver(): void {
    const { world } = this;
    if (!world.mapMgr.mapOver || !world.waves.isOver || world.encounter.isRunning || world.Enemys.length > 0) return;
    const isIconFlying = !world.gameUI.tenTimesOver;
    if (isIconFlying || world.player.isDead || registeredBosses().length > 0) return;

    this.stopBattle(); // from now on, this function is no longer called
    if (this.unlockedWeapon === 0) {
      world.after(RESULT_DELAY_SECONDS, () => this.endStage(WON));
      return;
    }

    // a dying boss usually calls `winStageWithWeapon` itself, and the first call wins
    const mayBossStillCall = world.hasBoss && !this.hasBossCalledTooEarly;
    const delay = mayBossStillCall ? LONGEST_BOSS_DEATH : 0;
    world.after(delay, () => this.winStageWithWeapon(this.lastDeathInView));
  }

  private stopBattle(): void {
    const { world } = this;
    world.player.gameOver();
    world.m_gameOver = true;
    world.setTouching(true);
  }

  /** Wins a stage that unlocks a second weapon; in other stages, this does nothing. */
  winStageWithWeapon(deathInView: Vec2): void {
    const { world, unlockedWeapon: weapon } = this;
    if (weapon === 0 || this.isDecided) return;

    const isTooEarly = world.player.isDead || world.encounter.hasBossLeft;
    if (isTooEarly) {
      this.hasBossCalledTooEarly = true; // `winIfOver` wins the stage later, without waiting for another call
      return;
    }

    this.stopBattle();
    this.isDecided = true;

    const hadWeaponBefore = TData.getListSub().includes(weapon);
    const showWin = () => this.showResult(WON);
    world.after(world.hasBoss ? RESULT_DELAY_AFTER_BOSS : RESULT_DELAY_SECONDS, () => {
      this.reportAndSaveResult(WON); // also gives the player the weapon
      if (hadWeaponBefore) return showWin();
      this.openPopup('PanelNew', (panel) => (panel ? panel.create(weapon, deathInView, showWin) : showWin()));
    });
  }

  endStage(win: boolean): void {
    if (this.isDecided) return;
    this.isDecided = true;
    this.reportAndSaveResult(win);
    this.showResult(win);
  }

  /** Reports and saves the result, before any screen shows it. */
  private reportAndSaveResult(win: boolean): void {
    this.world.m_gameOver = true;
    this.reportResult(win);
    if (!win) countLoss(this.world.curLevel);
    settleStage(win, this.staminaForWin);
  }

  private get staminaForWin(): Stamina {
    return GConfig.getIntegerParameter(Enum_Gb.StagePower);
  }

  private showResult(win: boolean): void {
    const { world } = this;
    this.openPopup('PanelOver', (panel) => {
      if (panel) panel.create(win, wholeGold(world.gameUI.earnedGold), this.staminaForWin);
      else {
        tellHomeScreenGold(settleStage(win, this.staminaForWin).paid);
        goHome();
      }
      reachGuideStep(Enum_GuideStep.StageOver);
    });
  }

  private reportResult(win: boolean): void {
    const { curLevel: stage, dieCount } = this.world;
    reportIfEarlyStage(Enum_Loading.FstStageOver, stage);
    GSDK.sendDieCount(stage, dieCount);
    if (!win) GSDK.sendStageFail(stage);
    GSDK.send_bi_stage(win ? StageReport.won : StageReport.lost, stage);

    const { x: firstStage, y: lastStage } = KVTools.stringToPoint(GConfig.getGbData(Enum_Gb.WeaponReport), '*');
    const areWeaponsReported = firstStage <= stage && stage <= lastStage;
    if (!areWeaponsReported) return;

    const weapon = TData.getCurSubFun();
    const knifeLevel = TData.getPropertyLv(Enum_PropertyId.ArmsMain);
    const weaponLevel = TData.getPropertyLv_Sub(weapon);
    GSDK.sendWeaponLv(stage, knifeLevel, weapon, weaponLevel);
  }

  isReviveAble(): boolean {
    const { levelData, reviveCount: usedRevives, curLevel } = this.world;
    const allowedRevives = levelData.reviveCount;
    if (usedRevives >= allowedRevives) return false;

    return (
      TData.isFirstRevive() ||
      curLevel <= GConfig.getIntegerParameter(Enum_Gb.ReviveFree) ||
      ADShareMgr.getActualAdShare(Enum_ADShare.AS_Revive) > 0
    );
  }

  offerRevive(onGiveUp: () => void, onRevive?: () => void): void {
    this.openPopup('PanelRevive', (panel) =>
      panel ? panel.create(TData.isFirstRevive(), onGiveUp, onRevive) : onGiveUp(),
    );
  }

  /** Opens a popup. If it must still be downloaded, and that takes long, the loading cover shows. */
  private openPopup<N extends 'PanelNew' | 'PanelOver' | 'PanelRevive'>(
    name: N,
    opened: (card: Popups[N] | null) => void,
  ): void {
    const { world } = this;
    showLoadingCover(world, true);
    GFunc.createPrefabByName(name, world.gameUINode, (card) => {
      showLoadingCover(world, false);
      opened(card);
    });
  }

  /** Lets the stone at the end of the map burst. Then the hero begins to fly out, and `onLeaving` is called. */
  leaveMap(onLeaving: () => void): void {
    const { world } = this;
    world.player.pickupAllKnives();
    for (const prop of [...world.Props]) world.removeProp(prop);

    world.shaker.shakeSlightly();
    // a timer, because the shake may never end: an enemy that dies now replaces it with a shake of its own
    world.after(SLIGHT_SECONDS, () => {
      world.mapMgr.playMapEndStoneAct(() => {
        world.player.playOutMapAct();
        onLeaving();
      });
      world.gameUI.showStoneDrop();
      world.shaker.shakeForEndStone();
    });
  }
}

/** For the platform's statistics. `stepOfStage1`: the number for the start or the end of stage 1. */
export function reportIfEarlyStage(stepOfStage1: Enum_Loading, stage: number): void {
  const stepsPerStage = 2;
  if (stage <= REPORTED_STAGES) GSDK.send_bi_appOnce(stepOfStage1 + stepsPerStage * (stage - 1));
}

function countLoss(stage: number): void {
  GValue.StageFailCount = GValue.StageFail === stage ? GValue.StageFailCount + 1 : 1;
  GValue.StageFail = stage;
}

/** Reports and saves a step of the tutorial when the player reaches it, unless this or a later one is saved already. */
export function reachGuideStep(step: Enum_GuideStep): void {
  if (TData.getGuideStep() >= step) return;
  GSDK.sendGuideReport(step);
  TData.setGuideStep(step);
}
