/** `?home=20`: the home screen of a player at that stage, with what a player has by then. More words change it:
 *  `gold=`, `power=`, `level=` of the knives, `deputy=1*2*3` with `levels=9*25*50` and `new=3`, `allies=2*3`, `gifts=1`;
 *  `page=main`, `deputy` or `gold` opens an upgrade page; `back=250` comes from a won stage with so much gold, `times=3` or
 *  `times=10` for a video, `first=1` with the first deputy weapon; `try=2` offers a trial. */
import { Enum_PropertyId } from '../src/common/CommonEnum';
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import { E_GuideId } from '../src/config/records/guide';
import { ConfigPropertyGoldKillData, ConfigPropertyGoldOfflineData } from '../src/config/records/upgrades';
import { LastData } from '../src/save/record';
import { TData } from '../src/save/TData';
import { openGame } from './shared/game';

/** No table of the game has them. */
function fillGoldRows(): void {
  for (let id = 1; id <= 20; id++) {
    const [kill, offline] = [new ConfigPropertyGoldKillData(), new ConfigPropertyGoldOfflineData()];
    kill.loadData({ id, val: 2 * id, gd: 100 * id });
    offline.loadData({ id, out: 15 * id, gd: 80 * id, lmt: 400 });
    GConfig.addPropertyGoldKillData(kill);
    GConfig.addPropertyGoldOfflineData(offline);
  }
}

export default async function open(options: URLSearchParams): Promise<void> {
  const stage = Number(options.get('home') || 1);
  const number = (name: string, usual: number) => Number(options.get(name) ?? usual);
  const list = (name: string) => options.get(name)?.split('*').filter(Boolean).map(Number) ?? [];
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
      // else the day's gifts would lie over everything
      loginTime: Date.now(),
      loginRewardDay: stage > 3 ? 1 : -1,
      isLoginRewardCollected: 1,
      edgeKnife: stage > 100 ? 1 : 0,
      friend: list('allies').includes(2) ? 1 : 0,
      friend3: list('allies').includes(3) ? 1 : 0,
      // an opened page is there to be tried, not taught
      list_guide: options.has('page') ? Object.values(E_GuideId) : [],
    });
    TData.setPropertyLv(Enum_PropertyId.ArmsMain, number('level', Math.min(600, 1 + stage)));
    if (!options.has('deputy')) TData.dwAdjustStage();
    for (const [i, weapon] of list('deputy').entries()) {
      TData.addListSub(weapon);
      TData.setPropertyLv_Sub(weapon, list('levels')[i] ?? 1);
    }
    TData.LastData.list_newsub = list('new');
    if (options.get('page') === 'gold') fillGoldRows();
    GValue.ArmsSub_TryWill = number('try', 0);
    GValue.FirstGetSub = options.has('first');
    if (options.has('back')) GValue.GameOverGold = number('back', 0);
    GValue.GameOverTimes = number('times', 1) > 1;
    GValue.GameOverTenTimes = number('times', 1) === 10;
  });
  const opens = { main: 'onClickBtnSysArmsMain', deputy: 'onClickBtnSysArmsSub', gold: 'onClickBtnSysGold' } as const;
  const page = options.get('page') as keyof typeof opens | null;
  if (page) GValue.HomeUI?.after(1.2, () => GValue.HomeUI?.[opens[page]]());
}
