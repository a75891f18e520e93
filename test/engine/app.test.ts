/*
 * Runs the engine without a browser window and checks view size, scene changes, hiding and
 * showing, page reloads, requests and memory use. Engine time moves on when a test steps it, so
 * delays and time-outs are counted in ticks of 1/60 s instead of being waited for. Callbacks write
 * into a log local to the test, and the comparisons check both its entries and, where it matters,
 * their order. Tests that depend on promises, sockets or garbage collection also let the event
 * loop turn.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { type AssetRef, Component, defineScene, Node } from '../../src/engine';
import { viewSize } from '../../src/engine/view/size';
import { createHeadlessEngine, stepTicks } from '../support/engine';

// The height is 1280 in each row, and 390 × 844 gives the width 1280 × 390 / 844 = 591.47. Two
// rows leave that ratio: 1920 × 1080 would give 2275.56 but gets 720, and 360 × 900 would give 512
// but gets 540.
test.each([
  [390, 844, 591.47],
  [768, 1024, 960],
  [1920, 1080, 720],
  [360, 900, 540],
])('a window of %d × %d shows a view %d wide', (x, y, width) => {
  const view = viewSize({ x, y });
  expect(view).toEqual({ width: expect.closeTo(width, 2), height: 1280 });
});

test('a scene requested three times in a tick is built once, after the tick; kept nodes and timers survive', () => {
  const engine = createHeadlessEngine();
  const log: string[] = [];
  class Kept extends Component {
    override onEnable = () => void log.push('enabled');
    override onDisable = () => void log.push('disabled');
  }
  class Old extends Component {
    override update(): void {
      // The old scene must go on to the end of its tick: 'asked' and 'old timer' both come before
      // 'built' in the expected log.
      for (let i = 0; i < 3; i++) engine.scenes.load('next');
      log.push('asked');
    }
    override onDestroy = () => void log.push('old gone');
  }
  class New extends Component {
    /**
     * The expected 'canvas,kept' shows that the kept node is already below the new root when
     * onLoad runs.
     */
    override onLoad = () => void log.push(`new with ${this.node.parent!.children.map((n) => n.name)}`);
  }
  defineScene('next', [], () => {
    log.push('built');
    const root = new Node('next');
    const node = new Node('canvas');
    node.getOrAdd(New);
    root.add(node);
    return root;
  });
  const [kept, old] = [new Node('kept'), new Node('old')];
  engine.scenes.root.add(old);
  engine.scenes.root.add(kept);
  kept.getOrAdd(Kept);
  old.getOrAdd(Old).after(0, () => log.push('old timer'));
  engine.scenes.keep(kept);
  // At this scale ten ticks are 10 / 60 × 0.02 = 0.0033 s of game time. The 100 ms timer below can
  // fire only because engine.clock ignores the scale: unscaled, ten ticks are 167 ms.
  engine.timeScale = 0.02;
  const wall = vi.fn();
  engine.clock.after(100, wall);
  stepTicks(engine, 10);
  // 'disabled' does not appear, so a kept node changes its root without being disabled and enabled
  // again.
  expect(log).toEqual(['enabled', 'asked', 'old timer', 'built', 'old gone', 'new with canvas,kept']);
  expect([engine.timeScale, engine.scenes.root.name, old.isValid, kept.inScene]).toEqual([0.02, 'next', false, true]);
  expect(wall).toHaveBeenCalledOnce();
});

test('if the assets of a scene fail to load, the old scene stays, and a later load tries again', () => {
  let there = false;
  const engine = createHeadlessEngine({
    read() {
      if (!there) throw new Error('no network');
      return new TextEncoder().encode('{}');
    },
  });
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const needs: AssetRef[] = [{ kind: 'json', path: 'table' }];
  defineScene('needy', needs, () => new Node('needy'));
  engine.scenes.load('needy');
  stepTicks(engine, 5);
  expect(engine.scenes.root.name).toBe('scene');
  there = true;
  const progress = vi.fn();
  const done = vi.fn();
  // The single asset gives one progress call of 1 out of 1, and null tells that there was no
  // error. A remembered failure from the first attempt would show here.
  engine.scenes.preload('needy', progress, done);
  engine.scenes.load('needy');
  stepTicks(engine, 5);
  expect(engine.scenes.root.name).toBe('needy');
  expect([progress.mock.calls, done.mock.calls]).toEqual([[[1, 1]], [[null]]]);
  warn.mockRestore();
});

