/** Data that the promotion keeps while the game runs, with the values at the start. */
import type { Banner } from './banners';
import { BANNER_TYPE, PLAT_TYPE_CHANNELID, type RecommendItem, ScrollTween_Type } from './records';

export const PLATFORM = { Android: 2, Other: 3 } as const;
/** What brought the player into the game: an ad, a link that somebody shared, or something else (`Plain`). */
export const USER_TYPE = { Plain: 1, Ad: 2, Share: 3 } as const;

/** Opens the landing page of a game before the jump. Calls `done` when the page shows, or if it won't show. */
export type OpenGamePage = (location: number, item: RecommendItem, done: () => void) => void;

export class State {
  readonly SdkVersion = '6.2.2.4';
  /** Sent as the version of our game when lists of games are requested. */
  resVersion = '1.00.00';
  /** If true, `_loadData` uses the test server, no logs are sent, and no games open on OPPO. */
  debug = false;
  appid = '';
  channelId: number = PLAT_TYPE_CHANNELID.WeChat;
  isInit = false;
  /** Resolves when the download has ended, even if it failed. Rejects if the promotion may not run on this host. */
  quilloDataReqComplete: Promise<void> | null = null;
  _isDataLoaded = false;
  _isLoadFinish = false;
  _loadedCallBacks: (() => void)[] = [];
  _requestErrorCbs: (() => void)[] = [];

  // --- Lists of games for the widgets
  bannnerDatas: RecommendItem[] = [];
  itemListDatas: RecommendItem[] = [];
  hotListDatas: RecommendItem[] = [];
  moreDatas: RecommendItem[] = [];
  matrixBannerDatas: RecommendItem[] = [];
  mainRecDatas: RecommendItem[] = [];
  buyListDatas: RecommendItem[] = [];
  gameBannerDatas: RecommendItem[] = [];
  offlineBannerDatas: RecommendItem[] = [];
  fullMatrixScrennDatas: RecommendItem[] = [];
  friendInviteGameDatas: RecommendItem[] = [];
  /** App id -> copy of the game's record, for all games in the lists that `_loadData` has read. */
  allBeRecommendGames = new Map<string, RecommendItem>();
  /** The games that Toutiao shows in a popup after a tap on any game. */
  _touTiaoGames: { appId: string; extraData: Record<string, unknown> }[] = [];
  /** Lists that get the games of `moreDatas` if the download leaves them empty. */
  readonly _nameList = [
    'bannnerDatas',
    'itemListDatas',
    'hotListDatas',
    'moreDatas',
    'matrixBannerDatas',
    'fullMatrixScrennDatas',
    'gameBannerDatas',
    'buyListDatas',
  ] as const;

  // --- The player, and where the game runs
  _userinfo: { uid: string; gender: number; type: number } = { uid: '', gender: 0, type: USER_TYPE.Plain };
  _platform: number = PLATFORM.Other;
  touTiaoAllow = false;
  /** For the logs: how the player came (1 to 8, see `checkFromId`). */
  fromId = 8;
  /** For the logs: id of the channel that has sent the player; 0 if there was none. */
  sourceChannelId: unknown = 0;

  // --- Settings of the widgets
  /** Which one of the three `FullScreen` pages opens, unless the call that opens it chooses another. */
  screenType = 1;
  _bannerType: number = BANNER_TYPE.MATRIX;
  /** Seconds until a banner of another kind shows, if two kinds take turns. */
  _banerShowSwitchInterval = 10;
  /** Seconds from one new ad to the next in the platform's banner, if a timer changes them. */
  _bannerCreateInterval = 20;
  /** 1: the drawers with games also show on the main page. */
  _pageOpen = 1;
  /** 0: the box (an app that offers many games) shows no games. */
  _provinceAllow = 1;
  /** Greatest number of `Main` widgets (one game each) that `MultipleMain` shows at the same time. */
  mainRecAmount = 1;
  _mainPushScale = 1.2;
  _bottomBannerScrollType: number = ScrollTween_Type.Type_Zero;
  _bottomBannerCloseBtnHide = true;
  _bottomBannerNameHide = false;
  _moreGameNameHide = false;
  _slideWindowNameHide = false;
  _fullScrennNameHide = false;
  _smallWallNameHide = false;
  _mainPushNameHide = false;

  // --- Banners, seen games and jumps
  _bannerSwitchs: Banner[] = [];
  /** The kind of banner that `refreshBannerSwitch` showed last. */
  curBannerType?: number;
  /** Games that are yet to be logged as seen: location -> "appid,appid,"; and how many there are. */
  logObj: Record<number, string> = {};
  logCount = 0;
  /** If WeChat refuses to open a game, the function whose index is the jump's `cancelType` is called. */
  _cancelCallback: (() => void)[] = [];
  /** Gets the tapped widget's id, or null, if a refused jump has no `cancelType` or the list above is empty. */
  jumpCancleCallback: ((widget: number | null) => void) | null = null;
  /** Whether a `FullScreen` page opens a random promoted game when the page appears on the screen. */
  openFullScreenNavigate = false;
  createGamePageCall: OpenGamePage | null = null;
  /** Closes the landing page that a jump has opened. */
  gamePageCloseCall: (() => void) | null = null;
}

export const state = new State();
