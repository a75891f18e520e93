/** The counters of gold and stamina, coins that fly to the gold counter, and a number for spent or gained stamina. */
import { Enum_Audio, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { addNode, addNumber } from '../common/widgets/parts';
import { act } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { homeUI } from './pictures';

/** Seconds from the start of a coin flight until `done` is called. */
const FLIGHT_SECONDS = 21 * frameTime;
const COINS = 18;

export function initCounters(home: HomeUI): void {
  const digitStyle = Enum_Num.Blood;
  home.com_gold = addNumber(home.node_gold_num, digitStyle, {
    atlas: home.atlas_gameui,
    spacing: 4,
    scale: 0.5,
    anchorX: 0,
  });
  home.com_power = addNumber(home.node_power_num, digitStyle, {
    atlas: home.atlas_gameui,
    spacing: 2,
    scale: 0.5,
    anchorX: 0,
  });
  refreshGold(home);
  refreshPower(home);
}

/** Shows `value` or, if it is negative, the player's gold without the gold that is still flying to the counter. */
export function refreshGold(home: HomeUI, value = -1): void {
  // the player may already have spent gold that is still flying
  const arrivedGold = Math.max(0, TData.getGold() - home.flyingGold);
  home.com_gold?.setString(GFunc.getNumString(value >= 0 ? value : arrivedGold));
}

export function refreshPower(home: HomeUI): void {
  home.com_power?.setString(GFunc.getNumString(TData.getPower()));
  refreshPowerRecover(home);
}

export function refreshPowerRecover(home: HomeUI): void {
  const recovers = !TData.isPowerFull();
  home.node_power_recover.active = recovers;
  if (recovers) home.label_powerTime.text = `${GFunc.getTimeSecondStr(GValue.PowerTime)} +1`;
}

/** The player already has the gold. The counter is set back by `amount`, and each coin that arrives adds its share. */
function flyCoins(
  home: HomeUI,
  amount: number,
  fly: 'flyGold' | 'flyMostGold',
  coins: number,
  done?: (() => void) | null,
) {
  // coins for more gold than the player has are only for show
  let goldInAir = amount <= TData.getGold() ? amount : 0;
  let coinsInAir = coins;
  home.flyingGold += goldInAir;
  refreshGold(home);

  const icon = home.node_gold_icon;
  const arrive = () => {
    const share = Math.round(goldInAir / coinsInAir);
    coinsInAir--;
    goldInAir -= share;
    home.flyingGold -= share;
    refreshGold(home);

    icon.stop();
    icon.run(act.scaleTo(frameTime, 1.2), act.scaleTo(4 * frameTime, 1));
  };

  const target = home.node.toLocal(icon.toWorld());
  const frame = home.atlas_homeui?.frame('icon_gold') ?? null;
  GFunc[fly](home.node, frame, { x: 0, y: 0 }, target, coins, arrive);

  if (done) home.after(FLIGHT_SECONDS, done);
  GAudio.playSound(Enum_Audio.fly_gold);
}
export const playGoldEffect = (home: HomeUI, amount: number, done?: (() => void) | null) =>
  flyCoins(home, amount, 'flyGold', COINS, done);
export const playMostGoldEffect = (
  home: HomeUI,
  amount: number,
  done: (() => void) | null | undefined,
  coins: number,
) => flyCoins(home, amount, 'flyMostGold', coins, done);

/** Shows spent or gained stamina as a number that rises over the screen, even if the home screen closes meanwhile. */
export function reducePowerAction(home: HomeUI, count: number, minus: boolean): void {
  const holder = addNode(GValue.Root_Canvas, 'power', { y: 100 });
  const row = addNode(holder, 'row', { scale: 1.3 });
  homeUI.add(row, 'icon_power', { anchorX: 1 });

  const number = addNumber(addNode(row, 'count'), Enum_Num.Blood, {
    atlas: home.atlas_gameui,
    spacing: 2,
    scale: 0.6,
    anchorX: 0,
  });
  const minusSignY = 20;
  number.sub_diffY = minusSignY;
  number.setString((minus ? '-' : '+') + count);

  row.run(
    act.together(act.moveTo(5 * frameTime, 0, 85), act.scaleTo(5 * frameTime, 2.8)),
    act.together(act.moveTo(8 * frameTime, 0, 155), act.scaleTo(8 * frameTime, 2.3), act.fadeTo(8 * frameTime, 0)),
    () => holder.destroy(),
  );
}
