/** Jumps: the host opens a promoted game, or what leads to it: a box, a code, a popup. Our game may show a landing page
 *  before that. It must close even if the jump fails: it covers the whole screen, and has no button to close it. */
import { error, log } from '../../common/log';
import { engine } from '../../engine';
import { host } from '../../platform/host/host';
import { NO_BOX, sendGameByQrcode, sendGameToBox, sendGameToGame } from './logs';
import { BI_PAGE_TYPE, PLAT_TYPE_CHANNELID, type RecommendItem } from './records';
import { state } from './state';
import { asNumber, isObject, parseJson, type Values } from './values';

/** Milliseconds from when the landing page shows, or fails to open, until the jump. */
const LANDING_MS = 1500;
/** Marks of games under test, by `testPeriod`. After a jump on WeChat, the game's mark may be stored under its id. */
export const jumpMarks: Readonly<Record<number, string>> = { 1: 'navigated', 2: 'CPACPS' };

export interface JumpOptions {
  /** The widget that was tapped, a `QUILLO_UI_ID`. */
  readonly QuilloUiId?: number;
}
/** Called after a jump, or when a code to scan shows; on OPPO and Toutiao also after a failed jump, with `false`. */
export type Jumped = (done?: boolean) => void;

export interface Jump {
  readonly item: RecommendItem;
  readonly jumped?: Jumped | null | undefined;
  /** Index in `_cancelCallback` of the function that runs if WeChat refuses to open the game. */
  readonly cancelType?: number | undefined;
  readonly options?: JumpOptions | undefined;
}

// --- Starting a jump

/** The jump that waits for its landing page, or for `LANDING_MS`. The next call of `startOtherGame` cancels it. */
let waitingJump: Jump | null = null;

export function startOtherGame(
  item: RecommendItem,
  jumped?: Jumped | null,
  _canceled?: unknown,
  cancelType?: number,
  options?: JumpOptions,
): void {
  const jump: Jump = { item, jumped, cancelType, options };
  waitingJump = null;
  if (item.jumpShowPage === 1) gamePageStartOtherGame(jump);
  else switchStartOtherGame(jump);
}

/** Shows the landing page before the jump if possible, but never on Toutiao. */
function gamePageStartOtherGame(jump: Jump): void {
  const { locationIndex: fromWidget, newPush: landingImage } = jump.item;
  const openLandingPage = state.createGamePageCall;
  const isToutiao = state.channelId === PLAT_TYPE_CHANNELID.TouTiao;
  if (isToutiao || !openLandingPage || !fromWidget || !landingImage) {
    switchStartOtherGame(jump);
    return;
  }

  waitingJump = jump;
  openLandingPage(fromWidget, jump.item, () => {
    engine.clock.after(LANDING_MS, () => {
      const hasNewerJump = waitingJump !== jump;
      if (hasNewerJump) return;
      waitingJump = null;
      log('落地页展示1.5秒开始跳转');
      switchStartOtherGame(jump);
    });
  });
}

function switchStartOtherGame(jump: Jump): void {
  const { channelId } = state;
  if (channelId === PLAT_TYPE_CHANNELID.Oppo) navigateToOppoMiniGame(jump);
  else if (channelId === PLAT_TYPE_CHANNELID.TouTiao) navigateToTouTiaoMiniGame(jump);
  else if (channelId !== PLAT_TYPE_CHANNELID.WeChat) closeGamePage();
  else if (jump.item.codeJump === 1) wxPreviewImage(jump);
  else navigateToOtherGame(jump);
}

export function closeGamePage(): void {
  const close = state.gamePageCloseCall;
  state.gamePageCloseCall = null;
  close?.();
}

// --- WeChat

/** In place of the game, shows an image with a code to scan. */
function wxPreviewImage({ item, jumped }: Jump) {
  const codeImageUrl = item.chopencode || item.vopencode || item.hopencode || '';
  const wx = host('wx');
  if (!wx?.previewImage) return closeGamePage();
  wx.previewImage({
    current: codeImageUrl,
    urls: [codeImageUrl],
    success() {
      closeGamePage();
      jumped?.();
      sendGameByQrcode(item);
    },
    fail: closeGamePage,
  });
}

/** Opens a game through WeChat, or its box: an app that offers many games. Shows no landing page itself. */
export function navigateToOtherGame({ item, jumped, cancelType, options }: Jump) {
  const wx = host('wx');
  if (!wx) {
    closeGamePage();
    return handleRefusal(cancelType, options);
  }

  const gameArgument = firstGameArgument(item);
  // unlike after a refused jump, nothing opens in place of the game
  if (!wx.navigateToMiniProgram || !gameArgument) return closeGamePage();

  const fail = (fault: unknown) => {
    log('navigateToMiniProgram', fault);
    closeGamePage();
    try {
      handleRefusal(cancelType, options);
    } catch (callbackFault) {
      error('open cancel ui failed', callbackFault);
    }
  };

  const path = jumpPath(item);
  if (path === null) return fail('an id that no address can hold');

  // the host may respond while our game is hidden: it has no ticks then, so the callbacks must not wait for one
  wx.navigateToMiniProgram({
    appId: item.boxAppId || item.appid,
    ...(path === '' ? {} : { path }),
    extraData: { ...makeExtraData(item), ...gameArgument },
    success() {
      closeGamePage();
      if (item.boxAppId) sendGameToBox(item);
      else sendGameToGame(item);
      jumped?.();
      storeTestMark(item);
    },
    fail,
  });
}

