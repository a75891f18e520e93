/**
 * All sounds of the game. They are computed by code: nothing is recorded.
 *
 * An effect is a mix of a few layers (`kit/strokes.ts`). Effects heard all the time are quieter than most. Tunes
 * are written as text (`tunes.ts`) for the instruments of `kit/band.ts`. `npm run resources` builds all sounds.
 * `npx tsx tools/levels.ts` measures how loud they are: phones must play music, hits and coins so that all are heard.
 *
 * To add a sound, write an effect next to similar ones in `effects/`, or a tune in `tunes.ts`. Then add its name, with
 * "audio/" before it, at the end of `Enum_Audio` (`src/common/CommonEnum.ts`). The game plays an effect by
 * `GAudio.playSound(Enum_Audio.thunder)`, a tune by `playBgm`. `npm test sound` reports names without a sound.
 */
import type { SoundDetails } from '../src/engine/audio/sound';
import { battle } from './effects/battle';
import { bosses } from './effects/bosses';
import { screens } from './effects/screens';
import { weapons } from './effects/weapons';
import { finishEffect } from './kit/level';
import { loopSeconds, renderLoop } from './kit/score';
import { type Effects, withSpareEnds } from './kit/strokes';
import { type Samples, sampleRate } from './kit/synth';
import { tunes } from './tunes';

export const effects: Effects = { ...battle, ...bosses, ...screens, ...weapons };
export { tunes };
export type TuneName = keyof typeof tunes;

export const renderEffect = (name: string): Samples => finishEffect(effects[name]!.make(), effects[name]!.level);

/** A tune's file begins this many seconds before the loop starts, and ends this many seconds after the loop. */
const SPARE_SECONDS = 0.25;
export const renderTune = (name: TuneName): Samples => withSpareEnds(renderLoop(tunes[name]), SPARE_SECONDS);

const round = (seconds: number) => Math.round(seconds * 1e5) / 1e5;
export function effectDetails(name: string, samples: Samples): SoundDetails {
  const seconds = round(samples.length / sampleRate);
  const { loop, staysInTune } = effects[name]!;
  const details: SoundDetails = loop ? { seconds, loop: [loop, round(seconds - loop)] } : { seconds };
  return staysInTune ? { ...details, staysInTune } : details;
}
export function tuneDetails(name: TuneName): SoundDetails {
  const seconds = loopSeconds(tunes[name]);
  const { sections } = tunes[name];
  return {
    seconds: round(seconds + 2 * SPARE_SECONDS),
    loop: [SPARE_SECONDS, round(SPARE_SECONDS + seconds)],
    ...(sections && { sections }),
  };
}
