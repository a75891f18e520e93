/** Made-up games to advertise, for sandbox pages and tests, in the form in which the promotion's server sends them. */
import type { RecommendItem } from '../../src/promotion/core/records';

/** All games show the same image, but each icon has an address of its own, so that tests can tell icons apart. */
const IMAGE = 'resources/share.png';
const animatedIcon = { dynamicType: 1, dynamicIcon: IMAGE };

/** Title of each game, and its fields that differ from those of the others. The first game has number 1. */
const gameRows: readonly (readonly [title: string, special?: Partial<RecommendItem>])[] = [
  ['Ant Parade', { bannerImg: IMAGE, hotred: 1 }],
  ['Mushroom Inn', { bannerImg: IMAGE, jumpShowPage: 1, newPush: IMAGE }],
  ['Owl Post', { bannerImg: IMAGE, slogan: 'Letters by night' }],
  ['刀光', { hotred: 1 }],
  ['Tiny Harbour', { boxAppId: 'box1', miniProgramArgs: 'pages/open?from=promo', anChannelId: 7, ioChannelId: 9 }],
  ['Moss', animatedIcon],
  ['Cake Train', { testPeriod: 1, showLimit: 1 }],
  ['Lantern Climbers', { codeJump: 1, vopencode: IMAGE }],
  ['蘑菇大冒险'],
  ['Sky Fishers', { miniGameArgs: '{"level":3,"more":1}' }],
  ['Pebble', { ...animatedIcon, hotred: 1 }],
  ['Bee Line', { hide: 2 }],
  ['Cloud Shepherd', { hide: 3 }],
  ['Gone', { hide: 0, gender: 1, testPeriod: 2 }],
  ['Clockwork Yard'],
  ['Fox & Co'],
  ['小岛'],
  ['Deep Well', { goodCondition: '[{"type":"level","num":3}]' }],
  ['Snail Rally', { goodCondition: '[{"type":"level","num":"9"},{"type":"coins","num":100}]' }],
  ['Paper Kingdom'],
  ['Ink'],
  ['Night Market', { hotred: 1 }],
  ['Tower of Tea'],
  ['Acorn Bank'],
];

const gameRecord = ([title, special = {}]: (typeof gameRows)[number], i: number): RecommendItem => ({
  appid: `game${i + 1}`,
  title,
  iconImg: `${IMAGE}?${i + 1}`,
  newIcon: IMAGE,
  weight: 100 - i,
  hide: 1,
  gender: 0,
  type: 1,
  pkgName: `example.game${i + 1}`,
  ...special,
});

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
/** Numbers of the games in each list, by the type of the list. */
const lists: Readonly<Record<number, readonly number[]>> = {
  1: [1, 2, 3],
  2: range(4, 12),
  3: range(1, 16),
  4: [2, 5, 6, 8, 10],
  5: [1, 2, 3],
  7: range(15, 24),
  8: range(1, 24),
  9: range(3, 24),
  10: range(1, 24),
  11: [18, 19],
};

const gameRecords = (gameNumbers: readonly number[], count: number) =>
  gameNumbers.slice(0, count).map((number) => gameRecord(gameRows[number - 1]!, number - 1));

/** The server's response with all lists, each with at most `count` games. `settings` add or replace fields. */
export const gameListsResponse = (settings: object = {}, count = gameRows.length) => ({
  info: {
    swith: 1,
    status: 1,
    bannerSwith: 1,
    bannerAutoInterval: 10,
    wxBannerRefresh: 20,
    provinceAllow: 1,
    mainRecAmount: 1,
    screenType: 1,
    ...settings,
    recommendListBos: Object.entries(lists).map(([type, numbers]) => ({
      type: Number(type),
      contentBos: gameRecords(numbers, count),
    })),
  },
});

/** The two pages of the game collection. Each section has a type, a title, and the numbers of its games. */
const sections = {
  1: [
    [1, 'Banner', [1, 2, 3]],
    [2, 'New this week', range(4, 13)],
    [3, 'Played by friends', range(15, 20)],
  ],
  2: [
    [1, 'Calm', range(3, 9)],
    [2, 'Quick', range(10, 21)],
    [3, 'Clever', [22, 23, 24]],
  ],
} as const;

const collectionResponse = (page: 1 | 2) => ({
  info: {
    recommendListBos: sections[page].map(([type, typeName, numbers], i) => ({
      type,
      typeName,
      sequence: 10 - i,
      contentBos: gameRecords(numbers, gameRows.length),
    })),
  },
});

export function gatewayResponse(body: string, settings?: object, count?: number): string {
  const { dataType } = JSON.parse(body) as { dataType: 0 | 1 | 2 };
  return JSON.stringify(dataType === 0 ? gameListsResponse(settings, count) : collectionResponse(dataType));
}
