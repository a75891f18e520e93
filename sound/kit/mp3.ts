/** Turns samples into an MP3 file, which tells audio players where exactly the samples start and end. */
import { createMp3Encoder } from 'wasm-media-encoders';
import { type Samples, sampleRate } from './synth';

/** Bit rates of MP3 frames in kbit/s; the index is the number in the frame's header. */
const KILOBITS = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
/** Samples in an MP3 frame, and samples of silence that the encoder adds at the start. */
const FRAME_SAMPLES = 1152;
const DELAY_SAMPLES = 576;
const encoder = await createMp3Encoder();

/** Quality setting of the encoder, from 0 (best) to 9 (smallest file): 7 is enough for phone speakers. */
const QUALITY = 7;

/** Encodes one channel only: stereo is hardly heard on a phone, and would take twice the memory. */
export function encodeMp3(samples: Samples): Buffer {
  encoder.configure({ sampleRate: sampleRate, channels: 1, vbrQuality: QUALITY, outputSampleRate: sampleRate });
  const body = Buffer.concat([Buffer.from(encoder.encode([samples])), Buffer.from(encoder.finalize())]);
  return Buffer.concat([delayTag(body, samples.length), body]);
}

/** A frame that tells audio players how much silence to cut off. Without it, every sound would start 25 ms late. */
function delayTag(body: Buffer, sampleCount: number): Buffer {
  let frames = 0;
  for (let at = 0; at + 4 <= body.length; frames++) {
    const header = body.readUInt32BE(at);
    const bitsPerSecond = 1000 * KILOBITS[(header >>> 12) & 15]!;
    const padding = (header >>> 9) & 1;
    at += Math.floor(((FRAME_SAMPLES / 8) * bitsPerSecond) / sampleRate) + padding;
  }

  // One silent frame at 64 kbit/s; the data for audio players begins after the frame's header and side information.
  const tag = Buffer.alloc(208);
  tag.writeUInt32BE(0xfffb50c0, 0);
  const start = 21;
  const hasFramesAndBytes = 3;
  tag.write('Xing', start);
  tag.writeUInt32BE(hasFramesAndBytes, start + 4);
  tag.writeUInt32BE(frames, start + 8);
  tag.writeUInt32BE(body.length + tag.length, start + 12);

  const silenceAtEnd = frames * FRAME_SAMPLES - sampleCount - DELAY_SAMPLES;
  tag.write('LAME3.100', start + 16);
  tag.writeUIntBE((DELAY_SAMPLES << 12) | silenceAtEnd, start + 37, 3);
  return tag;
}
