/** The built sounds: their lengths, loops, file sizes and levels. */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { expect, test } from 'vitest';
import { effects, renderEffect, renderTune, tuneDetails, tunes } from '../../sound';
import { drums, instruments } from '../../sound/kit/band';
import { loudestLevel, peak, power } from '../../sound/kit/level';
import { encodeMp3 } from '../../sound/kit/mp3';
import { filter, type Samples, sampleRate, transposed } from '../../sound/kit/synth';
import { Enum_Audio } from '../../src/common/CommonEnum';
import type { SoundLengths } from '../../src/engine/audio/sound';
import { clipPathsOf } from '../../src/services/GAudio';

/**
 * The path is relative to the working directory, so these tests must run from the folder that
 * contains `resources`. The names keep their ending, which the tests below cut off with `slice(0,
 * -4)`.
 */
const files = readdirSync('resources/audio').filter((file) => file.endsWith('.mp3'));

const lengths: SoundLengths = JSON.parse(readFileSync('resources/audio/lengths.json', 'utf8'));

// Comparing two complete sorted lists finds a leftover entry as well as a missing one. The file
// `bgm.mp3`, for example, needs the key `audio/bgm`.
test('every sound file has an entry in lengths.json, and every entry has a file', () => {
  expect(Object.keys(lengths).sort()).toEqual(files.map((file) => `audio/${file.slice(0, -4)}`).sort());
});

test('lengths.json says that coins, picked-up knives and upgrades stay in tune', () => {
  const inTune = Object.keys(lengths).filter((path) => lengths[path]!.staysInTune);
  expect(inTune.sort()).toEqual(['audio/fly_gold', 'audio/lvup_arms', 'audio/lvup_gold', 'audio/pick_knife']);
});

// An entry without `sections` counts as having one.
test('lengths.json says that only the home tune can begin with different sections', () => {
  const withSections = Object.keys(lengths).filter((path) => (lengths[path]!.sections ?? 1) > 1);
  expect(withSections).toEqual(['audio/bgm_main']);
});