function handleRefusal(cancelType?: number, options?: JumpOptions): void {
  if (cancelType === undefined || cancelType < 0 || state._cancelCallback.length === 0) {
    notifyNavigateFailUIId(options);
    return;
  }
  log('cancel type', cancelType);
  state._cancelCallback[cancelType]?.();
}

export function notifyNavigateFailUIId({ QuilloUiId }: JumpOptions = {}): void {
  state.jumpCancleCallback?.(QuilloUiId ?? null);
}

/** Stores the game's mark from `jumpMarks`, if it has one, but never replaces other data under the game's id. */
function storeTestMark({ appid, testPeriod }: RecommendItem): void {
  const mark = jumpMarks[asNumber(testPeriod) ?? 0];
  const stored = engine.storage.get(appid);
  const isOtherData = stored && !Object.values(jumpMarks).includes(stored);
  if (!mark || isOtherData) return;
  try {
    engine.storage.set(appid, mark);
  } catch (fault) {
    error('no mark for', appid, fault);
  }
}

// --- OPPO and Toutiao

function navigateToOppoMiniGame({ item, jumped }: Jump) {
  if (state.debug) {
    // in debug mode no jump is tried, so `jumped` is not called
    log('oppo小游戏跳转成功');
    return closeGamePage();
  }

  const fail = (fault: unknown) => {
    closeGamePage();
    jumped?.(false);
    log('oppo小游戏跳转失败：', JSON.stringify(fault));
  };

  const qg = host('qg');
  if (!qg?.navigateToMiniGame) return fail('no host');
  qg.navigateToMiniGame({
    pkgName: (item.pkgName ?? '').replace(/\s/g, ''),
    extraData: { ...makeExtraData(item), boxAppid: NO_BOX },
    success() {
      closeGamePage();
      sendGameToGame(item);
      jumped?.(true);
    },
    fail,
  });
}

/** Toutiao shows a popup with games of the list `moreDatas`, whichever game was tapped. */
function navigateToTouTiaoMiniGame({ item, jumped }: Jump) {
  const end = (success: boolean) => {
    closeGamePage();
    if (success) sendGameToGame(item);
    jumped?.(success);
  };

  const tt = host('tt');
  if (!tt?.showMoreGamesModal) return end(false);
  tt.showMoreGamesModal({
    appLaunchOptions: state._touTiaoGames,
    success: () => end(true),
    fail: () => end(false),
  });
}

export function _genTouTiaoData(item: RecommendItem): (typeof state._touTiaoGames)[number] | null {
  const gameArgument = firstGameArgument(item);
  if (!gameArgument) return null;
  const locationIndex = item.locationIndex ?? BI_PAGE_TYPE.CUSTOM_COMPONENT;
  return { appId: item.appid, extraData: { ...makeExtraData(item), locationIndex, ...gameArgument } };
}

// --- Data that a jump passes on

export const makeExtraData = (item: RecommendItem) => ({
  togame: item.appid,
  boxAppid: item.boxAppId || NO_BOX,
  orgAppid: state.appid,
  QuilloFixUID: state._userinfo.uid,
  userType: state._userinfo.type,
  locationIndex: item.locationIndex,
  anChannelId: item.anChannelId,
  ioChannelId: item.ioChannelId,
});

/** Returns the first entry of the game's `miniGameArgs`, or {} if there is none. It is for `extraData`, so the function
 *  returns null if the entry would replace an app id there. Also null if `miniGameArgs` is no JSON object. */
export function firstGameArgument({ miniGameArgs }: RecommendItem): Values | null {
  if (!miniGameArgs) return {};
  const args = parseJson(miniGameArgs);
  if (!isObject(args)) {
    error('no JSON object in miniGameArgs:', miniGameArgs);
    return null;
  }

  const [first] = Object.entries(args);
  if (!first) return {};
  const [key, value] = first;
  const replacesAppId = ['togame', 'boxAppid', 'orgAppid'].includes(key);
  if (replacesAppId) {
    error('联运附加key值冲突', key);
    return null;
  }
  return { [key]: value };
}

/** Returns the page and query to open in the other app, with the game's channel ids. Returns "" if the game has
 *  none of these, and null if an id can't be encoded. */
export function jumpPath(item: RecommendItem): string | null {
  const path = item.miniProgramArgs ?? '';
  const keys = (['anChannelId', 'ioChannelId'] as const).filter((key) => item[key]);
  if (keys.length === 0) return path;
  try {
    const parameters = keys.map((key) => `${key}=${encodeURIComponent(item[key]!)}`);
    const separator = path.includes('?') ? '&' : '?';
    return `${path}${separator}${parameters.join('&')}`;
  } catch {
    return null;
  }
}

// --- Jumps without a tap, when a full-screen page opens: only after `openFullNavigate(true)`

export function openFullNavigate(on: boolean): void {
  state.openFullScreenNavigate = on;
}

export function fullScreenRandomNavigate(): void {
  const { mainRecDatas: games } = state;
  const game = games[Math.floor(engine.random() * games.length)];
  if (state.openFullScreenNavigate && game) startOtherGame(game);
}
