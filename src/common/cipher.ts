/** Encrypts messages; decrypts responses and, in some builds, tables and maps. The key is in the build's settings. */
import { decipher, encipher } from './aes';
import { settings } from './settings';

export const encode = (text: string): string => encipher(text, settings.cipherKey, settings.cipherVector);
export const decode = (base64: string): string => decipher(base64, settings.cipherKey, settings.cipherVector);
