/** Loads sounds. Their lengths are in a separate file, so that they are known before the sounds are downloaded. */
import { finalError } from '../resources/errors';
import type { Kind } from '../resources/kinds';
import type { Loaded } from '../types';

export interface SoundDetails {
  seconds: number;
  /** Start and end, in seconds, of the part that a looping sound repeats; without it, the whole sound is repeated. */
  loop?: [start: number, end: number];
  /** Number of equally long sections of a loop. Each time the loop is played, it begins with the section that it would
   *  have reached if it had never stopped; without this number, it begins at its start. */
  sections?: number;
  /** The sound plays notes that may repeat quickly, so it is never played faster or slower than usual. */
  staysInTune?: true;
}
/** Content of `resources/audio/lengths.json`. Its keys are paths without extension, like "audio/hurt". */
export type SoundLengths = Record<string, SoundDetails>;

export class Sound {
  /** Called if the sound should already be heard, but its file is still missing. */
  prioritize?: () => void;

  constructor(
    readonly path: string,
    readonly details: SoundDetails,
    /** The decoded file; null in Node.js, and until the file is downloaded. */
    public samples: AudioBuffer | null = null,
  ) {}
}

/** Seconds that a decoded sound may lack: browsers differ in how much they cut off at the ends of an MP3 file. */
const MAX_MISSING_SECONDS = 0.1;

/** Throws an error if the sound is shorter than `seconds`: browsers also decode a file of which only a part has come. */
async function decode(bytes: Uint8Array<ArrayBuffer>, seconds = 0): Promise<AudioBuffer> {
  // an offline context can decode files before the first touch, when there is no sound output yet
  const samples = await new OfflineAudioContext(2, 1, 44_100).decodeAudioData(bytes.buffer);
  if (samples.duration < seconds - MAX_MISSING_SECONDS) throw new Error(`only ${samples.duration} of ${seconds} s`);
  return samples;
}

/** If a sound's length is listed, the game may play the sound (`onUsable`) before its file is loaded (`done`). */
export const soundKind: Kind<Sound> = {
  read: (path, files, done, need, onUsable) =>
    need('json', 'audio/lengths', (_error, lengths) => {
      const entry = (lengths as SoundLengths | null)?.[path];
      const listedSound = entry && new Sound(path, entry);

      if (!files.read) {
        if (listedSound) done(null, listedSound);
        else done(finalError(path, 'is not in the list of lengths'), null);
        return;
      }

      if (listedSound) {
        listedSound.prioritize = () => files.prioritize?.(path);
        // the game may play it at once, but it is heard only when its file is there: then `done` is called, too
        onUsable(listedSound);
      }

      const onRead: Loaded<AudioBuffer> = (error, samples) => {
        if (!samples) return done(error, null);
        if (listedSound) listedSound.samples = samples;
        done(null, listedSound ?? new Sound(path, { seconds: samples.duration }, samples));
      };
      files.read(`resources/${path}.mp3`, (bytes) => decode(bytes, entry?.seconds), onRead, { isLate: true });
    }),
};
