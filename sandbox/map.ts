/** `?map=120`: the stage map of a player at stage 120. `pass=1`: the hero moves there from stage 119. `replay=50`: with
 *  the popup that starts stage 50 again. `hero=3`: the hero has second weapon 3. `power=3`: the player's stamina. */
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import type { MainMapUI } from '../src/home/MainMapUI';
import { TData } from '../src/save/TData';
import { GFunc } from '../src/services/GFunc';
import { openGame } from './shared/game';

export default async function open(options: URLSearchParams): Promise<void> {
  const numberOption = (name: string, defaultValue: number) => Number(options.get(name) || defaultValue);
  const stage = numberOption('map', 20);

  await openGame(options, () => {
    const weapon = numberOption('hero', 0);
    Object.assign(TData.LastData, { stage, passStage: stage - 1, power: numberOption('power', 60), cur_sub: weapon });
    if (weapon) TData.LastData.list_sub = [weapon];
    // with this record, no stamina is added for the time since the last visit
    const now = Date.now() / 1000;
    Object.assign(TData.LastData, { isLoginRewardCollected: 1, offlineGold: 0, guideStep: 99, time_power: now });
  });

  const start = performance.now();
  GFunc.popup_mainmap(options.has('pass'), () => console.info('The stage map has closed.'));
  console.info(`The stage map was built in ${(performance.now() - start).toFixed(1)} ms.`);

  const map = GValue.Root_Canvas.child('MainMapUI')?.get('MainMapUI') as MainMapUI;
  const stageToReplay = GConfig.getLevelData(numberOption('replay', 0));
  if (stageToReplay) map.show_popup_fight(stageToReplay);
}
