/** All sounds of the game, with their lengths and the loudness of their loudest 60 ms. A click plays a sound. */
import { engine } from '../../src/engine';
import type { Sound, SoundLengths } from '../../src/engine/audio/sound';
import { openPage } from '../shared/page';

/**
 * Slides a window over the first channel: each step adds the newest square and subtracts the one
 * that leaves, so the work doesn't grow with the window's length. At 44,100 samples per second the
 * window has 2646.
 */
function loudnessOf({ samples }: Sound): number {
  const data = samples!.getChannelData(0);
  const windowLength = Math.round(0.06 * samples!.sampleRate);
  let [sumOfSquares, highest] = [0, 0];
  for (let i = 0; i < data.length; i++) {
    const leaving = i < windowLength ? 0 : data[i - windowLength]!;
    sumOfSquares += data[i]! ** 2 - leaving ** 2;
    highest = Math.max(highest, sumOfSquares);
  }
  // The mean square in decibels, where 0 dB is a constant full level; a full sine wave gives about
  // -3. Pure silence gives minus infinity.
  return 10 * Math.log10(highest / windowLength);
}

export default async function open(): Promise<void> {
  await openPage();
  const { assets, audio } = engine;
  const list = document.createElement('div');
  list.style.cssText =
    'position: fixed; inset: 0; z-index: 9; overflow: auto; padding: 12px; columns: 220px; font: 13px sans-serif; background: #2b1b3f';
  document.body.append(list);

  assets.load('json', 'audio/lengths', (_error, lengths) => {
    for (const [path, { seconds, loop }] of Object.entries(lengths as SoundLengths)) {
      const button = document.createElement('button');
      button.style.cssText =
        'display: block; width: 100%; margin: 2px 0; padding: 6px; border: 0; border-radius: 6px; text-align: left; background: #8d63f0; color: #fff6e4';
      // Added before its sound loads, so the buttons keep the order of the table whichever sound
      // arrives first.
      list.append(button);
      assets.load('sound', path, (error, sound) => {
        // With an error, its message is shown and `loudnessOf` isn't called, as it needs a sound.
        const description = error?.message ?? `${seconds.toFixed(2)} s, ${loudnessOf(sound!).toFixed(1)} dB`;
        button.textContent = `${path.slice('audio/'.length)}: ${description}`;
        if (loop) button.style.background = '#ff8b3d';

        button.onclick = () => {
          // Stops whatever an earlier click started, so that sounds don't overlap.
          audio.stopAll();
          if (sound && loop) audio.playMusic(sound);
          else if (sound) audio.playEffect(sound);
        };
      });
    }
  });
}
