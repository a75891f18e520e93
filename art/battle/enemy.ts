/** Atlas of the enemies, and of effects and shots. The game shows most enemies smaller than they are drawn here, so one
 *  pixel per unit is enough. Some effects are drawn small, and the game enlarges them. */

import { hasOwnColor } from '../../src/config/skins';
import { type Art, filled, gradientDisc, place, stroke } from '../kit/draw';
import { animationFrames, croppedFrame, type Frame, type Frames, frame, numberedFrames } from '../kit/frames';
import { curve, ellipse } from '../kit/outline';
import { moonShot, petalShot, sickleShot } from './allies';
import { chin, creatures, enemyBody, enemyFace, flameTail, glowingEye, goldEye, jaw } from './creatures';
import { digitFrames } from './digits';
import {
  bodyFlames,
  bodyLightning,
  bossLaser,
  bossLaserFlash,
  creamPaper,
  eyeGlint,
  frozenMist,
  type HitLook,
  healBeam,
  healingCrosses,
  hitFlash,
  hitScraps,
  lightningRing,
  paperRay,
  paperScrap,
  paperStar,
  poisonBubbles,
  starBurst,
  streak,
  trail,
} from './effects';
import { eggAndWarningFrames } from './eggs';
import { lanterns } from './lanterns';
import { aimLine, coin } from './props';
import { electricBolt } from './strikes';

export const density = 1;
export const quality = 77;
/** Frames that load early, for a new player's first stage: one kind of enemy, hits, deaths, and digits. */
export const second = /^(e_1|face_1|ae_\d|ahh?_\d|aed_\d+|die\d|edl|hurtL|cross|n_1_.*)$/;
export const trims = true;

function skinFrames(): Frames {
  const frames: Record<string, Frame> = {};
  for (const [skin, { size = 180, hasSeparateFace }] of Object.entries(creatures)) {
    if (hasOwnColor(Number.parseInt(skin, 10)) && !hasSeparateFace) {
      frames[`e_${skin}`] = frame(size, size, enemyBody(skin) + enemyFace(skin));
      continue;
    }

    frames[`e_${skin}`] = frame(size, size, enemyBody(skin));
    // Skin 10 has a second look, "10_1", which shares its face.
    const hasOwnFace = !skin.includes('_');
    if (hasOwnFace) frames[`face_${skin}`] = frame(size, size, enemyFace(skin));
  }
  return { ...frames, e_10_0: frames.e_10! };
}

/** For images that the game enlarges: their outlines would look stepped otherwise. */
const atDoubleResolution = (frames: Frames): Frames =>
  Object.fromEntries(Object.entries(frames).map(([name, one]) => [name, { ...one, detail: 2 }]));

const white = '#ffffff';
/** A disc that fades only in its outer part. */
const brightDisc = (radius: number, color: string) =>
  gradientDisc(radius, [
    [0.6, color, 1],
    [1, color, 0],
  ]);

/** Golden light around the point of a hit. Its edge is soft, so that the blood number on the enemy stays readable. */
const hitLight = (radius: number) =>
  gradientDisc(radius, [
    [0, '#fffbe2', 1],
    [0.3, '#ffe27a', 0.9],
    [0.6, '#ffb52e', 0.5],
    [1, '#ff9a2e', 0],
  ]);
/** A golden streak with a bright core, 330 units long. It marks a cut. */
const slash = (): Art =>
  filled(curve('-164,4! -60,-16 40,-18 164,0! 40,12 -60,14', 0.6), '#ffb52e') +
  filled(curve('-140,3! -55,-9 35,-10 130,-1! 35,6 -55,8', 0.6), '#fffbe2');

// Scraps shrink and vanish before they reach the enemy's neighbours, which would look as if they were hit.
const smallHit: HitLook = { scrapsPerSide: 3, size: 12, from: 26, to: 54, angles: [38, 82] };
/** The game shows it where a knife hits, but in the enemy's middle if a blade of a second weapon hits. */
const bigHit: HitLook = { scrapsPerSide: 3, size: 27, from: 62, to: 100, angles: [22, 75] };
const laserHit: HitLook = { scrapsPerSide: 3, size: 11, from: 28, to: 68, angles: [8, 33] };

