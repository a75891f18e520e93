/** The cipher of payloads, and of tables and maps in builds that want it, with the key of the build. */
import { decipher, encipher } from './aes';
import { settings } from './settings';

export const encode = (text: string): string => encipher(text, settings.cipherKey, settings.cipherVector);
export const decode = (base64: string): string => decipher(base64, settings.cipherKey, settings.cipherVector);
