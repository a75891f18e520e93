/** Banners that announce the last wave of a stage and its boss. They don't block touches. */
import { actInFrames, playTimeline } from '../../common/beats';
import { Enum_Audio } from '../../common/CommonEnum';
import { addNode } from '../../common/widgets/parts';
import { act, Sprite } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { GameUI } from './GameUI';

const { fadeTo, moveBy, scaleTo } = actInFrames;

/** A large image fades in while it shrinks to its normal size. */
const stamp = [act.together(scaleTo(4, 0.8), fadeTo(4, 255)), scaleTo(3, 1)];

export function announceWave(hud: GameUI, spawn?: () => void): void {
  const { enemyNode, enemyBg, enemyFont, enemyFontShadow, enemyIconWarn } = hud;
  const words = [enemyFont, ...enemyIconWarn];
  const beat = act.sequence(
    act.together(scaleTo(6, 1.08), fadeTo(6, 153)),
    act.together(scaleTo(11, 1), fadeTo(11, 255)),
  );
  GAudio.playSound(Enum_Audio.warning);
  enemyNode.active = true;
  enemyBg.active = false;
  enemyFontShadow.active = false;
  playTimeline(hud, [
    [0, enemyFont, { opacity: 0, scale: 2.7 }, ...stamp],
    ...enemyIconWarn.map((icon) => [0, icon, {}, ...stamp] as const),
    [2, enemyBg, { active: true, opacity: 255, scaleY: 1.75 }, scaleTo(3, 1)],
    [7, enemyFontShadow, { active: true, opacity: 255 }, act.together(scaleTo(5, 1.4), fadeTo(5, 0))],
    [15, () => spawn?.()],
    ...words.map((word) => [15, word, {}, act.repeat(2, beat)] as const),
    [49, () => enemyFont.stop()],
    ...words.map((word) => [49, word, {}, scaleTo(3, 1.37), scaleTo(4, 0.7)] as const),
    ...words.map((word) => [56, word, {}, fadeTo(1, 0)] as const),
    [56, enemyBg, {}, scaleTo(4, 1, 0.3), fadeTo(1, 0)],
    [
      61,
      () => {
        enemyNode.active = false;
      },
    ],
  ]);
}

export function announceBoss(hud: GameUI, spawn?: () => void): void {
  const { bossNode } = hud;
  const bg = bossNode.child('bg')!;
  const font = bossNode.child('font')!;
  const beat = act.sequence(scaleTo(3, 1.08), act.together(scaleTo(8, 1), fadeTo(8, 204)), fadeTo(4, 255));
  const echo = () => {
    const copy = addNode(bossNode, 'echo', { x: font.x, y: font.y });
    copy.getOrAdd(Sprite).frame = font.get(Sprite)!.frame;
    copy.run(act.together(scaleTo(5, 1.5), fadeTo(5, 0)), act.destroySelf);
  };
  const drop = () => hud.showStoneDrop();
  GAudio.playSound(Enum_Audio.warning);
  bossNode.active = true;
  bg.active = false;
  playTimeline(hud, [
    [0, font, { opacity: 0, scale: 2.7 }, ...stamp],
    [0, drop],
    [
      2,
      bg,
      { active: true, opacity: 255, scaleY: 1.75 },
      scaleTo(3, 1),
      act.forever(act.set({ x: 0 }), moveBy(4, 70, 0)),
    ],
    [5, drop],
    [7, echo],
    [12, () => font.stop()],
    [12, font, {}, act.repeat(2, beat)],
    [25, drop],
    [27, drop],
    [36, () => spawn?.()],
    [42, () => font.stop()],
    [42, font, {}, scaleTo(3, 1.54), scaleTo(2, 1.8), scaleTo(4, 0.75), fadeTo(1, 0)],
    [49, () => bg.stop()],
    [49, bg, {}, act.together(scaleTo(4, 1, 0.18), fadeTo(4, 51)), fadeTo(1, 0)],
  ]);
}
