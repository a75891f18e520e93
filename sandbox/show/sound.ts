/** Tests the engine's audio with sounds made by this page: music that loops a part of its file, and effects that report
 *  their end. The page is silent before the first touch or key. `name=audio/bgm` plays a sound of the game instead. */
import { Button, engine } from '../../src/engine';
import { Sound } from '../../src/engine/audio/sound';
import { addText, openPage } from '../shared/page';

const RATE = 44_100;

/** Makes a sound. `wave` gets a time in seconds, and returns the sample for that time. */
function makeSound(path: string, seconds: number, loop: [number, number], wave: (time: number) => number): Sound {
  const samples = new AudioBuffer({ length: seconds * RATE, sampleRate: RATE, numberOfChannels: 1 });
  const data = samples.getChannelData(0);
  for (let i = 0; i < data.length; i++) data[i] = wave(i / RATE);
  return new Sound(path, seconds, loop, samples);
}

const notes = [220, 277.18, 329.63, 440, 329.63, 277.18, 246.94, 329.63];

/** Eight notes of 0.25 s that loop. Before and after the loop are 0.25 s more, so that a wrong loop can be heard. */
const makeTune = () =>
  makeSound('tune', 2.5, [0.25, 2.25], (time) => {
    const at = (time - 0.25 + 2) % 2;
    return 0.15 * Math.sin(2 * Math.PI * notes[Math.floor(at * 4) % 8]! * at) * Math.exp(-3 * (at % 0.25));
  });
const makeHit = () =>
  makeSound('hit', 0.4, [0, 0.4], (time) => 0.3 * Math.sin(500 * Math.exp(-9 * time)) * Math.exp(-8 * time));

export default async function open(options: URLSearchParams): Promise<void> {
  await openPage();
  const { audio, assets, view } = engine;
  const x = view.width / 2;
  const message = addText('silent until the first touch', x, 900);
  const addButton = (text: string, y: number, onClick: () => void) => {
    const { node } = addText(text, x, y);
    node.getOrAdd(Button).onClick(onClick, node);
  };

  const startMusicWithButtons = (music: Sound, effect: Sound) => {
    audio.playMusic(music);
    let playingEffects = 0;
    const report = () => {
      message.text = `${playingEffects} effects, music is ${audio.isMusicPlaying ? 'on' : 'off'}`;
    };
    const playEffect = ({ loop = false } = {}) => {
      playingEffects++;
      audio.onFinished(audio.playEffect(effect, { loop }), () => {
        playingEffects--;
        report();
      });
      report();
    };

    addButton('Effect', 750, () => playEffect());
    addButton('Looping effect', 650, () => playEffect({ loop: true }));
    addButton('Stop the effects', 550, () => audio.stopEffects());
    addButton('Music', 450, () => {
      audio.playMusic(music);
      report();
    });
    addButton('Silence', 350, () => {
      audio.stopAll();
      report();
    });
  };

  const name = options.get('name');
  if (!name) startMusicWithButtons(makeTune(), makeHit());
  else
    assets.load('sound', name, (error, sound) => {
      if (sound) startMusicWithButtons(sound, sound);
      else message.text = error?.message ?? '';
    });
}
