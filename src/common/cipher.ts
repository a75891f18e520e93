/** The cipher of payloads, and of tables and maps in builds that want it: AES-128-CBC with zero padding, as Base64. */
import { cbc } from '@noble/ciphers/aes.js';
import { settings } from './settings';

/** Each character gives one byte. */
function setting(name: string, value: string): Uint8Array {
  if (value.length !== 16) throw new Error(`the build has no ${name}: 16 characters are needed`);
  return Uint8Array.from(value, (character) => character.charCodeAt(0));
}

const cipher = () =>
  cbc(setting('TOLVANE_CIPHER_KEY', settings.cipherKey), setting('TOLVANE_CIPHER_VECTOR', settings.cipherVector), {
    disablePadding: true,
  });

export function encode(text: string): string {
  const bytes = new TextEncoder().encode(text);
  const padded = new Uint8Array(Math.ceil(bytes.length / 16) * 16);
  padded.set(bytes);
  const made = cipher().encrypt(padded);
  return btoa(Array.from(made, (byte) => String.fromCharCode(byte)).join(''));
}

/** Throws when the text was not made with the same key and vector. */
export function decode(base64: string): string {
  const bytes = cipher().decrypt(Uint8Array.from(atob(base64), (character) => character.charCodeAt(0)));
  let end = bytes.length;
  while (end > 0 && bytes[end - 1] === 0) end--;
  try {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes.subarray(0, end));
  } catch (error) {
    throw new Error(`Malformed UTF-8 data===${(error as Error).message}`);
  }
}
