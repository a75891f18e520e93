/** The page's program: starts the engine and opens the first scene. */
import { Enum_Channel } from './common/CommonEnum';
import { GConfig } from './config/GConfig';
import { loadCode } from './engine';
import { startGame } from './game';

const { scenes } = startGame();
const open = () => scenes.load('Launcher');
// as the guest of a host the game needs its adapter before the first scene; no other build loads it
if (!GConfig.isDevelop && GConfig.channel === Enum_Channel.WeiXin)
  loadCode(() => import('./platform/host/WXGameSDK')).then(({ registerWeChat }) => {
    registerWeChat();
    open();
  });
else open();
