/** Friends on a mini-game host: ranking, gifts of stamina, messages, and the game's programs on the host's servers. */
import { expect, test, vi } from 'vitest';
import { type Cloud, checkInteractiveData, getOpenId, getUserInteractiveStorage } from '../../cloud/gifts';
import { Enum_Gb } from '../../src/common/CommonEnum';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import { Node, Sprite } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { QQGameSDK } from '../../src/platform/host/QQGameSDK';
import { WXGameSDK } from '../../src/platform/host/WXGameSDK';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { simulateHosts } from './guest';

/**
 * The object is filled anew before each test, so wx and runSeconds must be taken from it inside a
 * test, not at the top of the file.
 */
const here = simulateHosts('wx', 'qq');
const tips = () => vi.spyOn(GFunc, 'showFloatTipsForArr').mockImplementation(() => {});
/**
 * The third argument of the tip holds the names of its pictures, in the order in which they are
 * shown.
 */
const framesOf = (tip: ReturnType<typeof tips>) => tip.mock.calls.map(([, , frames]) => frames);

test('the ranking on WeChat gets the id of the player from the cloud, and its pages can be turned', async () => {
  const { wx, runSeconds } = here;
  // Runs the real cloud program with a made-up caller. The id contains the word "secret", so the
  // test also fails if the id is written to the console.
  wx.cloudPrograms.getOpenId = () => getOpenId({}, { openid: 'secret id' });
  const adapter = new WXGameSDK();
  const view = new Node();
  adapter.setUserCloudStorage();
  adapter.createRank(view);
  adapter.updaetSubDomainCanvas();
  expect(view.get(Sprite)!.frame).toMatchObject({ width: 624, height: 700 });

  // The rank message has to wait for the id from the cloud. Without this pause, the message for
  // the page could be sent before it.
  await runSeconds(0.1);
  adapter.onRankPageBtnClick(1);
  // The same view is used again with a smaller canvas, and both numbers reach the friends' part as
  // text.
  adapter.createNext(view, 2, 5);
  adapter.postMessage('close', null);
  adapter.updaetSubDomainCanvas();
  expect(view.get(Sprite)!.frame).toMatchObject({ width: 200, height: 88 });
  expect(wx.friends.messages).toEqual([
    { type: 'rank', value: 'secret id' },
    { type: 'Paging', page: 1 },
    { type: 'next', galaxy: '2', tier: '5' },
    { type: 'close', data: null },
  ]);
  expect(wx.argumentsOf('setUserCloudStorage')).toEqual([{ kv_list: [{ key: 'stage', value: '1' }] }]);
});

test('the ranking on QQ has a higher canvas, and gets the saved id of the player', () => {
  const { wx } = here;
  // No time has to pass in this test, because the id is already in the record and needs no call to
  // the cloud.
  TData.LastData.userId = 'secret id';
  new QQGameSDK().createRank(new Node());
  expect(wx.friends.canvas).toMatchObject({ width: 624, height: 820 });
  expect(wx.friends.messages).toEqual([{ type: 'rank', openId: 'secret id' }]);
});

test('the ranking is shown even if the host refuses messages', () => {
  const { wx } = here;
  const postMessage = () => {
    throw new Error('closed');
  };
  // The canvas still works and only the messages fail, so the picture must keep its full size of
  // 624 by 820.
  Object.assign(wx.offer, { getOpenDataContext: () => ({ canvas: wx.friends.canvas, postMessage }) });
  const [adapter, view] = [new QQGameSDK(), new Node()];
  adapter.createRank(view);
  adapter.onRankPageBtnClick(1);
  adapter.updaetSubDomainCanvas();
  expect(view.get(Sprite)!.frame).toMatchObject({ width: 624, height: 820 });
});

test.each([
  ['2', 2, 'n_1_2'],
  ['0', 1, 'n_1_1'],
  ['', 1, 'n_1_1'],
])(
  'a player who gives stamina to a friend gets some: with the parameter "%s" this is %d',
  async (worth, power, digit) => {
    const { wx, runSeconds } = here;
    const tip = tips();
    GConfig.addGbData(Enum_Gb.RankPower, worth);
    const adapter = new WXGameSDK();
    // Two rankings and two reports may still lead to one reward and one tip. A listener added for
    // each ranking would pay twice. The parameters "0" and "" fall back to 1 stamina.
    for (let i = 0; i < 2; i++) adapter.createRank(new Node());
    wx.reportGift('2');
    wx.reportGift('1');
    await runSeconds(0.1);
    expect([TData.getPower(), framesOf(tip)]).toEqual([power, [['tip_font_giftPower', digit, 'tip_font_stamina']]]);
  },
);

test('stamina for gifts from friends is added only once, and invalid responses add nothing', async () => {
  const { wx, runSeconds } = here;
  const tip = tips();
  GConfig.addGbData(Enum_Gb.RankPower, '4');

  // The host's data passes through the real cloud program, so these cases test the program and the
  // adapter together.
  const setResponse = (data: unknown) => {
    wx.cloudPrograms.getUserInteractiveStorage = () =>
      getUserInteractiveStorage({ userInteractive: { data } }, { openid: 'secret id' });
  };
  setResponse({ kv_list: [{ key: '1', value: '3' }] });

  const adapter = new WXGameSDK();
  // Three gifts at 4 stamina each give 12, shown as the digits 1 and 2. The second check gets the
  // same response and must leave the 12 unchanged, with no second tip.
  for (const _check of ['first', 'second']) {
    adapter.checkRecieveGift();
    await runSeconds(0.2);
    expect(TData.getPower()).toBe(12);
  }
  expect(framesOf(tip)).toEqual([['tip_font_recievePower', 'n_1_1', 'n_1_2', 'tip_font_stamina']]);

  // The loop needs no check of its own: stamina added by any of these responses would still show
  // in the final comparison with 12.
  for (const odd of [undefined, {}, { kv_list: [] }, { kv_list: [{ value: 'many' }] }, { kv_list: [null] }]) {
    setResponse(odd);
    adapter.checkRecieveGift();
    await runSeconds(0.1);
  }

  wx.refuses.add('cloud');
  adapter.checkRecieveGift();
  await runSeconds(0.1);
  expect(TData.getPower()).toBe(12);
});

