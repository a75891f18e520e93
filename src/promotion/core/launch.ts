/** Finds out the player's id, and how the player came into the game: through an ad, another game, a link … */
import { error, log } from '../../common/log';
import { engine } from '../../engine';
import { host, type LaunchOptions } from '../../platform/host/host';
import { sendJumpToOpen } from './logs';
import { PLAT_TYPE_CHANNELID } from './records';
import { PLATFORM, state, USER_TYPE } from './state';
import { asObject, isNonBlankText, type Values } from './values';

const UID_KEY = 'QUILLO_UID';
/** Replaces a random player id that can't be stored. */
const NO_UID = '10001';
/** If Toutiao's library has a lower version, the promotion doesn't run. */
const OLDEST_TOUTIAO = '1.33.0';

// --- The player's id

/** Longer ids are not accepted, because they would take storage from the player's saved record. */
const LONGEST_ID = 64;
const isAcceptableId = (value: unknown): value is string => isNonBlankText(value) && value.length <= LONGEST_ID;

export function _loadUid(): void {
  const stored = engine.storage.get(UID_KEY);
  if (isAcceptableId(stored)) {
    state._userinfo.uid = stored;
    return;
  }
  const uid = randomUuid();
  state._userinfo.uid = storeUid(uid) ? uid : NO_UID;
}

function storeUid(uid: string): boolean {
  try {
    engine.storage.set(UID_KEY, uid);
    return true;
  } catch {
    return false;
  }
}

/** `crypto.randomUUID` isn't used, because it may be missing on pages without https. */
function randomUuid(): string {
  const digits = crypto.getRandomValues(new Uint8Array(32)).map((byte) => byte & 15);
  let next = 0;
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (letter) => {
    const digit = digits[next++]!;
    return (letter === 'x' ? digit : 8 + (digit & 3)).toString(16);
  });
}

// --- Where the promotion may run

export function touTiaoChannelCheck(): boolean {
  state.touTiaoAllow = state.channelId !== PLAT_TYPE_CHANNELID.TouTiao || isSupportedToutiao();
  return state.touTiaoAllow;
}

function isSupportedToutiao(): boolean {
  const version = host('tt')?.getSystemInfoSync?.()?.SDKVersion ?? '';
  return state._platform === PLATFORM.Android && compareToutiaoVersion(version, OLDEST_TOUTIAO) >= 0;
}

/** Returns 1 if `a` is the newer version, -1 if it is the older one, otherwise 0. 1.33 counts as 1.33.0. */
export function compareToutiaoVersion(a: string, b: string): number {
  const [left, right] = [a, b].map((version) => version.split('.').map((part) => Number.parseInt(part, 10) || 0));
  for (let i = 0; i < Math.max(left!.length, right!.length); i++) {
    const order = Math.sign((left![i] ?? 0) - (right![i] ?? 0));
    if (order !== 0) return order;
  }
  return 0;
}

// --- The launch, and returns to the game

export function initLaunch(): void {
  const { channelId } = state;
  if (channelId === PLAT_TYPE_CHANNELID.WeChat || channelId === PLAT_TYPE_CHANNELID.TouTiao) _wxLaunch();
  else if (channelId === PLAT_TYPE_CHANNELID.Oppo) oppoLaunch();
}

export function _wxLaunch(): void {
  const wx = host('wx');
  if (!wx?.getLaunchOptionsSync) return;
  _wxUserCloudStorage(); // stores the player's id in the cloud, before `checkUserIsImported` may change it

  const options = wx.getLaunchOptionsSync() ?? {};
  // must come before `checkFromId`, which reads the kind of player
  checkUserIsImported(options);
  checkFromId(options);

  const dataFromApp = extraDataOf(options);
  const cameFromGame =
    hasValue(options.referrerInfo?.appId) && hasValue(dataFromApp.boxAppid) && hasValue(dataFromApp.orgAppid);
  if (cameFromGame) logArrival(dataFromApp);
  wx.onShow?.(_wxOnShow); // called at each return to the game
}

export function _wxOnShow(options: LaunchOptions): void {
  log('back in the game', options.scene);
  checkUserIsImported(options);
  const extra = extraDataOf(options);
  if (hasValue(extra.boxAppid) && hasValue(extra.orgAppid)) logArrival(extra);
}

