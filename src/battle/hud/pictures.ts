import { AtlasImages } from '../../common/widgets/parts';

/** HUD and revive offer. */
export const gameUI = new AtlasImages('images/gameUI/package_gameui', [
  // The top of the screen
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
  // Plain dark, stretched over the screen
  'black',
  'hei',

  // Warnings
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

  // The mark of a ten-times enemy
  'light1',
  'ico10',

  // Revive offer
  'video',
  'share',
  'pass',
  'arrow',
  'p0',
  'p1',
  'b_revive',
  'f_revive',
  'revive_bg1',
  'gb',
]);

/** Tutorial. */
export const guideUI = new AtlasImages('images/guideUI/package_guideui', [
  'guide_hand',
  'guide_circle',
  'guide_rect',
  'guide_btn_ok',
]);