export const frames = (): Frames => ({
  ...skinFrames(),
  ...eggAndWarningFrames(),
  tail_2: frame(110, 150, flameTail()),
  e_5_0: frame(140, 150, chin()),
  e_5_light: frame(220, 200, brightDisc(100, '#ff7a3d'), { detail: 0.5 }),
  e_5_1: frame(180, 130, jaw(false)),
  e_5_2: frame(180, 130, jaw(true)),
  eye_5: frame(52, 52, glowingEye()),
  e_line_1: croppedFrame(80, 40, lanterns()),
  e_5_line: frame(16, 128, aimLine(128)),
  goldEye: frame(38, 42, goldEye()),
  icon_101: frame(62, 62, coin()),
  treatLight: frame(200, 200, brightDisc(98, '#5ee36a'), { detail: 0.5 }),

  // Hits and deaths
  ...animationFrames('ae_', 3, 150, 150, hitFlash),
  ...atDoubleResolution(animationFrames('ah_', 5, 124, 124, (t) => hitScraps(t, smallHit))),
  ...animationFrames('ahh_', 9, 240, 240, (t) => hitScraps(t, bigHit)),
  // the upper edge of these frames is in the enemy's middle, so the scraps begin beyond the enemy's edge
  ...atDoubleResolution(animationFrames('ahl_', 9, 80, 100, (t) => place(0, -50, hitScraps(t, laserHit)))),
  ...atDoubleResolution(animationFrames('aed_', 23, 250, 250, (t) => starBurst(t * 0.97, 125, 11))),
  hurtL: frame(53, 57, hitLight(26)),
  cross: frame(330, 41, slash()),
  die1: frame(170, 170, paperStar(39, { paper: creamPaper }), { detail: 2 }),
  die2: frame(170, 170, stroke(ellipse(0, 0, 34), '#fffbe2', 2.2, 'opacity=".6"')),
  die3: frame(161, 20, paperScrap([-55, 0], { size: 15, turn: 20, paper: creamPaper }), { detail: 2 }),
  edl: frame(
    200,
    200,
    gradientDisc(60, [
      [0, '#fffbe2', 0.8],
      [1, '#fffbe2', 0],
    ]),
  ),

  // The star in which a boss ends. The game tints the ray and the scrap.
  starRay: frame(66, 178, paperRay(58, 168)),
  starScrap: frame(46, 46, paperScrap([0, 0], { size: 34, turn: 0 })),
  starLight: frame(
    200,
    200,
    gradientDisc(100, [
      [0, white, 1],
      [0.6, white, 0.95],
      [1, white, 0],
    ]),
    { detail: 0.3 },
  ),

  // Burning, frozen, poisoned, shocked and healed enemies, and (`aepg_`) enemies whose eyes turn golden
  ...animationFrames('aef_', 7, 138, 138, (t) => bodyFlames(t, 35.5, false), true),
  ...animationFrames('aefs_', 7, 158, 158, (t) => bodyFlames(t, 40, true), true),
  ...animationFrames('aei_', 8, 90, 90, (t) => frozenMist(t, 29), true),
  ...animationFrames('aep_', 5, 90, 100, (t) => poisonBubbles(t, 38), true),
  ...animationFrames('aeh_', 2, 190, 190, (_, i) => bodyLightning(i + 1, 68, false)),
  ...animationFrames('aehs_', 2, 200, 200, (_, i) => bodyLightning(i + 5, 70, true)),
  ...animationFrames('aedoc_', 8, 90, 100, (t) => healingCrosses(t, 38), true),
  ...animationFrames('aepg_', 4, 80, 80, (t) => eyeGlint(t, 38)),
  ...numberedFrames('ael_9_', 0, 1, (i) => croppedFrame(30, 100, healBeam(i))),

  // Lightning and glowing eyes of the electric enemies
  ...animationFrames('ae12_', 5, 120, 120, (_, i) => bodyLightning(i + 20, 42, false)),
  e_12_0: frame(136, 136, lightningRing(3, 60, 3)),
  e_102_eye: frame(56, 50, place(-14, -9, brightDisc(9, '#fff27a')) + place(14, -9, brightDisc(9, '#fff27a'))),

  // Bolts of the second weapon Electricity
  ...animationFrames('aec_', 2, 50, 236, (_, i) => electricBolt(i, false)),
  ...animationFrames('aecs_', 2, 50, 236, (_, i) => electricBolt(i, true)),

  // Lasers of bosses, and the tails of the knife boss's knives
  ...animationFrames('l_b_', 3, 40, 40, (_, i) => bossLaser(i)),
  ...animationFrames('l_b_c_', 3, 90, 90, (_, i) => bossLaserFlash(i)),
  ektail_1001: frame(100, 26, streak(98, 24, '#ff8a3d')),
  // Shots of the allies
  friend2_bullet: frame(52, 52, place(0, 6, moonShot())),
  friend2_bullet_tail: frame(34, 72, trail(30, 70, '#b6a6ff')),
  friend3_bullet: frame(98, 54, place(0, 2, sickleShot())),
  friend4_bullet: frame(52, 92, petalShot()),
  friend4_bullet_tail: frame(60, 90, trail(54, 88, '#ffab2e')),

  ...digitFrames('n_1_', 60),
});
