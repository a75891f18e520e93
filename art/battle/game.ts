/** Atlas with images of the hero, knives, second weapons, allies, props, warnings and explosions. */
import { filled, gradientDisc, silhouette } from '../kit/draw';
import { animationFrames, croppedFrame, type Frames, frame, numberedFrames } from '../kit/frames';
import { box, star } from '../kit/outline';
import { lighter, palette, shadowColor } from '../kit/palette';
import { golden, text } from '../kit/type';
import { ally } from './allies';
import { armour, bladeFlames, fireRing, heroIceColors, laserBlade, ordinaryBladeFrames, wingBlade } from './blades';
import { digitFrames } from './digits';
import { explosion, groundCracks, knifeClashFlash, missile, trail, wheelTrack } from './effects';
import { hero, lastWeapon } from './hero';
import { foreignKnife, knife, knifeGlow, OUTLINE_COUNT } from './knives';
import { goldenStar, prop, props, protectiveBubble, ringGlow, roundWarning, rushStrip } from './props';
import { shadow } from './shadows';
import {
  electricRing,
  holySword,
  iceCrystal,
  laserBeam,
  laserHitFlash,
  laserStartFlash,
  sawWheel,
  swordLight,
  tentacleDart,
} from './strikes';

export const density = 1.5;
export const quality = 74;
/** Frames that load first: what a new player sees on the home screen, and the hero's trail when it leaves. */
export const first = /^(h0|k1|MapShield|pTail)$/;
/** Frames that other players' home screens can show, too: the hero with each weapon, knives, blades and allies. */
export const home = /^(h\d+|kd?\d+|dw\d+|dw[24]_0|dw10_[01]|friend\d_role_s|ft1)$/;
/**
 * The anchors make this match whole names: `kl1` does not take `kl10`, and `strong` does not take
 * `strongDW`. The names are keys of the record that `frames` returns, so a key renamed there must
 * be renamed here too, or it silently drops out of the group.
 */
export const second = /^(KnifeRivalEffect|font|kl1|k_p_shine|strong|pa1_3|prop_f_1)$/;
export const trims = true;

/**
 * The upper part of the letters is cream and the lower part takes the prop's own colour, 15%
 * lighter. An `id` without an entry in `props` would throw here; the call in `frames` passes 1 to
 * 4.
 */
const propCaptionFrame = (id: number) => {
  const { word, color } = props[id]!;
  return frame(190, 52, text(word, { size: 40, fill: '#fffbe2', lowerFill: lighter(color, 0.15) }));
};
/** A ring of light; `edge` is the share of the radius at which it is brightest. */
const lightRing = (radius: number, edge: number, color: string) =>
  gradientDisc(radius, [
    [edge * 0.6, color, 0],
    [edge, color, 0.85],
    [1, color, 0],
  ]);
/**
 * Strongest in the middle and clear at the rim, unlike `lightRing`, which is clear in the middle.
 * A smaller `ry` flattens the disc: radius 49 with `ry` 27 covers 98 x 54 units, which leaves one
 * unit on each side of the 100 x 56 frame of `dw9_light`.
 */
const softDisc = (radius: number, color: string, ry = radius) =>
  gradientDisc(
    radius,
    [
      [0, color, 0.95],
      [1, color, 0],
    ],
    ry,
  );

/** Half the resolution, for images that need no sharp edges. */
const halfResolution = { detail: 0.5 };

/**
 * The range comes from the headgear table in the hero's module, so a weapon added there gets its
 * plain and its boosted image here without a change. Number 0 is the hero without a second weapon.
 */
const heroFrames = (): Frames => ({
  ...numberedFrames('h', 0, lastWeapon, (weapon) => frame(86, 95, hero(weapon))),
  ...numberedFrames('hs', 0, lastWeapon, (weapon) => frame(86, 95, hero(weapon, true))),
  protect: frame(128, 128, protectiveBubble()),
  pTail: frame(66, 90, trail(60, 88, '#ffd27a')),
});

/** Glows of the hero's knives: first those of the curved outlines, then those of the two-edged ones. */
const knifeGlows = Array.from({ length: 2 * OUTLINE_COUNT }, (_, i) =>
  frame(81, 47, knifeGlow(1 + (i % OUTLINE_COUNT), i >= OUTLINE_COUNT)),
);
/**
 * The 31 looks are six materials of five looks and one look of a seventh. Glows depend on the
 * outline alone, so looks share them: 1, 11, 21 and 31 all take index 0, and their two-edged
 * versions take index `OUTLINE_COUNT`. A glow frame is 16 units wider and higher than a knife
 * frame, 8 on each side, as room for the widest stroke of the glow.
 */
