/** Sends logs to the promotion's server: who came, which games were seen, who left for another game. */
import { log, warn } from '../../common/log';
import { settings } from '../../common/settings';
import { engine } from '../../engine';
import { statistics } from '../../platform/host/host';
import { requestNetWorkJson } from '../QuilloNetWorkUtil';
import { BI_PAGE_TYPE, type RecommendItem } from './records';
import { state } from './state';

/** Seen games are logged as soon as there are this many, repetitions included, or else in the next round. */
const BATCH = 15;
const ROUND_MS = 10_000;
/** Stands for the box's app id if a game was opened directly. A box is an app that offers many games. */
export const NO_BOX = 'tarnelNull';

/** Fields of records, in the order in which they are sent after `logType`. */
const gameFields = 'jumpAppid locationIndex recommendType screenId sourceId sourceChannel dt sdkVersion';
const arrivalFields = `userType channelId orgAppid boxAppid uid languageType ${gameFields}`;
const leavingFields = `userType channelId orgAppid uid languageType ${gameFields}`;
const boxFields = 'jumpAppid boxAppid locationIndex recommendType screenId dt sdkVersion';
const fields = {
  login: 'channelId orgAppid sourceId sourceChannel uid dt sdkVersion',
  exposure: `channelId orgAppid uid languageType ${gameFields}`,
  jump2open: arrivalFields,
  app2open: arrivalFields,
  app2app: leavingFields,
  showcode: leavingFields,
  jump2box: `userType channelId orgAppid uid languageType boxAppid ${gameFields}`,
  box2open: `channelId orgAppid uid languageType ${boxFields}`,
  jump2app: `userType channelId orgAppid uid languageType ${boxFields}`,
  box2app: `userType channelId orgAppid uid languageType ${boxFields}`,
};
export type LogType = keyof typeof fields;
export type RecommendLog = Record<string, unknown> & { readonly logType: LogType };

/** Sends a record with the values that `fields` names for its type. `own` replaces or completes the usual values. */
export function sendLog(type: LogType, own: Record<string, unknown> = {}): void {
  const values: Record<string, unknown> = {
    userType: state._userinfo.type,
    channelId: state.channelId,
    orgAppid: state.appid,
    uid: state._userinfo.uid,
    languageType: 1,
    screenId: 1,
    sourceId: state.fromId,
    sourceChannel: Number(state.sourceChannelId),
    dt: formattedNow(),
    sdkVersion: state.SdkVersion,
    ...own,
  };
  const entries = fields[type].split(' ').map((field) => [field, values[field]]);
  logNavigate({ logType: type, ...Object.fromEntries(entries) }, (response) => log(type, response));
}

/** Sends a record, unless `debug` is on or the build has no log server. A failed request is not repeated. */
export function logNavigate(record: RecommendLog, done: (reply: unknown) => void): void {
  log('send log', record.logType);
  if (state.debug || !settings.promotion.log) return;
  _request('POST', record, `${settings.promotion.log}/recommend/`, done, () => {});
}

export function _request(
  method: string,
  body: object,
  address: string,
  done: (reply: unknown) => void,
  failed: (status: unknown) => void,
): void {
  requestNetWorkJson(method, address, body).then((reply) => done(reply ?? {}), failed);
}

export const openGameInitLog = () => sendLog('login');

/** Logs that the player came from another game, directly or through a box. */
export function sendJumpToOpen(
  orgAppid: unknown,
  boxAppid: unknown,
  locationIndex: unknown = BI_PAGE_TYPE.CUSTOM_COMPONENT,
): void {
  const isDirect = boxAppid === NO_BOX;
  sendLog(isDirect ? 'app2open' : 'jump2open', {
    orgAppid,
    boxAppid: isDirect ? '' : boxAppid,
    jumpAppid: state.appid,
    locationIndex,
    recommendType: 1,
  });
}

const jumpLogger =
  (type: LogType) =>
  ({ appid, boxAppId, locationIndex, type: recommendType }: RecommendItem): void =>
    sendLog(type, { jumpAppid: appid, boxAppid: boxAppId, locationIndex, recommendType });
export const sendGameToGame = jumpLogger('app2app');
export const sendGameToBox = jumpLogger('jump2box');
export const sendGameByQrcode = jumpLogger('showcode');

// --- Games that were seen

/** Remembers a game as seen. Such games are logged in groups: see `BATCH`. */
export function sendExposureLog(item: RecommendItem | null | undefined, location?: number): void {
  if (!item) {
    warn('发送曝光日志时,data不存在', item, location);
    return;
  }
  const key = location || BI_PAGE_TYPE.CUSTOM_COMPONENT;
  state.logCount++;
  state.logObj[key] = `${state.logObj[key] ?? ''}${item.appid},`;
  if (state.logCount >= BATCH) exposureLogMerge();
}

/** Logs the games that were seen since the last time, with one record for each location. */
export function exposureLogMerge(): void {
  const dt = formattedNow();
  const idsByLocation = state.logObj;
  state.logObj = {};
  state.logCount = 0;

  for (const [location, ids] of Object.entries(idsByLocation)) {
    const jumpAppid = ids.slice(0, -1); // without the comma at the end
    sendLog('exposure', { jumpAppid, locationIndex: Number(location), recommendType: 1, dt });
  }
}

export function startSendingSeenGames(): void {
  engine.clock.every(ROUND_MS, () => {
    if (state.logCount > 0) exposureLogMerge();
  });
}

// --- Time

export const formattedNow = (): string => QuilloDateFtt('yyyy-MM-dd hh:mm:ss', new Date(engine.clock.now()));

/** Formats a date: "yyyy-MM-dd hh:mm" becomes "2021-03-05 08:07". Other letters: s, S (milliseconds), q (quarter). */
export function QuilloDateFtt(pattern: string, date: Date): string {
  const year = `${date.getFullYear()}`;
  const parts = {
    M: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
    q: Math.floor(date.getMonth() / 3) + 1,
    S: date.getMilliseconds(),
  };

  let text = pattern.replace(/y+/, ({ length }) => year.slice(-length));
  for (const [letter, value] of Object.entries(parts))
    text = text.replace(new RegExp(`${letter}+`), ({ length }) => `${value}`.padStart(length > 1 ? 2 : 1, '0'));
  return text;
}

// --- Statistics for the game's developer

export const BI_AppOnce = (record: object) => statistics()?.appOnce?.(record);
export const BI_Action = (record: object) => statistics()?.action?.(record);
