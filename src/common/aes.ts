/** Encrypts and decrypts texts: AES-128-CBC, zero padding, Base64. Each character of key and vector is one byte. */
import { cbc } from '@noble/ciphers/aes.js';

function secretToBytes(name: string, value: string): Uint8Array {
  if (value.length !== 16) throw new Error(`the build has no ${name}: 16 characters are needed`);
  return Uint8Array.from(value, (character) => character.charCodeAt(0));
}

function makeCipher(key: string, vector: string) {
  const keyBytes = secretToBytes('TOLVANE_CIPHER_KEY', key);
  const vectorBytes = secretToBytes('TOLVANE_CIPHER_VECTOR', vector);
  return cbc(keyBytes, vectorBytes, { disablePadding: true });
}

export function encipher(text: string, key: string, vector: string): string {
  const bytes = new TextEncoder().encode(text);
  const padded = new Uint8Array(Math.ceil(bytes.length / 16) * 16);
  padded.set(bytes);
  const encrypted = makeCipher(key, vector).encrypt(padded);
  return btoa(Array.from(encrypted, (byte) => String.fromCharCode(byte)).join(''));
}

/** Throws an error if the result is not a valid text, for example because the key is another one. */
export function decipher(base64: string, key: string, vector: string): string {
  const bytes = makeCipher(key, vector).decrypt(Uint8Array.from(atob(base64), (character) => character.charCodeAt(0)));
  let end = bytes.length;
  while (end > 0 && bytes[end - 1] === 0) end--;

  try {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes.subarray(0, end));
  } catch (error) {
    throw new Error(`Malformed UTF-8 data===${(error as Error).message}`);
  }
}
