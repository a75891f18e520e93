import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_AdShareType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { definePrefab, type Engine, Node, registerComponent } from '../../src/engine';
import { PanelBase } from '../../src/panel/PanelBase';
import { makeButton } from '../../src/panel/parts';
import { QuilloMgr } from '../../src/promotion/QuilloMgr';
import { GFunc } from '../../src/services/GFunc';
import { startRun, steps, tap } from '../support/run';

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
  run = startRun();
  GValue.PanelCount = 0;
  registerComponent('PanelCard', PanelCard);
  definePrefab(PanelCard.prefabPath, [], (root) => void root.getOrAdd(PanelCard));
  layer = new Node('layer');
  run.scenes.root.add(layer);
  for (const name of ['showBanner', 'hideBanner', 'showInterstitial', 'hearPress']) shell[name] = vi.fn();
  shell.showRewardedAd = vi.fn((done) => {
    answer = done;
  });
  Object.assign(globalThis, { adManager: shell });
});

function open(): PanelCard {
  let card: PanelCard | null = null;
  GFunc.createPrefabByName('PanelCard' as 'PanelGold', layer, (panel) => {
    card = panel;
  });
  steps(run, 0.05);
  return card!;
}

// the next test begins without an open video
afterEach(() => {
  answer?.(true);
  steps(run, 0.1);
});

const told: string[] = [];
const ask = (card: PanelCard, name: string) =>
  card.playVideo(
    Ad,
    AS_Gold,
    () => told.push(name),
    () => told.push('missed'),
  );

test('a popup closes once, whoever asks: one ad, its opener while it is still there, then one less is open', () => {
  const card = open();
  expect(GValue.PanelCount).toBe(1);
  const closed = vi.fn((kind: number) => {
    expect([kind, card.isValid, GValue.PanelCount]).toEqual([4, true, 1]);
    card.close(true);
  });
  card.setCloseCall(closed);
  card.close(true);
  card.close(true);
  card.onExit();
  expect([closed, shell.showInterstitial].map((fn) => vi.mocked(fn as never as () => void).mock.calls.length)).toEqual([
    1, 1,
  ]);
  expect([card.isValid, GValue.PanelCount]).toEqual([false, 0]);
  expect(open()).not.toBe(card);
});

test('a press within 0.3 s of the last one is refused', () => {
  const card = open();
  const presses = [0.2, 0.15, 0].map((pause) => {
    const taken = card.btnClickAble();
    steps(run, pause);
    return taken;
  });
  expect(presses).toEqual([true, false, true]);
});

test.each<[string, (card: PanelCard, video: typeof answer) => void, string[]]>([
  ['answers twice', (_card, video) => [video(true), video(true)], ['first']],
  ['tells nothing', () => {}, ['missed']],
  ['ends later', (_card, video) => [steps(run, 120), video(true)], ['missed', 'first']],
  ['ends when the card has gone', (card, video) => [steps(run, 120), card.close(), video(true)], ['missed', 'first']],
  ['earns its reward after its end', (_card, video) => [video(false), steps(run, 1), video(true)], ['missed', 'first']],
  [
    'is taken over by who asks after 100 seconds',
    (card, video) => [steps(run, 100), ask(card, 'second'), steps(run, 20), video(true)],
    ['missed', 'second'],
  ],
  [
    'is taken over by another card',
    (_card, video) => [ask(new Node().getOrAdd(PanelCard), 'second'), video(true)],
    ['second'],
  ],
  [
    'never tells its end, but the card asks again',
    (card, video) => {
      shell.hearPress = () => video(true);
      makeButton(card.node, () => ask(card, 'second'), card);
      tap(run, card.node);
    },
    ['second'],
  ],
  [
    'comes when the phone was put away for an hour',
    (_card, video) => {
      run.app.setHidden(true);
      steps(run, 3600);
      run.app.setHidden(false);
      steps(run, 1);
      video(true);
    },
    ['first'],
  ],
])('a video is given up after two minutes, and a card pays once: it %s', (_what, happens, expected) => {
  told.length = 0;
  const card = open();
  ask(card, 'first');
  steps(run, 1);
  happens(card, answer);
  steps(run, 120);
  expect(told).toEqual(expected);
  expect(shell.showRewardedAd).toHaveBeenCalledOnce();
});

test('a video that ends after its popup has closed is told all the same', () => {
  const card = open();
  const told: string[] = [];
  const tell = (how: string) => () => told.push(`${how}, open: ${card.isValid}`);
  card.playVideo(Ad, AS_Gold, tell('watched'), tell('missed'));
  card.close();
  answer(false);
  steps(run, 0.1);
  expect(told).toEqual(['missed, open: false']);
});

test('the banner follows the last call; without a shell nothing happens', () => {
  QuilloMgr.setWXBannerShow(true);
  expect([shell.showBanner, shell.hideBanner].map((fn) => vi.mocked(fn as never as () => void).mock.calls)).toEqual([
    [[]],
    [],
  ]);
  QuilloMgr.setWXBannerShow(false);
  expect(shell.hideBanner).toHaveBeenCalledExactlyOnceWith();
  Object.assign(globalThis, { adManager: undefined });
  QuilloMgr.setWXBannerShow(true);
});
