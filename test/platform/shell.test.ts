/*
 * Checks the advertising and the fetched settings of the app shell, with simulated plug-ins and
 * fake timers. `startAds` connects an `AdManager` to two `FakeAds`. The tests send ad events
 * through `tell`, let time pass, and look at the callbacks and at the counts of loads and shown
 * ads. For longer stories `play` adds a headless game with a button, so that `ADShareMgr` and
 * `AdManager` have to agree on each video.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_AdShareType } from '../../src/common/CommonEnum';
import { Button, Node } from '../../src/engine';
import { seededRandom } from '../../src/engine/time/random';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { AdManager } from '../../src/platform/shell/AdManager';
import type { AdEvent, AdPlugin, ConfigPlugin } from '../../src/platform/shell/plugins';
import { RemoteConfig } from '../../src/platform/shell/RemoteConfig';
import type { AdManager as AdsOfTheGame } from '../../src/platform/shellAds';
import { stepUntil } from '../support/engine';
import { runSeconds, startHeadlessGame, tap } from '../support/run';

/** Simulated ads: the test decides which events they report. */
class FakeAds {
  /**
   * Set by the tests. `load` and `show` only count here and leave it alone, so a video stays ready
   * after it was shown unless a test says otherwise; `play` replaces both methods to change that.
   */
  ready = false;
  loads = 0;
  shown = 0;
  /**
   * Does nothing until `listen` is called. A later `listen` replaces the former listener, so if
   * several managers are started on the same ads, the newest one alone hears the events.
   */
  tell: (event: AdEvent) => void = () => {};
  listen = (heard: (event: AdEvent) => void) => {
    this.tell = heard;
  };
  load = () => this.loads++;
  isReady = () => this.ready;
  show = () => this.shown++;
}

let rewarded: FakeAds;
let interstitial: FakeAds;
let config: RemoteConfig;
let fetched: Record<string, string>;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  rewarded = new FakeAds();
  interstitial = new FakeAds();

  fetched = {};
  const plugin: ConfigPlugin = {
    setSettings: (_settings, done) => done(),
    setDefaults: () => {},
    fetchAndActivate: (done) => done(),
    // Looks up `fetched` at the time of the call, so a test can assign a new object after this
    // plug-in was made, as long as it does so before `config.init`.
    getText: (key, done) => done(fetched[key] ?? ''),
  };
  config = new RemoteConfig(plugin);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

function startAds(platform = 'android'): AdManager {
  const plugin: AdPlugin = {
    platform,
    // Reports ready at once, so the first video has already been requested when `startAds`
    // returns.
    start: (_key, ready) => ready(),
    rewarded,
    interstitial,
    createBanner() {},
    showBanner() {},
    hideBanner() {},
  };
  const account = { key: 'k', rewarded: 'r', interstitial: 'i', banner: 'b' };
  const ads = new AdManager(plugin, account, () => config);
  ads.init();
  // Checked at compile time: the manager of the shell has to fit the type by which the game knows
  // it.
  return ads satisfies AdsOfTheGame;
}

test('a watched video is reported once, even if it is hidden twice, and the next video starts loading', () => {
  const ads = startAds();
  const done = vi.fn();
  ads.showRewardedAd(done);
  // No video is ready, so the request is refused and its callback is not kept. Otherwise it could
  // be called for a later video.
  expect([rewarded.shown, ads.onComplete]).toEqual([0, null]);

  rewarded.ready = true;
  vi.advanceTimersByTime(100_000);
  ads.showRewardedAd(done);
  rewarded.ready = false;
  vi.advanceTimersByTime(100_000);
  // Still the one load from the start: neither of the two waits of 100 s leads to another one, not
  // even while the video is on the screen and none is ready.
  expect(rewarded.loads).toBe(1);

  for (const event of ['displayed', 'reward received', 'hidden', 'hidden'] as const) rewarded.tell(event);
  expect(done).toHaveBeenCalledExactlyOnceWith(true);
  // The load at the start, and one for each of the two 'hidden' events. The second event starts a
  // load again, but must not call `done` again.
  expect(rewarded.loads).toBe(3);
});