const knifeFrames = (): Frames => ({
  ...numberedFrames('k', 1, 31, (look) => frame(65, 31, knife(look))),
  ...numberedFrames('kd', 1, 31, (look) => frame(65, 31, knife(look, true))),
  ...numberedFrames('kl', 1, 31, (look) => knifeGlows[(look - 1) % OUTLINE_COUNT]!),
  ...numberedFrames('kld', 1, 31, (look) => knifeGlows[OUTLINE_COUNT + ((look - 1) % OUTLINE_COUNT)]!),
  ew1: frame(65, 31, foreignKnife('boss')),
  fk1: frame(65, 31, foreignKnife('ally1')),
  fk4: frame(65, 31, foreignKnife('ally4')),
  fks1: frame(70, 30, shadow(34, 14)),
  strong: frame(332, 332, ringGlow(130, '#ff5f3d'), halfResolution),
  k_p_shine: frame(60, 58, goldenStar()),
  KnifeRivalEffect: frame(124, 124, knifeClashFlash()),
});

/**
 * Drawings are strings, so `+` stacks them, with the later one on top. The ring of `dws2_0` is
 * such a pair: radius 98 is brightest at about 84 units from the middle, and radius 80 at 64.
 * Rings and soft glows take half the resolution, while blades and other sharp shapes keep the full
 * one. `ordinaryBladeFrames` is spread first, so an entry below with the same name would replace
 * one of its frames.
 */
const weaponFrames = (): Frames => ({
  ...ordinaryBladeFrames(),
  dw2: frame(90, 38, laserBlade()),
  dws2: frame(110, 38, laserBlade(true)),
  dw7: frame(225, 115, wingBlade()),
  dws7: frame(225, 115, wingBlade(true)),
  dw10: frame(46, 76, armour.plate()),
  dw10_0: frame(60, 70, armour.back()),
  dw10_1: frame(36, 34, armour.hand()),
  dw10_2: frame(66, 40, armour.wing()),
  dw10_3: frame(24, 54, armour.fin()),
  dw10_4: frame(14, 86, armour.rail()),
  dw10_w: frame(66, 106, armour.flash()),
  dws1_0: frame(50, 76, bladeFlames()),
  dws1_1: frame(256, 256, fireRing('#4f8dff', '#c9ecff'), halfResolution),
  dws3_0: frame(256, 256, fireRing('#ff5a2e', '#ffd45a'), halfResolution),
  strongDW: frame(220, 220, ringGlow(77, '#ff5f3d'), halfResolution),
  dw2_0: frame(150, 150, lightRing(74, 0.82, '#ff6ac4'), halfResolution),
  dws2_0: frame(200, 200, lightRing(98, 0.86, '#ff4fb4') + lightRing(80, 0.8, '#ffc4ea'), halfResolution),
  dw2_1_0: frame(30, 54, laserBeam(14)),
  dw2_1_1: frame(36, 54, laserBeam(17, '#ff8a3d')),
  dws2_1_0: frame(48, 54, laserBeam(23)),
  ...animationFrames('dw2_2_', 2, 56, 56, (_, i) => laserStartFlash(i)),
  ...animationFrames('dw2_3_', 3, 84, 84, (_, i) => laserHitFlash(i)),
  dw4_0: frame(250, 250, electricRing(false), halfResolution),
  dws4_0: frame(250, 250, electricRing(true), halfResolution),
  dws5_0: frame(256, 256, fireRing(heroIceColors.shade, heroIceColors.base), halfResolution),
  ...animationFrames('dw_ice_', 8, 105, 102, iceCrystal, true),
  dw6_0: frame(92, 92, sawWheel(false)),
  dws6_0: frame(92, 92, sawWheel(true)),
  dws6_1: frame(256, 256, fireRing('#2fb84a', '#c8ff7a'), halfResolution),
  dw6_light: frame(
    110,
    110,
    softDisc(54, '#b8ff9e') + filled(star(12, 50, 38), '#eaffd8', 'opacity=".7"'),
    halfResolution,
  ),
  dw8_0: frame(200, 200, lightRing(98, 0.86, '#ff7ac0') + lightRing(70, 0.86, '#ffd0e8'), halfResolution),
  dw8_1: frame(56, 110, tentacleDart()),
  dw7_light: frame(225, 115, silhouette(wingBlade(), '#ffffff')),
  dw9_0: frame(140, 340, holySword(false)),
  dw9_1: frame(140, 340, holySword(true)),
  dw9_2: frame(240, 240, swordLight()),
  dw9_light: frame(100, 56, softDisc(49, '#fff0a8', 27), halfResolution),
});

