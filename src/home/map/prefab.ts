/** The empty map: the dark around it, and the board that offers a passed stage once more. */
import { gameUI } from '../../battle/hud/pictures';
import { addLabel, addShield, group, INK, type Place } from '../../common/widgets/parts';
import { type Color, type Label, type Node, TouchBlocker } from '../../engine';
import { MainMapUI } from '../MainMapUI';
import { mapUI } from './pictures';

const YELLOW: Color = { r: 247, g: 255, b: 0 };

export function buildMainMapUI(root: Node): void {
  const map = root.getOrAdd(MainMapUI);
  const addVeil = (parent: Node, name: string) =>
    gameUI.stretch(parent, 'hei', { width: 2000, height: 2000, opacity: 200 }, name);
  map.node_gray = addVeil(root, 'node_gray');
  map.node_ui = group(root, 'node_ui');
  map.node_shield = addShield(root, 'node_shield');
  map.node_gray_popup = group(root, 'node_gray_popup', { active: false });
  addVeil(map.node_gray_popup, 'veil').getOrAdd(TouchBlocker);

  const board = mapUI.add(map.node_gray_popup, 'mm_board_bg');
  map.node_board = board;
  mapUI.add(board, 'mm_board_shine', { y: 20 });
  mapUI.add(board, 'mm_board_font_again', { y: 19 });
  map.label_level_num = addTitle(board, 'label_level_num', '', { y: 140, color: YELLOW });
  addTitle(board, 'label_level', '    Level', { x: 50, y: 140 });
  map.btn_ok = mapUI.add(board, 'mm_board_btn_ok', { x: 110, y: -120 }, 'btn_ok');
  map.btn_cancel = mapUI.add(board, 'mm_board_btn_cancel', { x: -110, y: -120 }, 'btn_cancel');
}

function addTitle(parent: Node, name: string, text: string, look: Place): Label {
  const label = addLabel(parent, name, text, 30, look);
  label.font = 'Lilita One';
  label.outline = { width: 6, color: INK };
  return label;
}
