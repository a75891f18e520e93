/** The buttons at the lower edge of the home screen: one for the knives and, as soon as the player owns a second
 *  weapon, one for second weapons. Each opens its upgrade page. */
import { Enum_Audio, Enum_PropertyId, Enum_PropertySys } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { addNode } from '../common/widgets/parts';
import { type Action, act, type Node, Sprite, type Vec2 } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { armsubUI, homeUI, propertyUI } from './pictures';

const { None, ArmsMain, ArmsSub, Gold } = Enum_PropertySys;
/** The gold page has no button, because the tables have no upgrades for it. Only the sandbox opens it. */
type Page = typeof ArmsMain | typeof ArmsSub | typeof Gold;

/** y of the visible part of a button while its page is closed; 0 while the page is open. */
export const CLOSED_Y = -50;
const RISE_SECONDS = 0.2;
/** Shortest time between two changes of the page, in seconds. */
const CHANGE_PAUSE = 1;
const OUTSIDE_Y = -1000;
/** Positions of the buttons. The key is the number of buttons. */
const buttonPositions: Readonly<Record<number, readonly Vec2[]>> = {
  1: [{ x: 0, y: 0 }],
  2: [
    { x: -130, y: 0 },
    { x: 130, y: 0 },
  ],
};
/** From this stage on, the knives' button looks like the left one of two, even if the second one is still missing. */
const TWO_BUTTONS_STAGE = 3;

/** Opacities of the main knives (`out`), second weapon (`in`), hero, and other knives (`extra`), by open page. */
const heroOpacities: Readonly<Record<number, { out: number; in: number; hero: number; extra: number }>> = {
  [None]: { out: 255, in: 255, hero: 255, extra: 255 },
  [ArmsMain]: { out: 255, in: 0, hero: 100, extra: 255 },
  [ArmsSub]: { out: 0, in: 255, hero: 255, extra: 0 },
  [Gold]: { out: 0, in: 0, hero: 100, extra: 0 },
};

export interface PageButton {
  page: Page;
  /** The touch area, the visible part in it, and the background of the visible part. */
  button: Node;
  body: Node;
  background: Node;
}

/** Moves a node up and down by 2, forever. Calls `top` at the upper end. */
const bob = (top: () => void = () => {}): Action =>
  act.forever(act.moveBy(7 * frameTime, 0, 2), top, act.moveBy(5 * frameTime, 0, -2));

export class Pages {
  /** The page that is open now. */
  cur_sysBtn: Enum_PropertySys = None;
  private isChangeSys = false;

  constructor(
    private readonly home: HomeUI,
    readonly buttons: readonly PageButton[],
  ) {}

  init(): void {
    for (const { page, body } of this.buttons) {
      body.y = CLOSED_Y;
      addUpgradeMark(body);
      if (page === ArmsSub) addNewsMarks(body);
    }
  }

  // --- Positions of the buttons

  /** The buttons that can be seen. With `withNew` they include the one for second weapons that is about to appear. */
  private get_sysbtn_showlist(withNew: boolean): PageButton[] {
    const hasDeputy = TData.getListSub().length > 0 && (withNew || !GValue.FirstGetSub);
    return this.buttons.filter(({ page }) => page === ArmsMain || hasDeputy);
  }

  init_sysbtn(): void {
    const list = this.get_sysbtn_showlist(false);
    for (const { button } of this.buttons) button.y = OUTSIDE_Y;
    list.forEach(({ button }, i) => {
      Object.assign(button, buttonPositions[list.length]![i]);
    });

    this.refresh_sysbtn_bg(list);

    if (TData.getStage() < TWO_BUTTONS_STAGE) return;
    homeUI.show(this.buttons[0]!.background, 'btn_sys_l');
    this.home.com_property.moveArrowdown(buttonPositions[2]![0]!.x);
  }

  private refresh_sysbtn_bg(list: readonly PageButton[]): void {
    list.forEach(({ background }, i) => {
      homeUI.show(background, list.length > 1 ? 'btn_sys_l' : 'btn_sys_c');
      background.scaleX = list.length > 1 && i === list.length - 1 ? -1 : 1;
    });
  }