test.each<[string, (adapter: WXGameSDK) => void]>([
  ['from the login', (adapter) => adapter.initLogin(() => {})],
  ['from the ranking', (adapter) => adapter.createRank(new Node())],
])(
  'the game asks for permission to send messages only if the player is known %s, and then informs the service',
  async (_how, learn) => {
    const { wx, runSeconds } = here;
    Object.assign(settings.host, { subscribe: 'https://m.test', subscribeGame: 7, templates: ['t1', 't2'] });
    wx.cloudPrograms.getOpenId = () => ({ openid: 'secret id' });
    const adapter = new WXGameSDK();
    GSDK.gameSdk = adapter;
    // The player's id is still unknown at this point, so this request must not reach the host. The
    // same call is repeated after the id was learned.
    adapter.requestSubscribeMessage(2);
    learn(adapter);
    await runSeconds(0.2);
    adapter.requestSubscribeMessage(2);
    // Templates are counted from 1: 2 selects "t2", while 3 lies beyond the list of two and asks
    // for nothing.
    adapter.requestSubscribeMessage(3);
    await runSeconds(0.1);
    expect(wx.argumentsOf('requestSubscribeMessage').map(({ tmplIds }) => tmplIds)).toEqual([['t2']]);

    const [sent, ...more] = wx.argumentsOf('request');
    expect([sent!.url, sent!.method, more.length]).toEqual([
      'https://m.test/mv-ms-pay/subscribe/receivemsg',
      'POST',
      0,
    ]);
    // Comparing the text instead of the object also fixes the order of the keys.
    expect(JSON.stringify(sent!.data)).toBe('{"gameId":7,"templateIds":["t2"],"uid":"secret id"}');
  },
);

// --- The programs on the host's servers

function simulateFriends(count: number) {
  // Keys join a player and a day, such as "p1/Sat Dec 19 2026", so each day starts with an empty
  // record.
  const storage = new Map<string, string>();
  const names = Array.from({ length: count }, (_, i) => `p${i}`);
  const writes: string[] = [];
  const broken = new Set<string>();

  // The cloud as one player sees it. The list of friends contains every name, even the caller's
  // own, so the program itself has to refuse gifts to oneself.
  const cloudFor = (openid: string): Cloud => ({
    openid,
    getFriendUserStorage: async ([key]) =>
      names.map((name) => {
        const value = storage.get(`${name}/${key}`);
        return { openid: name, kv_list: value ? [{ key: key!, value }] : [] };
      }),
    async setFriendUserStorage(id, [entry]) {
      // A broken record answers with an error code instead of throwing, and nothing is stored.
      if (broken.has(id)) return { errcode: 1 };
      writes.push(id);
      storage.set(`${id}/${entry!.key}`, entry!.value);
      return { errcode: 0 };
    },
  });

  // Returns the program's answer, or null if it gave none. Month 11 is December, and the date is
  // local, so the day in the key doesn't depend on the time zone.
  const give = async (from: string, to: string, day = 19): Promise<boolean | null> => {
    const gift = JSON.stringify({ toUser: to, opNum: 1 });
    const response = await checkInteractiveData(gift, cloudFor(from), new Date(2026, 11, day));
    return response === undefined ? null : JSON.parse(response).ret;
  };
  return { give, storage, writes, broken };
}

test('a player may give 21 gifts a day, one to each friend, but none to strangers or themselves', async () => {
  const { give, storage, writes } = simulateFriends(24);
  expect([await give('p0', 'p1'), await give('p0', 'p1'), await give('p0', 'p0'), await give('p0', 'nobody')]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  // The receiver's record is written before the giver's, and the three refused gifts write
  // nothing.
  expect(writes).toEqual(['p1', 'p0']);

  const today = new Date(2026, 11, 19).getTime();
  expect(['p1', 'p0'].map((name) => JSON.parse(storage.get(`${name}/Sat Dec 19 2026`)!))).toEqual([
    { receiveRecords: [{ fromOpenid: 'p0', time: today }], sendCount: 0 },
    { receiveRecords: [], sendCount: 1 },
  ]);

  // Together with the gift to p1 these 20 make 21, so p22 is refused on that day. On day 20 the
  // count starts again.
  for (let i = 2; i <= 21; i++) expect(await give('p0', `p${i}`)).toBe(true);
  expect([await give('p0', 'p22'), await give('p0', 'p22', 20)]).toEqual([false, true]);
});

test('a gift that the cloud cannot save is refused; if a record is unreadable, the check returns nothing', async () => {
  const { give, storage, broken } = simulateFriends(4);
  // p0 is the giver, so the write that fails is the one that counts the gift.
  broken.add('p0');
  expect(await give('p0', 'p1')).toBe(false);
  // This text is no JSON, so the check can't read it. It contains "secret" because the content of
  // a record must not appear in the console either. The stranger gets null as well, having no
  // entry in the list.
  storage.set('p3/Sat Dec 19 2026', 'the secret record of a friend');
  expect([await give('p1', 'p3'), await give('stranger', 'p1')]).toEqual([null, null]);
});
