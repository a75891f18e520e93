/** The built sounds: their lengths, loops, file sizes and levels. */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { expect, test } from 'vitest';
import { effects, renderEffect, renderTune, tuneLength, tunes } from '../../sound';
import { band, drums } from '../../sound/kit/band';
import { loudest, peak, power } from '../../sound/kit/level';
import { encodeMp3 } from '../../sound/kit/mp3';
import { filter, raised, rate, type Samples } from '../../sound/kit/synth';
import { Enum_Audio } from '../../src/common/CommonEnum';
import type { SoundLengths } from '../../src/engine/audio/sound';
import { clipsOf } from '../../src/services/GAudio';

const files = readdirSync('resources/audio').filter((file) => file.endsWith('.mp3'));

test('every file has its length, and every length its file', () => {
  const lengths: SoundLengths = JSON.parse(readFileSync('resources/audio/lengths.json', 'utf8'));
  expect(Object.keys(lengths).sort()).toEqual(files.map((file) => `audio/${file.slice(0, -4)}`).sort());
});

test('every clip that the game names is made', () => {
  const names = Object.values(Enum_Audio)
    .flatMap(clipsOf)
    .map((path) => path.replace(/^\/?audio\//, ''));
  const silent = names.filter((name) => !(name in effects) && !(name in tunes));
  expect(silent, 'no effect and no tune in sound/ makes these clips of `Enum_Audio`').toEqual([]);
});

test('what loads at the start is small', () => {
  const size = (names: string[]) =>
    names.reduce((sum, file) => sum + statSync(`resources/audio/${file}`).size, 0) / 1000;
  const short = files.filter((file) => !(file.slice(0, -4) in tunes));
  expect(size(short)).toBeLessThan(700);
  expect(size(['bgm_gold.mp3'])).toBeLessThan(10);
  expect(size(['bgm_main.mp3', 'bgm.mp3'])).toBeLessThan(800);
});

/** How much the sound around the end of a loop differs from that around its start, as a share of its power. */
function seam(samples: Samples, [from, to]: readonly [number, number]): number {
  const near = Math.round(0.04 * rate);
  const cut = (at: number) => samples.slice(Math.round(at * rate) - near, Math.round(at * rate) + near);
  const [start, end] = [cut(from), cut(to)];
  return power(start.map((value, i) => value - end[i]!)) / power(start);
}
test('loops run round without a seam', () => {
  expect(seam(renderTune('bgm_main'), tuneLength('bgm_main').loop!)).toBeLessThan(1e-6);
  const laser = renderEffect('laserAtk');
  expect(seam(laser, [0.06, laser.length / rate - 0.06])).toBeLessThan(0.01);
});

test('no effect clips, and a file is the same every time', () => {
  expect(Object.keys(effects).filter((name) => peak(renderEffect(name)) > 0.9)).toEqual([]);
  const built = readFileSync('resources/audio/rival_3.mp3');
  expect(encodeMp3(renderEffect('rival_3')).equals(built)).toBe(true);
});

test('the music does not cover cuts and giants where the speaker of a phone plays best', () => {
  const clear = (samples: Samples) => filter(filter(samples, 'high', 1000), 'low', 4000);
  const music = Math.sqrt(power(clear(renderTune('bgm'))));
  const covered = (name: string) => loudest(clear(renderEffect(name))) < 1.2 * music;
  expect(['hurt', 'bossIceBellow', 'bossFireStep', 'bossFireFoot', 'bossOctopusClap'].filter(covered)).toEqual([]);
});

test.each([
  ['bossOctopusClap', 0],
  ['bossFireFoot', 0],
  // The bird falls, and the flower's vine uncoils, for 0.45 seconds before the blow.
  ['bossBirdSpurt', 0.45],
  ['bossFlowerWield', 0.45],
])('the blow of %s is heard after %d s', (name, seconds) => {
  const samples = renderEffect(name);
  const bit = Math.round(0.03 * rate);
  const bits = Array.from({ length: Math.floor(samples.length / bit) }, (_, i) =>
    power(samples.subarray(i * bit, (i + 1) * bit)),
  );
  expect(Math.abs(bits.indexOf(Math.max(...bits)) * 0.03 - seconds)).toBeLessThan(0.04);
});

test('the speaker of a phone plays every drum', () => {
  const onPhone = (samples: Samples) => filter(filter(samples, 'high', 420), 'high', 420);
  expect([...drums].filter((drum) => loudest(onPhone(band[drum](''))) < 0.1)).toEqual([]);
});

test('no two instruments strike neighbouring semitones at once', () => {
  const clashes: string[] = [];
  for (const [name, { bars, parts }] of Object.entries(tunes)) {
    const melodic = parts.filter(({ instrument }) => !drums.has(instrument)).map(({ notes }) => notes.split(' '));
    for (let i = 0; i < bars * 16; i++) {
      const struck = melodic.flatMap((words) => words[i % words.length]!.split(',')).filter((note) => note !== '.');
      for (const note of struck)
        if (struck.includes(raised(note, 1))) clashes.push(`${name}, bar ${Math.floor(i / 16) + 1}: ${note}`);
    }
  }
  expect(clashes).toEqual([]);
});