test.each([
  ['cannot be shown', 'display failed'],
  ['is closed early', 'hidden'],
] as const)(
  'if two videos are requested, and the first one %s, the reward of the second one is reported',
  (_what, end) => {
    const ads = startAds();
    const done = vi.fn();
    rewarded.ready = true;
    // `ready` stays true, so the plug-in is asked for a second video 70 s after the first, which
    // has sent no event so far. The first end then belongs to the first request, and the reward
    // after it to the second.
    for (let i = 0; i < 2; i++) {
      ads.showRewardedAd(done);
      vi.advanceTimersByTime(70_000);
    }
    for (const event of [end, 'reward received', 'hidden'] as const) rewarded.tell(event);
    expect(done.mock.calls).toEqual([[false], [true]]);
  },
);

test.each([['hidden'], ['display failed']] as const)(
  'the event "%s" before the reward reports a video as missed, even if the last one had earned a reward',
  (end) => {
    const ads = startAds();
    rewarded.ready = true;
    // Earns a reward first. If that were remembered beyond 'hidden', the next video would be paid
    // without having been watched.
    ads.showRewardedAd(() => {});
    rewarded.tell('reward received');
    rewarded.tell('hidden');
    const done = vi.fn();
    ads.showRewardedAd(done);
    rewarded.tell(end);
    // Longer than the two minutes after which a silent video is given up, so a second report by a
    // forgotten timer would show here.
    vi.advanceTimersByTime(121_000);
    expect(done).toHaveBeenCalledExactlyOnceWith(false);
    // the next video is being loaded
    expect(rewarded.loads).toBe(3);
  },
);

/** An ad event, `busy` or `free` (can ads load?), the loss of a loaded ad, a press of the button, or seconds. */
type Happening = AdEvent | 'busy' | 'free' | 'lost' | 'press' | number;

/** Plays the happenings. Returns the results that the game got, and the numbers of the videos that earned a reward. */
function play(career: readonly Happening[]) {
  // `load` and `show` are replaced before `startAds`, so the load at the start already makes a
  // video ready.
  const run = startHeadlessGame();
  let busy = false;
  rewarded.load = () => {
    // A load succeeds at once, or is lost without any event while the plug-in is busy. A video
    // that is already loaded stays ready in both cases.
    rewarded.ready ||= !busy;
    return ++rewarded.loads;
  };
  rewarded.show = () => {
    // A loaded video can be shown once; after that a new load is needed.
    rewarded.ready = false;
    return ++rewarded.shown;
  };
  // The game reaches the shell through this global.
  vi.stubGlobal('adManager', startAds());

  const told: string[] = [];
  // A set, because 'reward received' may come twice for the same video, which must be paid once
  // only.
  const earned = new Set<number>();
  const [watched, missed] = ['watched', 'missed'].map((what) => () => told.push(what));
  const button = Object.assign(new Node(), { width: 100, height: 100 });
  const requestVideo = () => ADShareMgr.adShare(Enum_AdShareType.Ad, Enum_ADShare.AS_Gold, null, watched, missed);
  button.getOrAdd(Button).onClick(requestVideo, button);
  run.scenes.root.add(button);

  for (const event of career) {
    if (event === 'press') tap(run, button);
    else if (event === 'busy' || event === 'free') busy = event === 'busy';
    else if (event === 'lost') rewarded.ready = false;
    else if (typeof event === 'string') rewarded.tell(event);
    else
      for (let second = 0; second < event; second++) {
        vi.advanceTimersByTime(1000);
        run.step(1);
      }

    // The event counts for the video shown last, whatever the game has reported about it so far.
    if (event === 'reward received') earned.add(rewarded.shown);
    runSeconds(run, 0.1);
  }
  return { told, earned };
}

