/** `?host=WeiXin`: the game from its first screen on, in a simulated mini-game host. Every login succeeds, and three
 *  gifts from friends wait. `rank=1` opens the ranking of friends. */
import { Enum_Channel, Enum_EnvironmentType } from '../src/common/CommonEnum';
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import { engine, memoryStorage } from '../src/engine';
import { GFunc } from '../src/services/GFunc';
import { SimulatedHost } from './shared/host';

/** Draws a text with a rising number. In a real host, a separate script draws the ranking of friends there. */
function simulateRanking(canvas: HTMLCanvasElement): void {
  let second = 0;
  const draw = () => {
    const pen = canvas.getContext('2d')!;
    pen.clearRect(0, 0, canvas.width, canvas.height);
    pen.font = '48px sans-serif';
    pen.fillText(`friends of stage ${++second}`, 80, 160);
  };
  draw();
  setInterval(draw, 1000);
}

function addMenuButton({ left, top, width, height }: SimulatedHost['menuButton']): void {
  const menu = document.createElement('div');
  menu.textContent = '•••  |  ◉';

  const box = `left:${left}px;top:${top}px;width:${width}px;height:${height}px;border-radius:${height / 2}px`;
  const look = `background:#fffc;color:#222;font:14px/${height}px sans-serif;text-align:center`;
  menu.style.cssText = `position:fixed;z-index:9;${box};${look}`;
  document.body.append(menu);
}

export default async function open(options: URLSearchParams): Promise<void> {
  const wx = new SimulatedHost();
  wx.system = {
    ...wx.system,
    screenWidth: innerWidth,
    screenHeight: innerHeight,
    SDKVersion: '2.30.0',
    statusBarHeight: 20,
  };
  wx.cloudPrograms = {
    getOpenId: () => ({ openid: 'player' }),
    getUserInteractiveStorage: () => ({ data: { kv_list: [{ key: '1', value: '3' }] } }),
  };
  wx.menuButton = { left: innerWidth - 95, top: 24, width: 87, height: 32 };
  addMenuButton(wx.menuButton);
  wx.friends.canvas = document.createElement('canvas');
  simulateRanking(wx.friends.canvas);
  wx.publish('wx');

  Object.assign(GConfig, { environment: Enum_EnvironmentType.Publish, channel: Enum_Channel.WeiXin });
  await import('../src/main');
  // before the first tick, so that the game which the developer has saved in this browser does not change
  engine.storage = memoryStorage();

  if (!options.get('rank')) return;
  while (!GValue.HomeUI) await new Promise(requestAnimationFrame);
  GFunc.createPrefabByName('PanelRank', GValue.PanelParent, (panel) => panel?.create());
}
