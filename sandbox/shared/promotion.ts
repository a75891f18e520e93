/** Advertises other games, with a simulated mini-game host and simulated servers. The console shows what the game sends
 *  to the log server, and what it passes on to a game that WeChat is asked to open.
 *
 *  Options: `games=8`: at most 8 games in each list, except in the game collection. `gateway=down`: the server of the
 *  lists fails. `jump=refuse`: the host opens no other game. `platform=none`: without a host. `launch=1037`: the host's
 *  number for where the game was opened from. `channel=8001` (OPPO) or `11001` (Toutiao, only if the browser is on
 *  Android).
 *
 *  Options of all pages except `?promotion=game`: `names=0` hides the names of games in some widgets. `pictures=slow`:
 *  the games' images are 3 s late. `pictures=none`: they never load. `pictures=broken`: they fail. `pictures=https`:
 *  they come from `pictures.example`, which the browser tests simulate. */
import { settings } from '../../src/common/settings';
import { engine, type Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { NAME_HIDE_KEY, PLAT_TYPE_CHANNELID, QuilloData } from '../../src/promotion/QuilloData';
import { gatewayResponse } from './games';
import { SimulatedHost } from './host';
import { addNodeAt, addText, openPage } from './page';

const HOST_DELAY_MS = 200;
const SERVER_DELAY_MS = 400;
const SLOW_IMAGE_MS = 3000;
const JUMPS = ['navigateToMiniProgram', 'navigateToMiniGame', 'showMoreGamesModal', 'previewImage'] as const;

/** Call this after `createEngine`, but before `Quillo.init`. */
export function simulateHostAndServers(options: URLSearchParams): SimulatedHost {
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
      console.log('posted', body);
      respond(200, '');
    } else if (!url.startsWith(servers.gateway)) request(asked, done, timedOut);
    else if (options.get('gateway') === 'down') respond(0, '');
    else respond(200, gatewayResponse(body, {}, Number(options.get('games') ?? 24)));
  };
  return wx;
}

function changeImageLoading(kind: string): void {
  const { loadImage } = engine.assets;
  engine.assets.loadImage = (url, done) => {
    if (kind === 'slow') setTimeout(() => loadImage.call(engine.assets, url, done), SLOW_IMAGE_MS);
    if (kind === 'broken') loadImage.call(engine.assets, `${url}.lost`, done);
    if (kind === 'https') loadImage.call(engine.assets, `https://pictures.example/${url}`, done);
  };
}

/** Opens an empty screen for a widget. A text on the screen names the app that WeChat is asked to open. Returns a node
 *  in the centre of the view when the lists of games have loaded or failed. */
export async function openPromotionPage(options: URLSearchParams): Promise<Node> {
  await openPage();
  const { width, height } = engine.view;
  const wx = simulateHostAndServers(options);
  const pictures = options.get('pictures');
  if (pictures) changeImageLoading(pictures);
  Quillo.init('tolvane', '1.00.04', Number(options.get('channel') ?? PLAT_TYPE_CHANNELID.WeChat));

  const message = addText('', width / 2, 40);
  // with an outline, the white text can be read on the cream background of some widgets
  message.outline = { width: 4, color: { r: 43, g: 26, b: 61 } };
  engine.scenes.root.add(message.node, { z: 1000 });

  QuilloData.jumpCancleCallback = (widget) => {
    message.text = `The host did not open the game, widget ${widget}.`;
  };
  const { navigateToMiniProgram } = wx.offer;
  wx.offer.navigateToMiniProgram = (jump) => {
    message.text = `opens ${jump.appId}`;
    console.log('opens', JSON.stringify(jump));
    navigateToMiniProgram?.(jump);
  };

  await QuilloData.quilloDataReqComplete;
  const { _userinfo, fromId, _isDataLoaded } = QuilloData;
  console.log(
    `player ${_userinfo.uid}, source ${fromId}, ${_isDataLoaded ? 'lists loaded' : 'no response with lists'}`,
  );
  if (options.get('names') === '0') for (const key of Object.values(NAME_HIDE_KEY)) Quillo.setGameNameHide(key, true);
  return addNodeAt('host', width / 2, height / 2);
}