/**
 * The plain images of the allies and their white versions use the same drawing and the same frame
 * size, so one covers the other exactly. Changing the size of one without the other would shift
 * them apart.
 */
const allyFrames = (): Frames => {
  // Fills the shape of the ally with white; `kind` is the number that `ally` takes.
  const whiteFrame = (kind: number) => frame(80, 76, silhouette(ally(kind), '#ffffff'));
  // One frame object that serves under two names below, so a change to it affects both companions.
  const companionShadow = frame(84, 52, shadow(41, 25));
  return {
    f1: frame(80, 76, ally(1)),
    friend2_role: frame(80, 76, ally(2)),
    f3: frame(80, 76, ally(3)),
    f4: frame(80, 76, ally(4)),
    ...Object.fromEntries(['fs1', 'fs3', 'fs4'].map((name) => [name, frame(76, 68, shadow(37, 33))])),
    ft1: frame(56, 90, trail(50, 88, '#ffffff')),
    friend_white: whiteFrame(1),
    friend2_white: whiteFrame(2),
    friend3_white: whiteFrame(3),
    friend2_role_s: companionShadow,
    friend3_role_s: companionShadow,
  };
};

/**
 * Built once when the module loads, because `frames` uses these objects twice, as `mlb_` and as
 * `bomb_`. The progress passed to `explosion` runs from 0 in frame 0 to 0.92 in frame 7, so the
 * series ends shortly before 1; frame 3 gets about 0.39.
 */
const explosions = numberedFrames('mlb_', 0, 7, (i) => frame(200, 200, explosion((i / 7) * 0.92), halfResolution));

/**
 * Later entries win if two groups use the same name, so names must differ across the groups.
 * Skipping frame 5 shifts the numbers of the bomb: `bomb_5` is `mlb_6`, and `bomb_6` is `mlb_7`.
 * The disc of `MapShield` is larger than its 72 x 128 frame, which crops it: the corners lie at
 * 0.98 of the radius and get nearly the full 0.35 opacity, while the middles of the edges lie near
 * 0.7 and stay much clearer.
 */
export const frames = (): Frames => ({
  ...heroFrames(),
  ...knifeFrames(),
  ...weaponFrames(),
  ...allyFrames(),

  ...numberedFrames('prop', 1, 4, (id) => frame(120, 121, prop(id))),
  ...numberedFrames('prop_f_', 1, 4, propCaptionFrame),
  invicible: frame(290, 52, text('INVINCIBLE', { size: 40, ...golden })),
  pa1_3: frame(120, 120, softDisc(60, '#fff6d8'), halfResolution),

  enemy_warning: frame(200, 200, roundWarning('exclamation mark')),
  missile_warning: frame(200, 200, roundWarning('crosshair')),
  groundflaw: frame(150, 110, groundCracks(shadowColor)),
  missile: frame(60, 108, missile()),
  missile_groundflaw: frame(170, 130, softDisc(84, shadowColor, 64) + groundCracks('#120a24'), halfResolution),
  ...explosions,
  // `bomb_0` to `bomb_6` are the explosion `mlb_` without its frame 5.
  ...Object.fromEntries([0, 1, 2, 3, 4, 6, 7].map((from, i) => [`bomb_${i}`, explosions[`mlb_${from}`]!])),
  red_line: frame(16, 240, rushStrip(16, 240)),
  path_line: frame(44, 230, wheelTrack(44, 230)),
  white_line: frame(6, 16, filled(box(-3, -8, 6, 16), palette.cream)),

  // Two dark overlays, which the game stretches until they cover the view, and the text of the slow motion
  shield1: frame(16, 16, filled(box(-8, -8, 16, 16), shadowColor, 'opacity=".72"')),
  MapShield: croppedFrame(
    72,
    128,
    gradientDisc(
      52,
      [
        [0.55, shadowColor, 0],
        [1, shadowColor, 0.35],
      ],
      92,
    ),
  ),
  font: frame(330, 52, text('Touch to go on', { size: 34 })),

  ...digitFrames('n_1_', 68),
});
