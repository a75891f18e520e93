/** The music, written as text: one word for each sixteenth, one line for each bar. Each tune is a loop with a calm part
 *  and a part in a higher key. */
import type { Tune } from './kit/score';
import { raised } from './kit/synth';

const bars = (...lines: string[]) => lines.join(' ');
const times = (count: number, line: string) => Array(count).fill(line).join(' ');
const silent = (count: number) => times(count, '. . . . . . . . . . . . . . . .');
const up = (steps: number, notes: string) => notes.replace(/[A-G]#?\d/g, (note) => raised(note, steps));

/** For each chord: the notes that an instrument may play. */
type Voicing = Readonly<Record<string, string>>;
/** One bar for each chord in `names`. The digits in `pattern` stand for the notes of the chord: 1 is the first. */
const play = (voicing: Voicing, names: string, pattern: string) =>
  names
    .split(' ')
    .map((name) => pattern.replace(/\d/g, (place) => voicing[name]!.split(' ')[Number(place) - 1]!))
    .join(' ');
const WHOLE = `1 ${silent(1).slice(2)}`;

const low: Voicing = {
  Am: 'A1 A2 C2',
  F: 'F1 F2 A1',
  C: 'C2 C3 E2',
  G: 'G1 G2 B1',
  Dm: 'D2 D3 F2',
  Em: 'E2 E3 G2',
  E: 'E2 E3 G#2',
  'F#': 'F#1 F#2 A#1',
};
const middle: Voicing = {
  Am: 'A4 E5 C5',
  F: 'F4 C5 A4',
  C: 'G4 E5 C5',
  G: 'G4 D5 B4',
  Dm: 'A4 D5 F4',
  Em: 'G4 E5 B4',
  E: 'G#4 E5 B4',
  'F#': 'A#4 F#5 C#5',
};
const high: Voicing = {
  Am: 'A5 C6 E6',
  F: 'A5 C6 F6',
  C: 'G5 C6 E6',
  G: 'G5 B5 D6',
  Dm: 'A5 D6 F6',
  E: 'G#5 B5 E6',
};
const whole: Voicing = {
  Am: 'A3,C4,E4',
  F: 'F3,A3,C4',
  C: 'G3,C4,E4',
  G: 'G3,B3,D4',
  Dm: 'F3,A3,D4',
  Em: 'G3,B3,E4',
  E: 'E3,G#3,B3',
  'F#': 'F#3,A#3,C#4',
};

/** The battle tune is in A minor: an introduction, the melody, a calm part without drums, and the melody again, a whole
 *  tone higher. These are the chords of the loud parts. */
const road = 'Am F C G';
const song = bars(
  'E5 . . D5 . . C5 . D5 . . . A4 . . .',
  'C5 . . D5 . . C5 . A4 . . . . . G4 .',
  'E5 . . G5 . . E5 . D5 . C5 . D5 . E5 .',
  'D5 . . . B4 . . . G4 . . . . . . .',
  'A5 . . G5 . . E5 . G5 . . . E5 . . .',
  'F5 . . E5 . . C5 . A4 . . . . . C5 .',
  'E5 . . G5 . . A5 . G5 . E5 . D5 . C5 .',
);
/** Chords of the calm part; the last one leads to the higher key. */
const view = 'F G Em Am F G Em F#';
const RUN = '1 . 1 . 2 . 1 1 . 1 2 . 1 . 2 .';
const DANCE = '1 . 3 2 . 3 1 . 2 . 3 1 . 3 2 .';
const SPARKS = '. . 1 . . . 2 . . . 3 . . . 2 .';
const kick = bars(times(3, 'x . . . . . x . x . . . . . . .'), 'x . . . . . x . x . . x . . x .');
const snare = bars(times(3, '. . . . x . . . . . . . x . . .'), '. . . . x . . . . . . . x . x x');
const hats = 'x . x x x . x . x . x x x . x x';
const bgm: Tune = {
  tempo: 132,
  bars: 32,
  parts: [
    { instrument: 'kick', gain: 0.62, notes: bars(times(4, kick), silent(8), times(2, kick)) },
    {
      instrument: 'snare',
      gain: 0.62,
      notes: bars(times(4, snare), silent(7), '. . . . . . . . x . x . x x x x', times(2, snare)),
    },
    { instrument: 'hat', gain: 0.62, notes: bars(times(16, hats), silent(8), times(8, hats)) },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: bars(
        times(4, play(low, road, RUN)),
        play(low, view, '1 . . . . . 2 . . . . . 1 . . .'),
        up(2, play(low, `${road} Am F C`, RUN)),
        play(low, 'E', RUN),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.07,
      notes: bars(
        times(4, play(whole, road, WHOLE)),
        silent(8),
        up(2, play(whole, `${road} Am F C`, WHOLE)),
        silent(1),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.13,
      notes: bars(silent(16), play(whole, view, WHOLE), silent(7), play(whole, 'E', WHOLE)),
    },
    {
      instrument: 'marimba',
      gain: 0.36,
      notes: bars(
        times(4, play(middle, road, DANCE)),
        play(middle, view, '1 . . . 3 . . . 2 . . . 3 . . .'),
        up(2, play(middle, `${road} Am F C`, DANCE)),
        play(middle, 'E', DANCE),
      ),
    },
    {
      instrument: 'bell',
      gain: 0.14,
      notes: bars(
        times(4, play(high, road, SPARKS)),
        silent(8),
        up(2, play(high, `${road} Am F C`, SPARKS)),
        silent(1),
      ),
    },
    {
      instrument: 'bell',
      gain: 0.34,
      notes: bars(
        silent(16),
        'A5 . . . . . . . C6 . . . . . A5 .',
        'B5 . . . . . G5 . D5 . . . . . . .',
        'G5 . . . . . . . B5 . . . . . G5 .',
        'C6 . . . B5 . . . A5 . . . E5 . . .',
        'A5 . . . . . F5 . C6 . . . . . . .',
        'D6 . . . . . B5 . G5 . . . . . . .',
        'B5 . . . G5 . . . E5 . . . G5 . . .',
        'F#5 . . . A#5 . . . C#6 . . . . . . .',
        silent(8),
      ),
    },
    {
      instrument: 'lead',
      gain: 0.36,
      notes: bars(
        silent(4),
        song,
        'D5 . . E5 . . D5 . B4 . . . G4 . B4 .',
        silent(2),
        '. . . . . . . . E5 . G5 . A5 . . .',
        'G5 . . . D5 . . . B4 . . . . . . .',
        silent(8),
        up(2, song),
        'E5 . . . G#5 . . . B5 . . . G#5 . E5 .',
      ),
    },
  ],
};

/** The boss tune is faster, with darker chords: two bars announce the boss, then come the chase, a calm part with toms
 *  and a heartbeat, and the chase again, higher. These are the chords of the chase. */
const chase = 'Am F Dm E';
const hunt = bars(
  'E5 . D5 . C5 . D5 . A4 . . . A4 . C5 .',
  'C5 . D5 . C5 . A4 . F4 . . . . . . .',
  'D5 . E5 . F5 . D5 . A5 . . . F5 . D5 .',
  'E5 . . . G#5 . . . B5 . . . G#5 . . .',
  'A5 . G5 . E5 . G5 . E5 . . . C5 . E5 .',
  'F5 . E5 . C5 . E5 . A4 . . . . . C5 .',
  'D5 . F5 . A5 . F5 . D5 . F5 . E5 . D5 .',
);
const lurk = 'Am Am F F Dm Dm E G';
const HASTE = '1 1 2 1 1 2 1 1 2 1 1 2 1 3 1 2';
const WHEEL = '1 3 2 3 1 3 2 3 1 3 2 3 1 3 2 3';
const stamp = bars(times(3, 'x . . x . . x . x . . x . . x .'), 'x . . x . . x . x . x . x . x .');
const crack = bars(times(3, '. . . . x . . . . . . . x . . x'), '. . . . x . . x . x . . x x x x');
const hiss = 'x x x x x x x x x x x x x x x x';
const bgm_boss: Tune = {
  tempo: 156,
  bars: 32,
  parts: [
    {
      instrument: 'kick',
      gain: 0.6,
      notes: bars(
        'x . . . . . . . x . . . . . . .',
        'x . . . x . . . x . x . x x x x',
        times(2, 'x . . x . . x . x . . x . . x .'),
        times(3, stamp),
        times(8, 'x . x . . . . . . . . . . . . .'),
        times(2, stamp),
      ),
    },
    {
      instrument: 'snare',
      gain: 0.6,
      notes: bars(
        silent(1),
        '. . . . . . . . x . x . x x x x',
        times(2, '. . . . x . . . . . . . x . . x'),
        times(3, crack),
        silent(7),
        '. . . . . . . . x . x . x x x x',
        times(2, crack),
      ),
    },
    {
      instrument: 'tom',
      gain: 0.42,
      notes: bars(
        'x . . x . . x . . . . . x . x .',
        'x . x . x . x . x x x x x x x x',
        times(7, bars(silent(1), '. . . . . . . . . . x . . x x .')),
        times(4, bars('. . . . . . x . . . x . . . . .', '. . . . . . x . . . x . x . x .')),
        times(4, bars(silent(1), '. . . . . . . . . . x . . x x .')),
      ),
    },
    { instrument: 'hat', gain: 0.5, notes: bars(silent(2), times(14, hiss), silent(8), times(8, hiss)) },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: bars(
        play(low, 'Am E', '1 . . . . . . . 1 . . . 1 . 1 .'),
        play(low, `Dm E ${chase} ${chase} ${chase}`, HASTE),
        play(low, lurk, '1 . . 1 . . 1 . 1 . . . . . . .'),
        up(3, play(low, `${chase} Am F Dm`, HASTE)),
        play(low, 'E', HASTE),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.08,
      notes: bars(
        play(whole, `Am E Dm E ${chase} ${chase} ${chase} ${lurk}`, WHOLE),
        up(3, play(whole, `${chase} Am F Dm`, WHOLE)),
        play(whole, 'E', WHOLE),
      ),
    },
    {
      instrument: 'marimba',
      gain: 0.32,
      notes: bars(
        silent(2),
        play(middle, `Dm E ${chase} ${chase} ${chase}`, WHEEL),
        play(middle, lurk, '. . . . 1 . . . . . . . 3 . . .'),
        up(3, play(middle, `${chase} Am F Dm`, WHEEL)),
        play(middle, 'E', WHEEL),
      ),
    },
    {
      instrument: 'lead',
      gain: 0.38,
      notes: bars(
        'A4 . . A4 . . A4 . . . . . C5 . . .',
        'B4 . . B4 . . B4 . E5 . . . G#5 . B5 .',
        silent(6),
        hunt,
        'E5 . . . B4 . . . G#4 . . . B4 . D5 .',
        'A4 . . . . . . . . . . . C5 . B4 .',
        'A4 . . . . . . . . . . . . . . .',
        'F4 . . . . . . . . . . . A4 . G4 .',
        'F4 . . . . . . . . . . . . . . .',
        'D5 . . . . . . . . . . . F5 . E5 .',
        'D5 . . . . . . . A4 . . . . . . .',
        'E5 . . . . . . . G#4 . . . B4 . . .',
        'D5 . . . G5 . . . B5 . . . D6 . . .',
        up(3, hunt),
        'E5 . . . G#5 . . . B5 . G#5 . E5 . B4 .',
      ),
    },
  ],
};

/** The tune of the home screen is in C major and swings slowly: a melody, a calm part without drums, and the melody
 *  again, a whole tone higher. These are the chords of the melody. */
const walk = 'C Am F G';
const swing = 0.22;
const SWAY = '1 . . . . . 2 . . . 1 . . . 2 .';
const fifths: Voicing = { C: 'C2 G2', Am: 'A1 E2', F: 'F1 C2', G: 'G1 D2', Dm: 'D2 A2' };
const stroll = bars(
  'E5 . . G5 . . E5 . C5 . . D5 . . E5 .',
  'C5 . . E5 . . C5 . A4 . . . . . G4 .',
  'A4 . . C5 . . F5 . E5 . . C5 . . A4 .',
);
const bgm_main: Tune = {
  tempo: 92,
  bars: 16,
  parts: [
    {
      instrument: 'kick',
      gain: 0.3,
      notes: bars(times(8, 'x . . . . . . . . . x . . . . .'), silent(4), times(4, 'x . . . . . . . . . x . . . . .')),
    },
    {
      instrument: 'shaker',
      gain: 0.5,
      swing,
      notes: bars(times(8, hiss), silent(4), times(4, hiss)),
    },
    {
      instrument: 'bass',
      gain: 0.26,
      swing,
      notes: bars(
        times(2, play(fifths, walk, SWAY)),
        play(fifths, 'F C Dm G', '1 . . . . . . . 2 . . . . . . .'),
        up(2, play(fifths, 'C Am F', SWAY)),
        play(fifths, 'G', SWAY),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.1,
      notes: bars(
        play(whole, `${walk} ${walk} F C Dm G`, WHOLE),
        up(2, play(whole, 'C Am F', WHOLE)),
        play(whole, 'G', WHOLE),
      ),
    },
    {
      instrument: 'marimba',
      gain: 0.44,
      swing,
      notes: bars(
        stroll,
        'B4 . . D5 . . G4 . B4 . . . . . . .',
        'E5 . . G5 . . C6 . G5 . . E5 . . D5 .',
        'C5 . . E5 . . A5 . G5 . . E5 . . . .',
        'F5 . . E5 . . C5 . A4 . . C5 . . D5 .',
        'D5 . . B4 . . G4 . . . . . . . D5 .',
        play(middle, 'F C Dm G', '1 . . . . . 3 . . . . . 2 . . .'),
        up(2, stroll),
        'D5 . . B4 . . G4 . B4 . . D5 . . F5 .',
      ),
    },
    {
      instrument: 'bell',
      gain: 0.23,
      notes: bars(
        silent(8),
        'A5 . . . . . C6 . . . . . A5 . . .',
        'G5 . . . . . E5 . . . . . . . . .',
        'F5 . . . . . A5 . . . . . D6 . . .',
        'B5 . . . . . . . G5 . . . . . . .',
        silent(4),
      ),
    },
  ],
};

export const tunes = { bgm, bgm_boss, bgm_main } satisfies Record<string, Tune>;