  /** Lets the new buttons rise from below, while the others move aside. */
  unlock_sysbtn(newPages: readonly Enum_PropertySys[], done: () => void): void {
    const list = this.get_sysbtn_showlist(true);
    this.refresh_sysbtn_bg(list);

    const first = list.find(({ page }) => newPages.includes(page));
    if (!first) done();

    for (const [i, pageButton] of list.entries()) {
      const { x, y } = buttonPositions[list.length]![i]!;
      const isNew = newPages.includes(pageButton.page);
      if (isNew) Object.assign(pageButton.button, { x, y: OUTSIDE_Y });
      pageButton.button.run(
        act.wait(isNew ? 5 * frameTime : 0),
        act.moveTo(5 * frameTime, x, y),
        () => pageButton === first && done(),
      );
    }
  }

  // --- Marks and icons on the buttons

  /** Shows at most one mark on each button, and none while a page is open. */
  refresh_sys_lvuptip(wanted: boolean): void {
    const isShown = wanted && this.cur_sysBtn === None;

    for (const { page, body } of this.buttons) {
      const [trialMark, newMark, upgradeMark] = ['try', 'newsub', 'lvuptip'].map((name) => body.child(name));

      const isTry = isShown && GValue.ArmsSub_TryWill > 0;
      const isNew = isShown && !isTry && TData.getListNewSub().length > 0;
      if (trialMark) trialMark.active = isTry;
      if (newMark) newMark.active = isNew;

      const canUpgrade =
        page === ArmsMain
          ? GFunc.canPropertyLvup(Enum_PropertyId.ArmsMain)
          : !isTry && !isNew && GFunc.isCanPropertyArmsSubLvupCurFun();
      upgradeMark!.active = isShown && canUpgrade;
    }
  }

