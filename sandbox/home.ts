/** `?home=20`: the home screen of a player at that stage, who has what a player has by then. `gold=`, `power=`, `gifts=1`, `level=` (of
 *  the knives) and `deputy=1*2*3` change it. `page=main` or `page=deputy` opens an upgrade page. `back=250` comes from a
 *  won stage with so much gold, `times=3` or `times=10` for a video. */
import { Enum_PropertyId } from '../src/common/CommonEnum';
import { GValue } from '../src/common/GValue';
import { LastData } from '../src/save/record';
import { TData } from '../src/save/TData';
import { openGame } from './shared/game';

export default async function open(options: URLSearchParams): Promise<void> {
  const stage = Number(options.get('home') || 1);
  const number = (name: string, usual: number) => Number(options.get(name) ?? usual);
  await openGame(options, () => {
    TData.LastData = Object.assign(new LastData(), {
      stage,
      passStage: stage - 1,
      gold: number('gold', 60 * stage),
      power: number('power', 38),
      time_power: Date.now() / 1000,
      offlineGold: stage > 1 ? 30 * stage : 0,
      hasGiftPower: options.has('gifts') ? 1 : 0,
      hasGiftGold: options.has('gifts') ? 1 : 0,
      loginRewardDay: stage > 3 ? 1 : -1,
      isLoginRewardCollected: 1,
      edgeKnife: stage > 100 ? 1 : 0,
    });
    TData.setPropertyLv(Enum_PropertyId.ArmsMain, number('level', Math.min(600, 1 + stage)));
    const deputies = options.get('deputy')?.split('*').filter(Boolean).map(Number);
    if (deputies) for (const weapon of deputies) TData.addListSub(weapon);
    else TData.dwAdjustStage();
    TData.clearListNewSub();
    GValue.FirstGetSub = options.has('first');
    if (options.has('back')) GValue.GameOverGold = number('back', 0);
    GValue.GameOverTimes = number('times', 1) > 1;
    GValue.GameOverTenTimes = number('times', 1) === 10;
  });
  const page = options.get('page');
  if (page)
    GValue.HomeUI?.after(1.2, () =>
      GValue.HomeUI?.[page === 'main' ? 'onClickBtnSysArmsMain' : 'onClickBtnSysArmsSub'](),
    );
}
