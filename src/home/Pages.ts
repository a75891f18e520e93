/** The buttons at the lower edge of the home screen: one for the knives and, for players who own a second weapon, one
 *  for second weapons. Each opens and closes its upgrade page. */
import { Enum_Audio, Enum_PropertyId, Enum_PropertySys } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { addNode } from '../common/widgets/parts';
import { type Action, act, type Node, Sprite, TouchBlocker, type Vec2 } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { armsubUI, homeUI, propertyUI } from './pictures';

const { None, ArmsMain, ArmsSub, Gold } = Enum_PropertySys;
/** The gold page has no button, because the tables have no upgrades for it. Only the sandbox and tests open it. */
type Page = typeof ArmsMain | typeof ArmsSub | typeof Gold;

/** y of the visible part of a button while its page is closed; 0 while the page is open. */
export const CLOSED_Y = -50;
const RISE_SECONDS = 0.2;
const SECONDS_BETWEEN_CHANGES = 1;
const OUTSIDE_Y = -1000;
/** Positions of the buttons. The key is the number of buttons. */
const buttonPositions: Readonly<Record<number, readonly Vec2[]>> = {
  1: [{ x: 0, y: 0 }],
  2: [
    { x: -130, y: 0 },
    { x: 130, y: 0 },
  ],
};
const TWO_BUTTONS_STAGE = 3;

const heroOpacities: Readonly<Record<number, HeroOpacities>> = {
  [None]: { hero: 255, mainKnives: 255, otherKnives: 255, secondWeapon: 255 },
  [ArmsMain]: { hero: 100, mainKnives: 255, otherKnives: 255, secondWeapon: 0 },
  [ArmsSub]: { hero: 255, mainKnives: 0, otherKnives: 0, secondWeapon: 255 },
  [Gold]: { hero: 100, mainKnives: 0, otherKnives: 0, secondWeapon: 0 },
};
type HeroOpacities = Record<'hero' | 'mainKnives' | 'otherKnives' | 'secondWeapon', number>;

export interface PageButton {
  page: Page;
  /** The touch area, the visible part in it, and the background of the visible part. */
  button: Node;
  body: Node;
  background: Node;
}

const bobForever = (atTop: () => void = () => {}): Action =>
  act.forever(act.moveBy(7 * frameTime, 0, 2), atTop, act.moveBy(5 * frameTime, 0, -2));

export class Pages {
  /** The page that is open or about to open, or `None`. */
  cur_sysBtn: Enum_PropertySys = None;
  private hasJustChanged = false;

  constructor(
    private readonly home: HomeUI,
    readonly buttons: readonly PageButton[],
  ) {}

  init(): void {
    for (const { page, body } of this.buttons) {
      body.y = CLOSED_Y;
      addUpgradeMark(body);
      if (page === ArmsSub) addSecondWeaponMarks(body);
    }
  }

  /** The buttons that can be seen. `withNewWeaponButton`: also the one for second weapons that is about to appear. */
  private get_sysbtn_showlist({ withNewWeaponButton = false } = {}): PageButton[] {
    const hasDeputy = TData.getListSub().length > 0 && (withNewWeaponButton || !GValue.FirstGetSub);
    return this.buttons.filter(({ page }) => page === ArmsMain || hasDeputy);
  }

  init_sysbtn(): void {
    const list = this.get_sysbtn_showlist();
    for (const { button } of this.buttons) button.y = OUTSIDE_Y;
    list.forEach(({ button }, i) => {
      Object.assign(button, buttonPositions[list.length]![i]);
    });

    this.refresh_sysbtn_bg(list);

    // the second button may rise only later, but the knives' button already looks like the left one of two
    const isSecondButtonDue = TData.getStage() >= TWO_BUTTONS_STAGE;
    if (!isSecondButtonDue) return;
    const knifeButton = this.buttons[0]!;
    const leftOfTwo = buttonPositions[2]![0]!;
    homeUI.setImage(knifeButton.background, 'btn_sys_l');
    // the arrow on the knives' page points down at this button, which is at `leftOfTwo` by the time that page opens
    this.home.com_property.moveArrowdown(leftOfTwo.x);
  }

