/** Everything the promotion remembers during a run, with its values before the start. */
import type { Banner } from './banners';
import { BANNER_TYPE, PLAT_TYPE_CHANNELID, type RecommendItem, ScrollTween_Type } from './records';

export const PLATFORM = { Android: 2, Other: 3 } as const;
/** How the player came: by itself, by an ad, by somebody's share. */
export const USER_TYPE = { Plain: 1, Ad: 2, Share: 3 } as const;

/** Told where the player was, the game that was tapped, and whom to call when the landing page has had its time. */
export type OpenGamePage = (location: number, item: RecommendItem, done: () => void) => void;

export class State {
  readonly SdkVersion = '6.2.2.4';
  /** Version of the game around it. */
  resVersion = '1.00.00';
  /** Lists come from the test gateway, and nothing is logged. */
  debug = false;
  appid = '';
  channelId: number = PLAT_TYPE_CHANNELID.WeChat;
  isInit = false;
  /** Resolves when the download has ended, well or not; rejects where the promotion may not run. */
  quilloDataReqComplete: Promise<void> | null = null;
  _isDataLoaded = false;
  _isLoadFinish = false;
  _loadedCallBacks: (() => void)[] = [];
  _requestErrorCbs: (() => void)[] = [];

  // --- Games by where they are offered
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
  /** Copies of all games that the gateway named, by app id. */
  allBeRecommendGames = new Map<string, RecommendItem>();
  /** What the Toutiao box is opened with. */
  _touTiaoGames: { appId: string; extraData: Record<string, unknown> }[] = [];
  /** Lists that show the more list while they have no games of their own. */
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

  // --- The player
  _userinfo: { uid: string; gender: number; type: number } = { uid: '', gender: 0, type: USER_TYPE.Plain };
  _platform: number = PLATFORM.Other;
  touTiaoAllow = false;
  /** Source of the player, 1 to 8, and the channel that sent it. */
  fromId = 8;
  sourceChannelId: unknown = 0;

  // --- Settings that the gateway sends
  /** Kind of a full screen: 1, 2 or 3. */
  screenType = 1;
  _bannerType: number = BANNER_TYPE.MATRIX;
  /** Seconds between two kinds of banners, and between two banners of the platform. */
  _banerShowSwitchInterval = 10;
  _bannerCreateInterval = 20;
  /** 1: drawers show on the main page. */
  _pageOpen = 1;
  /** 0: the box page goes straight on to the game. */
  _provinceAllow = 1;
  /** Icons of the main push that show at once. */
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

  // --- Banners, exposures and jumps
  _bannerSwitchs: Banner[] = [];
  /** The kind that the last switch showed. */
  curBannerType?: number;
  /** App ids by location, each followed by a comma, and how many they are. */
  logObj: Record<number, string> = {};
  logCount = 0;
  /** What a refused jump opens, by its cancel type. */
  _cancelCallback: (() => void)[] = [];
  /** Told the widget of a refused jump. */
  jumpCancleCallback: ((widget: number | null) => void) | null = null;
  /** A full screen that opens jumps to a game by itself. */
  openFullScreenNavigate = false;
  createGamePageCall: OpenGamePage | null = null;
  /** Closes the landing page that stands now. */
  gamePageCloseCall: (() => void) | null = null;
}

/** One for the run. */
export const state = new State();
