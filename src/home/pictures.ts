import { AtlasImages } from '../common/widgets/parts';

export const homeUI = new AtlasImages('images/homeUI/package_homeui', [
  'node_logo',
  'btn_start',
  'btn_setting',
  'icon_gold',
  'icon_power',
  'bg_counter', // dark pill behind a counter; the icon lies over its left end
  'node_gray', // stretched over the screen

  // Side buttons. The first six images belong to the offline gold
  'node_offline',
  'sp_offline_full',
  'sp_offline_recover_full',
  'node_offline_font_full',
  'node_offline_font_get',
  'ol',
  'gift_power',
  'gift_gold',
  'node_loginReward',
  'yearGiftNode',
  'node_rank',
  'rankRP',
  'node_addprogram',
  'node_cheat',

  // Page buttons: the left one of two (mirrored, it is the right one), and a single one. Then the marks above them
  'btn_sys_l',
  'btn_sys_c',
  'arrow_lvup',
  'arrow_try',

  // Texts of short messages
  'tip_font_power',
  'tip_font_offline',
  'tip_font_stage',
  'tip_font_gold',
  'tip_font_lvfull',
]);

export const propertyUI = new AtlasImages('images/propertyUI/package_propertyui', [
  'card', // paper behind an upgrade row
  'font_attack',
  'font_goldkill',
  'font_goldoffline',
  'icon_goldkill',
  'icon_goldoffline',
  'max_attack',
  'board_btn',
  'board_btn_gray',
  'board_btn_max',
  'icon_gold',
  'icon_gold_gray',
  'shine_line',
  'k', // two-edged looks of the main weapon

  'arrow',
  'node_arm1_arrowdown',
  'main_plate',
  'main_ring',
  'main_line_white',
  'main_line_gray',
  'main_shine_line',
  'main_shine_1',
  'main_shine_2',
]);

export const armsubUI = new AtlasImages('images/propertyUI/package_armsubui', [
  'as_bg',
  'as_line',
  'as_head_',
  'as_head_gray_',
  'as_star',
  'as_select',
  'as_shine',
  'as_shade',
  'as_line_white',
  'as_line_yellow_s_1',
  'as_line_yellow_s_2',
  'as_circle',
  'as_arrow',
]);

export const stageUI = new AtlasImages('images/StageUI/package_stageui', [
  'sui_bg',
  'sui_line',
  'sui_stage_pre',
  'sui_stage_cur',
  'sui_stage_next',
  'sui_icon_boss',
  'sui_btn_stage',
  'sui_icon_map',
]);
