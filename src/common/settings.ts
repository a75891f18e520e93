/** Settings of a build: environment variables that begin with `TOLVANE_`. All are read here; `tools/release.ts` looks at
 *  some, too. A bundle carries the values it was built with; on Node they come from the running process. A wrong one is
 *  refused. */
import { Enum_Channel } from './CommonEnum.ts';

declare const __SETTINGS__: Readonly<Record<string, string>> | undefined;
declare const __BUILT__: boolean | undefined;
/** This is what `npm run build` wrote: not under the dev server, nor on Node. */
export const isBuilt = typeof __BUILT__ !== 'undefined' && __BUILT__;

const given: Readonly<Record<string, string | undefined>> =
  typeof __SETTINGS__ === 'undefined' ? process.env : __SETTINGS__;
const known = new Set<string>();
function text(name: string, otherwise = ''): string {
  known.add(`TOLVANE_${name}`);
  return given[`TOLVANE_${name}`] ?? otherwise;
}
/** `says` tells what is allowed. */
function checked(name: string, form: RegExp, says: string, otherwise = ''): string {
  const value = text(name) || otherwise;
  if (!form.test(value)) throw new Error(`TOLVANE_${name} ${says}; it was "${value}"`);
  return value;
}
const oneOf = (name: string, values: readonly string[]) =>
  checked(name, RegExp(`^(${values.join('|')})$`), `must be one of ${values.join(', ')}`, values[0]);
const on = (name: string) => checked(name, /^[01]?$/, 'must be 0 or 1') === '1';
const whole = (name: string) => Number(checked(name, /^\d{1,15}$/, 'must be a whole number', '0'));
/** Of a server, without a slash at its end; "" means that there is none. */
const address = (name: string) =>
  checked(
    name,
    /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?(\/|$)|$)/,
    'must begin with https://; http:// is for this machine only',
  ).replace(/\/+$/, '');
/** Not shown, even when it is wrong. */
function secret(name: string): string {
  const value = text(name);
  if (value && value.length !== 16) throw new Error(`TOLVANE_${name} must have 16 characters; it had ${value.length}`);
  return value;
}

export const settings = {
  environment: oneOf('ENVIRONMENT', ['develop', 'publish']),
  /** A name of `Enum_Channel`; "WeiXin" reads its tables from the embedded copy. */
  channel: oneOf('CHANNEL', Object.keys(Enum_Channel)),
  /** Version text: part of the key under which remote parameters are found. */
  version: text('VERSION'),

  /** Address of the server for reports and remote parameters; "" answers inside the program. The page's own address
   *  never says it: a link must not choose who steers the game. */
  server: address('SERVER'),
  /** Number of the game and identifier of the channel in reports. */
  game: whole('GAME'),
  channelId: text('CHANNEL_ID', '0000000000'),
  /** Host of the pages with the privacy policy (/pp/) and the terms of service (/sp/). */
  policies: address('POLICIES'),
  /** Address of the login server, and that of the folder with its forms. Nothing logs in there so far. */
  login: address('LOGIN'),
  loginForms: address('LOGIN_FORMS'),

  /** What a mini-game host knows this game's ads and messages by; lists are joined by "*". Empty: that feature is off. */
  host: {
    videoAds: text('VIDEO_ADS').split('*'),
    bannerAds: text('BANNER_ADS').split('*'),
    /** For Android, then for iOS. */
    customAds: text('CUSTOM_ADS').split('*'),
    matrixAd: text('MATRIX_AD'),
    gridAd: text('GRID_AD'),
    /** Templates of the two subscribe messages, and the service that sends them. */
    templates: text('TEMPLATES').split('*'),
    subscribe: address('SUBSCRIBE'),
    subscribeGame: whole('SUBSCRIBE_GAME'),
    /** Addresses of pictures, on the service card and on the feedback button. */
    servicePicture: address('SERVICE_PICTURE'),
    feedbackPicture: address('FEEDBACK_PICTURE'),
    /** What the service card of QQ says; WeChat's names the game. */
    qqServiceTitle: text('QQ_SERVICE_TITLE'),
  },

  /** Advertising for other games: this game's id on its host, where the lists come from, where the logs go, and the
   *  unit of the host's own banner. */
  promotion: {
    app: text('PROMO_APP'),
    gateway: address('PROMO_GATEWAY'),
    gatewayTest: address('PROMO_GATEWAY_TEST'),
    log: address('PROMO_LOG'),
    banner: text('PROMO_BANNER'),
  },

  /** Key and vector of the payload cipher, 16 characters each; there is no built-in pair. */
  cipherKey: secret('CIPHER_KEY'),
  cipherVector: secret('CIPHER_VECTOR'),
  /** "1": a build enciphers the configuration tables, the stage maps. */
  configCipher: on('CONFIG_CIPHER'),
  mapCipher: on('MAP_CIPHER'),

  /** "1": `KVTools.log` writes to the console. */
  log: on('LOG'),
  /** "1": cheat buttons, nearly invisible unless shown, too. */
  cheat: on('CHEAT'),
  cheatShow: on('CHEAT_SHOW'),
};

const unknown = Object.keys(given).find((name) => name.startsWith('TOLVANE_') && !known.has(name));
if (unknown) throw new Error(`there is no setting ${unknown}`);
if ((settings.configCipher || settings.mapCipher) && !(settings.cipherKey && settings.cipherVector))
  throw new Error('enciphered tables or maps need TOLVANE_CIPHER_KEY and TOLVANE_CIPHER_VECTOR');
