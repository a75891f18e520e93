/** Banners that announce the last wave of a stage and its boss. They don't block touches. */
import { actInFrames, playTimeline } from '../../common/beats';
import { Enum_Audio } from '../../common/CommonEnum';
import { addNode } from '../../common/widgets/parts';
import { act, Sprite } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { GameUI } from './GameUI';

const shrinkIntoView = [
  act.together(actInFrames.scaleTo(4, 0.8), actInFrames.fadeTo(4, 255)),
  actInFrames.scaleTo(3, 1),
];

/** `spawnWave` lets the enemies come. Each entry of the timeline begins with its start time, in animation frames. */
export function announceWave(hud: GameUI, spawnWave?: () => void): void {
  const { enemyNode: banner, enemyBg: background, enemyFont: text, enemyFontShadow: echo, enemyIconWarn: icons } = hud;
  const textAndIcons = [text, ...icons];
  const pulse = act.sequence(
    act.together(actInFrames.scaleTo(6, 1.08), actInFrames.fadeTo(6, 153)),
    act.together(actInFrames.scaleTo(11, 1), actInFrames.fadeTo(11, 255)),
  );

  GAudio.playSound(Enum_Audio.warning);
  banner.active = true;
  background.active = false;
  echo.active = false;

  playTimeline(hud, [
    [0, text, { opacity: 0, scale: 2.7 }, ...shrinkIntoView],
    ...icons.map((icon) => [0, icon, {}, ...shrinkIntoView] as const),
    [2, background, { active: true, opacity: 255, scaleY: 1.75 }, actInFrames.scaleTo(3, 1)],
    [7, echo, { active: true, opacity: 255 }, act.together(actInFrames.scaleTo(5, 1.4), actInFrames.fadeTo(5, 0))],
    [15, () => spawnWave?.()],
    ...textAndIcons.map((part) => [15, part, {}, act.repeat(2, pulse)] as const),
    [49, () => text.stop()], // hardly needed: the pulses of text and icons end now anyway
    ...textAndIcons.map((part) => [49, part, {}, actInFrames.scaleTo(3, 1.37), actInFrames.scaleTo(4, 0.7)] as const),
    ...textAndIcons.map((part) => [56, part, {}, actInFrames.fadeTo(1, 0)] as const),
    [56, background, {}, actInFrames.scaleTo(4, 1, 0.3), actInFrames.fadeTo(1, 0)],
    [61, banner, { active: false }],
  ]);
}

/** `spawnBoss` lets the boss come. Each entry of the timeline begins with its start time, in animation frames. */
export function announceBoss(hud: GameUI, spawnBoss?: () => void): void {
  const { bossNode: banner } = hud;
  const background = banner.child('bg')!;
  const text = banner.child('font')!;
  const pulse = act.sequence(
    actInFrames.scaleTo(3, 1.08),
    act.together(actInFrames.scaleTo(8, 1), actInFrames.fadeTo(8, 204)),
    actInFrames.fadeTo(4, 255),
  );
  const addFadingTextCopy = () => {
    const copy = addNode(banner, 'echo', { x: text.x, y: text.y });
    copy.getOrAdd(Sprite).frame = text.get(Sprite)!.frame;
    copy.run(act.together(actInFrames.scaleTo(5, 1.5), actInFrames.fadeTo(5, 0)), act.destroySelf);
  };
  const dropStones = () => hud.showStoneDrop();

  GAudio.playSound(Enum_Audio.warning);
  banner.active = true;
  background.active = false;

  playTimeline(hud, [
    [0, text, { opacity: 0, scale: 2.7 }, ...shrinkIntoView],
    [0, dropStones],
    [
      2,
      background,
      { active: true, opacity: 255, scaleY: 1.75 },
      actInFrames.scaleTo(3, 1),
      act.forever(act.set({ x: 0 }), actInFrames.moveBy(4, 70, 0)),
    ],
    [5, dropStones],
    [7, addFadingTextCopy],
    [12, () => text.stop()],
    [12, text, {}, act.repeat(2, pulse)],
    [25, dropStones],
    [27, dropStones],
    [36, () => spawnBoss?.()],
    [42, () => text.stop()],
    [
      42,
      text,
      {},
      actInFrames.scaleTo(3, 1.54),
      actInFrames.scaleTo(2, 1.8),
      actInFrames.scaleTo(4, 0.75),
      actInFrames.fadeTo(1, 0),
    ],
    [49, () => background.stop()],
    [
      49,
      background,
      {},
      act.together(actInFrames.scaleTo(4, 1, 0.18), actInFrames.fadeTo(4, 51)),
      actInFrames.fadeTo(1, 0),
    ],
  ]);
}
