/** The lists of promoted games: which games this player may see, in what order, and how the widgets get them. */
import { error } from '../../common/log';
import { engine } from '../../engine';
import { jumpMarks } from './jumps';
import { BI_PAGE_TYPE, type RecommendItem } from './records';
import { PLATFORM, type State, state } from './state';
import { asList, asNumber, asObject, isNonBlankText } from './values';

// --- Preparing downloaded lists

const textFields: ReadonlySet<string> = new Set<keyof RecommendItem>([
  ...(['title', 'slogan', 'iconImg', 'dynamicIcon', 'bannerImg', 'newPush', 'newIcon'] as const),
  ...(['chopencode', 'vopencode', 'hopencode', 'boxAppId', 'miniProgramArgs', 'pkgName'] as const),
]);

export const readGames = (list: unknown): RecommendItem[] =>
  asList(list)
    .filter((item): item is RecommendItem => isNonBlankText(asObject(item).appid))
    .map(fixTextFields);

/** In `textFields`: turns numbers into texts, as a game may be called 2048, and removes values of other types. */
const fixTextFields = (item: RecommendItem): RecommendItem => {
  const fields = Object.entries(item).map(([key, value]) => [
    key,
    textFields.has(key) && typeof value === 'number' ? `${value}` : value,
  ]);
  return Object.fromEntries(fields.filter(([key, value]) => !textFields.has(key) || typeof value === 'string'));
};

/** Returns the games that this player may see, those with the greatest weight first. */
export const gamesForPlayer = (items: readonly RecommendItem[]): RecommendItem[] =>
  _removeItemByTestPeriod(_clearArrIndex([...items].sort((a, b) => weightOf(b) - weightOf(a))));

const weightOf = (item: RecommendItem) => asNumber(item.weight) ?? 0;

/** Returns the games for the player's system and gender. */
export const _clearArrIndex = (items: readonly RecommendItem[]): RecommendItem[] =>
  items.filter((item) => _pushData(item.hide) && _pushDataBySexual(item.gender));

/** Whether the player's system may show a game with this `hide`. Texts like "1" don't count as numbers. */
export const _pushData = (hide: unknown): boolean =>
  hide === 1 || hide === (state._platform === PLATFORM.Android ? 2 : 3);

export const _pushDataBySexual = (gender: unknown): boolean =>
  gender === 0 || ((gender === 1 || gender === 2) && gender === state._userinfo.gender);

/** Removes games under test that this player may not see. That may depend on earlier jumps to them: see `jumpMarks`. */
export function _removeItemByTestPeriod(items: RecommendItem[]): RecommendItem[] {
  const mayShow = ({ appid, testPeriod, showLimit }: RecommendItem) => {
    const period = asNumber(testPeriod);
    const mark = engine.storage.get(appid);
    if (period === 2) return mark !== jumpMarks[2];
    if (period !== 1 && period !== 3) return true;
    return asNumber(showLimit) !== 0 || mark === jumpMarks[1];
  };
  items.splice(0, items.length, ...items.filter(mayShow));
  return items;
}

// --- Getting games for the widgets

const listByLocation: Readonly<Record<number, keyof State>> = {
  [BI_PAGE_TYPE.MAIN]: 'mainRecDatas',
  [BI_PAGE_TYPE.FLOAT]: 'hotListDatas',
  [BI_PAGE_TYPE.MATRIX]: 'matrixBannerDatas',
  [BI_PAGE_TYPE.GUESS]: 'matrixBannerDatas',
  [BI_PAGE_TYPE.MORE]: 'moreDatas',
  [BI_PAGE_TYPE.GAME]: 'gameBannerDatas',
  [BI_PAGE_TYPE.OFFLINE]: 'offlineBannerDatas',
  [BI_PAGE_TYPE.BUY_Screen]: 'buyListDatas',
  [BI_PAGE_TYPE.BUY_BOX]: 'buyListDatas',
  [BI_PAGE_TYPE.SMALL_MATRIX_WALL]: 'moreDatas',
  [BI_PAGE_TYPE.FULL_MATRIX_SCRENN]: 'fullMatrixScrennDatas',
};

export function getDatasByBIType(location: number): RecommendItem[] {
  const list = listByLocation[location];
  if (list) return state[list] as RecommendItem[];
  error('未找到中心化数据 locationIndex', location);
  return [];
}

export const getDataFromAllGameObj = (appid: string) => state.allBeRecommendGames.get(appid);

export const _getDataByAppid = (items: readonly RecommendItem[], appid: string): RecommendItem | null =>
  items.find((item) => item.appid === appid) ?? null;

/** Returns how many `Main` widgets show a game, and whether the games change, as there are more games than widgets. */
export function getMainNum(icons?: readonly unknown[] | null): [count: number, switching: boolean] {
  if (!icons?.length) return [0, false];
  const slots = Math.min(icons.length, state.mainRecAmount);
  const games = state.mainRecDatas.length;
  return [Math.min(slots, games), slots < games];
}

/** Picks `wanted` different indexes below `total` at random. If `total` isn't above `wanted`, returns all in order. */
export function getGamesIndex(total: number, wanted: number): number[] {
  const indexes = Array.from({ length: total }, (_, i) => i);
  if (total <= wanted) return indexes;
  for (let i = total - 1; i > 0; i--) {
    const other = Math.floor(engine.random() * (i + 1));
    [indexes[i], indexes[other]] = [indexes[other]!, indexes[i]!];
  }
  return indexes.slice(0, wanted);
}

export const getRandomElementFromArray = <T>(list: readonly T[]): T | undefined =>
  list[Math.floor(engine.random() * list.length)];
