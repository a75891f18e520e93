/** Tutorial: a hand shows which button to tap on the home screen. Also opens the card that explains the controls. */
import { Enum_PropertyId } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { addLabel, addNode, addTouchBlocker, CREAM, setLook } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { E_GuideId, E_GuideUIType, type GuideData } from '../../config/records/guide';
import { act, Component, engine, type Node, TouchBlocker, type Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import type { Popups } from '../../services/popupTypes';
import { guideImages } from './pictures';

const hidden = { active: false };

const pulse = (scale: number) =>
  act.forever(
    act.set({ scaleX: scale, scaleY: scale }),
    act.scaleTo(7 * frameTime, 1.1 * scale),
    act.scaleTo(13 * frameTime, scale),
  );
const tap = act.forever(act.scaleTo(7 * frameTime, 0.85), act.scaleTo(8 * frameTime, 1));

const canBuyFirstKnifeUpgrade = () =>
  TData.getStage() > 1 &&
  TData.getPropertyLv(Enum_PropertyId.ArmsMain) === 1 &&
  GFunc.canPropertyLvup(Enum_PropertyId.ArmsMain);
const canUpgradeOnlySecondWeapon = () => TData.getListSub().length === 1 && GFunc.isCanPropertyArmsSubLvupCurFun();
const startConditions: Readonly<Record<number, () => boolean>> = {
  [E_GuideId.ClickBtnSysMain]: canBuyFirstKnifeUpgrade,
  [E_GuideId.ClickBtnLvupMain]: canBuyFirstKnifeUpgrade,
  [E_GuideId.ClickBtnSysSub]: canUpgradeOnlySecondWeapon,
  [E_GuideId.ClickBtnLvupSub]: canUpgradeOnlySecondWeapon,
  [E_GuideId.ClickBtnMainMap]: () => GFunc.is_mainmap_unlock(),
};

export class GuideUI extends Component {
  // child nodes, from back to front
  readonly node_shield = addTouchBlocker(this.node, 'shield', hidden);
  readonly node_circle = guideImages.add(this.node, 'guide_circle', hidden, 'circle');
  readonly node_rect = guideImages.add(this.node, 'guide_rect', hidden, 'rect');
  /** Used by steps that end with a tap anywhere on the screen. */
  readonly node_screen = addTouchBlocker(this.node, 'screen', hidden);
  readonly node_hand = guideImages.add(this.node, 'guide_hand', { ...hidden, anchorX: 0, anchorY: 1 }, 'hand');
  /** Blocks taps for `uiClickDelay` seconds after a step has appeared. */
  readonly node_clickShield = addTouchBlocker(this.node, 'clickShield', hidden);
  readonly node_popup = addNode(this.node, 'popup');
  /** Button for developers: deletes the player's progress. */
  readonly btn_clear = addNode(this.node, 'clear', {
    ...hidden,
    width: 150,
    height: 50,
    x: engine.view.width / 2 - 85,
    y: engine.view.height / 2 - 225,
  });
  readonly clearLabel = addLabel(this.btn_clear, 'label', 'Clear account', 22, { color: CREAM });

  private target: Node | null = null;
  private callback: (() => void) | null = null;
  /** The step that `checkGuide` has started, until that step ends. */
  private cur_guideData: GuideData | null = null;

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
    for (const node of [this.node_circle, this.node_rect, this.node_screen])
      GFunc.set_click(node, this.onClickGuide, this);
    setLook(this.btn_clear, { active: GConfig.isCheat, opacity: GConfig.cheatShow ? 255 : 1 });
    GFunc.set_click(this.btn_clear, this.deleteProgressAndRestart, this);
  }
  init(): void {}

  /** Starts a step if `isGuideTrigger` allows it, and returns whether it did. The player's tap ends the step but
   *  doesn't reach the button `target`, so `callback` must do what the button does. */
  checkGuide(id: E_GuideId, target: Node | null, callback: () => void): boolean {
    if (!this.isGuideTrigger(id)) return false;
    this.cur_guideData = GConfig.getGuideData(id)!;
    this.callback = callback;
    this.target = target;
    this.showUI(this.cur_guideData);
    return true;
  }
  isGuideTrigger(id: E_GuideId): boolean {
    if (!GConfig.getGuideData(id) || this.cur_guideData || TData.isGuideFinish(id)) return false;
    return startConditions[id]?.() ?? false;
  }

  showUI(row: GuideData): void {
    this.set_shield_state(true);
    for (const node of [this.node_clickShield, this.node_rect, this.node_circle, this.node_screen]) node.active = false;
    this.after(row.uiDelay, () => this.showStep(row));
  }
  /** Shows what the player must tap to end the step: a marked button, or any point. Other steps end at once. */
  private showStep(row: GuideData): void {
    const button = this.target?.isValid ? this.node.toLocal(this.target.toWorld()) : { x: 0, y: 0 };
    const besideButton = (offset: Vec2) => ({ x: button.x + offset.x, y: button.y + offset.y });

    if (row.uiClickDelay > 0) this.blockTapsFor(row.uiClickDelay);

    const markPosition = besideButton(row.uiEnd);
    if (row.uiType === E_GuideUIType.Screen) this.node_screen.active = true;
    else if (row.uiType === E_GuideUIType.Circle) this.showMark(this.node_circle, row.uiScale, markPosition);
    else if (row.uiType === E_GuideUIType.Rect) this.showMark(this.node_rect, row.uiScale, markPosition);
    else {
      this.endGuide();
      return;
    }

    const hasHand = row.handShow !== 0;
    if (hasHand) this.showHand(row, besideButton(row.handStart), besideButton(row.handEnd));
  }

  private blockTapsFor(seconds: number): void {
    this.node_clickShield.active = true;
    this.after(seconds, () => {
      this.node_clickShield.active = false;
    });
  }

  private showMark(mark: Node, scale: number, position: Vec2): void {
    mark.getOrAdd(TouchBlocker).coveredButton = this.target;
    mark.stop();
    setLook(mark, { active: true, scale, ...position });
    mark.run(pulse(scale));
  }

  private showHand({ handDelay, handMoveTime }: GuideData, from: Vec2, to: Vec2): void {
    const hand = this.node_hand;
    hand.stop();
    setLook(hand, { active: true, opacity: 0, scale: 1, ...from });
    const slide = act.together(act.moveTo(handMoveTime, to.x, to.y), act.fadeTo(handMoveTime, 255));
    hand.run(act.wait(handDelay * frameTime), slide, tap);
  }

  onClickGuide(): void {
    this.endGuide();
  }
  /** Ends the current step, and only then calls `callback`, which may start the next step. */
  endGuide(): void {
    for (const id of this.cur_guideData?.finishIdList ?? []) TData.finishGuide(id);
    this.cur_guideData = null;

    const { node_circle, node_rect, node_screen, node_hand, node_shield, node_clickShield } = this;
    for (const node of [node_circle, node_rect, node_screen, node_hand, node_shield, node_clickShield])
      node.active = false;

    const { callback } = this;
    this.callback = null;
    callback?.();
  }

  set_shield_state(on: boolean): void {
    this.node_shield.active = on;
  }

  /** Opens the card that explains the controls in the first stage. If it can't be loaded, calls `closed`. */
  popup_panelLevelGuide(closed: () => void): void {
    GFunc.load_prefab(
      'prefab/ui/PanelLevelGuide',
      (prefab) => {
        const node = prefab.instantiate();
        const card = node.get('PanelLevelGuide') as Popups['PanelLevelGuide'] | null;
        if (!card) return closed();

        this.node_popup.add(node);
        card.init(closed);
      },
      closed,
    );
  }

  private deleteProgressAndRestart(): void {
    TData.clearLastData();
    GValue.HomeUI = null;
    engine.scenes.load('Launcher');
  }
}
