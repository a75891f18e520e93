/** HUD, home screen, tutorial and popups that answer at once and remember what they were asked. */
import { Component, classOf, definePrefab, Node, registerComponent } from '../../src/engine';

export type Call = readonly [name: string, ...args: unknown[]];

/** Answers every callback at once. */
export class Hud extends Component {
  calls: Call[] = [];
  goldCount = 0;
  get earnedGold(): number {
    return this.goldCount;
  }
  tenTimesOver = true;
  progNode = new Node('prog');
  bossTipNode = new Node('bossTip');
  /** Callbacks to hold back, by the name of the operation. */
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

/** Home screen, tutorial and overlays. */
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

// One class each for all tests: a name is registered once.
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

/** Registers them; the list takes what popups are told from now on. */
export function registerScreens(list: Call[] = []): void {
  popups = list;
  const screen = (name: string, type: new () => Component) => {
    // what has been built needs no stand-in
    if (classOf(name)) return;
    registerComponent(name, type);
    definePrefab(`prefab/ui/${name}`, [], (root) => void root.getOrAdd(type));
  };
  for (const type of popupClasses) screen(type.popup, type);
  for (const [name, type] of Object.entries(screenClasses)) screen(name, type);
  screen('GameUI', Hud);
}
