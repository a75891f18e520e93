/** What the player reads while a stage runs: its number, the way still to go, running props, warnings, and the gold. */
import { Component, Node, type Vec2 } from '../../engine';

type Done = () => void;

export class GameUI extends Component {
  /** The card that explains a boss, over which the world puts the boss itself. */
  bossTipNode = new Node('bossTips');
  progNode = new Node('pro');
  curLevNum = new Node('num');

  /** Gold of the coins that have arrived. */
  goldCount = 0;
  killCount = 0;
  /** The mark of a ten-times enemy that died; the result screen takes it over. */
  tenTimesIcon: Node | null = null;
  /** False while that mark still flies: the stage cannot be won before. */
  tenTimesOver = true;

  override onLoad(): void {
    this.node.add(this.bossTipNode);
  }

  playGameStartAct(done?: Done): void {
    done?.();
  }
  startGame(_markers: readonly Vec2[]): void {}
  playBlackHideAct(): void {}
  playProgressShowAct(): void {}
  showFingerGuide(): void {}
  hideFingerGuide(): void {}
  refreshDisPro(_share: number): void {}
  pauseEnemyFinish(_count: number): void {}
  refreshPropProgress(_kind: number, _share: number): void {}
  showEnemyCome(done?: Done): void {
    done?.();
  }
  showBossCome(done?: Done): void {
    done?.();
  }
  showBossTips(_text: string, done?: Done): void {
    done?.();
  }
  showStoneDrop(): void {}
  playGameOverAction(_keepTenTimes = true): void {}
  addKillCount(): void {
    this.killCount++;
  }

  addGoldCount(gold: number): void {
    this.goldCount += gold;
  }
  playGoldFlyEffect(_coins: number, gold: number, _world: Vec2, _scale = 0.9): void {
    this.addGoldCount(gold);
  }
  playGoldEnemyGoldFlyAct(_coins: number, gold: number, _world: Vec2): void {
    this.addGoldCount(gold);
  }
  playGoldEnemyDie(_world: Vec2, gold: number): void {
    this.addGoldCount(gold);
  }
  playTenTimesAct(_world: Vec2): void {}
}
