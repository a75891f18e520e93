/** Settings of a build: environment variables that begin with `TOLVANE_`. `tools/release.ts` reads some of them, too.
 *  The built game contains the values that were set when it was built; on Node they come from the running process.
 *  An unknown or invalid setting throws an error. */
import { Enum_Channel } from './CommonEnum.ts';

declare const __SETTINGS__: Readonly<Record<string, string>> | undefined;
declare const __BUILT__: boolean | undefined;
/** Whether this program was built, for example by `npm run build`; false on the dev server and on Node. */
export const isBuilt = typeof __BUILT__ !== 'undefined' && __BUILT__;

const environment: Readonly<Record<string, string | undefined>> =
  typeof __SETTINGS__ === 'undefined' ? process.env : __SETTINGS__;
const knownNames = new Set<string>();
function readText(name: string, fallback = ''): string {
  knownNames.add(`TOLVANE_${name}`);
  return environment[`TOLVANE_${name}`] ?? fallback;
}
/** `rule`: what `form` allows, for the error message. */
function readMatching(name: string, form: RegExp, rule: string, fallback = ''): string {
  const value = readText(name) || fallback;
  if (!form.test(value)) throw new Error(`TOLVANE_${name} ${rule}; it was "${value}"`);
  return value;
}
const readOneOf = (name: string, values: readonly string[]) =>
  readMatching(name, RegExp(`^(${values.join('|')})$`), `must be one of ${values.join(', ')}`, values[0]);
const readSwitch = (name: string) => readMatching(name, /^[01]?$/, 'must be 0 or 1') === '1';
const readWholeNumber = (name: string) => Number(readMatching(name, /^\d{1,15}$/, 'must be a whole number', '0'));
/** Reads a web address, without slashes at its end; "" if it is not set. */
const readAddress = (name: string) =>
  readMatching(
    name,
    /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?(\/|$)|$)/,
    'must begin with https://; http:// is for this machine only',
  ).replace(/\/+$/, '');
/** The error message doesn't show the value, because it is secret. */
function readSecret(name: string): string {
  const value = readText(name);
  if (value && value.length !== 16) throw new Error(`TOLVANE_${name} must have 16 characters; it had ${value.length}`);
  return value;
}

export const settings = {
  environment: readOneOf('ENVIRONMENT', ['develop', 'publish']),
  channel: readOneOf('CHANNEL', Object.keys(Enum_Channel)),
  /** Version of the game. The server sends the parameters for each version under "trade_" + version. */
  version: readText('VERSION'),

  /** Server for reports and remote parameters; with "" the game creates the responses itself. The page's address can't
   *  set this: otherwise a link could make the game obey another server. */
  server: readAddress('SERVER'),
  /** Ids of the game and of its channel, for reports. */
  game: readWholeNumber('GAME'),
  channelId: readText('CHANNEL_ID', '0000000000'),
  /** Address of the server with the privacy policy (/pp/) and the terms of service (/sp/). */
  policies: readAddress('POLICIES'),
  /** Addresses of the login server: for encrypted messages, and for forms. The game doesn't log in there so far. */
  login: readAddress('LOGIN'),
  loginForms: readAddress('LOGIN_FORMS'),

  /** Settings for mini-game hosts. Ids in a list are separated by "*". A feature without its setting is off. */
  host: {
    videoAds: readText('VIDEO_ADS').split('*'),
    bannerAds: readText('BANNER_ADS').split('*'),
    /** Two ids: the first for Android, the second for iOS. */
    customAds: readText('CUSTOM_ADS').split('*'),
    matrixAd: readText('MATRIX_AD'),
    gridAd: readText('GRID_AD'),
    /** Ids of the two subscribe messages, address of the service that sends them, and this game's id there. */
    templates: readText('TEMPLATES').split('*'),
    subscribe: readAddress('SUBSCRIBE'),
    subscribeGame: readWholeNumber('SUBSCRIBE_GAME'),
    /** Addresses of the images on the customer service card and on the feedback button. */
    servicePicture: readAddress('SERVICE_PICTURE'),
    feedbackPicture: readAddress('FEEDBACK_PICTURE'),
    /** Title of the customer service card on QQ. On WeChat the title is "Tolvane.io". */
    qqServiceTitle: readText('QQ_SERVICE_TITLE'),
  },

  /** Ads for other games: this game's id on its host, the servers that send lists of games (`gatewayTest`: for tests),
   *  the server that gets the logs, and the id of the host's banner. */
  promotion: {
    app: readText('PROMO_APP'),
    gateway: readAddress('PROMO_GATEWAY'),
    gatewayTest: readAddress('PROMO_GATEWAY_TEST'),
    log: readAddress('PROMO_LOG'),
    banner: readText('PROMO_BANNER'),
  },

  /** Key and vector for encryption, 16 characters each; there are no default values. */
  cipherKey: readSecret('CIPHER_KEY'),
  cipherVector: readSecret('CIPHER_VECTOR'),
  /** "1": the build encrypts the files of its tables (`configCipher`) or stage maps (`mapCipher`). */
  configCipher: readSwitch('CONFIG_CIPHER'),
  mapCipher: readSwitch('MAP_CIPHER'),

  /** "1": `KVTools.log` writes to the console. */
  log: readSwitch('LOG'),
  /** "1": testers get cheat buttons (`cheat`), which are nearly invisible without `cheatShow`. */
  cheat: readSwitch('CHEAT'),
  cheatShow: readSwitch('CHEAT_SHOW'),
};

const unknownName = Object.keys(environment).find((name) => name.startsWith('TOLVANE_') && !knownNames.has(name));
if (unknownName) throw new Error(`there is no setting ${unknownName}`);
if ((settings.configCipher || settings.mapCipher) && !(settings.cipherKey && settings.cipherVector))
  throw new Error('enciphered tables or maps need TOLVANE_CIPHER_KEY and TOLVANE_CIPHER_VECTOR');
