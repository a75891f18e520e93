/** Samples as an MP3 file that starts and ends where they do. */
import { createMp3Encoder } from 'wasm-media-encoders';
import { rate, type Samples } from './synth';

const KBITS = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
/** Samples in a frame, and those that the encoder puts before the first. */
const FRAME = 1152;
const DELAY = 576;
const encoder = await createMp3Encoder();

/** LAME's, from 0 (large) to 9 (small): for the speaker of a phone. */
const QUALITY = 7;

/** One or two channels. */
export function encodeMp3(channels: readonly Samples[]): Buffer {
  const mono = channels.length === 1;
  encoder.configure({ sampleRate: rate, channels: mono ? 1 : 2, vbrQuality: QUALITY, outputSampleRate: rate });
  const body = Buffer.concat([Buffer.from(encoder.encode(channels as [Samples])), Buffer.from(encoder.finalize())]);
  return Buffer.concat([delayTag(body, channels[0]!.length, mono), body]);
}

/** The encoder leaves out the frame by which players know how much to cut off: without, every clip starts 25 ms late. */
function delayTag(body: Buffer, samples: number, mono: boolean): Buffer {
  let frames = 0;
  for (let at = 0; at + 4 <= body.length; frames++) {
    const head = body.readUInt32BE(at);
    at += Math.floor((144_000 * KBITS[(head >>> 12) & 15]!) / rate) + ((head >>> 9) & 1);
  }
  // One silent frame at 64 kbit/s.
  const tag = Buffer.alloc(208);
  tag.writeUInt32BE((0xfffb5000 | (mono ? 0xc0 : 0x40)) >>> 0, 0);
  const at = mono ? 21 : 36;
  tag.write('Xing', at);
  tag.writeUInt32BE(3, at + 4);
  tag.writeUInt32BE(frames, at + 8);
  tag.writeUInt32BE(body.length + tag.length, at + 12);
  tag.write('LAME3.100', at + 16);
  tag.writeUIntBE((DELAY << 12) | (frames * FRAME - samples - DELAY), at + 37, 3);
  return tag;
}
