/** Sounds of hero, allies, knives, enemies, warnings and the end stone. The most frequent ones are short and quiet. */
import { bell, boom, type Effects, horn, noiseSweep, noteSequence, steel, strike, tone } from '../kit/strokes';
import { envelope, filter, glide, mix, noise, oscillator, reverb, type Samples } from '../kit/synth';

/** Pitch factors of the eight sounds of clashing knives. */
const clashPitches = [1, 1.19, 0.89, 1.33, 1.06, 0.8, 1.26, 0.94];
/** The i-th sound of clashing knives; `tuning` is its pitch factor. */
const clash = (tuning: number, i: number): Samples => {
  const decay = 0.075 + 0.014 * ((i * 3) % 5);
  const partials = steel.map((factor, k) => factor * (1 + 0.03 * (((i + 1) * (k + 2)) % 5)));
  return reverb(
    mix(
      strike(1850 * tuning, partials, decay),
      [strike(2900 * tuning, partials, decay * 0.5), 0.012 + 0.006 * (i % 4), 0.5],
      [noiseSweep(3600 + 500 * i, 7600, 0.03 + 0.012 * (i % 3), 0.012, { seed: i + 20 }), 0, 0.8],
    ),
    { amount: 0.12, tail: 0.1 },
  );
};

const risingSaw = (from: number, to: number): Samples => {
  const tone = oscillator(1.7, glide(from, to, 0.9), 'saw', (t) => envelope(t, 0.28, 0.5, 0.9));
  return filter(tone, 'low', glide(500, 3200, 0.8));
};

export const battle: Effects = {
  // Phone speakers play little of a deep blow, so this hit also has higher tones. If they were higher still, many hits
  // at once would hiss.
  hurt: {
    level: 0.12,
    make: () =>
      mix(tone(520, 140, 0.07, 0.022), [tone(1900, 950, 0.05, 0.018), 0, 0.6], noiseSweep(2500, 1600, 0.06, 0.018)),
  },
  // Phone speakers play little of the deep blow, so a higher tone makes a kill louder than a hit there, too.
  eDie: {
    level: 0.2,
    make: () =>
      mix(
        tone(340, 70, 0.16, 0.045),
        [tone(1150, 480, 0.1, 0.04), 0, 0.7],
        [noiseSweep(5200, 600, 0.16, 0.045, { kind: 'low', seed: 3 }), 0, 0.8],
        [tone(700, 1500, 0.06, 0.024, 'sine'), 0.04, 0.5],
      ),
  },
  ...Object.fromEntries(
    clashPitches.map((tuning, i) => [`rival_${i + 1}`, { level: 0.13, make: () => clash(tuning, i) }]),
  ),
  pick_knife: {
    level: 0.13,
    staysInTune: true,
    make: () =>
      reverb(
        mix(
          noteSequence('E5 B5', 0.05, (note) => bell(note, 0.09)),
          [noiseSweep(4800, 6400, 0.08, 0.02, { attack: 0.02 }), 0, 0.4],
        ),
        { amount: 0.1, tail: 0.08 },
      ),
  },
  // For the hero's strong state: this sound rises for about a second, and then fades.
  strong: {
    level: 0.17,
    make: () =>
      mix(
        [risingSaw(110, 330), 0, 0.8],
        [risingSaw(111.5, 334), 0, 0.8],
        [noiseSweep(600, 4200, 0.8, 0.22, { attack: 0.6, hold: 0.8, seed: 11 }), 0, 0.5],
        [strike(880, steel, 0.22), 0.55, 0.5],
      ),
  },
  playerFly: {
    level: 0.2,
    make: () =>
      reverb(
        mix(
          [oscillator(0.7, glide(180, 900, 0.4), 'triangle', (t) => envelope(t, 0.1, 0.12, 0.24)), 0, 0.6],
          [noiseSweep(500, 5000, 0.45, 0.1, { attack: 0.2, hold: 0.28, seed: 9 }), 0, 0.9],
        ),
        { amount: 0.12, tail: 0.12 },
      ),
  },
  playerFly_1: {
    level: 0.2,
    make: () =>
      reverb(
        mix(
          [oscillator(0.8, glide(1000, 260, 0.5), 'triangle', (t) => envelope(t, 0.1, 0.05, 0.3)), 0, 0.5],
          [noiseSweep(5200, 700, 0.55, 0.12, { attack: 0.08, hold: 0.3, seed: 10 }), 0, 0.9],
        ),
        { amount: 0.12, tail: 0.12 },
      ),
  },
  revive: {
    level: 0.2,
    make: () => reverb(noteSequence('G4 B4 D5 G5 B5 D6', 0.07), { amount: 0.25, tail: 0.35, size: 1.4 }),
  },
  warning: {
    level: 0.18,
    make: () =>
      mix(
        ...[0, 0.36, 0.72].flatMap((at) => [
          [horn('A4', 0.15, 0.04), at] as const,
          [horn('D#5', 0.15, 0.04), at + 0.17] as const,
        ]),
      ),
  },
  stoneBomb: {
    level: 0.27,
    make: () =>
      reverb(
        mix(
          boom(1.3),
          [noiseSweep(4200, 200, 0.5, 0.15, { kind: 'low', seed: 6 }), 0, 1.1],
          ...[0.12, 0.2, 0.27, 0.36, 0.48].map(
            (at, i) => [strike(620 - 70 * i, [1, 1.7, 2.9], 0.022), at, 0.4 - 0.05 * i] as const,
          ),
        ),
        { amount: 0.2, tail: 0.25, size: 1.5 },
      ),
  },
  // Three allies merge: a rising tone of half a second, then a quick row of bells.
  friend_merge: {
    level: 0.21,
    make: () =>
      reverb(
        mix(
          [oscillator(0.56, glide(220, 880, 0.5), 'triangle', (t) => envelope(t, 0.05, 0.35, 0.48)), 0, 0.5],
          [noiseSweep(900, 6000, 0.5, 0.04, { attack: 0.4, hold: 0.46, seed: 14 }), 0, 0.4],
          [noteSequence('C5 E5 G5 C6', 0.035), 0.5],
          [tone(260, 90, 0.1, 0.05), 0.5, 0.6],
        ),
        { amount: 0.22, tail: 0.3, size: 1.3 },
      ),
  },
  BossDropKnife: {
    level: 0.15,
    make: () =>
      mix(
        ...[0, 0.11, 0.18, 0.22].map(
          (at, i) => [strike(1300 + 260 * ((i * 2) % 3), steel, 0.05), at, 1 - 0.22 * i] as const,
        ),
        [noise(0.02, (t) => envelope(t, 0.005), 5), 0, 0.3],
      ),
  },
};