  change_arms1(): void {
    const look = GFunc.getCurMainChange()?.imageId;
    const { icon_sys_arms1: icon, show_sys_arms1_shadow: shadow } = this.home;
    if (look === undefined) {
      KVTools.log('换图失败，获取的节点为空');
      return;
    }

    const atlas = TData.hasEdgeKnife() ? propertyUI.atlas : GValue.Atlas_Game;
    GFunc.changeAtlasSprite(atlas, icon.get(Sprite), `k${look}`);
    GFunc.changeAtlasSprite(GValue.Atlas_Shadow, shadow.get(Sprite), `sw_${look}`);
  }
  change_Sublogo(): void {
    const sprite = this.home.icon_sys_arms2.child('arms2')?.get(Sprite);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, sprite, `h${TData.getCurSubFun()}`);
  }
  resetSysIconAction(): void {
    for (const icon of [this.home.icon_sys_arms1, this.home.icon_sys_arms2]) {
      icon.stop();
      icon.run(act.forever(act.moveBy(0.8, 0, -10), act.moveBy(0.8, 0, 10)));
    }
  }

  // --- Opening and closing pages

  /** Opens the page, or closes it if it is open already. Another open page closes. */
  changeBtnSys(page: Page): void {
    let isOpen = false;

    const images = page === ArmsSub ? [propertyUI, armsubUI] : [propertyUI];

    GFunc.with_pictures(
      images.map(({ need }) => need.path),
      () => {
        isOpen = true;
        // the player may have started a stage while the images were loading
        if (this.home.isValid && !GValue.IsInGame) this.change(page);
      },
    );
    // the images are still loading: a hop of the button confirms the tap
    if (!isOpen) this.buttonBody(page)?.run(act.moveBy(3 * frameTime, 0, 14), act.moveBy(3 * frameTime, 0, -14));
  }

  private change(page: Page): void {
    const { home } = this;
    if (this.isChangeSys) return;

    this.isChangeSys = true;
    home.after(CHANGE_PAUSE, () => {
      this.isChangeSys = false;
    });

    home.blockTouches('page', true);
    home.showPageOverlay(true);
    home.showStartButton(false);
    GAudio.playSound(Enum_Audio.lvup_open_close);

    if (this.cur_sysBtn === page) {
      this.moveButton(page, false, () => {
        this.allowTouches();
        home.showPageOverlay(false);
        home.showStartButton(true);
      });
      this.cur_sysBtn = None;
      home.com_property.show(None);
      home.com_property.resetSub();
    } else {
      const previous = this.cur_sysBtn;
      this.moveButton(page, true, () => {
        this.allowTouches();
        home.com_property.show(page);
      });
      this.cur_sysBtn = page;
      if (previous !== None) {
        this.moveButton(previous as Page, false);
        home.com_property.resetSub();
      }
    }

    this.refresh_sys_lvuptip(true);
    this.change_Sublogo();
    this.change_arms1();
    this.changeSysEffectPlayer();
  }

  /** Allows touches again, even while the hero is still changing back to the equipped second weapon. */
  private allowTouches(): void {
    this.home.blockTouches('page', false);
    this.home.blockTouches('switch', false);
  }

  private buttonBody(page: Page): Node | undefined {
    return this.buttons.find((button) => button.page === page)?.body;
  }

  /** Raises the button if its page opens, else lowers it. The mecha suit then starts or ends its preview. */
  private moveButton(page: Page, up: boolean, done?: () => void): void {
    const body = this.buttonBody(page);
    if (!body) {
      this.home.after(RISE_SECONDS, () => done?.());
      return;
    }

    body.stop();
    body.run(act.moveTo(RISE_SECONDS, body.x, up ? 0 : CLOSED_Y), () => {
      if (page === ArmsSub && this.home.com_property.selectsub_fun === DWType.Mecha)
        GValue.EntityWorld.player.followPlayerIn?.excuteFunction('playUIAnim', up);
      done?.();
    });
  }

  /** Opacities of the hero and its rings while this page is open. */
  get opacities() {
    return heroOpacities[this.cur_sysBtn]!;
  }
  /** Shows only those parts of the hero that belong to the open page. */
  changeSysEffectPlayer(): void {
    const { skel_gold_up: coins } = this.home;
    if (this.cur_sysBtn === Gold) GFunc.create_skel(coins.node, 'skel_gold_up', 'play', true);
    else GFunc.play_skel(coins, 'idle');

    const { opacities } = this;
    const { player } = GValue.EntityWorld;
    player.node.opacity = opacities.hero;

    const rings = [
      [player.followPlayerOut, opacities.out],
      [player.followPlayerIn, opacities.in],
      [player.followPlayerEdge, opacities.extra],
      [player.followPlayerSide, opacities.extra],
    ] as const;
    for (const [ring, opacity] of rings) {
      if (!ring) continue;
      ring.node.opacity = opacity;
      ring.setShadowOpacity(opacity);
    }
  }
}

/** Adds an arrow that says "you can afford the next level". A copy of it grows and fades again and again. */
function addUpgradeMark(body: Node): void {
  const mark = addNode(body, 'lvuptip', { y: 270, z: -1 });
  const ghost = homeUI.add(mark, 'arrow_lvup', {}, 'ghost');
  const arrow = homeUI.add(mark, 'arrow_lvup');
  GFunc.set_click(arrow, null, arrow);

  arrow.run(
    bob(() => {
      ghost.stop();
      Object.assign(ghost, { y: arrow.y, scaleX: arrow.scaleX, scaleY: arrow.scaleY, opacity: 255 });
      ghost.run(act.together(act.scaleBy(5 * frameTime, 1.4), act.fadeTo(5 * frameTime, 0)));
    }),
  );
}

/** Adds the marks for a new second weapon, and for one that is offered as a trial. */
function addNewsMarks(body: Node): void {
  const news = addNode(body, 'newsub', { x: -80, y: 280 });
  GFunc.create_skel(addNode(news, 'skel', { x: 86, z: 5 }), 'skel_newhero', 'play', true);

  if (GValue.ArmsSub_TryWill <= 0) return;
  const offer = homeUI.add(body, 'arrow_try', { x: 3, y: 260, anchorY: 0 }, 'try');
  GFunc.set_click(offer, null, offer);
  offer.run(bob());
}
