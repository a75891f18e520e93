/** The pictures of the home screens by atlas, each with its size in units. */
import { Pictures } from '../common/widgets/parts';

export const homeUI = new Pictures('images/homeUI/package_homeui', {
  node_logo: [400, 160],
  btn_start: [280, 100],
  btn_setting: [88, 88],
  icon_gold: [60, 60],
  icon_power: [60, 60],
  /** Dark pill behind a counter; the icon lies over its left end. */
  bg_counter: [168, 54],
  /** Stretched over the screen. */
  node_gray: [64, 64],

  // Side buttons; the pictures of the store lie over each other
  node_offline: [96, 96],
  sp_offline_full: [96, 96],
  sp_offline_recover_full: [96, 96],
  node_offline_font_full: [90, 30],
  node_offline_font_get: [104, 30],
  ol: [120, 120],
  gift_power: [96, 96],
  gift_gold: [96, 96],
  node_loginReward: [96, 96],
  yearGiftNode: [96, 96],
  node_rank: [96, 96],
  rankRP: [28, 28],
  node_addprogram: [96, 96],
  node_cheat: [96, 96],

  // Page buttons: the left one of two, which is also mirrored, and a single one. They reach 50 below the screen
  btn_sys_l: [256, 300],
  btn_sys_c: [256, 300],
  arrow_lvup: [60, 62],
  arrow_try: [120, 74],

  // Tips
  tip_font_power: [440, 44],
  tip_font_offline: [480, 44],
  tip_font_stage: [420, 44],
  tip_font_gold: [360, 44],
  tip_font_lvfull: [290, 44],
});

export const propertyUI = new Pictures('images/propertyUI/package_propertyui', {
  /** Paper behind an upgrade row. */
  card: [660, 136],
  font_attack: [130, 34],
  font_goldkill: [230, 34],
  font_goldoffline: [230, 34],
  icon_goldkill: [84, 84],
  icon_goldoffline: [84, 84],
  max_attack: [90, 40],
  board_btn: [230, 96],
  board_btn_gray: [230, 96],
  board_btn_max: [230, 96],
  icon_gold: [44, 44],
  icon_gold_gray: [44, 44],
  shine_line: [120, 30],
  /** Two-edged looks of the main weapon. */
  k: [65, 31],

  // The strip of looks
  arrow: [56, 56],
  node_arm1_arrowdown: [48, 30],
  main_line_white: [8, 8],
  main_line_gray: [8, 8],
  main_shine_line: [60, 20],
  main_shine_1: [64, 64],
  main_shine_2: [64, 64],
});

export const armsubUI = new Pictures('images/propertyUI/package_armsubui', {
  as_bg: [1000, 16],
  as_line: [1000, 34],
  as_head_: [97, 97],
  as_head_gray_: [97, 97],
  as_star: [22, 22],
  as_select: [118, 118],
  as_shine: [118, 118],
  as_shade: [40, 40],
  as_line_white: [14, 6],
  as_line_yellow_s_1: [24, 10],
  as_line_yellow_s_2: [24, 10],
  as_circle: [18, 18],
  as_arrow: [26, 14],
});

export const stageUI = new Pictures('images/StageUI/package_stageui', {
  sui_bg: [720, 54],
  sui_line: [482, 10],
  sui_stage_pre: [46, 51],
  sui_stage_cur: [61, 67],
  sui_stage_next: [46, 51],
  sui_icon_boss: [46, 46],
  sui_btn_stage: [92, 50],
  sui_icon_map: [99, 77],
});
