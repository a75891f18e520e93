/*
 * Checks what the game exchanges with its server, over real requests to a `TestServer` that all
 * tests of the file share. Before each test a new headless game is started and pointed at that
 * server, whose rows and collected reports are emptied. Parameters travel from `server.rows`
 * through `LMReport` into the tables of `GConfig` and `ADShareMgr`, and reports from `GSDK` into
 * `server.reports`. The last tests need no game: they check the test server itself, and which
 * settings a build accepts.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_Loading } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import { ADShareData } from '../../src/config/records/upgrades';
import { type Engine, engine } from '../../src/engine';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { GSDK } from '../../src/platform/GSDK';
import { LMReport } from '../../src/platform/LMReport';
import { TData } from '../../src/save/TData';
import { type Fault, faultOfReport, TestServer } from '../../tools/testServer';
import { waitUntil } from '../support/network';
import { startHeadlessGame } from '../support/run';

let server: TestServer;
let run: Engine;
let errors: string[];

beforeAll(async () => {
  server = await new TestServer().listen();
});
afterAll(() => server.close());
// Errors are collected and not printed, so that a test can count the refusals. Objects go through
// `JSON.stringify`, because `join` would throw on a logged value such as `{ toString: 1 }`.
beforeEach(() => {
  errors = [];
  vi.spyOn(console, 'error').mockImplementation(
    (...parts) =>
      void errors.push(parts.map((part) => (typeof part === 'object' ? JSON.stringify(part) : part)).join(' ')),
  );
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  run = startHeadlessGame({ answer: 'network' });
  settings.server = server.url;
  server.rows = null;
  server.reports.length = 0;
});
afterEach(() => {
  settings.server = '';
  // Runs after each test, so a malformed request fails the test even if its own expectations hold.
  // Requests answered with 413 or 404 are not in this list, since the test that provokes them has
  // to pass here too.
  expect(server.invalidRequests).toEqual([]);
});

/** Requests the parameters and waits for the result. */
async function requestParameters({ apply = true } = {}): Promise<'answered' | 'failed'> {
  let outcome: 'answered' | 'failed' | undefined;
  const end = (how: typeof outcome) => () => {
    // The two callbacks exclude each other: a second call, of either kind, finds `outcome` already
    // set and throws.
    expect(outcome).toBeUndefined();
    outcome = how;
  };
  LMReport.initParam(apply, end('answered'), end('failed'));
  await waitUntil(run, () => outcome !== undefined);
  return outcome!;
}

test('the response of the server sets the clock, and its valid rows take effect at once', async () => {
  server.time = () => 1000;
  // The value that has to survive: the server's 'abc' for the same parameter is refused, so '1.5'
  // is still there after the response.
  GConfig.addGbData(Enum_Gb.StrongAtk, '1.5');
  server.rows = {
    advershare: [
      { id: '4', type: '1', vars: '1*2' },
      { id: 'four', type: '1', vars: '2' },
    ],
    global: [{ id: Enum_Gb.MaxLevel, ver: '300' }, { id: Enum_Gb.StrongAtk, ver: 'abc' }, null],
  };

  expect(await requestParameters()).toBe('answered');
  expect(TData.timeStamp).toBe(1000);
  expect(GConfig.MaxLevel).toBe(300);
  expect(GConfig.getGbData(Enum_Gb.StrongAtk)).toBe('1.5');
  expect(ADShareMgr.getAdShareData(4)?.value).toEqual([1, 2]);
  // 26 characters are just enough for both beginnings: the 20 of 'remote row refused: ' plus
  // `{"id":`, and the 26 of 'remote parameter refused: '. The three lines stem from the id 'four',
  // the value 'abc' and the `null` among the parameters.
  expect(errors.map((line) => line.slice(0, 26))).toEqual([
    'remote row refused: {"id":',
    'remote parameter refused: ',
    'remote parameter refused: ',
  ]);
});

