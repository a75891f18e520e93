/** Measures and sets how loud sounds are. Nobody listens to every build, so tests measure some levels, too. */
import { filter, type Samples, sampleRate } from './synth';

const WINDOW_SAMPLES = Math.round(0.06 * sampleRate);
/** Level (RMS) of the loudest 60 ms, which decides how loud a short sound seems. */
export function loudestLevel(samples: Samples): number {
  let sum = 0;
  let top = 0;
  for (let i = 0; i < samples.length; i++) {
    sum += samples[i]! ** 2 - (i >= WINDOW_SAMPLES ? samples[i - WINDOW_SAMPLES]! ** 2 : 0);
    top = Math.max(top, sum);
  }
  return Math.sqrt(top / WINDOW_SAMPLES);
}

export const power = (samples: Samples): number => samples.reduce((sum, value) => sum + value ** 2, 0) / samples.length;
export const peak = (samples: Samples): number => samples.reduce((top, value) => Math.max(top, Math.abs(value)), 0);
export const decibels = (level: number): number => 20 * Math.log10(Math.max(level, 1e-6));

/** Soft clipping: the result stays between -0.9 and 0.9. */
export const softClip = (value: number): number => 0.9 * Math.tanh(value / 0.9);

const SILENCE = 0.0015;
const FADE_SECONDS = 0.012;
/** Brings an effect to about its level, cuts off silence at the end, and fades the end out to avoid a click. */
export function finishEffect(raw: Samples, level: number): Samples {
  // The lowest frequencies, which phones can't play, would count for the level and make the rest quieter.
  const samples = filter(raw, 'high', 130, 0.7);
  const gain = level / loudestLevel(samples);

  let length = samples.length;
  while (length > 0 && Math.abs(samples[length - 1]! * gain) < SILENCE) length--;

  const fade = Math.min(length, Math.round(FADE_SECONDS * sampleRate));
  return samples.slice(0, length).map((value, i) => softClip(value * gain) * Math.min(1, (length - 1 - i) / fade));
}

/** Power of the octaves around 63 Hz, 125 Hz … 8 kHz, in decibels relative to the whole sound. */
export const octavePowers = (samples: Samples): number[] => {
  const whole = power(samples);
  return [63, 125, 250, 500, 1000, 2000, 4000, 8000].map(
    (middle) => 10 * Math.log10(Math.max(1e-6, power(filter(samples, 'band', middle, 1.4)) / 2 / whole)),
  );
};

/** Loudness in LUFS of a long sound on two speakers, as broadcasters measure it, but with quiet parts included. */
export const loudness = (samples: Samples): number => -0.691 + 10 * Math.log10(2 * power(kWeighted(samples)));

/** The filter that loudness in LUFS demands (K-weighting): a high shelf from 1.7 kHz, and a high-pass at 38 Hz. */
function kWeighted(samples: Samples): Samples {
  const shelf = biquad(samples, 1681.97, 0.7071752, (k, q, vh = 10 ** (3.999843853973347 / 20)) => {
    const vb = vh ** 0.4996667741545416;
    return [vh + (vb * k) / q + k * k, 2 * (k * k - vh), vh - (vb * k) / q + k * k];
  });
  return biquad(shelf, 38.13547, 0.5003270373, (k, q) => {
    const whole = 1 + k / q + k * k;
    return [whole, -2 * whole, whole];
  });
}

/** A standard filter with two poles and two zeros. `numerator` returns its three unscaled numerator coefficients. */
function biquad(
  samples: Samples,
  cutoff: number,
  q: number,
  numerator: (k: number, q: number) => readonly [number, number, number],
): Samples {
  const k = Math.tan((Math.PI * cutoff) / sampleRate);
  const whole = 1 + k / q + k * k;
  const [b0, b1, b2] = numerator(k, q).map((value) => value / whole) as [number, number, number];
  const [a1, a2] = [(2 * (k * k - 1)) / whole, (1 - k / q + k * k) / whole];

  const out = new Float32Array(samples.length);
  let [x1, x2, y1, y2] = [0, 0, 0, 0];
  for (let i = 0; i < samples.length; i++) {
    const x = samples[i]!;
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    [x2, x1, y2, y1] = [x1, x, y1, y];
    out[i] = y;
  }
  return out;
}