// Each row has the happenings, the results in the order in which the game gets them, and the
// number of videos shown. One video can give two results: with 'press', 121, 'displayed', 'reward
// received' the game gives up after two minutes and reports 'missed', and the late reward is still
// paid as 'watched'. In the row 'is lost before it is requested' nothing is pressed for 121 s
// after the loss, and a video is ready all the same.
test.each<[string, Happening[], string[], number]>([
  ['appears slowly', ['press', 5, 'press', 'displayed', 'reward received', 'hidden'], ['watched'], 1],
  ['appears under a second press', ['press', 'displayed', 'press', 'reward received', 'hidden'], ['watched'], 1],
  ['earns its reward after its end', ['press', 'displayed', 'hidden', 1, 'reward received'], ['missed', 'watched'], 1],
  [
    'reports its end never, or too late',
    ['press', 'displayed', 'reward received', 30, 'press', 'press', 'hidden', 'displayed', 'reward received', 'hidden'],
    ['watched', 'watched'],
    2,
  ],
  [
    'is closed early without an event',
    ['press', 'displayed', 30, 'press', 'press', 'displayed', 'reward received', 'hidden'],
    ['missed', 'watched'],
    2,
  ],
  [
    'reports its end late, and the plug-in loads no other one before',
    ['press', 'displayed', 'reward received', 30, 'busy', 'press', 'free', 'hidden', 'press', 'displayed', 'hidden'],
    ['watched', 'missed'],
    2,
  ],
  ['is lost before it is requested', [121, 'lost', 121, 'press', 'reward received', 'hidden'], ['watched'], 1],
  [
    'is closed early without an event, and the next one cannot be shown',
    ['press', 'displayed', 30, 'press', 'press', 'display failed'],
    ['missed', 'missed'],
    2,
  ],
  ['never appears', ['press', 119, 'press', 2, 'press', 'displayed', 121, 'hidden'], ['missed', 'missed'], 2],
  [
    'appears after more than two minutes',
    ['press', 121, 'displayed', 'reward received', 'hidden'],
    ['missed', 'watched'],
    1,
  ],
  [
    'never appears, and the plug-in is still busy when the game gives up',
    ['press', 'busy', 121, 'free', 121, 'press', 'displayed', 'reward received', 'hidden'],
    ['missed', 'watched'],
    2,
  ],
  [
    'never appears, and closes when the next one is requested',
    ['press', 121, 'press', 'hidden', 'displayed', 'reward received', 'hidden'],
    ['missed', 'missed', 'watched'],
    2,
  ],
  [
    'never appears, and fails while the next one is shown',
    ['press', 121, 'press', 'displayed', 'display failed', 'reward received', 'hidden'],
    ['missed', 'missed', 'watched'],
    2,
  ],
  [
    'does not report that it has appeared, and not always its end',
    ['press', 121, 'press', 'hidden', 'press', 'reward received', 'hidden'],
    ['missed', 'missed', 'watched'],
    3,
  ],
  [
    'fails after it has appeared, and so does the next one, but that earns its reward',
    ['press', 'displayed', 'display failed', 'press', 'displayed', 'display failed', 'reward received', 'hidden'],
    ['missed', 'missed', 'watched'],
    2,
  ],
  [
    'never reports its end, and appears again right before the next one',
    ['press', 'displayed', 'reward received', 121, 'displayed', 'press', 'displayed', 'hidden'],
    ['missed', 'watched', 'missed'],
    2,
  ],
  [
    'never appears, but earns its reward when the next one is requested, which never appears either',
    ['press', 121, 'press', 'reward received', 121, 'press', 'displayed', 'reward received', 'hidden'],
    ['missed', 'watched', 'watched'],
    3,
  ],
])('every earned reward is paid, and one video is shown at a time, if a video %s', (_how, career, expected, shown) => {
  const { told } = play(career);
  expect([told, rewarded.shown]).toEqual([expected, shown]);
});

test('after any random series of events, each earned reward has been paid once, and a new video is ready', () => {
  // A fixed seed gives the same 300 series in each run, and the message of the expectation prints
  // the one that failed.
  const random = seededRandom(1);
  const events = ['displayed', 'display failed', 'reward received', 'hidden', 'load failed'] as const;
  // 'press' stands here three times to make it more frequent: 3 of the 14 entries.
  const happenings: Happening[] = [...events, 'busy', 'free', 'lost', 'press', 'press', 'press', 1, 30, 121];
  for (let i = 0; i < 300; i++) {
    const career = Array.from({ length: 30 }, () => happenings[Math.floor(random() * happenings.length)]!);
    // All rounds share the same `rewarded`. Timers of the previous manager could still start loads
    // in this round, and the numbers in `earned` are counted from `shown`, so both are reset.
    vi.clearAllTimers();
    Object.assign(rewarded, { ready: false, shown: 0 });
    // The first press shows a video before any random event, so each reward has a video it can
    // belong to. At the end the plug-in is free again and gets 121 s, enough to give up a silent
    // video and load the next one.
    const { told, earned } = play(['press', ...career, 2, 'press', 'free', 121]);
    const paid = told.filter((what) => what === 'watched').length;
    expect([paid, rewarded.ready], career.join()).toEqual([earned.size, true]);
  }
});

