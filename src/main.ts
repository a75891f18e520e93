/** Entry script of the web page: starts the engine and opens the first scene. */
import { Enum_Channel } from './common/CommonEnum';
import { GConfig } from './config/GConfig';
import { loadCode } from './engine';
import { createGame } from './game';

const { scenes } = createGame();
const openLauncher = () => scenes.load('Launcher');
// in a published build for this mini-game host, the first scene needs the host's adapter; other builds never load it
if (!GConfig.isDevelop && GConfig.channel === Enum_Channel.WeiXin)
  loadCode(() => import('./platform/host/WXGameSDK')).then(({ registerWeChat }) => {
    registerWeChat();
    openLauncher();
  });
else openLauncher();
