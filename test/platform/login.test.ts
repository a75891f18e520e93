/** The login and invite server, as whatever a test answers. */
import { beforeEach, expect, test, vi } from 'vitest';
import { decode, encode } from '../../src/common/cipher';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import type { Engine, HttpRequest } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { GNetDown } from '../../src/platform/network/GNetDown';
import { GNetUp } from '../../src/platform/network/GNetUp';
import { TData } from '../../src/save/TData';
import { startRun, steps } from '../support/run';

let engine: Engine;
let asked: HttpRequest[];
let reply: { status: number; text: string };

beforeEach(() => {
  asked = [];
  reply = { status: 200, text: '{}' };
  engine = startRun({
    answer(request) {
      asked.push(request);
      return reply;
    },
  });
  Object.assign(settings, {
    loginForms: 'https://login.test/game',
    cipherKey: '0123456789abcdef',
    cipherVector: 'fedcba9876543210',
  });
  GConfig.Url_Login = 'https://login.test/message';
  vi.restoreAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
const answer = (value: unknown, enciphered = false) => {
  reply = { status: 200, text: enciphered ? encode(JSON.stringify(value)) : JSON.stringify(value) };
};

test('the first login sends its code enciphered and stores the id; the next one asks nobody', () => {
  vi.spyOn(GSDK, 'initLogin').mockImplementation((done) => done('c1'));
  answer({ msgId: 1101, openId: 'p7' }, true);
  const ready = vi.fn();
  GNetUp.checkLogin(ready);
  steps(engine, 0.1);
  expect(decode(asked[0]!.body!)).toBe('{"msgId":1100,"openId":"","code":"c1","version":10004}');
  expect([TData.getUserID(), ready.mock.calls.length]).toEqual(['p7', 1]);
  GNetUp.checkLogin(ready);
  expect([asked.length, ready.mock.calls.length]).toEqual([1, 2]);
});

test('on the channel WeiXin it is a form, whose answer names the player', () => {
  vi.spyOn(GConfig, 'isWx', 'get').mockReturnValue(true);
  answer({ openid: 'w1' });
  const ready = vi.fn();
  GNetUp.sendLogin('c1', ready);
  steps(engine, 0.1);
  expect([asked[0]!.url, asked[0]!.body]).toEqual([
    'https://login.test/game/login.action',
    'code=c1&version=&inviteid=0',
  ]);
  expect([TData.getUserID(), ready.mock.calls.length]).toEqual(['w1', 1]);
});

test('an answer without an id stores nothing, but runs what waits, once', () => {
  const ready = vi.fn();
  for (const openId of [undefined, '', 5]) {
    answer({ msgId: 1101, openId }, true);
    GNetUp.sendLogin('c', ready);
    steps(engine, 0.1);
  }
  GNetDown.f_deal_msg(1101, { openId: 'late' });
  expect([TData.getUserID(), ready.mock.calls.length]).toEqual(['late', 3]);
});

test.each([
  [{ ret: 0 }, 1],
  [{ ret: '0' }, 1],
  [{ ret: 1 }, 0],
  [{}, 0],
  [[], 0],
  ['<html>', 0],
  [null, 0],
] as const)('a claim answered by %j pays %d times', (value, times) => {
  TData.LastData.userId = 'p7';
  if (value === null) reply = { status: 500, text: '{"ret":0}' };
  else answer(value);
  const paid = vi.fn();
  GNetUp.sendInviteReward('a&b=1', paid);
  steps(engine, 0.1);
  expect(asked[0]!.body).toBe('openid=p7&inviteopenid=a%26b%3D1&invitetype=0');
  expect(paid).toHaveBeenCalledTimes(times);
});

test('an unknown player sends no form; a build without the key of the cipher no message', () => {
  GNetUp.sendUserData();
  GNetUp.sendInviteList();
  GNetUp.sendInviteReward('f', () => {});
  settings.cipherKey = '';
  GNetUp.sendLogin('c');
  steps(engine, 0.1);
  expect(asked).toEqual([]);
});
