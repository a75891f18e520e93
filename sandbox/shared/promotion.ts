/** Advertises other games, with a simulated mini-game host and simulated servers. Options: `games=8`: at most 8 games
 *  in each list, except in the game collection. `gateway=down`: the server of the lists fails. `jump=refuse`: the host
 *  opens no other game. `platform=none`: without a host. `launch=1037`: the host's number for where the game was opened
 *  from. `channel=8001` (OPPO) or `11001` (Toutiao, only if the browser is on Android). */
import { settings } from '../../src/common/settings';
import { engine } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { PLAT_TYPE_CHANNELID } from '../../src/promotion/QuilloData';
import { gatewayResponse } from './games';
import { SimulatedHost } from './host';

const HOST_DELAY_MS = 200;
const SERVER_DELAY_MS = 400;
const JUMPS = ['navigateToMiniProgram', 'navigateToMiniGame', 'showMoreGamesModal', 'previewImage'] as const;

/** Call this after `createEngine`, but before `startPromotion`. `onLogRecord` gets the records for the log server. */
export function simulateHostAndServers(
  options: URLSearchParams,
  onLogRecord: (record: Record<string, unknown>) => void,
): SimulatedHost {
  const wx = new SimulatedHost((callback) => setTimeout(callback, HOST_DELAY_MS));
  wx.system = { screenWidth: innerWidth, screenHeight: innerHeight, SDKVersion: '2.0.0' };
  wx.launch = { scene: Number(options.get('launch') ?? 1001) };
  if (options.get('jump') === 'refuse') for (const jump of JUMPS) wx.refuses.add(jump);
  if (options.get('platform') !== 'none') wx.publish('wx', 'qg', 'tt');

  const servers = { gateway: 'https://gateway.example', log: 'https://log.example' };
  Object.assign(settings.promotion, servers, { app: 'tolvane', banner: 'unit' });

  const { request } = engine;
  engine.request = (asked, done, timedOut) => {
    const { url, body = '' } = asked;
    const respond = (status: number, text: string) => void setTimeout(() => done(status, text), SERVER_DELAY_MS);
    if (url.startsWith(servers.log)) {
      onLogRecord(JSON.parse(body));
      respond(200, '');
    } else if (!url.startsWith(servers.gateway)) request(asked, done, timedOut);
    else if (options.get('gateway') === 'down') respond(0, '');
    else respond(200, gatewayResponse(body, {}, Number(options.get('games') ?? 24)));
  };
  return wx;
}

export const startPromotion = (options: URLSearchParams): void =>
  Quillo.init('tolvane', '1.00.04', Number(options.get('channel') ?? PLAT_TYPE_CHANNELID.WeChat));
