import { beforeEach, expect, test, vi } from 'vitest';
import { Audio_Load, Enum_Audio } from '../../src/common/CommonEnum';
import { type Engine, engine, type Sound } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GAudio } from '../../src/services/GAudio';
import { resetAudio, startRun } from '../support/run';

type Answer = (error: { message: string } | null, clip: Sound | null) => void;

/** Requests for clips that the test has not answered yet, and what the engine plays. */
let waiting: [path: string, done: Answer][];
let music: string[];
let isOff: boolean;
let effects: Map<number, { path: string; loop: boolean; finished?: () => void }>;

function answer(path?: string, fails = false) {
  const now = waiting.filter(([asked]) => !path || asked === path);
  waiting = waiting.filter((request) => !now.includes(request));
  for (const [asked, done] of now) done(fails ? { message: 'lost' } : null, fails ? null : ({ path: asked } as never));
}
const end = (id: number) => {
  const effect = effects.get(id);
  effects.delete(id);
  effect?.finished?.();
};

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  startRun();
  resetAudio();
  waiting = [];
  music = [];
  effects = new Map();
  let next = 0;
  vi.spyOn(engine.assets, 'load').mockImplementation(((_kind: string, path: string, done: Answer) =>
    waiting.push([path, done])) as never);
  const audio: Partial<Engine['audio']> = {
    music: (clip) => void music.push((clip as never as { path: string }).path),
    effect(clip, loop) {
      effects.set(++next, { path: (clip as never as { path: string }).path, loop });
      return next;
    },
    switchOff(off) {
      isOff = off;
    },
    stop: end,
    stopEffects: () => [...effects.keys()].forEach(end),
    stopAll() {
      music.push('silence');
      [...effects.keys()].forEach(end);
    },
    onFinished: (id, fn) => {
      effects.get(id)!.finished = fn;
    },
  };
  Object.assign(engine, { audio });
  GAudio.musicOn = true;
  GAudio.soundOn = true;
  music = [];
  waiting = [];
});

test.each([
  [1, 12],
  [4, 22],
  [5, 36],
  [11, 40],
  [150, 69],
  [400, 90],
])('stage %d asks for %d clips at once and waits until each has answered', (stage, count) => {
  TData.LastData.stage = stage;
  GAudio.newPlayerInit();
  expect(waiting, 'the groups end at named clips: a new one goes to the end of Enum_Audio').toHaveLength(count);
  expect(GAudio.loadOver).toBe(false);
  answer(Enum_Audio.hurt, true);
  expect(GAudio.loadOver).toBe(false);
  answer();
  expect([GAudio.loadOver, GAudio.hasLoadAudioGroup()]).toEqual([true, true]);
});

test('clips of the start-up load do not count towards a group', () => {
  GAudio.init();
  const early = waiting;
  waiting = [];
  GAudio.loadAudios(Audio_Load.One);
  for (const [, done] of early) done(null, {} as never);
  expect(GAudio.loadOver).toBe(false);
  answer();
  expect(GAudio.loadOver).toBe(true);
});

test('music asked for while music is off plays once it is switched on', () => {
  GAudio.musicOn = false;
  GAudio.playBgm('m1');
  expect(waiting).toEqual([]);
  GAudio.musicOn = true;
  answer();
  expect(music).toEqual(['silence', 'm1']);
  expect(TData.SettingData.music).toBe(1);
});

test('music that arrives late plays only when it is still wanted', () => {
  GAudio.playBgm('m2');
  GAudio.playBgm('m3');
  answer('m3');
  answer('m2');
  expect(music).toEqual(['m3']);
  GAudio.playBgm('m4');
  GAudio.musicOn = false;
  answer();
  expect(music).toEqual(['m3', 'silence']);
});

test.each([
  [true, true, false],
  [true, false, false],
  [false, true, false],
  [false, false, true],
])('with music %s and sounds %s the output is off: %s', (music, sound, expected) => {
  GAudio.musicOn = music;
  GAudio.soundOn = sound;
  expect(isOff).toBe(expected);
  isOff = !expected;
  GAudio.init();
  expect(isOff).toBe(expected);
});

test('effects obey their switch, but can always be ended', () => {
  GAudio.playSound('saw', true);
  answer();
  expect([...effects.values()]).toMatchObject([{ path: 'saw', loop: true }]);
  GAudio.soundOn = false;
  GAudio.playSound('other');
  expect([effects.size, waiting.length]).toEqual([1, 0]);
  GAudio.stopSoundByName('saw');
  expect(effects.size).toBe(0);

  GAudio.soundOn = true;
  GAudio.playSound('laser', true);
  GAudio.stopSoundByName('laser');
  answer();
  expect(effects.size).toBe(0);
});

test('an effect asked for again while its clip loads is heard once, and a lost clip is asked for anew', () => {
  for (let i = 0; i < 5; i++) GAudio.playSound('tap');
  answer(undefined, true);
  for (let i = 0; i < 5; i++) GAudio.playSound('tap');
  expect(waiting).toHaveLength(1);
  answer();
  expect(effects.size).toBe(1);
  GAudio.playSound('tap');
  expect(effects.size).toBe(2);
});

test('at most four hurt sounds are heard at once', () => {
  for (let i = 0; i < 5; i++) GAudio.playEnemyHurtSound();
  answer();
  expect(effects.size).toBe(4);
  end([...effects.keys()][0]!);
  GAudio.playEnemyHurtSound();
  GAudio.playEnemyHurtSound();
  expect(effects.size).toBe(4);
});
