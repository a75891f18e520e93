/** `?home=20`: the home screen of a player at stage 20. Options:
 *
 *      gold=500  power=30  level=12       gold, stamina, upgrade level of the knives
 *      deputy=1*2*3  levels=9*25*50       second weapons 1, 2 and 3, and their upgrade levels
 *      new=3  first=1  try=2              weapon 3 marked as new; first weapon just unlocked; trial of weapon 2 offered
 *      allies=2*3  gifts=1                allies 2 and 3; gifts of stamina and gold
 *      page=main                          opens an upgrade page: main (knives), deputy (second weapons) or gold
 *      back=250  times=3                  back from a stage that paid 250 gold, 3 (or 10) times what was earned */
import { Enum_PropertyId } from '../src/common/CommonEnum';
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import { E_GuideId } from '../src/config/records/guide';
import { ConfigPropertyGoldKillData, ConfigPropertyGoldOfflineData } from '../src/config/records/upgrades';
import { LastData } from '../src/save/record';
import { TData } from '../src/save/TData';
import { openGame } from './shared/game';

/** Fills the tables of gold upgrades, which are empty in the game. */
function fillGoldTables(): void {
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
  const numberOption = (name: string, defaultValue: number) => Number(options.get(name) ?? defaultValue);
  const listOption = (name: string) => options.get(name)?.split('*').filter(Boolean).map(Number) ?? [];

  await openGame(options, () => {
    TData.LastData = Object.assign(new LastData(), {
      stage,
      passStage: stage - 1,
      gold: numberOption('gold', 60 * stage),
      power: numberOption('power', 38),
      time_power: Date.now() / 1000,
      offlineGold: stage > 1 ? 30 * stage : 0,
      hasGiftPower: options.has('gifts') ? 1 : 0,
      hasGiftGold: options.has('gifts') ? 1 : 0,
      // with an older login, the popup with the reward of the day could open
      loginTime: Date.now(),
      loginRewardDay: stage > 3 ? 1 : -1,
      isLoginRewardCollected: 1,
      edgeKnife: stage > 100 ? 1 : 0,
      friend: listOption('allies').includes(2) ? 1 : 0,
      friend3: listOption('allies').includes(3) ? 1 : 0,
      // the tutorial could block an upgrade page that `page` opens
      list_guide: options.has('page') ? Object.values(E_GuideId) : [],
    });

    TData.setPropertyLv(Enum_PropertyId.ArmsMain, numberOption('level', Math.min(600, 1 + stage)));
    if (!options.has('deputy')) TData.dwAdjustStage();
    for (const [i, weapon] of listOption('deputy').entries()) {
      TData.addListSub(weapon);
      TData.setPropertyLv_Sub(weapon, listOption('levels')[i] ?? 1);
    }
    TData.LastData.list_newsub = listOption('new');

    if (options.get('page') === 'gold') fillGoldTables();
    GValue.ArmsSub_TryWill = numberOption('try', 0);
    GValue.FirstGetSub = options.has('first');
    if (options.has('back')) GValue.GameOverGold = numberOption('back', 0);
    GValue.GameOverTimes = numberOption('times', 1) > 1;
    GValue.GameOverTenTimes = numberOption('times', 1) === 10;
  });

  const openers = { main: 'onClickBtnSysArmsMain', deputy: 'onClickBtnSysArmsSub', gold: 'onClickBtnSysGold' } as const;
  const page = options.get('page') as keyof typeof openers | null;
  if (page) GValue.HomeUI?.after(1.2, () => GValue.HomeUI?.[openers[page]]());
}
