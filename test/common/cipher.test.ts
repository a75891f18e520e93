import { afterEach, beforeEach, expect, test } from 'vitest';
import { decode, encode } from '../../src/common/cipher';
import { settings } from '../../src/common/settings';

const built = { ...settings };
beforeEach(() => {
  Object.assign(settings, { cipherKey: '0123456789abcdef', cipherVector: 'fedcba9876543210' });
});
afterEach(() => {
  Object.assign(settings, built);
});

test('the cipher agrees with the other end of the line', () => {
  expect(encode('hello')).toBe('HtsO5gRwNQBua8vlXwDMMQ==');
});

test.each(['', 'hello', 'a'.repeat(16), 'a'.repeat(17), '飞刀 🗡'])('"%s" comes back', (text) => {
  expect(decode(encode(text))).toBe(text);
});

test('whole blocks get no padding', () => {
  expect(encode('a'.repeat(16))).toHaveLength(24);
  expect(encode('a'.repeat(17))).toHaveLength(44);
});

test('a text of another key is refused', () => {
  const made = encode('{"gold":"12000"}');
  settings.cipherKey = 'another key 1234';
  expect(() => decode(made)).toThrow('Malformed UTF-8 data===');
});

test('without a key nothing is enciphered', () => {
  settings.cipherKey = '';
  expect(() => encode('hello')).toThrow('TOLVANE_CIPHER_KEY');
});
