/** `npx tsx tools/levels.ts [WORD…]`: length, loudness, peak, size and colour of the sounds that begin with a word. */
import { effects, renderEffect, renderTune, type TuneName, tunes } from '../sound';
import { decibels, loudestLevel, loudness, octavePowers, peak } from '../sound/kit/level';
import { encodeMp3 } from '../sound/kit/mp3';
import { type Samples, sampleRate } from '../sound/kit/synth';

const words = process.argv.slice(2);
const chosen = (name: string) => words.length === 0 || words.some((word) => name.startsWith(word));

function tell(name: string, samples: Samples, level: number): number {
  const size = encodeMp3(samples).length;
  const numbers = [level, decibels(peak(samples)), size / 1000, ...octavePowers(samples)];
  const columns = numbers.map((value) => value.toFixed(1).padStart(7)).join('');
  console.log(`${name.padEnd(24)}${(samples.length / sampleRate).toFixed(2).padStart(6)}${columns}`);
  return size;
}

console.log('                    seconds   LUFS   peak     kB  63 Hz … 8 kHz, in dB against the whole');
for (const name of Object.keys(tunes) as TuneName[])
  if (chosen(name)) {
    const samples = renderTune(name);
    tell(name, samples, loudness(samples));
  }
console.log('                    seconds  60 ms   peak     kB');
let bytes = 0;
for (const name of Object.keys(effects))
  if (chosen(name)) {
    const samples = renderEffect(name);
    bytes += tell(name, samples, decibels(loudestLevel(samples)));
  }
console.log(`effects: ${Math.round(bytes / 1000)} kB`);