// Valid values are stored first, so that a wrongly accepted row would show as a change. The rows
// are mixed into one response, which still counts as answered: a bad entry is dropped alone and
// does not make the request fail.
test('invalid rows from the server are logged and change nothing', async () => {
  ADShareMgr.addAdShareData(Object.assign(new ADShareData(), { id: 4, type: 1, value: [1, 1] }));
  GConfig.addGbData(Enum_Gb.PowerMax, '60');
  GConfig.addGbData(Enum_Gb.MaxLevel, '449');
  // Survives the trip through JSON, but converting it to a string throws a TypeError, because its
  // `toString` is no function. Code that calls `String(id)` on such a member without a check would
  // abort the whole response.
  const odd = { toString: 1 };
  // 50,000 digits turn into Infinity when read as a number, as do the 400 nines below. A `type` of
  // undefined vanishes in JSON, so that row arrives without the member.
  const rows: object[] = [
    ...[odd, '1*x', '1**1', [1], null, true, '1'.repeat(50_000)].map((vars) => ({ id: 4, type: 1, vars })),
    ...[odd, 'x', '', null, undefined].map((type) => ({ id: 4, type, vars: '2' })),
    { id: 4, type: 1, vars: '2', shareid: 'a*b' },
    { id: odd, type: 1, vars: '2' },
  ];
  const parameters = ['0', '-1', odd, '9'.repeat(400)].flatMap((ver) => [
    { id: Enum_Gb.MaxLevel, ver },
    { id: Enum_Gb.PowerMax, ver },
  ]);
  server.rows = { advershare: rows, share: [{ id: odd }], global: [...parameters, { id: odd, ver: '1' }, 5] };

  expect(await requestParameters()).toBe('answered');
  expect(ADShareMgr.getAdShareData(4)).toMatchObject({ type: 1, value: [1, 1] });
  expect([GConfig.MaxLevel, GConfig.getIntegerParameter(Enum_Gb.PowerMax)]).toEqual([449, 60]);
  // One error for each refused entry: 14 rows, 1 share row, 4 values for 2 parameters each, and
  // the 2 odd entries at the end of `global`, 25 in all.
  expect(errors).toHaveLength(rows.length + 1 + parameters.length + 2);
});

// The first response has only a share row, so `initCommonValue` must not run. The second one has
// parameter 8, the maximum level: it is stored but not applied, the table stays at '12', and
// `dealParam` then brings it to 20.
test('only new parameters update the derived values; a response not applied at once needs dealParam', async () => {
  GConfig.addGbData(Enum_Gb.MaxLevel, '12');
  const derive = vi.spyOn(GValue, 'initCommonValue');
  server.rows = { share: [{ id: '3', url: '', text: 'Hello' }] };
  await requestParameters();
  expect(derive).not.toHaveBeenCalled();

  server.rows = { global: [{ id: '8', ver: '20' }] };
  await requestParameters({ apply: false });
  expect(GConfig.getGbData(Enum_Gb.MaxLevel)).toBe('12');

  LMReport.dealParam();
  expect(GConfig.MaxLevel).toBe(20);
});

test.each<[Fault | 'nobody', 'answered' | 'failed']>([
  ['status 500', 'failed'],
  ['a page', 'failed'],
  ['silence', 'failed'],
  ['a dropped line', 'failed'],
  ['nobody', 'failed'],
  ['no time', 'answered'],
])('a bad response to the request for parameters (%s) leaves clock and tables unchanged', async (fault, outcome) => {
  // This first request succeeds and leaves a valid response behind. Clock and table are then set
  // to other values by hand, so that both a change by the bad response and a later use of the
  // stored '33' can be seen.
  server.rows = { global: [{ id: '8', ver: '33' }] };
  await requestParameters();
  TData.timeStamp = 5000;
  GConfig.addGbData(Enum_Gb.MaxLevel, '12');
  // Nothing is expected to listen on port 1, so the connection itself fails, unlike the faults
  // that the test server plays.
  if (fault === 'nobody') settings.server = 'http://127.0.0.1:1';
  else server.failNext(fault);
  expect(await requestParameters()).toBe(outcome);
  expect([TData.timeStamp, errors]).toEqual([5000, []]);

  // A response without a time counts as answered, so the checks for failed requests below do not
  // apply to it.
  if (outcome === 'answered') return;
  expect(GConfig.getGbData(Enum_Gb.MaxLevel)).toBe('12');

  // the last valid response is still the one that `dealParam` applies
  LMReport.dealParam();
  expect(GConfig.getGbData(Enum_Gb.MaxLevel)).toBe('33');
});

test('without a server the game creates the response itself in a later tick, and sends nothing', async () => {
  settings.server = '';
  const request = vi.spyOn(engine, 'request');
  const answered = vi.fn();
  LMReport.initParam(true, answered);
  GSDK.sendOnlineReport();
  // The callback must not run inside `initParam`: callers can rely on it coming later, with or
  // without a server.
  expect(answered).not.toHaveBeenCalled();
  run.step(1 / 60);
  expect(answered).toHaveBeenCalledOnce();
  // One step lasts 16.7 ms, so a tolerance of 20 ms covers the tick between the response and this
  // check.
  expect(Math.abs(TData.timeStamp - run.clock.now())).toBeLessThan(20);
  expect(request).not.toHaveBeenCalled();
});

