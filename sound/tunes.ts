/** The music, written as text: one word a sixteenth, one bar a line. */
import type { Tune } from './kit/score';

const bars = (...lines: string[]) => lines.join(' ');
const times = (count: number, line: string) => Array(count).fill(line).join(' ');
const rest = '. . . . . . . . . . . . . . . .';
/** One bar for each chord; the pattern names its notes by their places, from 1 on. */
const chords = (list: readonly string[], pattern: string) =>
  list.map((chord) => pattern.replace(/\d/g, (place) => chord.split(' ')[Number(place) - 1]!)).join(' ');
/** A whole chord at the start of its bar. */
const held = (...list: string[]) => list.map((chord) => `${chord} ${rest.slice(2)}`).join(' ');

/** Battle: A minor, light on its feet, always moving forward. */
const bgm: Tune = {
  tempo: 132,
  bars: 16,
  parts: [
    {
      instrument: 'kick',
      gain: 0.62,
      notes: bars(times(3, 'x . . . . . x . x . . . . . . .'), 'x . . . . . x . x . . x . . x .'),
    },
    {
      instrument: 'snare',
      gain: 0.62,
      notes: bars(times(3, '. . . . x . . . . . . . x . . .'), '. . . . x . . . . . . . x . x x'),
    },
    { instrument: 'hat', gain: 0.62, side: 0.3, notes: 'x . x x x . x . x . x x x . x x' },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: chords(['A1 A2', 'F1 F2', 'C2 C3', 'G1 G2'], '1 . 1 . 2 . 1 1 . 1 2 . 1 . 2 .'),
    },
    { instrument: 'pad', gain: 0.07, notes: held('A3,C4,E4', 'F3,A3,C4', 'G3,C4,E4', 'G3,B3,D4') },
    {
      instrument: 'marimba',
      gain: 0.36,
      side: -0.35,
      notes: chords(['A4 E5 C5', 'A4 F5 C5', 'G4 E5 C5', 'G4 D5 B4'], '1 . 3 2 . 3 1 . 2 . 3 1 . 3 2 .'),
    },
    {
      instrument: 'bell',
      gain: 0.14,
      side: 0.5,
      notes: chords(['A5 C6 E6', 'A5 C6 F6', 'G5 C6 E6', 'G5 B5 D6'], '. . 1 . . . 2 . . . 3 . . . 2 .'),
    },
    {
      instrument: 'lead',
      gain: 0.36,
      side: 0.15,
      notes: bars(
        times(4, rest),
        'E5 . . D5 . . C5 . D5 . . . A4 . . .',
        'C5 . . D5 . . C5 . A4 . . . . . G4 .',
        'E5 . . G5 . . E5 . D5 . C5 . D5 . E5 .',
        'D5 . . . B4 . . . G4 . . . . . . .',
        'A5 . . G5 . . E5 . G5 . . . E5 . . .',
        'F5 . . E5 . . C5 . A4 . . . . . C5 .',
        'E5 . . G5 . . A5 . G5 . E5 . D5 . C5 .',
        'D5 . . E5 . . D5 . B4 . . . G4 . B4 .',
        times(2, rest),
        '. . . . . . . . E5 . G5 . A5 . . .',
        'G5 . . . D5 . . . B4 . . . . . . .',
      ),
    },
  ],
};

/** Bosses: the battle theme in haste, its chords darker, the drums never at rest. */
const bgm_boss: Tune = {
  tempo: 156,
  bars: 16,
  parts: [
    {
      instrument: 'kick',
      gain: 0.6,
      notes: bars(times(3, 'x . . x . . x . x . . x . . x .'), 'x . . x . . x . x . x . x . x .'),
    },
    {
      instrument: 'snare',
      gain: 0.6,
      notes: bars(times(3, '. . . . x . . . . . . . x . . x'), '. . . . x . . x . x . . x x x x'),
    },
    { instrument: 'tom', gain: 0.42, side: -0.3, notes: bars(rest, '. . . . . . . . . . x . . x x .') },
    { instrument: 'hat', gain: 0.5, side: 0.3, notes: 'x x x x x x x x x x x x x x x x' },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: chords(['A1 A2 C2', 'F1 F2 A1', 'D2 D3 F2', 'E2 E3 G#2'], '1 1 2 1 1 2 1 1 2 1 1 2 1 3 1 2'),
    },
    { instrument: 'pad', gain: 0.08, notes: held('A3,C4,E4', 'F3,A3,C4', 'F3,A3,D4', 'E3,G#3,B3') },
    {
      instrument: 'marimba',
      gain: 0.32,
      side: -0.35,
      notes: chords(['A4 E5 C5', 'A4 F5 C5', 'A4 F5 D5', 'G#4 E5 B4'], '1 3 2 3 1 3 2 3 1 3 2 3 1 3 2 3'),
    },
    {
      instrument: 'lead',
      gain: 0.38,
      side: 0.15,
      notes: bars(
        times(4, rest),
        'E5 . D5 . C5 . D5 . A4 . . . A4 . C5 .',
        'C5 . D5 . C5 . A4 . F4 . . . . . . .',
        'D5 . E5 . F5 . D5 . A5 . . . F5 . D5 .',
        'E5 . . . G#5 . . . B5 . . . G#5 . . .',
        'A5 . G5 . E5 . G5 . E5 . . . C5 . E5 .',
        'F5 . E5 . C5 . E5 . A4 . . . . . C5 .',
        'D5 . F5 . A5 . F5 . D5 . F5 . E5 . D5 .',
        'E5 . . . B4 . . . G#4 . . . B4 . D5 .',
        times(2, rest),
        'A4 . D5 . F5 . A5 . F5 . D5 . F5 . A5 .',
        'G#5 . . . E5 . . . B4 . . . E5 . . .',
      ),
    },
  ],
};

/** Home: C major, a slow swing, room to think. */
const bgm_main: Tune = {
  tempo: 92,
  bars: 8,
  parts: [
    { instrument: 'kick', gain: 0.42, notes: 'x . . . . . . . . . x . . . . .' },
    { instrument: 'shaker', gain: 0.5, side: 0.3, swing: 0.22, notes: 'x x x x x x x x x x x x x x x x' },
    {
      instrument: 'bass',
      gain: 0.26,
      swing: 0.22,
      notes: chords(['C2 G2', 'A1 E2', 'F1 C2', 'G1 D2'], '1 . . . . . 2 . . . 1 . . . 2 .'),
    },
    { instrument: 'pad', gain: 0.1, notes: held('G3,C4,E4', 'G3,C4,E4', 'A3,C4,F4', 'G3,B3,D4') },
    {
      instrument: 'marimba',
      gain: 0.5,
      side: -0.2,
      swing: 0.22,
      notes: bars(
        'E5 . . G5 . . E5 . C5 . . D5 . . E5 .',
        'C5 . . E5 . . C5 . A4 . . . . . G4 .',
        'A4 . . C5 . . F5 . E5 . . C5 . . A4 .',
        'B4 . . D5 . . G4 . B4 . . . . . . .',
        'E5 . . G5 . . C6 . G5 . . E5 . . D5 .',
        'C5 . . E5 . . A5 . G5 . . E5 . . . .',
        'F5 . . E5 . . C5 . A4 . . C5 . . D5 .',
        'D5 . . B4 . . G4 . . . . . . . D5 .',
      ),
    },
  ],
};

export const tunes = { bgm, bgm_boss, bgm_main } satisfies Record<string, Tune>;
