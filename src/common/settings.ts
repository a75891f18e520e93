/** Settings of a build: environment variables that begin with `TOLVANE_`. `tools/release.ts` reads some of them, too.
 *  The built game contains the values that were set when it was built; on Node they come from the running process.
 *  An unknown or invalid setting throws an error. */
import { Enum_Channel } from './CommonEnum.ts';

declare const __SETTINGS__: Readonly<Record<string, string>> | undefined;
declare const __BUILT__: boolean | undefined;
/** Whether this program was written by `npm run build`; false on the dev server and on Node. */
export const isBuilt = typeof __BUILT__ !== 'undefined' && __BUILT__;

const given: Readonly<Record<string, string | undefined>> =
  typeof __SETTINGS__ === 'undefined' ? process.env : __SETTINGS__;
const known = new Set<string>();
function text(name: string, otherwise = ''): string {
  known.add(`TOLVANE_${name}`);
  return given[`TOLVANE_${name}`] ?? otherwise;
}
/** Reads a setting that must match `form`. `says`: the rule, for the error message. */
function checked(name: string, form: RegExp, says: string, otherwise = ''): string {
  const value = text(name) || otherwise;
  if (!form.test(value)) throw new Error(`TOLVANE_${name} ${says}; it was "${value}"`);
  return value;
}
const oneOf = (name: string, values: readonly string[]) =>
  checked(name, RegExp(`^(${values.join('|')})$`), `must be one of ${values.join(', ')}`, values[0]);
const on = (name: string) => checked(name, /^[01]?$/, 'must be 0 or 1') === '1';
const whole = (name: string) => Number(checked(name, /^\d{1,15}$/, 'must be a whole number', '0'));
/** Reads the address of a server, without a slash at its end; "" if it is not set. */
const address = (name: string) =>
  checked(
    name,
    /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?(\/|$)|$)/,
    'must begin with https://; http:// is for this machine only',
  ).replace(/\/+$/, '');
/** Reads a key. The error message doesn't show the value, because it is secret. */
function secret(name: string): string {
  const value = text(name);
  if (value && value.length !== 16) throw new Error(`TOLVANE_${name} must have 16 characters; it had ${value.length}`);
  return value;
}

export const settings = {
  environment: oneOf('ENVIRONMENT', ['develop', 'publish']),
  /** A name in `Enum_Channel`. Builds for "WeiXin" read the embedded copy of the tables. */
  channel: oneOf('CHANNEL', Object.keys(Enum_Channel)),
  /** Version of the game. The server sends the parameters for each version under "trade_" + version. */
  version: text('VERSION'),

  /** Server for reports and remote parameters; with "" the game sends nothing. The page's address can't set this, or a
   *  link could make the game obey another server. */
  server: address('SERVER'),
  /** Ids of the game and of its channel, for reports. */
  game: whole('GAME'),
  channelId: text('CHANNEL_ID', '0000000000'),
  /** Host of the pages with the privacy policy (/pp/) and the terms of service (/sp/). */
  policies: address('POLICIES'),
  /** Address of the login server, and the folder there that receives forms. The game has no login so far. */
  login: address('LOGIN'),
  loginForms: address('LOGIN_FORMS'),

  /** Ids of this game's ads and messages on a mini-game host, separated by "*". A feature without an id is off. */
  host: {
    videoAds: text('VIDEO_ADS').split('*'),
    bannerAds: text('BANNER_ADS').split('*'),
    /** Two ids: the first for Android, the second for iOS. */
    customAds: text('CUSTOM_ADS').split('*'),
    matrixAd: text('MATRIX_AD'),
    gridAd: text('GRID_AD'),
    /** Ids of the two subscribe messages, address of the service that sends them, and this game's id there. */
    templates: text('TEMPLATES').split('*'),
    subscribe: address('SUBSCRIBE'),
    subscribeGame: whole('SUBSCRIBE_GAME'),
    /** Addresses of the images on the customer service card and on the feedback button. */
    servicePicture: address('SERVICE_PICTURE'),
    feedbackPicture: address('FEEDBACK_PICTURE'),
    /** Title of the customer service card on QQ. On WeChat the title is the game's name. */
    qqServiceTitle: text('QQ_SERVICE_TITLE'),
  },

  /** Ads for other games: this game's id on its host, the servers for lists of games (and for tests) and for logs, and
   *  the id of the host's banner. */
  promotion: {
    app: text('PROMO_APP'),
    gateway: address('PROMO_GATEWAY'),
    gatewayTest: address('PROMO_GATEWAY_TEST'),
    log: address('PROMO_LOG'),
    banner: text('PROMO_BANNER'),
  },

  /** Key and vector for encryption, 16 characters each; there are no default values. */
  cipherKey: secret('CIPHER_KEY'),
  cipherVector: secret('CIPHER_VECTOR'),
  /** "1": the build encrypts its tables (`configCipher`) or its stage maps (`mapCipher`). */
  configCipher: on('CONFIG_CIPHER'),
  mapCipher: on('MAP_CIPHER'),

  /** "1": `KVTools.log` writes to the console. */
  log: on('LOG'),
  /** "1": testers get a cheat button (`cheat`), which is nearly invisible without `cheatShow`. */
  cheat: on('CHEAT'),
  cheatShow: on('CHEAT_SHOW'),
};

const unknown = Object.keys(given).find((name) => name.startsWith('TOLVANE_') && !known.has(name));
if (unknown) throw new Error(`there is no setting ${unknown}`);
if ((settings.configCipher || settings.mapCipher) && !(settings.cipherKey && settings.cipherVector))
  throw new Error('enciphered tables or maps need TOLVANE_CIPHER_KEY and TOLVANE_CIPHER_VECTOR');
