/**
 * Every sound of the game, made from code: nothing is recorded.
 *
 * An effect is a few layers (`kit/strokes.ts`) at a level that suits how often it is heard; those of the bosses are
 * a material times a moment (`effects/bosses.ts`). Tunes are written as text (`tunes.ts`) for the instruments of
 * `kit/band.ts`. `npm run resources` builds them; `npx tsx tools/levels.ts` measures them, since music, hits and coins
 * must stay apart on the speaker of a phone.
 *
 * To add a sound, write its effect in the file of `effects/` where its like stands, or its tune. Its name, with "audio/"
 * before it, goes to the end of `Enum_Audio` (`src/common/CommonEnum.ts`), and the game plays it by
 * `GAudio.playSound(Enum_Audio.thunder)`, a tune by `playBgm`. `npm test sound` names a clip that nothing here makes.
 */
import type { SoundLengths } from '../src/engine/audio/sound';
import { battle } from './effects/battle';
import { bosses } from './effects/bosses';
import { screens } from './effects/screens';
import { weapons } from './effects/weapons';
import { finish } from './kit/level';
import { loopSeconds, play } from './kit/score';
import { type Effects, rolled } from './kit/strokes';
import { rate, type Samples } from './kit/synth';
import { tunes } from './tunes';

export const effects: Effects = { ...battle, ...bosses, ...screens, ...weapons };
export { tunes };
export type TuneName = keyof typeof tunes;

export const renderEffect = (name: string): Samples => finish(effects[name]!.make(), effects[name]!.level);

/** Seconds that a tune's file holds before and behind the stretch that runs round. */
const SPARE = 0.25;
export const renderTune = (name: TuneName): Samples => rolled(play(tunes[name]), SPARE);

export type Length = SoundLengths[string];
const round = (seconds: number) => Math.round(seconds * 1e5) / 1e5;
export function effectLength(name: string, samples: Samples): Length {
  const seconds = round(samples.length / rate);
  const { loop } = effects[name]!;
  return loop ? { seconds, loop: [loop, round(seconds - loop)] } : { seconds };
}
export function tuneLength(name: TuneName): Length {
  const seconds = loopSeconds(tunes[name]);
  return { seconds: round(seconds + 2 * SPARE), loop: [SPARE, round(SPARE + seconds)] };
}