test('reports have the right ids and fields; each loading step is reported once, and nothing if reports are off', async () => {
  TData.LastData.stage = 12;
  GSDK.sendLoadingReport(Enum_Loading.Login);
  GSDK.sendLoadingReport(Enum_Loading.Login);
  GSDK.sendWeaponLv(12, 40, 3, 7);
  GSDK.sendSaveDataErr('LastData');
  ADShareMgr.adShare(Enum_AdShareType.Ad, Enum_ADShare.AS_Over, null, () => {});

  await waitUntil(run, () => server.reports.length === 5);
  const ids = server.reports.map(({ reportId }) => reportId);
  // Sorted because separate requests may arrive in any order. The second Login report is missing,
  // and '22-12-40-3-7' shows how the four arguments of `sendWeaponLv` are joined after the prefix.
  // For the same reason the next check leaves the id of the first report open.
  expect(ids.sort()).toEqual(['04-00-6', '06-02-2', '22-12-40-3-7', '23-1', '9999-LastData']);
  expect(server.reports[0]).toEqual({
    gameId: 0,
    userId: '',
    registerTime: 0,
    reportId: expect.any(String),
    level: 12,
    cid: '0000000000',
  });

  GConfig.BiReport = false;
  const request = vi.spyOn(engine, 'request');
  // Goes through the members of `GSDK` by name, so a newly added `send` method is covered without
  // a change here. The switch is turned on again before the expectation, so that a failure there
  // does not silence the reports of later tests.
  for (const [name, send] of Object.entries(GSDK))
    if (name.startsWith('send') && typeof send === 'function') (send as (...args: unknown[]) => void)(1, 1, 1, 1);
  GConfig.BiReport = true;
  expect(request).not.toHaveBeenCalled();
});

test('the test server finds the faults in invalid reports', () => {
  const good = { gameId: 1, userId: '', registerTime: 0, reportId: '01', level: 1, cid: '' };
  expect(faultOfReport(JSON.stringify(good))).toBeNull();
  expect(faultOfReport(JSON.stringify({ ...good, level: '1' }))).toBe('level is no number');
  // Puts `gameId` last. The members and values are the same, so only their order can be the fault.
  const { gameId, ...rest } = good;
  expect(faultOfReport(JSON.stringify({ ...rest, gameId }))).toBe('other members or order');
  expect(faultOfReport('null')).toBe('other members or order');
  expect(faultOfReport('<html>')).toBe('no JSON');
});

test('the test server refuses large requests and unknown paths', async () => {
  const post = (path: string, body: string) => fetch(server.url + path, { method: 'POST', body });
  // 66,560 bytes, sent to the right path, so only the size can cause the refusal. The last request
  // has the right path too, but is a GET.
  expect((await post('/report', 'x'.repeat(65 * 1024))).status).toBe(413);
  expect((await post('/reports', '{}')).status).toBe(404);
  expect((await fetch(`${server.url}/report`)).status).toBe(404);
});

test.each([
  ['SERVER', 'https://example.org/game/', true],
  ['SERVER', 'http://127.0.0.1:80', true],
  ['SERVER', 'http://localhost', true],
  ['SERVER', 'http://example.org', false],
  ['SERVER', 'http://localhost.example.org', false],
  ['SERVER', 'http://localhost:x@example.org', false],
  ['SERVER', '//example.org', false],
  ['ENVIRONMENT', 'publish', true],
  ['ENVIRONMENT', 'Publish', false],
  ['CHANNEL', 'WeiXin', true],
  ['CHANNEL', 'wx', false],
  ['GAME', '17', true],
  ['GAME', '17a', false],
  ['SERVICE_PICTURE', 'http://example.org/card.png', false],
  ['SUBSCRIBE_GAME', '1e3', false],
  ['SERVR', 'https://example.org', false],
  ['CHEAT', 'true', false],
  ['CIPHER_KEY', '0123456789abcdef', true],
  ['CIPHER_KEY', '0123456789abcde', false],
])('a build with TOLVANE_%s="%s" is allowed: %s', async (name, value, allowed) => {
  // The settings are read while the module loads. It therefore has to be forgotten and imported
  // again for each row, with the global already in place.
  vi.resetModules();
  vi.stubGlobal('__SETTINGS__', { [`TOLVANE_${name}`]: value });
  const load = import('../../src/common/settings');
  // The value is searched without its final slash, so the first row passes whether or not the
  // settings keep it.
  if (allowed) expect(JSON.stringify((await load).settings)).toContain(value.replace(/\/$/, ''));
  else await expect(load).rejects.toThrow(`TOLVANE_${name}`);
  vi.unstubAllGlobals();
});
