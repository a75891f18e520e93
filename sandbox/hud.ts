/** `?hud=12`: the HUD over stage 12, which pauses after a second. `gold=99900`: earned gold. `props=4`: timers of 4
 *  props. `progress=0.6`: progress bar. `show=coins` (or wave, boss, ten, stones) repeats an effect. `show=finger` (or
 *  slow, circle, rect, card, tip) shows something that stays. `show=tip&tip=12`: boss card 12. */
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import { TData } from '../src/save/TData';
import { openBattle } from './shared/battle';

const longestBossText = () =>
  Object.values(GConfig.MapBossDict)
    .map(({ tip }) => tip)
    .reduce((longest, tip) => (tip.length > longest.length ? tip : longest), '');

/** Effects of `show` that stay on the screen; all others are shown again and again. */
const lastingEffects = ['tip', 'finger', 'slow', 'circle', 'rect', 'card'];

export default async function open(options: URLSearchParams): Promise<void> {
  const numberOption = (name: string, defaultValue: number) => Number(options.get(name) ?? defaultValue);
  const stage = numberOption('hud', 12) || 12;
  const world = await openBattle(options, stage, () => {
    TData.LastData.stage = stage;
    TData.LastData.gold = 1e6;
  });

  const { gameUI: hud } = world;
  const { width, height } = GValue.Size_View;
  const from = { x: width * 0.3, y: height * 0.6 };
  const effects: Record<string, () => void> = {
    wave: () => hud.showEnemyCome(),
    boss: () => hud.showBossCome(),
    tip: () => hud.showBossTips(GConfig.MapBossDict[numberOption('tip', 0)]?.tip ?? longestBossText()),
    finger: () => hud.showFingerGuide(),
    ten: () => hud.playTenTimesAct(from),
    coins: () => {
      hud.playGoldFlyEffect(3, 10, from);
      hud.playGoldEnemyGoldFlyAct(3, 10, from);
      hud.playGoldEnemyDie({ x: width * 0.7, y: height * 0.6 }, 25);
    },
    stones: () => hud.showStoneDrop(),
    slow: () => GValue.EffectUI.showPropSlowAnim(true),
    circle: () => GValue.GuideUI.showUI(GConfig.getGuideData(1)!),
    rect: () => GValue.GuideUI.showUI(GConfig.getGuideData(2)!),
    card: () => GValue.GuideUI.popup_panelLevelGuide(() => {}),
  };

  hud.after(1, () => {
    world.inGuide = true;
    hud.addGoldCount(numberOption('gold', 1234));
    hud.refreshDisPro(numberOption('progress', 0.6));
    for (let kind = 1; kind <= numberOption('props', 2); kind++)
      hud.refreshPropProgress(kind as 1 | 2 | 3 | 4, 0.2 * kind);

    const name = options.get('show') ?? '';
    const showEffect = effects[name];
    showEffect?.();
    if (showEffect && !lastingEffects.includes(name)) hud.every(3, showEffect);
  });
}
