import { AtlasImages } from '../../common/widgets/parts';

/** Images of the HUD and of the revive offer. Other popups and screens use some of them, too. */
export const hudImages = new AtlasImages('images/gameUI/package_gameui', [
  // Top of the screen
  'b_back',
  'fd',
  'fg',
  'proBg',
  'pro0',
  'pro1',
  'pStart',
  'pPro',
  'pause',
  'pFinish',
  'gold',
  'tray',
  'status',
  'sp_',
  'spf_',
  // Black images for overlays and bars
  'black',
  'hei',

  // Announcements, boss card, falling stones
  'bg0',
  'f0',
  'icon1',
  'bg3',
  'f3',
  'icon4',
  'line4',
  'bg4',
  'dianji',
  'block',
  'dust',

  // Icon "x10": the chance of ten times the gold
  'light1',
  'ico10',

  // Revive offer and other popups
  'video',
  'share',
  'paper',
  'pass',
  'arrow',
  'p0',
  'p1',
  'b_revive',
  'f_revive',
  'revive_bg1',
  'revive_bg2',
  'gb',
]);

export const guideImages = new AtlasImages('images/guideUI/package_guideui', [
  'guide_hand',
  'guide_circle',
  'guide_rect',
  'guide_btn_ok',
]);
