/** `?map=120`: the stage map of a player at that stage. `pass=1` shows the way there from the stage before; `replay=119`
 *  has the board of a passed stage open. `hero=3` wears that deputy weapon, `power=3` has so much stamina. */
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import type { MainMapUI } from '../src/home/MainMapUI';
import { TData } from '../src/save/TData';
import { GFunc } from '../src/services/GFunc';
import { openGame } from './shared/game';

export default async function open(options: URLSearchParams): Promise<void> {
  const number = (name: string, usual: number) => Number(options.get(name) || usual);
  const stage = number('map', 20);
  await openGame(options, () => {
    const hero = number('hero', 0);
    Object.assign(TData.LastData, { stage, passStage: stage - 1, power: number('power', 60), cur_sub: hero });
    if (hero) TData.LastData.list_sub = [hero];
    // nothing else asks for attention, and stamina has had no time to recover
    const now = Date.now() / 1000;
    Object.assign(TData.LastData, { isLoginRewardCollected: 1, offlineGold: 0, guideStep: 99, time_power: now });
  });
  const start = performance.now();
  GFunc.popup_mainmap(options.has('pass'), () => console.info('the map has closed'));
  console.info(`built in ${(performance.now() - start).toFixed(1)} ms`);
  const map = GValue.Root_Canvas.child('MainMapUI')?.get('MainMapUI') as MainMapUI;
  const again = GConfig.getLevelData(number('replay', 0));
  if (again) map.show_popup_fight(again);
}
