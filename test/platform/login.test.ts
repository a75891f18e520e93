/** Requests to the login server. A small server on this machine responds. */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { decode, encode } from '../../src/common/cipher';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import type { Engine } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { GNet } from '../../src/platform/network/GNet';
import { GNetUp } from '../../src/platform/network/GNetUp';
import { AdShareMsg, FormMsg, InfoMsg, LoginMsg, RankMsg, ScoreMsg } from '../../src/platform/network/messages';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { type Fault, TestServer } from '../../tools/testServer';
import { waitUntil } from '../support/network';
import { startHeadlessGame } from '../support/run';

let server: TestServer;
let engine: Engine;
/** Requests to the paths given to `respondAt`, and the number of requests that the game is still waiting for. */
let received: { path: string; body: string }[];
/**
 * Goes up when a request starts and down when it is answered or times out. It is also 0 before
 * anything is sent, so waitForResponses must be called after the request, or it returns at once.
 */
let openRequests: number;
let errors: unknown[];

/** Makes the server respond at `path` from now on. */
function respondAt(path: string, answer: (body: string) => unknown): void {
  // A later call for the same path replaces the handler, while `received` keeps growing until the
  // next test. Tests that respond several times therefore look at the last entry or at the length.
  server.handlers[path] = (body) => {
    received.push({ path, body });
    return answer(body);
  };
}
/**
 * `answer` runs for each request, so it can return something different every time. The result is
 * encrypted with the key in settings, which the game uses to read it.
 */
const respondToMessages = (answer: () => unknown) => respondAt('/message', () => encode(JSON.stringify(answer())));
const waitForResponses = () => waitUntil(engine, () => openRequests === 0);