  private refresh_sysbtn_bg(list: readonly PageButton[]): void {
    list.forEach(({ background }, i) => {
      homeUI.setImage(background, list.length > 1 ? 'btn_sys_l' : 'btn_sys_c');
      background.scaleX = list.length > 1 && i === list.length - 1 ? -1 : 1;
    });
  }

  /** New buttons rise, others move aside. Calls `done` when the first new button is up, or at once if none is new. */
  unlock_sysbtn(newPages: readonly Enum_PropertySys[], done: () => void): void {
    const list = this.get_sysbtn_showlist({ withNewWeaponButton: true });
    this.refresh_sysbtn_bg(list);

    const firstNew = list.find(({ page }) => newPages.includes(page));
    if (!firstNew) done();

    for (const [i, pageButton] of list.entries()) {
      const { x, y } = buttonPositions[list.length]![i]!;
      const isNew = newPages.includes(pageButton.page);
      if (isNew) Object.assign(pageButton.button, { x, y: OUTSIDE_Y });
      pageButton.button.run(
        act.wait(isNew ? 5 * frameTime : 0),
        act.moveTo(5 * frameTime, x, y),
        () => pageButton === firstNew && done(),
      );
    }
  }

  /** While no page is open, marks buttons for a trial, a new weapon, or an affordable upgrade of an equipped weapon. */
  refresh_sys_lvuptip(showMarks = true): void {
    const isShown = showMarks && this.cur_sysBtn === None;

    const hasTrial = isShown && GValue.ArmsSub_TryWill > 0;
    const hasNewWeapon = isShown && !hasTrial && TData.getListNewSub().length > 0;

    for (const { page, body } of this.buttons) {
      // only the button for second weapons has these two marks
      const trialMark = body.child('try');
      const newMark = body.child('newsub');
      if (trialMark) trialMark.active = hasTrial;
      if (newMark) newMark.active = hasNewWeapon;

      let canUpgrade = false;
      if (page === ArmsMain) canUpgrade = GFunc.canPropertyLvup(Enum_PropertyId.ArmsMain);
      else if (page === ArmsSub && !hasTrial && !hasNewWeapon) canUpgrade = GFunc.isCanPropertyArmsSubLvupCurFun();
      body.child('lvuptip')!.active = isShown && canUpgrade;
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

  /** Opens the page, or closes it if it is open. Ignored if a page has opened or closed less than a second ago. */
  changeBtnSys(page: Page): void {
    let hasLoaded = false;
    const onLoaded = () => {
      hasLoaded = true;
      // the player may have started a stage while the images were loading
      if (this.home.isValid && !GValue.IsInGame) this.openOrCloseUnlessTooSoon(page);
    };

    const images = page === ArmsSub ? [propertyUI, armsubUI] : [propertyUI];
    const atlases = images.map(({ need }) => need.path);
    GFunc.whenImagesLoaded(atlases, onLoaded);

    // a hop of the button confirms the tap while the images are loading
    if (!hasLoaded) this.buttonBody(page)?.run(act.moveBy(3 * frameTime, 0, 14), act.moveBy(3 * frameTime, 0, -14));
  }

  private openOrCloseUnlessTooSoon(page: Page): void {
    const { home } = this;
    if (this.hasJustChanged) return;

    this.hasJustChanged = true;
    home.after(SECONDS_BETWEEN_CHANGES, () => {
      this.hasJustChanged = false;
    });

    home.blockTouches('page', true);
    home.showPageOverlay(true);
    home.showStartButton(false);
    GAudio.playSound(Enum_Audio.lvup_open_close);

    const previousPage = this.cur_sysBtn;
    const isOpen = previousPage === page;
    if (isOpen) {
      this.animateButtonAndSuit(page, 'down', () => {
        this.allowTouches();
        home.showPageOverlay(false);
        home.showStartButton(true);
      });
      this.cur_sysBtn = None;
      home.com_property.show(None);
      // if the player has only looked at another second weapon, the equipped one comes back
      home.com_property.resetSub();
    } else {
      this.animateButtonAndSuit(page, 'up', () => {
        this.allowTouches();
        home.com_property.show(page);
      });
      this.cur_sysBtn = page;
      if (previousPage === None) {
        home.moveupPlayer(0); // in front of the dark overlay, which is already fading in
      } else {
        this.animateButtonAndSuit(previousPage as Page, 'down');
        home.com_property.resetSub();
      }
    }

    this.refresh_sys_lvuptip();
    // updates the images on the two buttons that open pages, then the opacities of the hero and its rings
    this.change_Sublogo();
    this.change_arms1();
    this.changeSysEffectPlayer();
  }

  /** Allows touches again after a page change, even if the hero is still changing its second weapon. */
  private allowTouches(): void {
    this.home.blockTouches('page', false);
    this.home.blockTouches('switch', false);
  }

  private buttonBody(page: Page): Node | undefined {
    return this.buttons.find((button) => button.page === page)?.body;
  }

  /** Moves a page's button. If Mecha is selected on that page, the hero then puts on or takes off the mecha suit. */
  private animateButtonAndSuit(page: Page, direction: 'up' | 'down', done?: () => void): void {
    const body = this.buttonBody(page);
    const isGoldPage = !body; // it has no button
    if (isGoldPage) {
      this.home.after(RISE_SECONDS, () => done?.());
      return;
    }

    const isOpening = direction === 'up';
    const isMechaSelected = () => page === ArmsSub && this.home.com_property.selectsub_fun === DWType.Mecha;

    body.stop();
    body.run(act.moveTo(RISE_SECONDS, body.x, isOpening ? 0 : CLOSED_Y), () => {
      if (isMechaSelected()) GValue.EntityWorld.player.followPlayerIn?.excuteFunction('playUIAnim', isOpening);
      done?.();
    });
  }

  get opacities() {
    return heroOpacities[this.cur_sysBtn]!;
  }
  /** Sets the opacities of the hero and its rings for the open page. Coins rise only on the gold page. */
  changeSysEffectPlayer(): void {
    const { skel_gold_up: coins } = this.home; // `create_skel` loads the animation into this skeleton
    if (this.cur_sysBtn === Gold) GFunc.create_skel(coins.node, 'skel_gold_up', 'play', { loop: true });
    else GFunc.play_skel(coins, 'idle');

    const { opacities } = this;
    const { player } = GValue.EntityWorld;
    player.node.opacity = opacities.hero;

    const rings = [
      [player.followPlayerOut, opacities.mainKnives],
      [player.followPlayerIn, opacities.secondWeapon],
      [player.followPlayerEdge, opacities.otherKnives],
      [player.followPlayerSide, opacities.otherKnives],
    ] as const;
    for (const [ring, opacity] of rings) {
      if (!ring) continue;
      ring.node.opacity = opacity;
      ring.setShadowOpacity(opacity);
    }
  }
}

/** Adds an arrow that means "you can afford the next level" and keeps touches from what is behind it. */
function addUpgradeMark(body: Node): void {
  const mark = addNode(body, 'lvuptip', { y: 270, z: -1 });
  const ghost = homeUI.add(mark, 'arrow_lvup', {}, 'ghost');
  const arrow = homeUI.add(mark, 'arrow_lvup');
  arrow.getOrAdd(TouchBlocker);

  const flashGhostAtTop = () => {
    ghost.stop();
    Object.assign(ghost, { y: arrow.y, scaleX: arrow.scaleX, scaleY: arrow.scaleY, opacity: 255 });
    ghost.run(act.together(act.scaleBy(5 * frameTime, 1.4), act.fadeTo(5 * frameTime, 0)));
  };
  arrow.run(bobForever(flashGhostAtTop));
}

/** Adds the mark for a new second weapon and, if a trial is offered, the mark for the trial. */
function addSecondWeaponMarks(body: Node): void {
  const news = addNode(body, 'newsub', { x: -80, y: 280 });
  GFunc.create_skel(addNode(news, 'skel', { x: 86, z: 5 }), 'skel_newhero', 'play', { loop: true });

  const hasTrial = GValue.ArmsSub_TryWill > 0;
  if (!hasTrial) return;
  const offer = homeUI.add(body, 'arrow_try', { x: 3, y: 260, anchorY: 0 }, 'try');
  offer.getOrAdd(TouchBlocker);
  offer.run(bobForever());
}
