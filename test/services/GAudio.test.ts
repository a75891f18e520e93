/*
 * Checks how GAudio requests clips, waits for them and starts or stops music and effects. The
 * asset loader and the audio output are replaced by fakes: a request stays in `waiting` until a
 * test ends it with finishLoading, and the output writes to `music`, `effects` and `isOff`. This
 * lets a test choose the order in which clips arrive, or switch something off while a clip is
 * still loading.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Audio_Load, Enum_Audio } from '../../src/common/CommonEnum';
import { type Engine, engine, type LoadError, type Sound } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GAudio } from '../../src/services/GAudio';
import { resetAudio, startHeadlessGame } from '../support/run';

type LoadCallback = (error: LoadError | null, clip: Sound | null) => void;

/** Requests for clips that `finishLoading` has not ended yet, and what the engine was told to play or switch off. */
let waiting: [path: string, done: LoadCallback][];
let music: string[];
let isOff: boolean;
let effects: Map<number, { path: string; loop: boolean; finished?: () => void }>;

/** `final`: the file is missing or broken, so another request would fail, too. */
function finishLoading(path?: string, { fails = false, final = false } = {}) {
  // Without a path, the waiting requests are ended together. The selection is fixed before the
  // callbacks run, so a repeat that is requested inside a callback stays in `waiting` for the next
  // call.
  const now = waiting.filter(([asked]) => !path || asked === path);
  waiting = waiting.filter((request) => !now.includes(request));
  for (const [asked, done] of now)
    done(fails ? { message: 'lost', final } : null, fails ? null : ({ path: asked } as never));
}
/**
 * Removes the effect before telling GAudio, as it is no longer playing when the callback runs. An
 * unknown id does nothing.
 */
const endEffect = (id: number) => {
  const effect = effects.get(id);
  effects.delete(id);
  effect?.finished?.();
};

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  startHeadlessGame();
  resetAudio();
  waiting = [];
  music = [];
  effects = new Map();
  let next = 0;
  vi.spyOn(engine.assets, 'load').mockImplementation(((_kind: string, path: string, done: LoadCallback) =>
    waiting.push([path, done])) as never);
  const audio: Partial<Engine['audio']> = {
    playMusic: (clip) => void music.push((clip as never as { path: string }).path),
    playEffect(clip, { loop = false } = {}) {
      effects.set(++next, { path: (clip as never as { path: string }).path, loop });
      return next;
    },
    setSwitchedOff(off) {
      isOff = off;
    },
    stop: endEffect,
    // The ids are copied first because endEffect deletes from the map.
    stopEffects: () => [...effects.keys()].forEach(endEffect),
    stopAll() {
      // Leaves a mark in the same list as the tunes, so the tests can see the order of stopping
      // and starting.
      music.push('silence');
      [...effects.keys()].forEach(endEffect);
    },
    onFinished: (id, fn) => {
      effects.get(id)!.finished = fn;
    },
  };
  Object.assign(engine, { audio });
  GAudio.musicOn = true;
  GAudio.soundOn = true;
  // Setting the two switches may already have used the fakes, so the lists are emptied once more
  // before the test begins.
  music = [];
  waiting = [];
});

test.each([
  [1, 10],
  [4, 20],
  [5, 33],
  [11, 37],
  [150, 66],
  [400, 87],
])('stage %d requests %d sound effects at once and waits until each has loaded or failed', (stage, count) => {
  TData.LastData.stage = stage;
  GAudio.newPlayerInit();
  expect(waiting, 'add new clips at the end of Enum_Audio: a stage loads all clips before a certain one').toHaveLength(
    count,
  );
  expect(GAudio.loadOver).toBe(false);

  // A failed clip counts as finished, but the others are still loading, so the stage has to go on
  // waiting.
  finishLoading(Enum_Audio.hurt, { fails: true });
  expect(GAudio.loadOver).toBe(false);

  finishLoading();
  expect(GAudio.loadOver).toBe(true);

  // the last clip for stage 1 is a tune, for which no stage waits
  GAudio.playBgm(Enum_Audio.bgm);
  finishLoading();
  expect(GAudio.hasLoadAudioGroup()).toBe(true);
});

