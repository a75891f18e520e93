/** Renders the sounds: one step for each tune, and one for all effects and the list of lengths. */
import { mkdir, writeFile } from 'node:fs/promises';
import { effectDetails, effects, renderEffect, renderTune, type TuneName, tuneDetails, tunes } from '../../sound';
import type { SoundLengths } from '../../src/engine/audio/sound';
import type { Step } from './index';

/**
 * Shared by all steps here: an edit to `sound/tunes.ts` renders every tune again, and the effects
 * too, because their step also writes the tunes' lengths.
 */
const sources = [
  'tools/steps/sounds.ts',
  'sound/index.ts',
  'sound/kit',
  'sound/tunes.ts',
  'node_modules/wasm-media-encoders/package.json',
];

async function writeMp3(folder: string, name: string, samples: Float32Array): Promise<void> {
  const { encodeMp3 } = await import('../../sound/kit/mp3');
  await mkdir(`${folder}/audio`, { recursive: true });
  await writeFile(`${folder}/audio/${name}.mp3`, encodeMp3(samples));
}

const tuneSteps = (Object.keys(tunes) as TuneName[]).map(
  (name): Step => ({
    name,
    sources,
    // Rendering waits until the step runs; making the list of steps computes no samples.
    run: (folder) => writeMp3(folder, name, renderTune(name)),
  }),
);

const effectsStep: Step = {
  name: 'sounds',
  sources: [...sources, 'sound/effects'],
  async run(folder) {
    const lengths: SoundLengths = {};
    // Details of a tune need only its name, so this step lists tunes without rendering them.
    // Effects are measured from their samples, hence the entry after rendering.
    for (const name of Object.keys(tunes) as TuneName[]) lengths[`audio/${name}`] = tuneDetails(name);
    for (const name of Object.keys(effects).sort()) {
      const samples = renderEffect(name);
      await writeMp3(folder, name, samples);
      lengths[`audio/${name}`] = effectDetails(name, samples);
    }
    // The `audio` folder exists by now, because `writeMp3` creates it for the first effect.
    await writeFile(`${folder}/audio/lengths.json`, JSON.stringify(lengths));
  },
};

export const sounds: readonly Step[] = [...tuneSteps, effectsStep];