export function oppoLaunch(): void {
  const options = host('qg')?.getLaunchOptionsSync?.();
  if (!options) return;
  checkUserIsImported(options);
  checkFromId(options);
  const extra = extraDataOf(options);
  if (hasValue(extra.orgAppid)) logArrival(extra);
}

export function _wxUserCloudStorage(): void {
  const logResult = (result: string) => (response: unknown) => log('user id to the cloud:', result, response);
  host('wx')?.setUserCloudStorage?.({
    kv_list: [{ key: 'MorvaneQuillo', value: state._userinfo.uid }],
    success: logResult('stored'),
    fail: logResult('refused'),
  });
}

const hasValue = (value: unknown) => value !== undefined && value !== null && value !== '';
/** Data that another app passed on to our game; {} if there is none. */
const extraDataOf = ({ referrerInfo }: LaunchOptions): Values => asObject(asObject(referrerInfo).extraData);
const logArrival = ({ orgAppid, boxAppid, locationIndex }: Values) =>
  sendJumpToOpen(orgAppid, boxAppid, hasValue(locationIndex) ? locationIndex : undefined);

/** Notes an ad or a shared link that brought the player. Adopts a valid player id that another game passed on. */
export function checkUserIsImported(options: LaunchOptions): void {
  const senders = [asObject(options.referrerInfo), asObject(options.query)];
  if (senders.some((sender) => hasValue(sender.adChannelId) && hasValue(sender.adSubChannelId)))
    state._userinfo.type = USER_TYPE.Ad;
  if (senders.some((sender) => hasValue(sender.tarnelShareIn))) state._userinfo.type = USER_TYPE.Share;

  const { QuilloFixUID, QuilloUID } = extraDataOf(options);
  const uid = [QuilloFixUID, QuilloUID].find(isAcceptableId);
  if (uid === undefined) return;
  state._userinfo.uid = uid;
  if (!storeUid(uid)) error('set uid to localstorage fail!');
}

// --- How the player came, as a number for the logs (`fromId`)

/** Maps "scenes" (the host's numbers for where the player opened the game) to numbers for the logs: 1047 to 7. */
const sourceByScene = new Map(
  Object.entries({
    7: [1047, 1048, 1049],
    6: [1042, 1053, 1005, 1054],
    5: [1073, 1074, 1081, 1082, 1088, 1096, 1107, 1007, 1008, 1014, 1036, 1043, 1044],
    1: [
      1001, 1006, 1037, 1038, 1064, 1077, 1078, 1079, 1084, 1089, 1090, 1095, 1102, 1103, 1104, 1106, 1114, 1113, 1131,
      1135, 1022, 1023, 1024, 1026, 1027, 1035, 1067,
    ],
  }).flatMap(([kind, numbers]) => numbers.map((scene) => [scene, Number(kind)] as const)),
);

const SOURCE = { Game: 2, Channel: 3, Ad: 4, Other: 8 } as const;
type SourceCandidates = Readonly<Record<'scene' | 'game' | 'channel' | 'ad', number>>;

/** Stores how the player came, as the number that `chooseOnlyFromId` chooses, and the id of the channel, if any. */
export function checkFromId(options: LaunchOptions): void {
  const dataFromApp = extraDataOf(options);
  const scene = sourceByScene.get(Number(options.scene)) ?? 0;
  const game = hasValue(dataFromApp.QuilloFixUID) || hasValue(dataFromApp.QuilloUID) ? SOURCE.Game : 0;
  const ad = state._userinfo.type === USER_TYPE.Ad ? SOURCE.Ad : 0;

  let channel = 0;
  // the query comes last, so that its channel replaces the one from the other app
  for (const { anChannelId, ioChannelId } of [dataFromApp, asObject(options.query)]) {
    const id = [anChannelId, ioChannelId].find(hasValue);
    if (id === undefined) continue;
    channel = SOURCE.Channel;
    state.sourceChannelId = id;
  }

  state.fromId = chooseOnlyFromId({ scene, game, channel, ad });
  log('scene', options.scene, 'source', state.fromId, 'channel', state.sourceChannelId);
}

export const chooseOnlyFromId = ({ scene, game, channel, ad }: SourceCandidates): number =>
  ad || game || channel || scene || SOURCE.Other;
