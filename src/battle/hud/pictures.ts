/** The pictures of the battle's screens. */
import { Pictures } from '../../common/widgets/parts';

/** Plain dark, stretched over the screen. */
const DARK = [8, 8] as const;

/** HUD and revive offer. */
export const gameUI = new Pictures('images/gameUI/package_gameui', {
  // The top of the screen
  b_back: [46, 46],
  fd: [110, 36],
  fg: [30, 30],
  proBg: [510, 43],
  pro0: [467, 34],
  pro1: [467, 34],
  pStart: [20, 20],
  pPro: [40, 40],
  pause: [32, 32],
  pFinish: [32, 32],
  gold: [36, 36],
  tray: [40, 40],
  status: [52, 52],
  sp_: [36, 36],
  spf_: [60, 18],
  black: DARK,
  hei: DARK,

  // Warnings
  bg0: [800, 124],
  f0: [400, 70],
  icon1: [70, 62],
  bg3: [800, 229],
  f3: [300, 110],
  icon4: [70, 70],
  line4: [4, 59],
  bg4: [521, 77],
  dianji: [325, 80],
  block: [90, 90],
  dust: [30, 40],

  // The mark of a ten-times enemy
  light1: [110, 110],
  ico10: [60, 60],

  // Revive offer
  video: [60, 44],
  share: [56, 56],
  pass: [26, 26],
  arrow: [26, 26],
  p0: [160, 160],
  p1: [160, 160],
  b_revive: [282, 132],
  f_revive: [130, 40],
  revive_bg1: [40, 202],
  gb: [100, 100],
});

/** Tutorial. */
export const guideUI = new Pictures('images/guideUI/package_guideui', {
  guide_hand: [126, 131],
  guide_circle: [191, 192],
  guide_rect: [204, 133],
  guide_btn_ok: [276, 126],
});