test('a stage waits for its own requests for clips, not for those from the start of the game', () => {
  GAudio.init();
  // Sets the requests from the start of the game aside, so that they can be answered after the
  // stage has made its own.
  const early = waiting;
  waiting = [];
  GAudio.loadAudios(Audio_Load.One);
  for (const [, done] of early) done(null, {} as never);
  // If both groups shared one count, the early answers would end the wait too soon.
  expect(GAudio.loadOver).toBe(false);

  finishLoading();
  expect(GAudio.loadOver).toBe(true);
});

test('music that was requested while music was off starts when music is switched on', () => {
  GAudio.musicOn = false;
  GAudio.playBgm('m1');
  // While music is off the tune is only remembered and nothing is downloaded.
  expect(waiting).toEqual([]);
  GAudio.musicOn = true;
  finishLoading();
  expect(music).toEqual(['silence', 'm1']);
  expect(TData.SettingData.music).toBe(1);
});

test('music that loads late plays only if it is still the current music, and music is on', () => {
  GAudio.playBgm('m2');
  GAudio.playBgm('m3');
  // The newer tune arrives first. When m2 follows, it is no longer the current one and must not
  // replace m3.
  finishLoading('m3');
  finishLoading('m2');
  expect(music).toEqual(['m3']);

  GAudio.playBgm('m4');
  GAudio.musicOn = false;
  finishLoading();
  expect(music).toEqual(['m3', 'silence']);
});

test('while new music loads, the old music goes on; a lost download is repeated, but not that of a missing file', () => {
  GAudio.playBgm('m1');
  finishLoading();
  GAudio.playBgm('m2');
  finishLoading('m2', { fails: true });
  expect(music).toEqual(['m1']);
  // This only has something to answer because the lost download was requested again without
  // another call of playBgm.
  finishLoading('m2');
  expect(music).toEqual(['m1', 'm2']);

  GAudio.playBgm('m3');
  finishLoading('m3', { fails: true, final: true });
  // With `final` set there is no repeat, so no request is left, and m2 was not interrupted.
  expect([music, waiting]).toEqual([['m1', 'm2'], []]);
});

test.each([
  [true, true, false],
  [true, false, false],
  [false, true, false],
  [false, false, true],
])('with music on: %s and sounds on: %s, the audio output is off: %s', (music, sound, expected) => {
  GAudio.musicOn = music;
  GAudio.soundOn = sound;
  expect(isOff).toBe(expected);
  // Starts from the wrong value, so the test passes only if init sets the output itself.
  isOff = !expected;
  GAudio.init();
  expect(isOff).toBe(expected);
});

test('with sounds off no new effect starts, but a running one can be stopped', () => {
  GAudio.loopSound('saw');
  finishLoading();
  expect([...effects.values()]).toMatchObject([{ path: 'saw', loop: true }]);

  GAudio.soundOn = false;
  GAudio.playSound('other');
  // The running loop survives the switch, and the new effect is not even requested.
  expect([effects.size, waiting.length]).toEqual([1, 0]);

  GAudio.stopSoundByName('saw');
  expect(effects.size).toBe(0);

  GAudio.soundOn = true;
  GAudio.loopSound('laser');
  // The stop comes before the clip has loaded and must cancel the pending start; otherwise the
  // loop would begin with nobody left to end it.
  GAudio.stopSoundByName('laser');
  finishLoading();
  expect(effects.size).toBe(0);
});

test('an effect requested several times while its clip loads plays once; a clip that failed is requested again', () => {
  for (let i = 0; i < 5; i++) GAudio.playSound('tap');
  finishLoading('tap', { fails: true });
  for (let i = 0; i < 5; i++) GAudio.playSound('tap');
  // The failure drops the first five plays, and the next five share one new request.
  expect(waiting).toHaveLength(1);

  finishLoading();
  expect(effects.size).toBe(1);

  // The clip is loaded now, so each further call plays at once.
  GAudio.playSound('tap');
  expect(effects.size).toBe(2);
});

test('at most four hurt sounds play at once', () => {
  for (let i = 0; i < 5; i++) GAudio.playEnemyHurtSound();
  finishLoading();
  expect(effects.size).toBe(4);
  // Ending one effect calls the finish callback, which frees one of the four places. Of the next
  // two calls only one can play.
  endEffect([...effects.keys()][0]!);
  GAudio.playEnemyHurtSound();
  GAudio.playEnemyHurtSound();
  expect(effects.size).toBe(4);
});
