/** The one entry through which a game uses the promotion: it starts it, puts widgets under its own nodes, and hears of
 *  refused jumps and closed pages. Nothing here fails or answers late; a widget that can't be made is not made. */
import type { Node } from '../engine';
import { QuilloGameCollectionData } from './collection/QuilloGameCollectionData';
import type { OpenGamePage } from './core/state';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from './QuilloData';
import { Quillo_WechatBanner } from './WechatBanner';
import { factories } from './widgets';

type List =
  'mainRecDatas' | 'hotListDatas' | 'moreDatas' | 'matrixBannerDatas' | 'gameBannerDatas' | 'fullMatrixScrennDatas';
type Name = keyof typeof factories;
type Create = (parent: Node, options?: object) => void;

/** The last parent given for each location. It may have gone with its scene. */
const parents = new Map<number, Node>();
let fullScreenClosed: ((widget: number) => void) | null = null;

// --- Widgets that wait for the lists

const fullScreens = [null, 'QuilloCreateFullScreen', 'QuilloCreateFullScreen2', 'QuilloCreateFullScreen3'] as const;
const openFullScreen: Create = (parent, options = {}) => {
  const { screenType } = options as { screenType?: number };
  const name = fullScreens[screenType || QuilloData.screenType];
  if (name) factories[name](parent, { ...options, closeAfterCall: fullScreenClosed });
};

const { MAIN, FLOAT, MATRIX, GUESS, MORE, GAME, SMALL_MATRIX_WALL, FULL_MATRIX_SCRENN } = BI_PAGE_TYPE;
/** Operation, location under which the parent is remembered, list that must not be empty, and who makes it. */
const rows = {
  createQuilloUI_Main: [MAIN, 'mainRecDatas', 'QuilloCreateMain'],
  createQuillo_FloatBtn: [null, 'hotListDatas', 'QuilloCreateFloatBtn'],
  createQuilloUI_Float: [FLOAT, 'hotListDatas', 'QuilloCreateFloat'],
  createQuillo_FloatBanner: [FLOAT, 'hotListDatas', 'QuilloCreateFloatBanner'],
  createQuillo_MoreGameBtn: [null, 'moreDatas', 'QuilloCreateMoreGameBtn'],
  createQuilloUI_MoreGame: [MORE, 'moreDatas', 'QuilloCreateMoreGame'],
  createQuilloUI_Guess: [GUESS, 'matrixBannerDatas', 'QuilloCreateGuess'],
  createQuilloUI_Matrix: [MATRIX, 'matrixBannerDatas', 'QuilloCreateMatrix'],
  createQuilloUI_GameBanner: [GAME, 'gameBannerDatas', 'QuilloCreateGameBanner'],
  createQuilloUI_SmallMatrixWall: [SMALL_MATRIX_WALL, 'moreDatas', 'QuilloCreateSmallMatrixWall'],
  createQuilloUI_FullScreenIcon: [FULL_MATRIX_SCRENN, 'fullMatrixScrennDatas', openFullScreen],
} as const satisfies Record<string, readonly [location: number | null, list: List, make: Name | Create]>;

const create =
  ([location, list, make]: (typeof rows)[keyof typeof rows]): Create =>
  (parent, options = {}) => {
    if (location !== null) parents.set(location, parent);
    whenLoaded(() => {
      if (QuilloData[list].length === 0 || !QuilloData.touTiaoAllow) return;
      if (typeof make === 'function') make(parent, options);
      else factories[make](parent, options);
    });
  };

/** Never inside the call. Where nothing was started, or the promotion may not run, nothing follows. */
const whenLoaded = (then: () => void) => void QuilloData.quilloDataReqComplete?.then(then, () => {});

const creates = Object.fromEntries(Object.entries(rows).map(([name, row]) => [name, create(row)])) as Record<
  keyof typeof rows,
  Create
>;

// --- Pages around a jump

/** Opens the landing page beside the game's own node; without a place for it the jump goes on at once. */
const onlySdk_Call_GamePage: OpenGamePage = (location, item, done) => {
  const place = [FULL_MATRIX_SCRENN, location].map((key) => parents.get(key)).find((node) => node?.isValid);
  if (!place) return done();
  factories.QuilloCreateScreenPage(place, {
    pageType: 2,
    gamePageData: item,
    gamePageComplete: () => done(),
    gamePageUiState: Quillo.gamePageCallFun,
  });
};

