/*
 * Checks that texts survive encryption and decryption, and that a wrong or missing key causes an
 * error. `encode` and `decode` use the shared `settings` object, so each test gets a fixed key and
 * vector.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { decode, encode } from '../../src/common/cipher';
import { settings } from '../../src/common/settings';

/**
 * A copy is needed, because the tests change `settings` in place.
 */
const built = { ...settings };
beforeEach(() => {
  Object.assign(settings, { cipherKey: '0123456789abcdef', cipherVector: 'fedcba9876543210' });
});
afterEach(() => {
  Object.assign(settings, built);
});

test('the encrypted text is the one that the server expects', () => {
  expect(encode('hello')).toBe('HtsO5gRwNQBua8vlXwDMMQ==');
});

test.each(['', 'hello', 'a'.repeat(16), 'a'.repeat(17), '飞刀 🗡'])(
  'the text "%s" is the same after encryption and decryption',
  (text) => {
    expect(decode(encode(text))).toBe(text);
  },
);

test('a text that fills whole blocks is encrypted without padding', () => {
  // 16 bytes make 24 Base64 characters. An additional padding block would make 32 bytes and 44
  // characters, as the 17-letter text does.
  expect(encode('a'.repeat(16))).toHaveLength(24);
  expect(encode('a'.repeat(17))).toHaveLength(44);
});

test('decrypting a text that was encrypted with another key throws an error', () => {
  const made = encode('{"gold":"12000"}');
  settings.cipherKey = 'another key 1234';
  expect(() => decode(made)).toThrow('Malformed UTF-8 data===');
});

test('encryption without a key throws an error that names the missing setting', () => {
  settings.cipherKey = '';
  expect(() => encode('hello')).toThrow('TOLVANE_CIPHER_KEY');
});
