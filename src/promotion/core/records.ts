/** The promotion's codes, and the record of one promoted game. */

export const BANNER_TYPE = { MATRIX: 1, WX: 2, GAME: 3, SWITCH: 4 } as const;

/** How a list scrolls by itself: back and forth, or to its end again and again. */
export const ScrollTween_Type = { Type_Zero: 0, Type_One: 1 } as const;

export const PLAT_TYPE_CHANNELID = { Test: 1002, WeChat: 1002, Oppo: 8001, TouTiao: 11001 } as const;

/** Where on the screen a game is offered: the "location" of lists and logs. */
export const BI_PAGE_TYPE = {
  MAIN: 1,
  FLOAT: 2,
  MATRIX: 3,
  GUESS: 4,
  MORE: 5,
  GAME: 6,
  OFFLINE: 7,
  BUY_Screen: 8,
  BUY_BOX: 9,
  SMALL_MATRIX_WALL: 10,
  FULL_MATRIX_SCRENN: 11,
  INVITE_FRIEND_PLAYGAME: 12,
  GAME_COLLECTION: 13,
  CUSTOM_COMPONENT: 9999,
} as const;

export const QUILLO_UI_ID = {
  Quillo_BottomBanner: 1,
  Quillo_GameBanner: 2,
  Quillo_GuessLike: 3,
  Quillo_MainPush: 4,
  Quillo_MoreGame: 5,
  Quillo_OffLine: 6,
  Quillo_SlideWindow: 7,
  Quillo_SmallWall: 8,
  Quillo_Full: 9,
  Quillo_Full_Two: 10,
  Quillo_Full_Three: 11,
  Quillo_FriendInviteGame: 12,
  Quillo_GameCollection: 13,
} as const;

/** Fields of `QuilloData` that hide something in a widget. */
export const NAME_HIDE_KEY = {
  BottomBanner_CloseBtn: '_bottomBannerCloseBtnHide',
  BottomBanner_Name: '_bottomBannerNameHide',
  MoreGame_Name: '_moreGameNameHide',
  SlideWindow_Name: '_slideWindowNameHide',
  FullScreen_Name: '_fullScrennNameHide',
  SmallWall_Name: '_smallWallNameHide',
  MainPush_Name: '_mainPushNameHide',
} as const;

/** One promoted game, as the gateway sends it. Only `appid` is certain. */
export interface RecommendItem {
  readonly appid: string;
  readonly title?: string;
  /** Shown by the main push in place of the title. */
  readonly slogan?: string;
  /** 1: a red dot on the icon. */
  readonly hotred?: number;

  // Addresses of pictures
  readonly iconImg?: string;
  /** A sheet of moving icons, used when `dynamicType` is 1. */
  readonly dynamicIcon?: string;
  readonly dynamicType?: number;
  readonly bannerImg?: string;
  /** The landing picture. */
  readonly newPush?: string;
  /** The icon on the box page. */
  readonly newIcon?: string;

  // Who sees it
  /** Highest first. */
  readonly weight?: number;
  /** 1: on every system, 2: only Android, 3: only others; else nowhere. */
  readonly hide?: number;
  /** 0: everybody, 1 or 2: only players of that gender. */
  readonly gender?: number;
  readonly testPeriod?: number | string;
  readonly showLimit?: number | string;
  /** A JSON list of what an invited player must have reached. */
  readonly goodCondition?: string;

  // Where a tap leads
  /** 1: a landing page comes before the jump. */
  readonly jumpShowPage?: number;
  /** 1: a picture of a code is shown in place of a jump. */
  readonly codeJump?: number;
  readonly chopencode?: string;
  readonly vopencode?: string;
  readonly hopencode?: string;
  /** The app that is opened in place of the game. */
  readonly boxAppId?: string;
  readonly miniProgramArgs?: string;
  /** A JSON object; its first entry is passed on to the game. */
  readonly miniGameArgs?: string;
  readonly anChannelId?: string | number;
  readonly ioChannelId?: string | number;
  readonly pkgName?: string;
  readonly type?: number;

  /** Where the game was seen or tapped. Widgets write it onto the record, which all lists share. */
  locationIndex?: number;
}
