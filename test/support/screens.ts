/** Simulated HUD, home screen, tutorial and popups for tests. They record calls, and call callbacks at once. */
import { Component, classOf, definePrefab, Node, register } from '../../src/engine';

export type Call = readonly [name: string, ...args: unknown[]];

/** The simulated HUD. */
export class Hud extends Component {
  calls: Call[] = [];
  goldCount = 0;
  get earnedGold(): number {
    return this.goldCount;
  }
  tenTimesOver = true;
  progNode = new Node('prog');
  bossTipNode = new Node('bossTip');
  /** Callbacks by method. If a test adds a method's name, its callback is kept here until the test calls it. */
  held = new Map<string, (() => void) | null>();

  override onLoad(): void {
    this.node.add(this.bossTipNode);
  }
  private answer(name: string, done: () => void): void {
    this.calls.push([name]);
    if (this.held.has(name)) this.held.set(name, done);
    else done();
  }
  init(): void {}
  playGameStartAct = (done: () => void) => this.answer('playGameStartAct', done);
  showEnemyCome = (done: () => void) => this.answer('showEnemyCome', done);
  showBossCome = (done: () => void) => this.answer('showBossCome', done);
  showBossTips = (_text: string, done: () => void) => this.answer('showBossTips', done);
  startGame = (...args: unknown[]) => this.calls.push(['startGame', ...args]);
  pauseEnemyFinish = (count: number) => this.calls.push(['pauseEnemyFinish', count]);
  playGoldFlyEffect = (...args: unknown[]) => this.calls.push(['playGoldFlyEffect', ...args]);
  playGoldEnemyGoldFlyAct = (...args: unknown[]) => this.calls.push(['playGoldEnemyGoldFlyAct', ...args]);
  playGoldEnemyDie = (...args: unknown[]) => this.calls.push(['playGoldEnemyDie', ...args]);
  addGoldCount(gold: number): void {
    this.goldCount += gold;
  }
  addKillCount(): void {}
  playBlackHideAct(): void {}
  playProgressShowAct(): void {}
  refreshDisPro(): void {}
  refreshPropProgress(): void {}
  fingerAsked = false;
  showFingerGuide(): void {
    this.fingerAsked = true;
  }
  hideFingerGuide(): void {}
  showStoneDrop(): void {}
}

/** Simulates the home screen, the tutorial and the overlays of effects. */
class Screen extends Component {
  init(): void {}
  refreshPower(): void {}
  refreshOffline(): void {}
  refreshPowerRecover(): void {}
  refreshOfflineRecover(): void {}
  refresh_sys_lvuptip(): void {}
  refresh_gift_power(): void {}
  refresh_gift_gold(): void {}
  refreshGold(): void {}
  refreshListMain(): void {}
  set_shield_state(): void {}
  checkGuide(): boolean {
    return false;
  }
  showPropSlowAnim(): void {}
  popup_panelLevelGuide(closed: () => void): void {
    closed();
  }
}

// the classes are shared by all tests, because a name can be registered only once
let popups: Call[] = [];
const popupClasses = ['PanelOver', 'PanelRevive', 'PanelNew', 'PanelFriend', 'PanelShare'].map((name) => {
  const note = (...args: unknown[]) => popups.push([name, ...args]);
  return class extends Component {
    static popup = name;
    static prefabPath = `prefab/ui/${name}`;
    create = note;
    init = note;
  };
});
const screenClasses = {
  HomeUI: class extends Screen {},
  GuideUI: class extends Screen {},
  EffectUI: class extends Screen {},
};

/** Registers the simulated screens. From now on, `list` gets the calls of popups. */
export function registerScreens(list: Call[] = []): void {
  popups = list;
  const screen = (name: string, type: new () => Component) => {
    // a screen that is registered already stays, real or simulated
    if (classOf(name)) return;
    register(name, type);
    definePrefab(`prefab/ui/${name}`, [], (root) => void root.getOrAdd(type));
  };
  for (const type of popupClasses) screen(type.popup, type);
  for (const [name, type] of Object.entries(screenClasses)) screen(name, type);
  screen('GameUI', Hud);
}
