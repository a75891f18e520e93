/** A small synthesiser. A sound is a list of samples. `t` is the time since its start, in seconds. */

export const sampleRate = 44_100;
export type Samples = Float32Array;
export type ValueOverTime = number | ((t: number) => number);

/** Returns a function that makes random numbers from -1 to 1. The same seed gives the same numbers in every build. */
export function seededRandom(seed: number): () => number {
  let state = seed * 7919 + 17;
  return () => {
    state = (state * 16807) % 2147483647;
    return state / 1073741823.5 - 1;
  };
}

const notes = 'C C# D D# E F F# G G# A A# B'.split(' ');
export function pitchOf(name: string): number {
  const [, note, octave] = /^([A-G]#?)(\d)$/.exec(name) ?? [];
  const semitone = notes.indexOf(note ?? '');
  if (semitone < 0) throw new Error(`"${name}" is not the name of a note, such as "A4" or "F#3"`);
  return 440 * 2 ** ((semitone - 9) / 12 + Number(octave) - 4);
}
export function transposed(name: string, semitones: number): string {
  const semitone = Math.round(12 * Math.log2(pitchOf(name) / 440)) + 57 + semitones;
  return `${notes[semitone % 12]}${Math.floor(semitone / 12)}`;
}

/** For each waveform: the strength of its k-th partial. */
const partialStrengths = {
  sine: (k: number) => (k === 1 ? 1 : 0),
  triangle: (k: number) => (k % 2 ? (k % 4 === 1 ? 0.81 : -0.81) / k ** 2 : 0),
  saw: (k: number) => 0.6 / k,
  pulse: (k: number) => (k % 2 ? 0.9 / k : 0),
};
export type Waveform = keyof typeof partialStrengths;

const TABLE_SIZE = 2048;
const waveTables = new Map<string, Samples>();
/** One period of a waveform, without the high partials that would cause aliasing at `highestPitch`. */
function waveTable(wave: Waveform, highestPitch: number): Samples {
  const partialCount = Math.max(1, Math.min(24, Math.floor(14_000 / highestPitch)));
  const key = wave + partialCount;
  const known = waveTables.get(key);
  if (known) return known;

  const table = new Float32Array(TABLE_SIZE + 1);
  for (let k = 1; k <= partialCount; k++) {
    const strength = partialStrengths[wave](k);
    if (strength === 0) continue;
    for (let i = 0; i <= TABLE_SIZE; i++) table[i]! += Math.sin((2 * Math.PI * i * k) / TABLE_SIZE) * strength;
  }
  waveTables.set(key, table);
  return table;
}

export function oscillator(
  seconds: number,
  pitch: ValueOverTime,
  wave: Waveform,
  level: (t: number) => number,
): Samples {
  const out = new Float32Array(Math.round(seconds * sampleRate));
  const pitchAt = typeof pitch === 'function' ? pitch : () => pitch;
  const table = waveTable(wave, Math.max(pitchAt(0), pitchAt(seconds / 2), pitchAt(seconds)));

  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const t = i / sampleRate;
    const position = (phase % 1) * TABLE_SIZE;
    const index = Math.floor(position);
    const [before, after] = [table[index]!, table[index + 1]!];
    out[i] = (before + (after - before) * (position - index)) * level(t);
    phase += pitchAt(t) / sampleRate;
  }
  return out;
}

export function noise(seconds: number, level: (t: number) => number, seed = 1): Samples {
  const nextRandom = seededRandom(seed);
  return Float32Array.from(
    { length: Math.round(seconds * sampleRate) },
    (_, i) => nextRandom() * level(i / sampleRate),
  );
}

/** An envelope, in seconds: a linear attack from the start, and an exponential decay that begins at `hold`. */
export const envelope = (t: number, decay: number, attack = 0.004, hold = 0): number =>
  Math.min(1, t / attack) * (t < hold ? 1 : Math.exp(-(t - hold) / decay));
/** A frequency that glides from one value to another, at a steady pace for the ear. */
export const glide =
  (from: number, to: number, seconds: number) =>
  (t: number): number =>
    from * (to / from) ** Math.min(1, t / seconds);

export function filter(
  samples: Samples,
  kind: 'low' | 'high' | 'band',
  cutoff: ValueOverTime,
  resonance = 0.8,
): Samples {
  const out = new Float32Array(samples.length);
  const cutoffAt = typeof cutoff === 'function' ? cutoff : () => cutoff;

  let low = 0;
  let band = 0;
  for (let i = 0; i < samples.length; i++) {
    const coefficient = 2 * Math.sin((Math.PI * Math.min(9000, cutoffAt(i / sampleRate))) / (sampleRate * 2));
    let high = 0;
    // The filter runs twice for each sample: once would make it whistle at high cutoff frequencies.
    for (let pass = 0; pass < 2; pass++) {
      low += coefficient * band;
      high = samples[i]! - low - band / resonance;
      band += coefficient * high;
    }
    out[i] = kind === 'low' ? low : kind === 'high' ? high : band;
  }
  return out;
}

/** A sound, and optionally the second at which it starts, and its gain. */
export type Layer = Samples | readonly [samples: Samples, at?: number, gain?: number];
export function mix(...layers: Layer[]): Samples {
  const parts = layers.map((layer) => {
    const [samples, at = 0, gain = 1] = layer instanceof Float32Array ? [layer] : layer;
    return { samples, gain, start: Math.round(at * sampleRate) };
  });

  const out = new Float32Array(Math.max(...parts.map(({ samples, start }) => start + samples.length)));
  for (const { samples, gain, start } of parts)
    for (let i = 0; i < samples.length; i++) out[start + i]! += samples[i]! * gain;
  return out;
}

/** Adds the reverb of a small room: four echoes that repeat, quieter and darker, for `tail` seconds after the end. */
export function reverb(samples: Samples, { amount = 0.2, tail = 0.3, size = 1 } = {}): Samples {
  const out = new Float32Array(samples.length + Math.round(tail * sampleRate));
  out.set(samples);

  const [damping, feedback] = [0.45, 0.74];
  for (const delay of [0.0297, 0.0371, 0.0411, 0.0437]) {
    const delayLine = new Float32Array(Math.round(delay * size * sampleRate));
    let damped = 0;
    for (let i = 0; i < out.length; i++) {
      const index = i % delayLine.length;
      const echo = delayLine[index]!;
      damped += (echo - damped) * damping;
      delayLine[index] = (samples[i] ?? 0) + damped * feedback;
      out[i]! += echo * amount * 0.5;
    }
  }
  return out;
}