beforeAll(async () => {
  server = await new TestServer().listen();
});
afterAll(() => server.close());
beforeEach(() => {
  // This must come before the spies below, since it would remove them again.
  vi.restoreAllMocks();
  [received, errors, openRequests] = [[], [], 0];
  // Keeps only the first argument of each error, which is enough to compare the messages in order.
  vi.spyOn(console, 'error').mockImplementation((first) => void errors.push(first));
  for (const level of ['warn', 'log'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  // With logging on, the check in afterEach has output to search.
  settings.log = true;

  engine = startHeadlessGame({ answer: 'network' });
  const { request } = engine;
  engine.request = (asked, done, timedOut) => {
    openRequests++;
    request(
      asked,
      (status, text) => {
        // The count falls before the callback runs. If the callback sends another request, the
        // count is back above 0 before waitForResponses looks, so the wait covers that request
        // too.
        openRequests--;
        done(status, text);
      },
      () => {
        openRequests--;
        timedOut?.();
      },
    );
  };

  const cipher = { cipherKey: '0123456789abcdef', cipherVector: 'fedcba9876543210' };
  // Forms go to paths below /game and encrypted messages to /message, so a test can tell from the
  // path which way a request took.
  Object.assign(settings, { loginForms: `${server.url}/game`, ...cipher });
  GConfig.Url_Login = `${server.url}/message`;
});

afterEach(() => {
  // The spies must still be in place here, so a test must not restore the console itself. Only the
  // four ids in the pattern are searched for, as whole words; a test with other ids is not covered
  // by this check.
  const printed = (['error', 'warn', 'log'] as const).flatMap((level) => vi.mocked(console[level]).mock.calls);
  expect(JSON.stringify(printed), "ids and codes are nobody else's business").not.toMatch(/\b(p7|p8|w1|c1)\b/);
});

test('the first login sends its code encrypted and stores the id; the next one needs no request', async () => {
  vi.spyOn(GSDK, 'initLogin').mockImplementation((done) => done('c1'));
  respondToMessages(() => ({ msgId: 1101, openId: 'p7', isNew: 1, now: 5 }));
  const ready = vi.fn();
  GNetUp.checkLogin(ready);
  // The code arrives at once, but the callback has to wait for the response of the server.
  expect(ready).not.toHaveBeenCalled();
  await waitForResponses();
  expect(decode(received[0]!.body)).toBe('{"msgId":1100,"openId":"","code":"c1","version":10004}');
  // The id is read from the storage and not from TData, which proves that it was saved.
  expect([JSON.parse(engine.storage.get('LastData')!).userId, ready.mock.calls.length]).toEqual(['p7', 1]);
  // The stored id is enough now: the callback runs before checkLogin returns, and the number of
  // requests stays at 1.
  GNetUp.checkLogin(ready);
  expect([received.length, ready.mock.calls.length]).toEqual([1, 2]);
});

// Any plain object completes the login, even if it has no usable id: then an empty id is stored
// and the callback still runs. An array or a page of text does not count as a response, so nothing
// is called.
test.each<[unknown, string, number]>([
  [{ openid: 'w1' }, 'w1', 1],
  [{}, '', 1],
  [{ openid: '' }, '', 1],
  [{ openid: 5 }, '', 1],
  [['w1'], '', 0],
  ['<html>', '', 0],
])(
  'a login on WeiXin with the response %j stores the id "%s" and calls back %d times',
  async (answer, player, times) => {
    // On this platform sendLogin posts a plain form instead of an encrypted message, which is why
    // the body below is compared without decode.
    vi.spyOn(GConfig, 'isWx', 'get').mockReturnValue(true);
    respondAt('/game/login.action', () => answer);
    const ready = vi.fn();
    GNetUp.sendLogin('c1', ready);
    await waitForResponses();
    expect(received[0]!.body).toBe('code=c1&version=&inviteid=0');
    expect([TData.getUserID(), ready.mock.calls.length]).toEqual([player, times]);
  },
);

test('if two logins are pending, the first response runs the callback of the second one, and only once', async () => {
  const ids = ['first', 'second'];
  respondToMessages(() => ({ msgId: 1101, openId: ids.shift() }));
  const [early, late] = [vi.fn(), vi.fn()];
  GNetUp.sendLogin('a', early);
  // There is room for one callback only, so this call replaces `early`. The first response uses up
  // `late`, and the second response finds nothing to call.
  GNetUp.sendLogin('b', late);
  await waitForResponses();
  expect([early.mock.calls.length, late.mock.calls.length, received.length]).toEqual([0, 1, 2]);
  // The two requests may be answered in either order, so either id may be the one that stays.
  expect(TData.getUserID()).toMatch(/first|second/);
});

test('the player sees error messages of the login server; unreadable responses are ignored', async () => {
  const tip = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const ready = vi.fn();
  const bodies = [{ msgId: 1000, errorId: 3, errorMsg: 'Closed for today' }, { msgId: 1000 }, { msgId: 1103 }, [1101]];
  // The bodies are sent one at a time, so each request meets its own answer. Only the first one
  // has a text to show, and none of them is a valid login.
  for (const body of bodies) {
    respondToMessages(() => body);
    GNetUp.sendLogin('c', ready);
    await waitForResponses();
  }
  // This body was not made with encode, so the game cannot turn it into a message. It must be
  // dropped without a tip and without an error that ends the test.
  respondAt('/message', () => 'bm90IGVuY2lwaGVyZWQhIQ==');
  GNetUp.sendLogin('c', ready);
  await waitForResponses();
  expect([tip.mock.calls, ready.mock.calls.length, TData.getUserID()]).toEqual([[['Closed for today']], 0, '']);
});

// Only the number 0 and the text "0" pay. In JavaScript, Number(null), Number('') and Number([0])
// are all 0, so a simple conversion would pay for three of the rows that must not.
test.each<[unknown, number]>([
  [{ ret: 0 }, 1],
  [{ ret: '0' }, 1],
  [{ ret: 1 }, 0],
  [{ ret: null }, 0],
  [{}, 0],
  [[0], 0],
  ['', 0],
])('claiming the reward for a friend with the response %j pays %d times', async (answer, times) => {
  TData.LastData.userId = 'p7';
  respondAt('/game/invite.action', () => answer);
  const paid = vi.fn();
  GNetUp.sendInviteReward('a&b=1', paid);
  await waitForResponses();
  // The & and = in the friend's id are escaped. Otherwise the server would read a shorter id and
  // an extra field b.
  expect(received[0]!.body).toBe('openid=p7&inviteopenid=a%26b%3D1&invitetype=0');
  expect(paid).toHaveBeenCalledTimes(times);
});

test.each<[Fault, number, readonly string[]]>([
  ['status 500', 0, []],
  ['a page', 0, []],
  ['a dropped line', 0, []],
  ['silence', 5, ['send_data--timeout', 'send_data--timeout']],
])('a failed request to the login server (%s) changes nothing and is not repeated', async (fault, seconds, told) => {
  TData.LastData.userId = 'p7';
  respondToMessages(() => ({ msgId: 1101, openId: 'p8' }));
  respondAt('/game/invite.action', () => ({ ret: 0 }));
  const done = vi.fn();
  // The fault hits both requests. Their answers would have paid the reward and changed the id to
  // p8, so any effect of them shows up in the last check.
  server.failNext(fault, 2);
  const start = engine.clock.now();
  GNetUp.sendInviteReward('f', done);
  GNetUp.sendLogin('c', done);
  await waitUntil(engine, () => openRequests < 2);
  expect(engine.clock.now() - start).toBeGreaterThanOrEqual(seconds * 1000);

  await waitForResponses();
  // With silence, the first request ends after 5 seconds at the earliest and the second after 10,
  // so the two do not time out together.
  expect(engine.clock.now() - start).toBeGreaterThanOrEqual(2 * seconds * 1000);
  // The server has seen exactly two requests; a third one would be a repetition.
  expect([done.mock.calls.length, TData.getUserID(), received.length, errors]).toEqual([0, 'p7', 2, told]);
});

test('the login server receives the whole record unchanged, even with special characters', async () => {
  // Careless encoding would change these characters: a + would arrive as a space, %41 as A, and
  // the & would cut the record short.
  Object.assign(TData.LastData, { userId: 'p7', nick: 'a&b=c+d %41 é刀' });
  respondAt('/game/update.action', () => 'thanks');
  GNetUp.sendUserData();
  await waitForResponses();
  const form = new URLSearchParams(received[0]!.body);
  expect([...form]).toEqual([
    ['openid', 'p7'],
    ['udata', TData.getLastDataStr()],
  ]);
});

test('the list of invited friends opens with the response, but closes at once if a stage has started', async () => {
  TData.LastData.userId = 'p7';
  const panel = { create: vi.fn(), onExit: vi.fn() };
  const opened = vi.spyOn(GFunc, 'createPrefabByName').mockImplementation((_name, _parent, ready) => {
    (ready as unknown as (made: typeof panel) => void)(panel);
  });
  const ask = async (answer: unknown) => {
    respondAt('/game/getinvitelist.action', () => answer);
    GNetUp.sendInviteList();
    await waitForResponses();
  };
  // The entries that are not objects, null and 'Bob', are left out of the panel. The last friend
  // has only an id, and its missing fields are filled with default values.
  const friends = [{ nick: 'Ann', avatar: '', status: 1, openid: 'f1' }, null, 'Bob', { openid: 'f2' }];
  // A list inside an object is not accepted; the response itself must be the array.
  await ask({ list: friends });
  expect(opened).not.toHaveBeenCalled();

  await ask(friends);
  expect(received.at(-1)!.body).toBe('openid=p7&invitetype=0');
  expect(opened.mock.calls[0]![0]).toBe('PanelInvite');
  expect(panel.create.mock.calls).toMatchObject([[[friends[0], { nick: '', status: 0, openid: 'f2' }]]]);

  // The stage starts after the first panel was opened. The second panel is still made, but it gets
  // onExit instead of create, so each count ends at 1.
  GValue.EntityWorld = { m_gameClick: true } as never;
  await ask(friends);
  GValue.EntityWorld = undefined as never;
  expect([panel.create.mock.calls.length, panel.onExit.mock.calls.length]).toEqual([1, 1]);
});

// Without an id of the player the first three calls do nothing and report nothing. A missing key
// or address is an error in the setup, and each such call prints one: first 1, then 2 more.
test('nothing is sent to the login server without its address, without a key, or without an id of the player', () => {
  GNetUp.sendUserData();
  GNetUp.sendInviteList();
  GNetUp.sendInviteReward('f', () => {});
  expect([openRequests, errors.length]).toEqual([0, 0]);

  settings.cipherKey = '';
  GNetUp.sendLogin('c');
  expect([openRequests, errors.length]).toEqual([0, 1]);

  Object.assign(settings, { loginForms: '', cipherKey: '0123456789abcdef' });
  GConfig.Url_Login = '';
  GNetUp.sendLogin('c');
  // The id is set so that sendUserData gets past that check and stops at the missing address.
  TData.LastData.userId = 'p7';
  GNetUp.sendUserData();
  expect([openRequests, errors.length]).toEqual([0, 3]);
});

test('every message to the login server begins with its number and the id of the player', async () => {
  TData.LastData.userId = 'p7';
  respondToMessages(() => ({}));
  for (const message of [LoginMsg, FormMsg, InfoMsg, RankMsg, ScoreMsg, AdShareMsg]) {
    // Each message is given as its class and sent with its default values. Waiting after each one
    // keeps `received` in the order of the list.
    GNet.sendData(message);
    await waitForResponses();
  }
  expect(received.map(({ body }) => decode(body))).toEqual([
    '{"msgId":1100,"openId":"p7","code":"","version":0}',
    '{"msgId":1104,"openId":"p7"}',
    '{"msgId":1102,"openId":"p7","nickName":"","avatarUrl":"","gender":0,"country":"","province":"","city":""}',
    '{"msgId":1206,"openId":"p7"}',
    '{"msgId":1208,"openId":"p7","tier":1,"galaxy":1}',
    '{"msgId":1210,"openId":"p7","type":1,"adCount":"","adTime":0,"shareCount":"","shareTime":0}',
  ]);
});
