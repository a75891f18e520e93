/** The promotion (advertising for other games) as one object: starts it, adds widgets below nodes of our game, and
 *  registers callbacks. A widget that can't be made is left out. */
import type { Node } from '../engine';
import { QuilloGameCollectionData } from './collection/QuilloGameCollectionData';
import type { OpenGamePage } from './core/state';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from './QuilloData';
import { Quillo_WechatBanner } from './WechatBanner';
import { factories } from './widgets';

type ListName =
  'mainRecDatas' | 'hotListDatas' | 'moreDatas' | 'matrixBannerDatas' | 'gameBannerDatas' | 'fullMatrixScrennDatas';
type FactoryName = keyof typeof factories;
type CreateWidget = (parent: Node, options?: object) => void;

/** Location (a `BI_PAGE_TYPE`) -> node beside which a landing page may open. It may be destroyed by now. */
const parentByLocation = new Map<number, Node>();
let onFullScreenClosed: ((widget: number) => void) | null = null;

// --- Functions that make a widget only if the downloaded list for it contains games

const fullScreenFactories = [
  null,
  'QuilloCreateFullScreen',
  'QuilloCreateFullScreen2',
  'QuilloCreateFullScreen3',
] as const;
const openFullScreen: CreateWidget = (parent, options = {}) => {
  const { screenType } = options as { screenType?: number };
  const name = fullScreenFactories[screenType || QuilloData.screenType];
  if (name) factories[name](parent, { ...options, closeAfterCall: onFullScreenClosed });
};

const { MAIN, FLOAT, MATRIX, GUESS, MORE, GAME, SMALL_MATRIX_WALL, FULL_MATRIX_SCRENN } = BI_PAGE_TYPE;
/** By function: parent's key in `parentByLocation`, or null; list that must have games; maker of the widget. */
const widgetRows = {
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
} as const satisfies Record<
  string,
  readonly [location: number | null, list: ListName, make: FactoryName | CreateWidget]
>;

const makeCreator =
  ([location, list, make]: (typeof widgetRows)[keyof typeof widgetRows]): CreateWidget =>
  (parent, options = {}) => {
    if (location !== null) parentByLocation.set(location, parent);

    afterDownload(() => {
      if (QuilloData[list].length === 0 || !QuilloData.touTiaoAllow) return;
      if (typeof make === 'function') make(parent, options);
      else factories[make](parent, options);
    });
  };

/** Calls `then` when the download has ended, but never if the promotion has not started or may not run on this host. */
const afterDownload = (then: () => void) => void QuilloData.quilloDataReqComplete?.then(then, () => {});

const creators = Object.fromEntries(
  Object.entries(widgetRows).map(([name, row]) => [name, makeCreator(row)]),
) as Record<keyof typeof widgetRows, CreateWidget>;

// --- The landing page before a jump, and the object `Quillo`

/** Opens the landing page. Without a node to add it to, only calls `done`. */
const onlySdk_Call_GamePage: OpenGamePage = (location, item, done) => {
  const parents = [FULL_MATRIX_SCRENN, location].map((key) => parentByLocation.get(key));
  const parent = parents.find((node) => node?.isValid);
  if (!parent) return done();

  factories.QuilloCreateScreenPage(parent, {
    pageType: 2,
    gamePageData: item,
    gamePageComplete: () => done(),
    gamePageUiState: Quillo.gamePageCallFun,
  });
};

const optionsAfterCancel = { isClose: false, cancelCallback: true };

export const Quillo = {
  ...creators,
  /** Ids of the widgets, as callbacks get them. */
  quilUiId: QUILLO_UI_ID,
  /** Called with 1 when a landing page shows before a jump, and with 0 when it closes, even if it never showed. */
  gamePageCallFun: null as ((state: number) => void) | null,

  /** Starts the promotion, if it may run on this host. Later calls don't start it again. */
  init(appid?: string, resVersion?: string, channelId?: number): void {
    QuilloData.createGamePageCall = onlySdk_Call_GamePage;
    QuilloData.init(appid, resVersion, channelId);
  },
  /** If on, a `FullScreen` page that opens visibly also jumps to a random game from the list `mainRecDatas`. */
  openFullAutoNavigate: (on: boolean) => QuilloData.openFullNavigate(on),
  /** Sets one of the fields in `NAME_HIDE_KEY`, which hide names or a close button in widgets. */
  setGameNameHide: QuilloData.setPropertiesValue,

  // --- Widgets that are missing in `widgetRows`

  createQuilloUI_WechatBanner: (...given: ConstructorParameters<typeof Quillo_WechatBanner>) =>
    QuilloData.touTiaoAllow ? new Quillo_WechatBanner(...given) : undefined,

  createQuilloUI_MultipleMain(hosts: readonly Node[], options: readonly object[], cancelType?: number) {
    const last = hosts.at(-1);
    if (last) parentByLocation.set(MAIN, last);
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

  /** Opens the game collection as soon as its own list of popular games has been downloaded. */
  showQuilloGameCollectionPage(parent: Node, canvas: Node, options: object = {}): void {
    parentByLocation.set(BI_PAGE_TYPE.GAME_COLLECTION, parent);
    const allOptions = { ...options, closeAfterCall: onFullScreenClosed };
    QuilloGameCollectionData.initHotPageData().then(
      () => factories.QuilloCreateCollectionPage(parent, canvas, allOptions),
      () => {},
    );
  },
  /** Does nothing. `QuilloCreateInviteFriendPlayGame` makes that popup. */
  creatQuilloUI_IviteFriendPlayGame(_parent?: Node, _options?: object): void {},

  // --- Callbacks for refused jumps, and for pages that open or close

  /** Sets what opens if WeChat refuses to open a game: the popup with more games if the jump's `cancelType` is 0, or a
   *  full-screen page if it is 1 to 3. Without a `cancelType`, `canceled` gets the id of the tapped widget, or null. */
  registerCancelCallback(parent: Node, canceled?: (widget: number | null) => void): void {
    parentByLocation.set(FULL_MATRIX_SCRENN, parent);
    if (canceled) QuilloData.jumpCancleCallback = canceled;

    const openMoreGames = () => factories.QuilloCreateMoreGame(parent, { isShowNow: true, cancelCallback: true });
    const makePageOpener = (screenType: number) => () =>
      creators.createQuilloUI_FullScreenIcon(parent, { ...optionsAfterCancel, screenType });
    QuilloData._cancelCallback = [openMoreGames, ...[1, 2, 3].map(makePageOpener)];
  },
  /** Removes the callback `canceled`, but not what `registerCancelCallback` has set for each `cancelType`. */
  destroyCancelCallback(): void {
    QuilloData.jumpCancleCallback = null;
  },
  /** `closed` gets the id of each `FullScreen` page or game collection that closes, if a later call has made it. */
  registerFullScreenCloseAfterShow(closed: (widget: number) => void): void {
    onFullScreenClosed = closed;
  },
  destroyFullScreenCloseCall(): void {
    onFullScreenClosed = null;
  },
  registerGamePageCall(onChange: (state: number) => void): void {
    Quillo.gamePageCallFun = onChange;
  },
  offGamePageCall(): void {
    Quillo.gamePageCallFun = null;
  },
};

Object.assign(globalThis, { Quillo });
