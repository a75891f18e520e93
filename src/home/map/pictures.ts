/** The pictures of the stage map. The lands, `mm_bg_1_l` and so on, are measured in the atlas. */
import { Pictures } from '../../common/widgets/parts';

const STONE = [84, 80] as const;

export const mapUI = new Pictures('images/MainMapUI/package_mainmapui', {
  mm_bg_shield: [120, 16],
  mm_map_edge: [94, 44],
  mm_line_gray: [24, 14],
  mm_line_shine: [24, 14],

  mm_stage_normal_pass: STONE,
  mm_stage_normal_unlock: STONE,
  mm_stage_normal_lock: STONE,
  mm_stage_rescue_pass: STONE,
  mm_stage_rescue_unlock: STONE,
  mm_stage_rescue_lock: STONE,
  mm_stage_boss_pass: STONE,
  mm_stage_boss_lock: STONE,
  mm_stage_gold_pass: STONE,
  mm_stage_gold_lock: STONE,
  mm_stage_last: [84, 74],
  mm_boss_: [82, 84],

  mm_shine_rotate: [170, 170],
  mm_shine_circle: [96, 80],
  mm_shine_role: [80, 130],
  mm_shine_unlock: [130, 112],
  mm_help: [118, 66],

  mm_board_bg: [476, 368],
  mm_board_shine: [476, 143],
  mm_board_font_again: [260, 36],
  mm_board_btn_ok: [187, 88],
  mm_board_btn_cancel: [187, 88],
});