test('onHide is called once and at once, onShow in the next tick; only the clock runs while the game is hidden', () => {
  const engine = createHeadlessEngine();
  const log: string[] = [];
  const [owner, other] = [{}, {}];
  engine.app.onHide(() => log.push('hide'), owner);
  engine.app.onHide(() => log.push('other'), other);
  engine.app.onShow(() => log.push('show'), owner);
  engine.clock.every(1000, () => log.push('wall'));
  engine.app.off(other);
  engine.app.setHidden(true);
  engine.app.setHidden(true); // the page is closing, too
  // splice(0) also empties the log, so that later comparisons see new entries only. 'other' is
  // missing because off() has removed what that owner registered.
  expect(log.splice(0)).toEqual(['hide']);
  stepTicks(engine, 5, 1);
  // Two causes now hide the game, the plain one and 'graphics lost'. Taking back the first does
  // not show it while the second holds, and taking back the second reports nothing until the next
  // tick.
  engine.app.setHidden(true, 'graphics lost');
  engine.app.setHidden(false);
  stepTicks(engine, 1);
  engine.app.setHidden(false, 'graphics lost');
  expect(log).toEqual([]);
  stepTicks(engine, 1);
  expect(log).toEqual(['wall', 'show']);
});

test.each([
  [10.1, 0, 0, true],
  [9, 60, 0.7, false],
  [9, 60, 1.1, true],
])(
  'graphics lost for %f s, then %f s in the background and %f s more: the page is reloaded: %s',
  (before, away, after, anew) => {
    const engine = createHeadlessEngine();
    const restart = vi.spyOn(engine.app, 'reloadPage');
    const wait = (seconds: number) => stepTicks(engine, Math.round(seconds * 60));
    engine.app.setHidden(true, 'graphics lost');
    // The graphics return after these 9 s, which must start the count anew. Otherwise the row with
    // 9 + 0.7 s would reach 18.7 s and reload.
    wait(9);
    engine.app.setHidden(false, 'graphics lost');
    engine.app.setHidden(true, 'graphics lost');
    wait(before);
    engine.app.setHidden(true);
    wait(away);
    engine.app.setHidden(false);
    // in the background the browser calls no animation frames
    engine.step(away);
    wait(after);
    expect(restart.mock.calls.length > 0).toBe(anew);
  },
);

test.each([
  ['still lacks its graphics', true, false],
  ['has its graphics again', false, false],
  ['has its graphics again, but an outdated record,', true, true],
])('a page that %s when it gets the focus back is reloaded: %s', async (_how, anew, isOld) => {
  const { app, step } = createHeadlessEngine();
  const back: (() => void)[] = [];
  const reload = vi.fn();
  vi.stubGlobal('document', { hasFocus: () => false });
  vi.stubGlobal('addEventListener', (_name: string, fn: () => void) => back.push(fn));
  vi.stubGlobal('fetch', async () => ({ ok: true }));
  vi.stubGlobal('location', { reload });
  app.setHidden(true, 'graphics lost');
  // These are 11 s, beyond the limit for lost graphics, yet reload must wait because hasFocus
  // returns false.
  for (let i = 0; i < 110; i++) step(0.1);
  // A direct request stays in force when the graphics return, whereas a reload that is due only to
  // lost graphics lapses, as in the second row.
  if (isOld) app.reloadPage();
  app.setHidden(anew && !isOld, 'graphics lost');
  expect(reload).not.toHaveBeenCalled();
  for (const come of back) come();
  // Lets pending promises, such as that of the stubbed fetch, settle before the result is read.
  await new Promise(setImmediate);
  vi.unstubAllGlobals();
  expect(reload.mock.calls.length > 0).toBe(anew);
});

