/** Sounds of coins, counters, upgrades and results. */
import { bell, type Effects, horn, noiseSweep, noteSequence, steel, strike, tone } from '../kit/strokes';
import { envelope, glide, mix, oscillator, pitchOf, reverb } from '../kit/synth';

/**
 * The decay of 0.07 s replaces the default 0.16 s of `bell`, so a note ends after 5 × 0.07 = 0.35
 * s.
 */
const coinBell = (note: string) => bell(note, 0.07);
/** Quick ticks of a turning counter; each tick is higher than the last by the factor `step`. */
const ticks = (count: number, seconds: number, from: number, step: number) =>
  mix(
    ...Array.from(
      { length: count },
      (_, i) => [strike(from * step ** i, [1, 2.4], 0.012), (i / count) * seconds, 0.7 + (0.3 * i) / count] as const,
    ),
  );

/**
 * The numbers after a layer are its start in seconds and its volume. Volumes only balance the
 * layers of one effect, because `finishEffect` scales the finished mix to `level`. It cuts silence
 * at the end but not at the start, so one layer has to begin at 0, or the effect is heard late.
 */
export const screens: Effects = {
  fly_gold: {
    level: 0.12,
    staysInTune: true,
    make: () => reverb(noteSequence('B5 E6', 0.055, coinBell), { amount: 0.1, tail: 0.08 }),
  },
  // After a won stage, spare knives become coins.
  overWGold: {
    level: 0.17,
    // Attack and hold of the noise add up to 0.28 s, more than its sweep of 0.2 s, so they set its
    // length: 0.28 + 4 × 0.03 = 0.4 s. The four bells start within it, from 0.18 s to 0.33 s.
    make: () =>
      reverb(
        mix(
          [noiseSweep(3000, 7000, 0.2, 0.03, { attack: 0.12, hold: 0.16 }), 0, 0.5],
          [strike(1700, steel, 0.07), 0.02, 0.5],
          [noteSequence('E5 G5 B5 E6', 0.05, coinBell), 0.18],
        ),
        { amount: 0.15, tail: 0.15 },
      ),
  },
  overGoldChange: { level: 0.12, make: () => ticks(7, 0.2, 1500, 1.06) },
  overLevelChange: {
    level: 0.14,
    make: () =>
      mix(
        [noiseSweep(700, 2600, 0.45, 0.04, { attack: 0.25, hold: 0.4, seed: 7 }), 0, 0.9],
        [noteSequence('G4 C5', 0.06, coinBell), 0.44, 0.8],
      ),
  },
  tenTimes: {
    level: 0.24,
    // These notes use the default `bell`, which rings longer than `coinBell`.
    make: () =>
      reverb(
        mix(
          tone(240, 70, 0.09, 0.05),
          [noiseSweep(3200, 900, 0.08, 0.03), 0, 0.6],
          [noteSequence('C5 G5 C6 E6', 0.055), 0.05],
        ),
        { amount: 0.2, tail: 0.25 },
      ),
  },
  goldLess: { level: 0.14, make: () => noteSequence('D#4 C4', 0.11, (note) => horn(note, 0.07, 0.03)) },
  // The game plays this again and again while the player holds the upgrade button.
  lvup_arms: {
    level: 0.15,
    staysInTune: true,
    make: () =>
      mix(noteSequence('C5 E5 G5', 0.045, coinBell), [
        oscillator(0.2, glide(300, 1200, 0.14), 'triangle', (t) => envelope(t, 0.03, 0.06, 0.1)),
        0,
        0.25,
      ]),
  },
  lvup_gold: {
    level: 0.15,
    staysInTune: true,
    // The steel blow falls on the third note, at 2 × 0.045 = 0.09 s, and has to move if the step
    // changes.
    make: () => mix(noteSequence('E5 G5 B5', 0.045, coinBell), [strike(2400, steel, 0.03), 0.09, 0.3]),
  },
  lvup_open_close: {
    level: 0.12,
    make: () =>
      mix(
        [noiseSweep(900, 3400, 0.16, 0.03, { attack: 0.08, hold: 0.1, seed: 12 }), 0, 1],
        [tone(420, 640, 0.05, 0.02), 0.12, 0.5],
      ),
  },
  newDW: {
    level: 0.22,
    make: () =>
      reverb(
        mix(
          noteSequence('C4 G4', 0.12, (note) => horn(note, 0.14, 0.05)),
          [horn('C5', 0.35, 0.14), 0.24],
          [horn('E5', 0.35, 0.14), 0.24, 0.7],
          [noteSequence('G5 C6 E6 G6', 0.05), 0.26, 0.45],
        ),
        { amount: 0.2, tail: 0.25, size: 1.2 },
      ),
  },
  overSuccess: {
    level: 0.23,
    // The chord takes the place of a fourth note, at 3 × 0.11 = 0.33 s.
    make: () =>
      reverb(
        mix(
          noteSequence('G4 C5 E5', 0.11, (note) => horn(note, 0.12, 0.05)),
          [horn('G5', 0.5, 0.2), 0.33],
          [horn('E5', 0.5, 0.2), 0.33, 0.7],
          [horn('C4', 0.5, 0.22), 0.33, 0.8],
          [noteSequence('C6 E6 G6 C7', 0.06), 0.36, 0.35],
        ),
        { amount: 0.22, tail: 0.3, size: 1.3 },
      ),
  },
  overFailed: {
    level: 0.19,
    // The last note continues the steps down at 3 × 0.2 = 0.6 s. `horn` holds one pitch, so an
    // oscillator plays this note: it wavers by 1.2% and sinks by 12% a second, almost two
    // semitones in 0.9 s.
    make: () =>
      reverb(
        mix(
          noteSequence('E4 D#4 D4', 0.2, (note) => horn(note, 0.14, 0.06)),
          [
            oscillator(
              0.9,
              (t) => pitchOf('C#4') * (1 + 0.012 * Math.sin(34 * t)) * (1 - 0.12 * t),
              'pulse',
              (t) => envelope(t, 0.16, 0.02, 0.3),
            ),
            0.6,
            0.35,
          ],
        ),
        { amount: 0.18, tail: 0.2 },
      ),
  },
  bgm_gold: { level: 0.12, make: () => noteSequence('C5 E5 G5 C6 G5 E5', 0.09, coinBell) },
};