const afterCancel = { isClose: false, cancelCallback: true };

export const Quillo = {
  ...creates,
  /** The widgets' ids, as the callbacks get them. */
  quilUiId: QUILLO_UI_ID,
  /** Hears 1 when a landing page shows before a jump, and 0 when it closes. */
  gamePageCallFun: null as ((state: number) => void) | null,

  /** Only the first call starts it. */
  init(appid?: string, resVersion?: string, channelId?: number): void {
    QuilloData.createGamePageCall = onlySdk_Call_GamePage;
    QuilloData.init(appid, resVersion, channelId);
  },
  /** On: every full screen that opens jumps to one of the main games by itself. */
  openFullAutoNavigate: (on: boolean) => QuilloData.openFullNavigate(on),
  /** `key` is one of `NAME_HIDE_KEY`. */
  setGameNameHide: QuilloData.setPropertiesValue,

  // --- Widgets that don't wait

  createQuilloUI_WechatBanner: (...given: ConstructorParameters<typeof Quillo_WechatBanner>) =>
    QuilloData.touTiaoAllow ? new Quillo_WechatBanner(...given) : undefined,

  createQuilloUI_MultipleMain(hosts: readonly Node[], options: readonly object[], cancelType?: number) {
    const last = hosts.at(-1);
    if (last) parents.set(MAIN, last);
    return QuilloData.touTiaoAllow ? factories.QuilloCreateMultipleMain(hosts, options, cancelType) : undefined;
  },

  createQuilloIcons(location: number, options: object, done?: (icons: Node[]) => void): void {
    if (QuilloData.touTiaoAllow) factories.QuilloCreateIcons(location, options, done);
  },
  createQuilloUI_Box(parent: Node, options: object = {}): void {
    if (QuilloData.touTiaoAllow) factories.QuilloCreateBox(parent, options);
  },
  createQuilloUI_ScreenPage(parent: Node, options: object = {}): void {
    if (QuilloData.touTiaoAllow) factories.QuilloCreateScreenPage(parent, options);
  },

  /** Has lists of its own. */
  showQuilloGameCollectionPage(parent: Node, canvas: Node, options: object = {}): void {
    parents.set(BI_PAGE_TYPE.GAME_COLLECTION, parent);
    const all = { ...options, closeAfterCall: fullScreenClosed };
    QuilloGameCollectionData.initHotPageData().then(
      () => factories.QuilloCreateCollectionPage(parent, canvas, all),
      () => {},
    );
  },
  creatQuilloUI_IviteFriendPlayGame(_parent?: Node, _options?: object): void {},

  // --- What the game hears

  /** Opens more games when the host refuses a jump: what it is, the jump's cancel type says. `canceled` is told the
   *  widget of a jump without one. */
  registerCancelCallback(parent: Node, canceled?: (widget: number | null) => void): void {
    parents.set(FULL_MATRIX_SCRENN, parent);
    if (canceled) QuilloData.jumpCancleCallback = canceled;
    QuilloData._cancelCallback = [
      () => factories.QuilloCreateMoreGame(parent, { isShowNow: true, cancelCallback: true }),
      ...[1, 2, 3].map(
        (screenType) => () => creates.createQuilloUI_FullScreenIcon(parent, { ...afterCancel, screenType }),
      ),
    ];
  },
  destroyCancelCallback(): void {
    QuilloData.jumpCancleCallback = null;
  },
  /** Hears the id of each full-screen page that closes. */
  registerFullScreenCloseAfterShow(closed: (widget: number) => void): void {
    fullScreenClosed = closed;
  },
  destroyFullScreenCloseCall(): void {
    fullScreenClosed = null;
  },
  registerGamePageCall(told: (state: number) => void): void {
    Quillo.gamePageCallFun = told;
  },
  offGamePageCall(): void {
    Quillo.gamePageCallFun = null;
  },
};

Object.assign(globalThis, { Quillo });
