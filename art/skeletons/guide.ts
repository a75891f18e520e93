/** The tutorial of stage 1: the finger that shows how to drag, and the popup "How to play". */
import { type Figure, numbered, type Part, type Pose } from './figure';
import { easeInOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/** A hand whose poses say where its fingertip is, not the middle of the image. */
const handPart = (frame: string): Part => ({ frame, x: 63, y: -65.5 });

const sliding: Figure = {
  atlas: 'images/guideUI/package_guideui',
  parts: { ring: { frame: 'guide_circle' }, hand: handPart('guide_hand') },
  animations: {
    // The finger slides along an eight that lies on its side.
    play: {
      seconds: 2.4,
      poses: (t) => {
        const tip = { x: 170 * wave(t), y: 55 * wave(2 * t) - 40 };
        return {
          ring: { ...tip, scale: 0.42 + 0.03 * wave(6 * t), opacity: 0.8 },
          hand: { ...tip, turn: -6 * wave(t) },
        };
      },
    },
  },
};

const KNIVES = 5;
const RADIUS = 66;
/** How far the middle of the window with the battle lies above that of the popup. */
const WINDOW_Y = 24;
/** When the lifted finger touches the screen again, as a share of the loop. */
const LIFTED_SHARE = 0.5;
const howToPlay: Figure = {
  atlas: 'skel/package_guide',
  parts: {
    card: { frame: 'card' },
    green: { frame: 'green' },
    red: { frame: 'red' },
    splash: { frame: 'splash0' },
    shadow: { frame: 'shadow' },
    ...numbered(KNIVES, 'knife', () => ({ frame: 'knife' })),
    hero: { frame: 'hero' },
    slow: { frame: 'slow' },
    press: { frame: 'press' },
    hand: handPart('hand'),
    drag: { frame: 'drag' },
    lift: { frame: 'lift' },
  },
  animations: {
    play: {
      seconds: 2,
      poses: (t) => {
        // The fight in the window fades in and out with every loop.
        const opacity = fadeInOut(t, 0.05);
        const moved = easeInOut(progress(t, 0.55, 0.85));
        const middle = { x: lerp(-95, 50, moved), y: WINDOW_Y + lerp(10, -5, moved) + 26 * upAndDown(moved) };
        const slow = fadeInOut(progress(t, 0.05, LIFTED_SHARE), 0.15);
        // The knives turn slowly until the lifted finger touches the screen again.
        const ringTurn = t < LIFTED_SHARE ? (36 * t) / LIFTED_SHARE : 36 + 396 * progress(t, LIFTED_SHARE, 1);
        const hitTime = progress(t, 0.8, 0.94);
        const lifted =
          easeInOut(progress(t, 0.05, 0.12)) * (1 - easeInOut(progress(t, LIFTED_SHARE - 0.07, LIFTED_SHARE)));
        const tip = { x: middle.x + 34, y: middle.y - 56 };
        const fade = (pose: Pose): Pose => ({ ...pose, opacity: opacity * (pose.opacity ?? 1) });

        return {
          card: {},
          green: fade({
            x: lerp(150, 122, t),
            y: WINDOW_Y + 175 - 14 * progress(t, 0, LIFTED_SHARE) - 55 * easeInOut(progress(t, LIFTED_SHARE, 1)),
            turn: 45,
          }),
          ...(hitTime === 0 && { red: fade({ x: 112 - 12 * wave(t), y: WINDOW_Y - 62 + 5 * wave(3 * t), turn: 70 }) }),
          ...(hitTime > 0 &&
            hitTime < 1 && { splash: fade({ x: 112, y: WINDOW_Y - 62, frame: `splash${Math.floor(hitTime * 5)}` }) }),
          shadow: fade({ x: middle.x + 12, y: middle.y - 42 }),
          ...numbered(KNIVES, 'knife', (i) => {
            const angle = ringTurn + (360 * i) / KNIVES;
            const { x, y } = polarPoint(RADIUS, angle);
            return fade({ x: middle.x + x, y: middle.y + y, turn: angle });
          }),
          hero: fade({ ...middle, turn: 6 * upAndDown(moved) }),
          slow: { y: WINDOW_Y, opacity: slow },
          press: fade({ ...tip, scale: 0.7 + 0.25 * lifted, opacity: 0.9 * (1 - lifted) }),
          hand: fade({
            x: tip.x + 22 * lifted,
            y: tip.y - 26 * lifted,
            scale: 0.8 + 0.1 * lifted,
            opacity: 1 - 0.45 * lifted,
          }),
          lift: { y: -252, opacity: fadeInOut(progress(t, 0, LIFTED_SHARE), 0.08) },
          drag: { y: -252, opacity: fadeInOut(progress(t, LIFTED_SHARE, 1), 0.08) },
        };
      },
    },
  },
};

export const guide: Record<string, Figure> = {
  'images/skel/skel_guide_slide': sliding,
  skel_levelguide: howToPlay,
};
