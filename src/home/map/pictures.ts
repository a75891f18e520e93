/** Images of the stage map's atlas, except those of lands (`mm_bg_1_l` and so on) and digits (`n_2_0` and so on). */
import { AtlasImages } from '../../common/widgets/parts';

export const mapUI = new AtlasImages('images/MainMapUI/package_mainmapui', [
  'mm_bg_shield',
  'mm_map_edge',
  'mm_line_gray',
  'mm_line_shine',

  'mm_stage_normal_pass',
  'mm_stage_normal_unlock',
  'mm_stage_normal_lock',
  'mm_stage_rescue_pass',
  'mm_stage_rescue_unlock',
  'mm_stage_rescue_lock',
  'mm_stage_boss_pass',
  'mm_stage_boss_lock',
  'mm_stage_gold_pass',
  'mm_stage_gold_lock',
  'mm_stage_last',
  'mm_boss_',

  'mm_shine_rotate',
  'mm_shine_circle',
  'mm_shine_role',
  'mm_shine_unlock',
  'mm_help',

  'mm_board_bg',
  'mm_board_shine',
  'mm_board_font_again',
  'mm_board_btn_ok',
  'mm_board_btn_cancel',
]);
