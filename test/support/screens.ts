/** Simulated HUD, home screen, tutorial and popups for tests. HUD and popups record the calls that tests look at. */
import { Component, classNamed, definePrefab, Node, registerComponent } from '../../src/engine';

export type RecordedCall = readonly [name: string, ...args: unknown[]];

export class SimulatedHud extends Component {
  calls: RecordedCall[] = [];
  goldCount = 0;
  get earnedGold(): number {
    return this.goldCount;
  }
  tenTimesOver = true;
  progNode = new Node('prog');
  bossTipNode = new Node('bossTip');
  /** Callbacks by method. If a test adds a method's name, its callback is kept here, for the test to call. */
  heldCallbacks = new Map<string, (() => void) | null>();

  override onLoad(): void {
    this.node.add(this.bossTipNode);
  }
  private recordAndCallBack(name: string, done: () => void): void {
    this.calls.push([name]);
    if (this.heldCallbacks.has(name)) this.heldCallbacks.set(name, done);
    else done();
  }
  init(): void {}
  playGameStartAct = (done: () => void) => this.recordAndCallBack('playGameStartAct', done);
  showEnemyCome = (done: () => void) => this.recordAndCallBack('showEnemyCome', done);
  showBossCome = (done: () => void) => this.recordAndCallBack('showBossCome', done);
  showBossTips = (_text: string, done: () => void) => this.recordAndCallBack('showBossTips', done);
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
  isFingerGuideShown = false;
  showFingerGuide(): void {
    this.isFingerGuideShown = true;
  }
  hideFingerGuide(): void {}
  showStoneDrop(): void {}
}

/** Simulates the home screen, the tutorial and the overlays of effects. */
class SimulatedScreen extends Component {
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

// the tests of a file share these classes, because a name can be registered only once
let popups: RecordedCall[] = [];
const popupClasses = ['PanelOver', 'PanelRevive', 'PanelNew', 'PanelFriend', 'PanelShare'].map((name) => {
  const record = (...args: unknown[]) => popups.push([name, ...args]);
  return class extends Component {
    static popup = name;
    static prefabPath = `prefab/ui/${name}`;
    create = record;
    init = record;
  };
});
const screenClasses = {
  HomeUI: class extends SimulatedScreen {},
  GuideUI: class extends SimulatedScreen {},
  EffectUI: class extends SimulatedScreen {},
};

/** Registers the simulated screens whose names are still free. From now on, popups add their calls to `list`. */
export function registerScreens(list: RecordedCall[] = []): void {
  popups = list;
  const registerScreen = (name: string, type: new () => Component) => {
    // keeps a screen that is already registered, whether real or simulated
    if (classNamed(name)) return;
    registerComponent(name, type);
    definePrefab(`prefab/ui/${name}`, [], (root) => void root.getOrAdd(type));
  };
  for (const type of popupClasses) registerScreen(type.popup, type);
  for (const [name, type] of Object.entries(screenClasses)) registerScreen(name, type);
  registerScreen('GameUI', SimulatedHud);
}
