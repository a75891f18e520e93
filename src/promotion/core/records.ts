/** Numbers and names that files of the promotion share, and the record of a promoted game. */

export const BANNER_TYPE = { MATRIX: 1, WX: 2, GAME: 3, SWITCH: 4 } as const;

/** How a list scrolls by itself: back and forth (0), or always to the end and from the start again (1). */
export const ScrollTween_Type = { Type_Zero: 0, Type_One: 1 } as const;

export const PLAT_TYPE_CHANNELID = { Test: 1002, WeChat: 1002, Oppo: 8001, TouTiao: 11001 } as const;

/** The widgets in which a game can be offered. A `location` or `locationIndex` is one of these numbers. */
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

/** Names of fields in `QuilloData`. A field that is true hides the close button or the names in a widget. */
export const NAME_HIDE_KEY = {
  BottomBanner_CloseBtn: '_bottomBannerCloseBtnHide',
  BottomBanner_Name: '_bottomBannerNameHide',
  MoreGame_Name: '_moreGameNameHide',
  SlideWindow_Name: '_slideWindowNameHide',
  FullScreen_Name: '_fullScrennNameHide',
  SmallWall_Name: '_smallWallNameHide',
  MainPush_Name: '_mainPushNameHide',
} as const;

/** A promoted game. */
export interface RecommendItem {
  readonly appid: string;
  readonly title?: string;
  /** The widget `Main` shows this text in place of the title. */
  readonly slogan?: string;
  /** 1: in most widgets the icon has a mark, for example a red dot. */
  readonly hotred?: number;

  // Images (the texts are their addresses)
  readonly iconImg?: string;
  /** An image with all animation frames of the icon. Most widgets use it if `dynamicType` is 1. */
  readonly dynamicIcon?: string;
  readonly dynamicType?: number;
  readonly bannerImg?: string;
  /** Large image for the landing page. */
  readonly newPush?: string;
  /** Icon for the box, an app that offers many games. */
  readonly newIcon?: string;

  // Who sees the game, and how early in a list
  /** `gamesForPlayer` puts games with more weight first. */
  readonly weight?: number;
  /** Systems whose lists may contain the game: 1 for all, 2 for Android, 3 for all others. Other values: none. */
  readonly hide?: number;
  /** Players whose lists may contain the game: 0 for all, 1 or 2 for those of that gender. Other values: none. */
  readonly gender?: number;
  readonly testPeriod?: number | string;
  readonly showLimit?: number | string;
  /** A JSON list of what players must have reached before they are invited to this game. */
  readonly goodCondition?: string;

  // What a tap opens, passes on and logs
  /** 1: a landing page may come before the jump. */
  readonly jumpShowPage?: number;
  /** 1: on WeChat, a tap in most widgets shows an image with a code to scan in place of the game. */
  readonly codeJump?: number;
  readonly chopencode?: string;
  readonly vopencode?: string;
  readonly hopencode?: string;
  /** A box (an app that offers many games), which WeChat may open in place of the game. */
  readonly boxAppId?: string;
  readonly miniProgramArgs?: string;
  /** A JSON object: WeChat and Toutiao pass on its first entry when they open the game. */
  readonly miniGameArgs?: string;
  readonly anChannelId?: string | number;
  readonly ioChannelId?: string | number;
  readonly pkgName?: string;
  readonly type?: number;

  /** The logs say that this widget (a `BI_PAGE_TYPE`) opens the game. It can change, as widgets may share the item. */
  locationIndex?: number;
}
