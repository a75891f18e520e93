/** A small synthesiser. A sound is a list of samples, which are computed by functions of the time in seconds. */

export const rate = 44_100;
export type Samples = Float32Array;
/** A value that may change over time. */
export type Course = number | ((t: number) => number);

/** Returns a generator of random numbers from -1 to 1. Equal seeds give equal numbers, so every build sounds the same. */
export function dice(seed: number): () => number {
  let state = seed * 7919 + 17;
  return () => {
    state = (state * 16807) % 2147483647;
    return state / 1073741823.5 - 1;
  };
}

const notes = 'C C# D D# E F F# G G# A A# B'.split(' ');
/** Frequency of a note like "A4" or "F#3". */
export function pitchOf(name: string): number {
  const [, note, octave] = /^([A-G]#?)(\d)$/.exec(name) ?? [];
  const step = notes.indexOf(note ?? '');
  if (step < 0) throw new Error(`"${name}" is no note`);
  return 440 * 2 ** ((step - 9) / 12 + Number(octave) - 4);
}
/** Name of the note that is `steps` semitones higher. */
export function raised(name: string, steps: number): string {
  const step = Math.round(12 * Math.log2(pitchOf(name) / 440)) + 57 + steps;
  return `${notes[step % 12]}${Math.floor(step / 12)}`;
}

/** For each waveform: the strength of its k-th partial. */
const partials = {
  sine: (k: number) => (k === 1 ? 1 : 0),
  triangle: (k: number) => (k % 2 ? (k % 4 === 1 ? 0.81 : -0.81) / k ** 2 : 0),
  saw: (k: number) => 0.6 / k,
  pulse: (k: number) => (k % 2 ? 0.9 / k : 0),
};
export type Wave = keyof typeof partials;

const TABLE = 2048;
const tables = new Map<string, Samples>();
/** One period of a waveform, without the high partials that would cause aliasing at the frequency `highest`. */
function turnOf(wave: Wave, highest: number): Samples {
  const top = Math.max(1, Math.min(24, Math.floor(14_000 / highest)));
  const key = wave + top;
  let table = tables.get(key);
  if (!table) {
    table = new Float32Array(TABLE + 1);
    for (let k = 1; k <= top; k++) {
      const strength = partials[wave](k);
      if (strength) for (let i = 0; i <= TABLE; i++) table[i]! += Math.sin((2 * Math.PI * i * k) / TABLE) * strength;
    }
    tables.set(key, table);
  }
  return table;
}

/** An oscillator: a tone whose pitch and level may change over time. */
export function voice(seconds: number, pitch: Course, wave: Wave, level: (t: number) => number): Samples {
  const out = new Float32Array(Math.round(seconds * rate));
  const at = typeof pitch === 'function' ? pitch : () => pitch;
  const table = turnOf(wave, Math.max(at(0), at(seconds / 2), at(seconds)));
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const place = (phase % 1) * TABLE;
    const k = Math.floor(place);
    out[i] = (table[k]! + (table[k + 1]! - table[k]!) * (place - k)) * level(i / rate);
    phase += at(i / rate) / rate;
  }
  return out;
}

export function noise(seconds: number, level: (t: number) => number, seed = 1): Samples {
  const roll = dice(seed);
  return Float32Array.from({ length: Math.round(seconds * rate) }, (_, i) => roll() * level(i / rate));
}

/** An envelope: a short attack (`rise`), then full level until `hold`, then an exponential decay (`fall`), in seconds. */
export const pluck = (t: number, fall: number, rise = 0.004, hold = 0): number =>
  Math.min(1, t / rise) * (t < hold ? 1 : Math.exp(-(t - hold) / fall));
/** A frequency that glides from one value to another, at a steady pace for the ear. */
export const glide =
  (from: number, to: number, seconds: number) =>
  (t: number): number =>
    from * (to / from) ** Math.min(1, t / seconds);

/** A low-pass, high-pass or band-pass filter. `corner` is the cutoff frequency, `sharp` the resonance. */
export function filter(samples: Samples, kind: 'low' | 'high' | 'band', corner: Course, sharp = 0.8): Samples {
  const out = new Float32Array(samples.length);
  const at = typeof corner === 'function' ? corner : () => corner;
  let low = 0;
  let band = 0;
  for (let i = 0; i < samples.length; i++) {
    const f = 2 * Math.sin((Math.PI * Math.min(9000, at(i / rate))) / (rate * 2));
    let high = 0;
    // The filter runs twice for each sample: once would make it whistle at high cutoff frequencies.
    for (let twice = 0; twice < 2; twice++) {
      low += f * band;
      high = samples[i]! - low - band / sharp;
      band += f * high;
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
    return { samples, gain, from: Math.round(at * rate) };
  });
  const out = new Float32Array(Math.max(...parts.map(({ samples, from }) => from + samples.length)));
  for (const { samples, gain, from } of parts)
    for (let i = 0; i < samples.length; i++) out[from + i]! += samples[i]! * gain;
  return out;
}

/** Reverb of a small room: four echoes that repeat, each time quieter and darker. */
export function room(samples: Samples, amount = 0.2, tail = 0.3, size = 1): Samples {
  const out = new Float32Array(samples.length + Math.round(tail * rate));
  out.set(samples);
  for (const delay of [0.0297, 0.0371, 0.0411, 0.0437]) {
    const line = new Float32Array(Math.round(delay * size * rate));
    let damped = 0;
    for (let i = 0; i < out.length; i++) {
      const k = i % line.length;
      const echo = line[k]!;
      damped += (echo - damped) * 0.45;
      line[k] = (samples[i] ?? 0) + damped * 0.74;
      out[i]! += echo * amount * 0.5;
    }
  }
  return out;
}
