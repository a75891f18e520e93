/** `npx tsx tools/levels.ts [WORD…]` prints length, loudness, peak, file size and octave levels of the sounds whose
 *  names begin with one of the words; without a word, of all sounds. */
import { effects, renderEffect, renderTune, type TuneName, tunes } from '../sound';
import { decibels, loudestLevel, loudness, octavePowers, peak } from '../sound/kit/level';
import { encodeMp3 } from '../sound/kit/mp3';
import { type Samples, sampleRate } from '../sound/kit/synth';

const words = process.argv.slice(2);
const isChosen = (name: string) => words.length === 0 || words.some((word) => name.startsWith(word));

/** Returns the size of the sound as an MP3 file, in bytes. */
function printMeasures(name: string, samples: Samples, level: number): number {
  const fileSize = encodeMp3(samples).length;
  const numbers = [level, decibels(peak(samples)), fileSize / 1000, ...octavePowers(samples)];
  const columns = numbers.map((value) => value.toFixed(1).padStart(7)).join('');
  console.log(`${name.padEnd(24)}${(samples.length / sampleRate).toFixed(2).padStart(6)}${columns}`);
  return fileSize;
}

console.log('                    seconds   LUFS   peak     kB  63 Hz … 8 kHz, in dB relative to the whole sound');
for (const name of Object.keys(tunes) as TuneName[])
  if (isChosen(name)) {
    const samples = renderTune(name);
    printMeasures(name, samples, loudness(samples));
  }
console.log('                    seconds  60 ms   peak     kB');
let bytes = 0;
for (const name of Object.keys(effects))
  if (isChosen(name)) {
    const samples = renderEffect(name);
    bytes += printMeasures(name, samples, decibels(loudestLevel(samples)));
  }
console.log(`all listed effects: ${Math.round(bytes / 1000)} kB`);