test('every sound that the game names in Enum_Audio is made by an effect or a tune', () => {
  // One value of `Enum_Audio` can give several clips, hence `flatMap`. The folder is cut from each
  // path because `effects` and `tunes` have bare names as keys.
  const names = Object.values(Enum_Audio)
    .flatMap(clipPathsOf)
    .map((path) => path.replace(/^\/?audio\//, ''));
  const silent = names.filter((name) => !(name in effects) && !(name in tunes));
  expect(silent, 'no effect and no tune in sound/ makes these clips of `Enum_Audio`').toEqual([]);
});

test('the sounds that load when the game starts are small files', () => {
  // Adds up sizes in thousands of bytes, so a limit of 700 means 700,000 bytes.
  const size = (names: string[]) =>
    names.reduce((sum, file) => sum + statSync(`resources/audio/${file}`).size, 0) / 1000;
  const short = files.filter((file) => !(file.slice(0, -4) in tunes));
  expect(size(short)).toBeLessThan(700);
  expect(size(['bgm_gold.mp3'])).toBeLessThan(10);
  expect(size(['bgm_main.mp3', 'bgm.mp3'])).toBeLessThan(800);
});

/** How much the sound around the end of a loop differs from that around its start, as a share of its power. */
function seam(samples: Samples, [from, to]: readonly [number, number]): number {
  // This many samples are taken on both sides of a point, so `seam` compares stretches of 0.08 s.
  const near = Math.round(0.04 * sampleRate);
  const around = (at: number) => samples.slice(Math.round(at * sampleRate) - near, Math.round(at * sampleRate) + near);
  const [start, end] = [around(from), around(to)];
  // Equal stretches give 0. Dividing by the power at the start lets the same limit work for quiet
  // and loud sounds.
  return power(start.map((value, i) => value - end[i]!)) / power(start);
}
test('music and the laser loop without a seam', () => {
  expect(seam(renderTune('bgm_main'), tuneDetails('bgm_main').loop!)).toBeLessThan(1e-6);
  const laser = renderEffect('laserAtk');
  // The points lie 0.06 s from the ends because `seam` reads 0.04 s on both sides of them. Closer
  // than 0.04 s to the start, `slice` would get a negative index and count from the end.
  expect(seam(laser, [0.06, laser.length / sampleRate - 0.06])).toBeLessThan(0.01);
});

test('no sound effect is loud enough to clip, and building an effect again gives the same file', () => {
  expect(Object.keys(effects).filter((name) => peak(renderEffect(name)) > 0.9)).toEqual([]);
  // The comparison is byte for byte, so a change to this effect or to the encoder fails here until
  // the sound files are built again.
  const built = readFileSync('resources/audio/rival_3.mp3');
  expect(encodeMp3(renderEffect('rival_3')).equals(built)).toBe(true);
});

test('hits and giant bosses are louder than the music at the frequencies that phone speakers play best', () => {
  const clear = (samples: Samples) => filter(filter(samples, 'high', 1000), 'low', 4000);
  const music = Math.sqrt(power(clear(renderTune('bgm'))));
  const covered = (name: string) => loudestLevel(clear(renderEffect(name))) < 1.2 * music;
  expect(['hurt', 'bossIceBellow', 'bossFireStep', 'bossFireFoot', 'bossOctopusClap'].filter(covered)).toEqual([]);
});

test.each([
  ['bossOctopusClap', 0],
  ['bossFireFoot', 0],
  // The bird falls, and the flower's vine uncoils, for 0.45 seconds before the blow.
  ['bossBirdSpurt', 0.45],
  ['bossFlowerWield', 0.45],
])('the blow, the loudest moment of the sound %s, comes after %d s', (name, seconds) => {
  const samples = renderEffect(name);
  const windowSize = Math.round(0.03 * sampleRate);

  // Cuts the sound into windows of 0.03 s. An incomplete window at the end is dropped.
  const powers = Array.from({ length: Math.floor(samples.length / windowSize) }, (_, i) =>
    power(samples.subarray(i * windowSize, (i + 1) * windowSize)),
  );
  // The index of the strongest window times 0.03 is the time at which that window starts. The
  // tolerance of 0.04 s allows one window of error: for 0.45 s, the windows at 0.42, 0.45 and 0.48
  // s pass.
  expect(Math.abs(powers.indexOf(Math.max(...powers)) * 0.03 - seconds)).toBeLessThan(0.04);
});

/**
 * Filtering twice at the same frequency weakens the low tones more steeply than filtering once.
 */
const onPhone = (samples: Samples) => filter(filter(samples, 'high', 420), 'high', 420);

test('every drum can be heard on the speaker of a phone', () => {
  expect([...drums].filter((drum) => loudestLevel(onPhone(instruments[drum]('', 0))) < 0.1)).toEqual([]);
});

test('on the speaker of a phone, a kill is louder than a hit, even when it is played 30 % softer', () => {
  const [kill, hit] = ['eDie', 'hurt'].map((name) => loudestLevel(onPhone(renderEffect(name))));
  expect(0.7 * kill!).toBeGreaterThan(hit!);
});

test('no two notes that start together are a semitone apart', () => {
  const clashes: string[] = [];
  for (const [name, { bars, parts }] of Object.entries(tunes)) {
    // A part is a text with one word for each sixteenth of a bar. Commas join notes that start
    // together, and a dot means that none starts.
    const melodic = parts.filter(({ instrument }) => !drums.has(instrument)).map(({ notes }) => notes.split(' '));
    // A part can be shorter than the tune and then repeats: with 32 words, step 40 reads word 8,
    // in bar 3.
    for (let i = 0; i < bars * 16; i++) {
      const struck = melodic.flatMap((words) => words[i % words.length]!.split(',')).filter((note) => note !== '.');
      // Looking only one semitone upwards reports a clashing pair once, at its lower note.
      for (const note of struck)
        if (struck.includes(transposed(note, 1))) clashes.push(`${name}, bar ${Math.floor(i / 16) + 1}: ${note}`);
    }
  }
  expect(clashes).toEqual([]);
});