test('a video that fails to load is requested again after 30 ms, then after twice the time, up to 30 s', () => {
  startAds();
  const waits: number[] = [];
  const waitForLoad = () => {
    const before = rewarded.loads;
    rewarded.tell('load failed');
    // Time moves in steps of 10 ms until a load is counted, so three steps mean a wait of 30 ms.
    const steps = stepUntil(
      () => rewarded.loads > before,
      () => vi.advanceTimersByTime(10),
    );
    waits.push(10 * steps);
  };

  for (let i = 0; i < 13; i++) waitForLoad();
  rewarded.tell('loaded');
  waitForLoad();
  // The tenth wait is 30 · 2^9 = 15,360 ms. The eleventh would be 30,720 ms and is cut to 30,000.
  // 'loaded' starts the series again, so the last wait is 30 ms.
  expect(waits).toEqual([30, 60, 120, 240, 480, 960, 1920, 3840, 7680, 15360, 30000, 30000, 30000, 30]);
});

/** Requests interstitials, and returns how many were shown. */
function requestInterstitials(ads: AdManager, times: number): number {
  const before = interstitial.shown;
  for (let i = 0; i < times; i++) ads.showInterstitial();
  return interstitial.shown - before;
}

test.each([
  ['hidden', [0, 1]],
  ['display failed', [1, 0]],
] as const)('after the event "%s" of a video, %j interstitials can be shown within 50 s and later', (end, expected) => {
  // With 0 as the random number no interstitial is skipped by chance, so only the pause decides.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const ads = startAds();
  interstitial.ready = true;
  rewarded.ready = true;
  ads.showRewardedAd(() => {});
  rewarded.tell(end);
  // The two requests come 49,999 ms and 50,000 ms after the end of the video. A closed video
  // starts the pause of 50 s, so nothing is shown at first, and then one of three, as that one has
  // not closed yet. A failed video starts no pause: one is shown at once, and it blocks all later
  // requests.
  const shown = [49_999, 1].map((pause) => {
    vi.advanceTimersByTime(pause);
    return requestInterstitials(ads, 3);
  });
  expect(shown).toEqual(expected);
});

test.each([
  ['android', 4],
  ['ios', 0],
])('on %s at most %i interstitials in a row are skipped by chance', (platform, skipped) => {
  // 0.9 lies above the default chance of 0.8, so on Android a request is skipped until four have
  // been. On iOS the first request is already shown.
  vi.spyOn(Math, 'random').mockReturnValue(0.9);
  const ads = startAds(platform);
  ads.initializeInterstitialAds();
  interstitial.ready = true;
  expect(requestInterstitials(ads, skipped)).toBe(0);

  // The random number is still 0.9, yet each request now succeeds, so a shown interstitial does
  // not start a new series of four skips.
  for (let i = 0; i < 5; i++) {
    expect(requestInterstitials(ads, 1)).toBe(1);
    interstitial.tell('hidden');
    vi.advanceTimersByTime(50_000);
  }
  // One load from `initializeInterstitialAds`, and one after each of the five closed ads.
  expect(interstitial.loads).toBe(6);
});

test('after an interstitial that could not be shown, no other one is shown until another ad has closed', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const ads = startAds();
  ads.initializeInterstitialAds();
  interstitial.ready = true;
  requestInterstitials(ads, 1);
  interstitial.tell('display failed');
  expect(interstitial.loads).toBe(2);

  vi.advanceTimersByTime(600_000);
  // Ten minutes do not help, because the pause does not end by time alone here. The 'hidden' of a
  // video starts it anew, and 50 s later an interstitial may be shown.
  expect(requestInterstitials(ads, 1)).toBe(0);

  rewarded.tell('hidden');
  vi.advanceTimersByTime(50_000);
  expect(requestInterstitials(ads, 1)).toBe(1);
});

// The defaults are 0.8, 4 and 50,000. 'oops' is no JSON, '[{}]' has no second entry, and '7' is
// valid JSON but no object. In the last row each member is judged alone: the text "2" is refused
// and 4 stays, while the number 1000 is taken.
test.each([
  ['oops', 0.8, 'oops', [4, 50_000]],
  ['[{}]', 0.8, '7', [4, 50_000]],
  ['[{},{"gailv_android":0.5}]', 0.5, '{"missAmount":"2","interstitialCoolTime":1000}', [4, 1000]],
])('with the fetched settings %s, unusable values keep their defaults', (advertisement, chance, pause, numbers) => {
  fetched = { advertisement, interstitial: pause };
  config.init();
  expect(config.adConfig[1]?.gailv_android).toBe(chance);
  expect([config.interstitialConfig.missAmount, config.interstitialConfig.interstitialCoolTime]).toEqual(numbers);
});
