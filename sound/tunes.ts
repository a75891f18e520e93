/** The music, written as text: one word for each sixteenth, so 16 words for each bar. Each tune is a loop with a calm
 *  part. */
import type { Tune } from './kit/score';
import { transposed } from './kit/synth';

/**
 * Joins with exactly one space, because a word's place in the text is its time. An empty string
 * among the lines would leave two spaces in a row, and so an empty word.
 */
const inOrder = (...lines: string[]) => lines.join(' ');
/**
 * The line may itself be several bars long: two copies of a text of four bars make eight bars.
 */
const repeated = (count: number, line: string) => Array(count).fill(line).join(' ');
/**
 * Rests have to be written out, since a part that enters late would otherwise begin at the first
 * bar.
 */
const silentBars = (count: number) => repeated(count, '. . . . . . . . . . . . . . . .');
/**
 * Changes only note names, so dots, commas and spaces keep their places and the rhythm stays the
 * same. With 3 semitones, "A3,C4,E4" becomes "C4,D#4,G4". Apply it to the result of `chordBars`,
 * not to a pattern, whose digits are not note names. Notes must stay within octaves 0 to 9,
 * because `pitchOf` reads a single digit.
 */
const transposedBars = (semitones: number, notes: string) =>
  notes.replace(/[A-G]#?\d/g, (note) => transposed(note, semitones));

/** Chord name -> notes that `chordBars` can choose from, like "A1 A2 C2"; commas join notes that sound together. */
type Voicing = Readonly<Record<string, string>>;
/** One bar for each chord in `names`. A digit in `pattern` is the number of a word in the chord's `Voicing`. */
const chordBars = (voicing: Voicing, names: string, pattern: string) =>
  names
    .split(' ')
    .map((name) => pattern.replace(/\d/g, (digit) => voicing[name]!.split(' ')[Number(digit) - 1]!))
    .join(' ');
/**
 * `slice(2)` cuts off the first dot and its space, so the 1 and the 15 dots that remain make 16
 * words.
 */
const WHOLE_NOTE = `1 ${silentBars(1).slice(2)}`;

/**
 * The words are the root, the root an octave higher, and the third of the chord. A pattern for
 * this voicing can therefore use the digits 1 to 3. A chord name that has no entry here makes
 * `chordBars` throw while the module loads.
 */
const bassNotes: Voicing = {
  Am: 'A1 A2 C2',
  F: 'F1 F2 A1',
  C: 'C2 C3 E2',
  G: 'G1 G2 B1',
  Dm: 'D2 D3 F2',
  E: 'E2 E3 G#2',
  'A#': 'A#1 A#2 D2',
};
/**
 * Not sorted by pitch: the second word is the highest note, and patterns rely on that for their up
 * and down movement. There is no entry for A#, so this voicing can't play `threatChords`; the boss
 * tune's marimba rests during those bars.
 */
const marimbaNotes: Voicing = {
  Am: 'A4 E5 C5',
  F: 'F4 C5 A4',
  C: 'G4 E5 C5',
  G: 'G4 D5 B4',
  Dm: 'A4 D5 F4',
  E: 'G#4 E5 B4',
};
/**
 * Each chord rises from word 1 to word 3, so the order 1 2 3 2 climbs and comes back.
 */
const bellNotes: Voicing = {
  Am: 'A5 C6 E6',
  F: 'A5 C6 F6',
  C: 'G5 C6 E6',
  G: 'G5 B5 D6',
  Dm: 'A5 D6 F6',
  E: 'G#5 B5 E6',
};
/**
 * Each chord is a single word, because its notes are joined by commas, so 1 is the only digit that
 * fits. The notes are arranged to lie between E3 and E4, which keeps the steps from chord to chord
 * small: Am and C share C4 and E4.
 */
const fullChords: Voicing = {
  Am: 'A3,C4,E4',
  F: 'F3,A3,C4',
  C: 'G3,C4,E4',
  G: 'G3,B3,D4',
  Dm: 'F3,A3,D4',
  E: 'E3,G#3,B3',
  'A#': 'F3,A#3,D4',
};

/** The fanfare of a win is played over the battle tune, so the tune stays in A minor: both have the same notes. After two
 *  bars of introduction come the theme, a chorus, the theme in two voices, and a calm part in which the drums go on. */
const themeChords = 'Am F C G Am F C G';
/**
 * The closing E contains G#, which pulls back to the Am that starts the theme again.
 */
const chorusChords = 'F G C Am F G Am E';
/**
 * Six chords for bars 27 to 32. The marimba spells out the same chords in two pieces to change its
 * rhythm for the G, so a change here has to be made there too.
 */
const calmBattleChords = 'F C F C F G';
/**
 * Seven bars, although the theme has eight: the lead adds the last one itself. The first time it
 * rises to G5 towards the chorus, the second time it sinks to G4 before the calm part.
 */
const battleTheme = inOrder(
  'E5 . . D5 . . C5 . D5 . . . A4 . . .',
  'C5 . . D5 . . C5 . A4 . . . . . G4 .',
  'E5 . . G5 . . E5 . D5 . C5 . D5 . E5 .',
  'D5 . . . B4 . . . G4 . . . . . . .',
  'A5 . . G5 . . E5 . G5 . . . E5 . . .',
  'F5 . . E5 . . C5 . A4 . . . . . C5 .',
  'E5 . . G5 . . A5 . G5 . E5 . D5 . C5 .',
);
/**
 * Has the rhythm of the theme, note for note, but lies below it. It includes the eighth bar, as it
 * is played just once, from bar 19. If the theme's rhythm changes, this must follow, or the voices
 * drift apart.
 */
const secondVoice = inOrder(
  'C5 . . B4 . . A4 . A4 . . . E4 . . .',
  'A4 . . A4 . . A4 . F4 . . . . . E4 .',
  'C5 . . E5 . . C5 . G4 . G4 . G4 . C5 .',
  'B4 . . . G4 . . . D4 . . . . . . .',
  'E5 . . E5 . . C5 . E5 . . . C5 . . .',
  'C5 . . C5 . . A4 . F4 . . . . . G4 .',
  'C5 . . E5 . . E5 . E5 . C5 . G4 . G4 .',
  'B4 . . B4 . . B4 . G4 . . . D4 . . .',
);
/**
 * Uses only the root and its octave: on Am, A1 . A1 . A2 . A1 A1 and so on.
 */
const BASS_RHYTHM = '1 . 1 . 2 . 1 1 . 1 2 . 1 . 2 .';
/**
 * Eleven notes in a bar instead of nine, which makes the chorus busier.
 */
const CHORUS_BASS_RHYTHM = '1 . 1 2 . 1 1 2 . 1 1 2 . 1 2 .';
/**
 * Leaves the fifth and thirteenth sixteenths free, which is where `snareBar` strikes.
 */
const MARIMBA_RHYTHM = '1 . 3 2 . 3 1 . 2 . 3 1 . 3 2 .';
/**
 * Each note falls midway between two beats. On Am: A5, C6, E6, C6.
 */
const BELL_RHYTHM = '. . 1 . . . 2 . . . 3 . . . 2 .';
/**
 * Four bars, the last with two extra kicks, so two copies fill a section of eight.
 */
const kickBars = inOrder(repeated(3, 'x . . . . . x . x . . . . . . .'), 'x . . . . . x . x . . x . . x .');
const snareBar = '. . . . x . . . . . . . x . . .';
/**
 * Takes the place of a `snareBar` at the end of a section, in bars 2, 10, 18 and 26.
 */
const snareFill = '. . . . x . . . . . . x . x x x';
const hatBar = 'x . x x x . x . x . x x x . x x';
/**
 * Bars 1 and 2 are the introduction, 3 to 10 the theme, 11 to 18 the chorus, 19 to 26 the theme in
 * two voices, and 27 to 32 the calm part. Each part's text adds up to 32 bars, or 512 words, so a
 * bar added to one part must be added to all. The bell and the lead appear twice because `gain`
 * belongs to a whole part.
 */
const bgm: Tune = {
  tempo: 132,
  bars: 32,
  parts: [
    {
      instrument: 'kick',
      gain: 0.62,
      notes: inOrder(
        'x . . . . . x . x . . . . . . .',
        'x . . . . . x . x . . x . . x .',
        repeated(2, kickBars),
        repeated(8, 'x . . . x . . . x . . . x . . .'),
        repeated(2, kickBars),
        repeated(6, 'x . . . . . . . x . . . . . . .'),
      ),
    },
    {
      instrument: 'snare',
      gain: 0.62,
      notes: inOrder(
        snareBar,
        snareFill,
        repeated(3, inOrder(repeated(7, snareBar), snareFill)),
        repeated(5, '. . . . . . . . . . . . x . . .'),
        '. . . . x . . . x . x . x x x x',
      ),
    },
    {
      instrument: 'hat',
      gain: 0.62,
      notes: inOrder(repeated(26, hatBar), repeated(6, 'x . . . x . . . x . . . x . x .')),
    },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: inOrder(
        chordBars(bassNotes, `Am G ${themeChords}`, BASS_RHYTHM),
        chordBars(bassNotes, chorusChords, CHORUS_BASS_RHYTHM),
        chordBars(bassNotes, themeChords, BASS_RHYTHM),
        chordBars(bassNotes, calmBattleChords, '1 . . . . . 2 . . . . . 1 . . .'),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.08,
      notes: chordBars(
        fullChords,
        `Am G ${themeChords} ${chorusChords} ${themeChords} ${calmBattleChords}`,
        WHOLE_NOTE,
      ),
    },
    {
      instrument: 'marimba',
      gain: 0.34,
      notes: inOrder(
        chordBars(marimbaNotes, `Am G ${themeChords} ${chorusChords} ${themeChords}`, MARIMBA_RHYTHM),
        chordBars(marimbaNotes, 'F C F C F', '1 . . . 3 . . . 2 . . . 3 . . .'),
        chordBars(marimbaNotes, 'G', MARIMBA_RHYTHM),
      ),
    },
    {
      instrument: 'bell',
      gain: 0.14,
      notes: inOrder(
        chordBars(bellNotes, `Am G ${themeChords}`, BELL_RHYTHM),
        silentBars(8),
        chordBars(bellNotes, themeChords, BELL_RHYTHM),
        silentBars(6),
      ),
    },
    {
      instrument: 'bell',
      gain: 0.5,
      notes: inOrder(
        silentBars(26),
        'A5 . . . . . C6 . . . . . A5 . . .',
        'G5 . . . . . E5 . . . . . . . . .',
        'A5 . . . . . C6 . . . . . F6 . . .',
        'E6 . . . . . C6 . . . . . G5 . . .',
        'A5 . . . . . C6 . . . . . A5 . . .',
        'B5 . . . . . D6 . . . . . . . . .',
      ),
    },
    {
      instrument: 'lead',
      gain: 0.36,
      notes: inOrder(
        'A4 . . A4 . . C5 . A4 . . . . . . .',
        'B4 . . B4 . . D5 . G5 . . . . . . .',
        battleTheme,
        'D5 . . E5 . . D5 . B4 . . . D5 . G5 .',
        'A5 . . . . . G5 . A5 . . . C6 . . .',
        'B5 . . . . . A5 . G5 . . . D5 . . .',
        'E5 . . . . . G5 . C6 . . . G5 . . .',
        'B5 . . A5 . . . . . . . . E5 . G5 .',
        'A5 . . . . . G5 . A5 . . . C6 . . .',
        'D6 . . . . . C6 . B5 . . . G5 . . .',
        'C6 . . B5 . . A5 . . . . . C6 . . .',
        'B5 . . . G#5 . . . E5 . . . . . . .',
        battleTheme,
        'D5 . . E5 . . D5 . B4 . . . G4 . . .',
        silentBars(6),
      ),
    },
    { instrument: 'lead', gain: 0.17, notes: inOrder(silentBars(18), secondVoice, silentBars(6)) },
  ],
};

/** The boss tune begins with a threat: brass plays A and the notes around it, also A# and D#. Then come the "chase" (the
 *  loud part), a calm part with toms and a heartbeat, and the chase again, higher. */
const threatChords = 'Am Am A# A# Am Am F E';
/**
 * Played by the brass as written and by the lead 12 semitones higher, so an edit changes both.
 */
const threatMelody = inOrder(
  'A3 . . A3 . . A3 . . . A#3 . A3 . . .',
  'A3 . . A3 . . C4 . . . D#4 . D4 . C4 .',
  'A#3 . . A#3 . . A#3 . . . D4 . C4 . A#3 .',
  'F4 . . . E4 . D4 . A#3 . . . . . G#3 .',
  'A3 . . A3 . . A3 . . . A#3 . A3 . . .',
  'A3 . . A3 . . C4 . . . D#4 . D4 . C4 .',
  'F4 . . F4 . . E4 . . . D#4 . D4 . C4 .',
  'B3 . . B3 . . B3 . D4 . E4 . G#4 . B4 .',
);
/**
 * Four bars, so the first chase names it twice. In the second chase, three semitones higher, the
 * last E is left out and added untransposed: it leads back to the Am at the start of the loop,
 * where a transposed E would be a G.
 */
const chaseChords = 'Am F Dm E';
/**
 * Seven bars, as the eighth differs: the first falls to G#4 before the calm part, and the second
 * must stay untransposed to fit the E chord.
 */
const chaseMelody = inOrder(
  'E5 . D5 . C5 . D5 . A4 . . . A4 . C5 .',
  'C5 . D5 . C5 . A4 . F4 . . . . . . .',
  'D5 . E5 . F5 . D5 . A5 . . . F5 . D5 .',
  'E5 . . . G#5 . . . B5 . . . G#5 . . .',
  'A5 . G5 . E5 . G5 . E5 . . . C5 . E5 .',
  'F5 . E5 . C5 . E5 . A4 . . . . . C5 .',
  'D5 . F5 . A5 . F5 . D5 . F5 . E5 . D5 .',
);
/**
 * The final G prepares the higher chase, which opens on Am moved up to C minor.
 */
const calmBossChords = 'Am Am F F Dm Dm E G';
/**
 * The last bar climbs through the G chord to D6, and the chase then enters on G5, its E5 moved up
 * by three.
 */
const calmBossMelody = inOrder(
  'A4 . . . . . . . . . . . C5 . A#4 .',
  'A4 . . . . . . . A4 . . . G4 . . .',
  'F4 . . . . . . . . . . . A4 . G4 .',
  'F4 . . . . . . . F4 . . . A4 . C5 .',
  'D5 . . . . . . . . . . . F5 . D#5 .',
  'D5 . . . . . . . A4 . . . . . . .',
  'E5 . . . . . . . G#4 . . . B4 . . .',
  'D5 . . . G5 . . . B5 . . . D6 . . .',
);
/**
 * Four groups of three sixteenths cut across the beat, and the last four words fill the bar up to
 * 16. It needs a voicing with three words.
 */
const BOSS_BASS_RHYTHM = '1 1 2 1 1 2 1 1 2 1 1 2 1 3 1 2';
const BOSS_MARIMBA_RHYTHM = '1 3 2 3 1 3 2 3 1 3 2 3 1 3 2 3';
const bossKickBars = inOrder(repeated(3, 'x . . x . . x . x . . x . . x .'), 'x . . x . . x . x . x . x . x .');
const bossSnareBars = inOrder(repeated(3, '. . . . x . . . . . . . x . . x'), '. . . . x . . x . x . . x x x x');
/**
 * Shared by the boss tune's hat and the home tune's shaker.
 */
const everySixteenth = 'x x x x x x x x x x x x x x x x';
/**
 * Four sections of eight bars: threat, chase, calm part, higher chase. The drums build up over the
 * first two bars and the marimba waits for the chase.
 */
const bgm_boss: Tune = {
  tempo: 156,
  bars: 32,
  parts: [
    {
      instrument: 'kick',
      gain: 0.6,
      notes: inOrder(
        'x . . . . . . . x . . . . . . .',
        'x . . . x . . . x . x . x x x x',
        repeated(2, 'x . . x . . x . x . . x . . x .'),
        repeated(3, bossKickBars),
        repeated(8, 'x . x . . . . . . . . . . . . .'),
        repeated(2, bossKickBars),
      ),
    },
    {
      instrument: 'snare',
      gain: 0.6,
      notes: inOrder(
        silentBars(1),
        '. . . . . . . . x . x . x x x x',
        repeated(2, '. . . . x . . . . . . . x . . x'),
        repeated(3, bossSnareBars),
        silentBars(7),
        '. . . . . . . . x . x . x x x x',
        repeated(2, bossSnareBars),
      ),
    },
    {
      instrument: 'tom',
      gain: 0.42,
      notes: inOrder(
        'x . . x . . x . . . . . x . x .',
        'x . x . x . x . x x x x x x x x',
        repeated(7, inOrder(silentBars(1), '. . . . . . . . . . x . . x x .')),
        repeated(4, inOrder('. . . . . . x . . . x . . . . .', '. . . . . . x . . . x . x . x .')),
        repeated(4, inOrder(silentBars(1), '. . . . . . . . . . x . . x x .')),
      ),
    },
    {
      instrument: 'hat',
      gain: 0.5,
      notes: inOrder(silentBars(2), repeated(14, everySixteenth), silentBars(8), repeated(8, everySixteenth)),
    },
    {
      instrument: 'bass',
      gain: 0.3,
      notes: inOrder(
        chordBars(bassNotes, `${threatChords} ${chaseChords} ${chaseChords}`, BOSS_BASS_RHYTHM),
        chordBars(bassNotes, calmBossChords, '1 . . 1 . . 1 . 1 . . . . . . .'),
        transposedBars(3, chordBars(bassNotes, `${chaseChords} Am F Dm`, BOSS_BASS_RHYTHM)),
        chordBars(bassNotes, 'E', BOSS_BASS_RHYTHM),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.08,
      notes: inOrder(
        chordBars(fullChords, `${threatChords} ${chaseChords} ${chaseChords} ${calmBossChords}`, WHOLE_NOTE),
        transposedBars(3, chordBars(fullChords, `${chaseChords} Am F Dm`, WHOLE_NOTE)),
        chordBars(fullChords, 'E', WHOLE_NOTE),
      ),
    },
    {
      instrument: 'marimba',
      gain: 0.26,
      notes: inOrder(
        silentBars(8),
        chordBars(marimbaNotes, `${chaseChords} ${chaseChords}`, BOSS_MARIMBA_RHYTHM),
        chordBars(marimbaNotes, calmBossChords, '. . . . 1 . . . . . . . 3 . . .'),
        transposedBars(3, chordBars(marimbaNotes, `${chaseChords} Am F Dm`, BOSS_MARIMBA_RHYTHM)),
        chordBars(marimbaNotes, 'E', BOSS_MARIMBA_RHYTHM),
      ),
    },
    {
      instrument: 'brass',
      gain: 0.36,
      notes: inOrder(threatMelody, 'A4 . . . . . . . . . . . . . . .', silentBars(23)),
    },
    {
      instrument: 'lead',
      gain: 0.38,
      notes: inOrder(
        transposedBars(12, threatMelody),
        chaseMelody,
        'E5 . . . B4 . . . G#4 . . . B4 . G#4 .',
        calmBossMelody,
        transposedBars(3, chaseMelody),
        'E5 . . . G#5 . . . B5 . G#5 . E5 . B4 .',
      ),
    },
  ],
};

/** Chords of the home screen's tune before its calm part. The tune is in C major and swings slowly: a melody, a calm
 *  part without drums, and the melody again, a whole tone higher. */
const homeChords = 'C Am F G';
/**
 * One value for shaker, bass and marimba, so that they stay together. Kick, pad and bell go
 * without it: their notes are all on odd-numbered sixteenths, and swing is heard on the even ones.
 */
const swing = 0.22;
const HOME_BASS_RHYTHM = '1 . . . . . 2 . . . 1 . . . 2 .';
/**
 * Here the second word is the fifth, not the octave, and there is no third word, so the battle
 * rhythms that contain a 3 don't fit.
 */
const homeBassNotes: Voicing = { C: 'C2 G2', Am: 'A1 E2', F: 'F1 C2', G: 'G1 D2', Dm: 'D2 A2' };
/**
 * Three bars; the marimba part adds a fourth over G. That bar stays untransposed at the end, so
 * that the G leads back to C.
 */
const homeMelody = inOrder(
  'E5 . . G5 . . E5 . C5 . . D5 . . E5 .',
  'C5 . . E5 . . C5 . A4 . . . . . G4 .',
  'A4 . . C5 . . F5 . E5 . . C5 . . A4 .',
);
/**
 * Bars 1 to 8 are the melody, 9 to 12 the calm part, and 13 to 16 the higher melody, so each text
 * must have 256 words.
 */
const bgm_main: Tune = {
  tempo: 92,
  bars: 16,
  sections: 8,
  parts: [
    {
      instrument: 'kick',
      gain: 0.3,
      notes: inOrder(
        repeated(8, 'x . . . . . . . . . x . . . . .'),
        silentBars(4),
        repeated(4, 'x . . . . . . . . . x . . . . .'),
      ),
    },
    {
      instrument: 'shaker',
      gain: 0.5,
      swing,
      notes: inOrder(repeated(8, everySixteenth), silentBars(4), repeated(4, everySixteenth)),
    },
    {
      instrument: 'bass',
      gain: 0.26,
      swing,
      notes: inOrder(
        repeated(2, chordBars(homeBassNotes, homeChords, HOME_BASS_RHYTHM)),
        chordBars(homeBassNotes, 'F C Dm G', '1 . . . . . . . 2 . . . . . . .'),
        transposedBars(2, chordBars(homeBassNotes, 'C Am F', HOME_BASS_RHYTHM)),
        chordBars(homeBassNotes, 'G', HOME_BASS_RHYTHM),
      ),
    },
    {
      instrument: 'pad',
      gain: 0.1,
      notes: inOrder(
        chordBars(fullChords, `${homeChords} ${homeChords} F C Dm G`, WHOLE_NOTE),
        transposedBars(2, chordBars(fullChords, 'C Am F', WHOLE_NOTE)),
        chordBars(fullChords, 'G', WHOLE_NOTE),
      ),
    },
    {
      instrument: 'marimba',
      gain: 0.44,
      swing,
      notes: inOrder(
        homeMelody,
        'B4 . . D5 . . G4 . B4 . . . . . . .',
        'E5 . . G5 . . C6 . G5 . . E5 . . D5 .',
        'C5 . . E5 . . A5 . G5 . . E5 . . . .',
        'F5 . . E5 . . C5 . A4 . . C5 . . D5 .',
        'D5 . . B4 . . G4 . . . . . . . D5 .',
        chordBars(marimbaNotes, 'F C Dm G', '1 . . . . . 3 . . . . . 2 . . .'),
        transposedBars(2, homeMelody),
        'D5 . . B4 . . G4 . B4 . . D5 . . F5 .',
      ),
    },
    {
      instrument: 'bell',
      gain: 0.23,
      notes: inOrder(
        silentBars(8),
        'A5 . . . . . C6 . . . . . A5 . . .',
        'G5 . . . . . E5 . . . . . . . . .',
        'F5 . . . . . A5 . . . . . D6 . . .',
        'B5 . . . . . . . G5 . . . . . . .',
        silentBars(4),
      ),
    },
  ],
};

/**
 * `satisfies` checks each tune but keeps the exact keys in the type, so a misspelt tune name is a
 * type error. An annotation with `Record` would accept any string.
 */
export const tunes = { bgm, bgm_boss, bgm_main } satisfies Record<string, Tune>;
