/** A sound file that can be played, and the list of lengths that the sound build writes beside the files. */
import { useless } from '../resources/errors';
import type { Kind } from '../resources/kinds';

/** `resources/audio/lengths.json`: every sound by its path without extension, like "audio/hurt". */
export type SoundLengths = Record<
  string,
  {
    seconds: number;
    /** Seconds in the file between which a looping sound runs round; the whole file when left out. */
    loop?: [start: number, end: number];
  }
>;

export class Sound {
  /** It is to be heard now: the file comes next. */
  hurry?: () => void;

  constructor(
    readonly path: string,
    readonly seconds: number,
    readonly loop: readonly [start: number, end: number],
    /** null in plain Node, and while the file has not come. */
    public samples: AudioBuffer | null = null,
  ) {}
}

/** Decoding needs no sound output: files are ready before the browser lets the page be heard. */
const decode = (bytes: Uint8Array) =>
  new OfflineAudioContext(2, 1, 44_100).decodeAudioData(bytes.buffer as ArrayBuffer);

export const soundKind: Kind<Sound> = {
  read: (path, files, done, need, begun) =>
    need('json', 'audio/lengths', (_error, lengths) => {
      const known = (lengths as SoundLengths | null)?.[path];
      const sound = known && new Sound(path, known.seconds, known.loop ?? [0, known.seconds]);
      if (files.silent) {
        if (sound) done(null, sound);
        else done(useless(path, 'is not in the list of lengths'), null);
        return;
      }
      if (sound) {
        sound.hurry = () => files.hurry?.(path);
        begun(sound);
      }
      files.read(
        `resources/${path}.mp3`,
        (error, bytes) => {
          if (!bytes) return done(error, null);
          decode(bytes).then(
            (samples) => {
              if (sound) sound.samples = samples;
              done(null, sound ?? new Sound(path, samples.duration, [0, samples.duration], samples));
            },
            (failure) => done(useless(path, failure), null),
          );
        },
        true,
      );
    }),
};
