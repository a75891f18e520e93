/*
 * Tests the behaviour of popups through a minimal one, `PanelCard`: closing, the pause between
 * presses, and rewarded videos. A fake app, `shell`, is installed as the global `adManager`; its
 * `showRewardedAd` keeps the callback in `answer`, so a test decides when and how a video ends.
 * `requestVideo` writes each outcome into `told`, and the tests compare that list, including its
 * order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_AdShareType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { definePrefab, type Engine, Node, registerComponent } from '../../src/engine';
import { PanelBase } from '../../src/panel/PanelBase';
import { makeButton } from '../../src/panel/parts';
import { QuilloMgr } from '../../src/promotion/QuilloMgr';
import { GFunc } from '../../src/services/GFunc';
import { runSeconds, startHeadlessGame, tap } from '../support/run';

class PanelCard extends PanelBase {
  static prefabPath = 'prefab/ui/PanelCard';
  override _panelType = 4;
}

const { AS_Gold } = Enum_ADShare;
const { Ad } = Enum_AdShareType;
let run: Engine;
let layer: Node;
let answer: (earned: boolean) => void;
const shell = { isRewardedAdReady: () => true } as Record<string, unknown>;

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  run = startHeadlessGame();
  GValue.PanelCount = 0;
  registerComponent('PanelCard', PanelCard);
  definePrefab(PanelCard.prefabPath, [], (root) => void root.getOrAdd(PanelCard));
  layer = new Node('layer');
  run.scenes.root.add(layer);
  // New mocks for each test let the call counts start from 0.
  for (const name of ['showBanner', 'hideBanner', 'showInterstitial', 'hearPress']) shell[name] = vi.fn();
  shell.showRewardedAd = vi.fn((done) => {
    answer = done;
  });
  Object.assign(globalThis, { adManager: shell });
});

function open(): PanelCard {
  let card: PanelCard | null = null;
  // The cast only satisfies the type checker; at run time the name finds the class and prefab
  // registered in `beforeEach`.
  GFunc.createPrefabByName('PanelCard' as 'PanelGold', layer, (panel) => {
    card = panel;
  });
  runSeconds(run, 0.05);
  return card!;
}

// ends the last video, so that the next test begins without one
afterEach(() => {
  // `answer` has no value until some test has requested a video.
  answer?.(true);
  runSeconds(run, 0.1);
});

const told: string[] = [];
const requestVideo = (card: PanelCard, name: string) =>
  card.playVideoOrClose(
    Ad,
    AS_Gold,
    () => told.push(name),
    () => told.push('missed'),
  );

test('a popup closes only once: it shows one ad, calls its close callback, and then no longer counts as open', () => {
  const card = open();
  expect(GValue.PanelCount).toBe(1);

  // `kind` is the `_panelType` of the card. During the callback the popup must still exist and be
  // counted, and closing it again from here must not start a second round.
  const closed = vi.fn((kind: number) => {
    expect([kind, card.isValid, GValue.PanelCount]).toEqual([4, true, 1]);
    card.close({ interstitial: true });
  });
  card.setCloseCall(closed);
  card.close({ interstitial: true });
  card.close({ interstitial: true });
  card.onExit();
  expect([closed, shell.showInterstitial].map((fn) => vi.mocked(fn as never as () => void).mock.calls.length)).toEqual([
    1, 1,
  ]);
  expect([card.isValid, GValue.PanelCount]).toEqual([false, 0]);
  expect(open()).not.toBe(card);
});

test('a popup ignores presses within 0.3 s after the last press that it accepted', () => {
  const card = open();
  // The presses come at 0, 0.2 and 0.35 s. The refused press at 0.2 s must not restart the 0.3 s;
  // otherwise the third one, only 0.15 s later, would be refused as well.
  const presses = [0.2, 0.15, 0].map((pause) => {
    const taken = card.btnClickAble();
    runSeconds(run, pause);
    return taken;
  });
  expect(presses).toEqual([true, false, true]);
});

// Each row says what happens after the first request and which callbacks must then have run. A
// late end still gives the gift, even after `missed`. If the video was requested again, the gift
// goes to the newer request only.
test.each<[string, (card: PanelCard, video: typeof answer) => void, string[]]>([
  ['reports its end twice', (_card, video) => [video(true), video(true)], ['first']],
  ['never reports its end', () => {}, ['missed']],
  ['ends only after two minutes', (_card, video) => [runSeconds(run, 120), video(true)], ['missed', 'first']],
  [
    'ends after two minutes, when the popup has closed',
    (card, video) => [runSeconds(run, 120), card.close(), video(true)],
    ['missed', 'first'],
  ],
  [
    'is reported as missed first, and then as watched',
    (_card, video) => [video(false), runSeconds(run, 1), video(true)],
    ['missed', 'first'],
  ],
  [
    'is requested again after 100 seconds',
    (card, video) => [runSeconds(run, 100), requestVideo(card, 'second'), runSeconds(run, 20), video(true)],
    ['missed', 'second'],
  ],
  [
    'is requested again by another popup',
    (_card, video) => [requestVideo(new Node().getOrAdd(PanelCard), 'second'), video(true)],
    ['second'],
  ],
  [
    'reports its end only when the player presses the button again',
    (card, video) => {
      // Here the end of the video is reported by the very press that requests it again.
      shell.hearPress = () => video(true);
      makeButton(card.node, () => requestVideo(card, 'second'), card);
      tap(run, card.node);
    },
    ['second'],
  ],
  [
    'ends after the game was hidden for an hour',
    (_card, video) => {
      // The hidden hour must not count as waiting time, so `missed` is not expected.
      run.app.setHidden(true);
      runSeconds(run, 3600);
      run.app.setHidden(false);
      runSeconds(run, 1);
      video(true);
    },
    ['first'],
  ],
])('only the right callbacks are called if the video for a gift %s', (_what, happens, expected) => {
  told.length = 0;
  const card = open();
  requestVideo(card, 'first');
  runSeconds(run, 1);
  // `answer` can't be read earlier, because the request is what sets it.
  happens(card, answer);
  // This leaves time for a late callback that should not come.
  runSeconds(run, 120);
  expect(told).toEqual(expected);
  // A repeated request joins the running video instead of showing another one.
  expect(shell.showRewardedAd).toHaveBeenCalledOnce();
});

test('a popup learns that its video was missed even if the popup has closed', () => {
  const card = open();
  const told: string[] = [];
  // `isValid` is read when the callback runs, so the text shows whether the popup was still open
  // at that moment.
  const tell = (how: string) => () => told.push(`${how}, open: ${card.isValid}`);
  card.playVideoOrClose(Ad, AS_Gold, tell('watched'), tell('missed'));
  card.close();
  answer(false);
  runSeconds(run, 0.1);
  expect(told).toEqual(['missed, open: false']);
});

test('setWXBannerShow shows or hides the ad banner, and does nothing without an app', () => {
  QuilloMgr.setWXBannerShow(true);
  // `[[]]` stands for one call without arguments, `[]` for no call.
  expect([shell.showBanner, shell.hideBanner].map((fn) => vi.mocked(fn as never as () => void).mock.calls)).toEqual([
    [[]],
    [],
  ]);

  QuilloMgr.setWXBannerShow(false);
  expect(shell.hideBanner).toHaveBeenCalledExactlyOnceWith();

  // The call below needs no assertion, since an exception would fail the test. `beforeEach`
  // installs the app again.
  Object.assign(globalThis, { adManager: undefined });
  QuilloMgr.setWXBannerShow(true);
});
