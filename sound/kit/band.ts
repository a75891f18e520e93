/** The instruments of the music: each function returns the sound of one note. Drums ignore the name of the note.
 *  `lead`, `brass` and `pad` hold the note for `seconds`: until the part's next note, but at most for a bar. */
import { tone } from './strokes';
import { envelope, filter, mix, noise, oscillator, pitchOf, type Samples } from './synth';

/** Seconds in which `lead` and `brass` fade out at the end of a note. */
const RELEASE_SECONDS = 0.1;
/** The volume of a held note: it falls slowly for `seconds`, and then quickly. */
const heldLevel = (seconds: number, decay: number, attack: number) => (t: number) =>
  envelope(t, decay, attack, 0.1) * envelope(t, RELEASE_SECONDS / 5, 0.001, seconds);

export const instruments = {
  marimba: (note: string) => {
    const pitch = pitchOf(note);
    return mix(
      oscillator(0.7, pitch, 'sine', (t) => envelope(t, 0.17, 0.002)),
      [oscillator(0.3, pitch * 3.98, 'sine', (t) => envelope(t, 0.045, 0.001)), 0, 0.5],
      [oscillator(0.1, pitch * 9.2, 'sine', (t) => envelope(t, 0.014, 0.001)), 0, 0.25],
    );
  },
  bell: (note: string) => {
    const pitch = pitchOf(note);
    return mix(
      oscillator(0.5, pitch, 'sine', (t) => envelope(t, 0.12, 0.002)),
      [oscillator(0.3, pitch * 2.76, 'sine', (t) => envelope(t, 0.05, 0.001)), 0, 0.4],
    );
  },
  bass: (note: string) => {
    const pitch = pitchOf(note);
    const strings = mix(
      oscillator(0.34, pitch, 'saw', (t) => envelope(t, 0.12, 0.004, 0.05)),
      [oscillator(0.34, pitch, 'sine', (t) => envelope(t, 0.16, 0.004, 0.06)), 0, 0.35],
    );
    return filter(strings, 'low', (t) => 500 + 2600 * Math.exp(-t * 14));
  },
  lead: (note: string, seconds: number) => {
    const pitch = pitchOf(note);
    const vibrato = (t: number) => pitch * (1 + 0.004 * Math.sin(35 * t) * Math.min(1, t * 4));
    const level = heldLevel(seconds, 0.4, 0.008);
    const length = seconds + RELEASE_SECONDS;
    const pair = mix(oscillator(length, vibrato, 'pulse', level), [
      oscillator(length, pitch * 1.005, 'triangle', level),
      0,
      0.8,
    ]);
    return filter(pair, 'low', (t) => 1900 + 5200 * Math.exp(-t * 8));
  },
  brass: (note: string, seconds: number) => {
    const pitch = pitchOf(note);
    const level = heldLevel(seconds, 0.5, 0.02);
    const length = seconds + RELEASE_SECONDS;
    return filter(
      mix(oscillator(length, pitch * 0.996, 'saw', level), oscillator(length, pitch * 1.004, 'saw', level)),
      'low',
      (t) => 1500 + 3500 * Math.exp(-t * 6),
      1.2,
    );
  },
  pad: (note: string, seconds: number) => {
    const pitch = pitchOf(note);
    const level = (t: number) => envelope(t, 0.08, 0.15, seconds);
    const length = seconds + 0.4;
    return filter(
      mix(oscillator(length, pitch * 0.997, 'saw', level), oscillator(length, pitch * 1.003, 'saw', level)),
      'low',
      1700,
    );
  },
  kick: () =>
    mix(
      oscillator(
        0.3,
        (t) => 46 + 120 * Math.exp(-t * 34),
        'sine',
        (t) => envelope(t, 0.085, 0.001, 0.03),
      ),
      // The speaker of a phone plays only the following two parts of the kick.
      [tone(1100, 420, 0.024, 0.01, 'sine'), 0, 0.5],
      [noise(0.02, (t) => envelope(t, 0.003, 0.0005), 2), 0, 0.25],
    ),
  snare: () =>
    mix(
      [
        filter(
          noise(0.22, (t) => envelope(t, 0.05, 0.001), 3),
          'high',
          1500,
        ),
        0,
        0.55,
      ],
      [
        oscillator(
          0.12,
          (t) => 170 + 80 * Math.exp(-t * 60),
          'triangle',
          (t) => envelope(t, 0.035, 0.001),
        ),
        0,
        0.6,
      ],
    ),
  hat: () =>
    filter(
      noise(0.07, (t) => envelope(t, 0.014, 0.001), 5),
      'band',
      7600,
      1.1,
    ),
  shaker: () =>
    filter(
      noise(0.1, (t) => envelope(t, 0.02, 0.02), 8),
      'band',
      6200,
      1.5,
    ),
  tom: () =>
    mix(
      oscillator(
        0.3,
        (t) => 95 + 75 * Math.exp(-t * 22),
        'triangle',
        (t) => envelope(t, 0.08, 0.001),
      ),
      [tone(760, 480, 0.05, 0.02, 'sine'), 0, 0.45],
      [noise(0.03, (t) => envelope(t, 0.006, 0.0005), 9), 0, 0.3],
    ),
} satisfies Record<string, (note: string, seconds: number) => Samples>;
export type Instrument = keyof typeof instruments;
export const drums: ReadonlySet<Instrument> = new Set(['kick', 'snare', 'hat', 'shaker', 'tom']);
