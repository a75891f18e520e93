/** Tests the engine's audio with sounds made by this page: music that loops a part of its file, and effects that report
 *  their end. Browsers play sound only after the first touch. `name=audio/bgm` plays a sound of the game instead. */
import { Button, engine } from '../../src/engine';
import { Sound } from '../../src/engine/audio/sound';
import { openPage, write } from '../shared/page';

const RATE = 44_100;

/** Makes a sound; `wave` returns its sample at a time in seconds. */
function tone(path: string, seconds: number, loop: [number, number], wave: (time: number) => number): Sound {
  const samples = new AudioBuffer({ length: seconds * RATE, sampleRate: RATE, numberOfChannels: 1 });
  const data = samples.getChannelData(0);
  for (let i = 0; i < data.length; i++) data[i] = wave(i / RATE);
  return new Sound(path, seconds, loop, samples);
}

const notes = [220, 277.18, 329.63, 440, 329.63, 277.18, 246.94, 329.63];

/** Eight notes of 0.25 s that loop. Before and after the loop are 0.25 s more, so a loop at the wrong time can be heard. */
const tune = () =>
  tone('tune', 2.5, [0.25, 2.25], (time) => {
    const at = (time - 0.25 + 2) % 2;
    return 0.15 * Math.sin(2 * Math.PI * notes[Math.floor(at * 4) % 8]! * at) * Math.exp(-3 * (at % 0.25));
  });
const hit = () => tone('hit', 0.4, [0, 0.4], (time) => 0.3 * Math.sin(500 * Math.exp(-9 * time)) * Math.exp(-8 * time));

export default async function open(options: URLSearchParams): Promise<void> {
  await openPage();
  const { audio, assets, view } = engine;
  const x = view.width / 2;
  const told = write('silent until the first touch', x, 900);
  const button = (text: string, y: number, press: () => void) => {
    const { node } = write(text, x, y);
    node.getOrAdd(Button).onClick(press, node);
  };
  const play = (music: Sound, effect: Sound) => {
    audio.music(music, true);
    let playing = 0;
    const report = () => {
      told.text = `${playing} effects, music ${audio.musicPlays ? 'plays' : 'rests'}`;
    };
    const start = (loop: boolean) => {
      playing++;
      audio.onFinished(audio.effect(effect, loop), () => {
        playing--;
        report();
      });
      report();
    };
    button('Effect', 750, () => start(false));
    button('Looping effect', 650, () => start(true));
    button('Stop the effects', 550, () => audio.stopEffects());
    button('Music', 450, () => {
      audio.music(music, true);
      report();
    });
    button('Silence', 350, () => {
      audio.stopAll();
      report();
    });
  };
  const name = options.get('name');
  if (!name) play(tune(), hit());
  else
    assets.load('sound', name, (error, sound) => {
      if (sound) play(sound, sound);
      else told.text = error?.message ?? '';
    });
}