test('a request calls back once: with a response, with status 0 after a failure, or after a time-out', () => {
  const engine = createHeadlessEngine({
    answer({ url }) {
      if (url === 'lost') throw new Error('no network');
      return url === 'none' ? null : { status: 200, text: url, afterMs: url === 'slow' ? 500 : 0 };
    },
  });
  const log: string[] = [];
  for (const url of ['ok', 'none', 'lost', 'slow'])
    engine.request(
      { method: 'GET', url, timeoutMs: 200 },
      (status, text) => log.push(`${url} ${status} ${text}`),
      () => log.push(`${url} timed out`),
    );
  // No callback may run inside request() itself, not even for an answer without delay.
  expect(log).toEqual([]);
  // 60 ticks are 1 s, so the slow answer, due at 500 ms, would have time to cause a second entry
  // after its time-out at 200 ms.
  stepTicks(engine, 60);
  expect(log).toEqual(['ok 200 ok', 'none 404 ', 'lost 0 ', 'slow timed out']);
});

test('real requests have only the given headers, and call back once', async () => {
  const heard: unknown[] = [];
  const server = createServer((request, reply) => {
    const { 'content-type': type, 'x-own': own } = request.headers;
    request.setEncoding('utf8').on('data', (body) => heard.push([request.method, type, own, body]));
    // Any other path gets no reply, so the request to /silent stays open until the engine gives
    // up.
    if (request.url === '/ok') request.on('end', () => reply.writeHead(201).end('fine'));
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const engine = createHeadlessEngine({ answer: 'network' });
  const log: string[] = [];
  const ask = (url: string) =>
    engine.request(
      { method: 'POST', url, body: 'é', headers: { 'x-own': '1' }, timeoutMs: 1000 },
      (status, text) => log.push(`${status} ${text}`),
      () => log.push('timed out'),
    );
  for (const url of [`${base}/ok`, `${base}/silent`, 'http://127.0.0.1:1/']) ask(url);
  // Sockets need real time, while the engine moves by a very small step. Full ticks could use up
  // the 1000 ms time-out before /ok and the unreachable port have reported.
  while (log.length < 2) {
    await new Promise((next) => setTimeout(next, 5));
    stepTicks(engine, 1, 0.001);
  }
  stepTicks(engine, 60);
  expect(log.sort()).toEqual(['0 ', '201 fine', 'timed out']);
  // fetch adds a text/plain content type to a string body by itself; undefined shows that the
  // server got none. The letter é checks that the body arrives as UTF-8.
  expect(heard).toEqual(Array(2).fill(['POST', undefined, '1', 'é']));
  // close() waits for open connections, so these are ended first.
  server.closeAllConnections();
  server.close();
});

test('scenes of 500 nodes that are opened 20 times leave no old nodes in memory', async () => {
  const engine = createHeadlessEngine();
  class Busy extends Component {
    override onLoad(): void {
      // The component never takes back its timer or its hide callback. Either would keep the old
      // node reachable if destroying the node did not remove it.
      this.every(1, () => {});
      engine.app.onHide(this.hidden, this);
    }
    override update(): void {}
    private hidden(): void {}
  }
  const builds: WeakRef<Node>[] = [];
  defineScene('crowd', [], () => {
    const root = new Node('crowd');
    for (let i = 0; i < 500; i++) {
      const node = new Node();
      root.add(node);
      node.getOrAdd(Busy);
    }
    // A plain reference in this list would itself keep the old scenes in memory.
    builds.push(new WeakRef(root));
    return root;
  });
  for (let i = 0; i < 20; i++) {
    engine.scenes.load('crowd');
    stepTicks(engine, 3);
  }
  expect(engine.scenes.root.children).toHaveLength(500);
  // The running context was created without gc; a new context that is made after the flag is set
  // has it as a global.
  setFlagsFromString('--expose-gc');
  // A WeakRef holds its target until the current job ends, so a turn of the event loop has to pass
  // before the collection.
  await new Promise(setImmediate);
  runInNewContext('gc')();
  // The one root that is left belongs to the scene that is still open.
  expect(builds.filter((build) => build.deref())).toHaveLength(1);
});
