/** The strip of stages on the home screen: the current one, up to two before and two after it, and the map's button. */
import { Enum_Num } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { StageType } from '../common/Types';
import { addNode, addNumber } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { ConfigLevelData } from '../config/records/stages';
import { Component, type Node } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { stageUI } from './pictures';

const slots = [
  { frame: 'sui_stage_pre', x: -160, scale: 0.8 },
  { frame: 'sui_stage_pre', x: -90, scale: 1 },
  { frame: 'sui_stage_cur', x: 0, scale: 1 },
  { frame: 'sui_stage_next', x: 90, scale: 1 },
  { frame: 'sui_stage_next', x: 160, scale: 0.8 },
] as const;
const CURRENT_SLOT = 2;

export class StageUI extends Component {
  readonly bar = stageUI.addStretched(this.node, 'sui_bg');
  readonly line = stageUI.add(this.node, 'sui_line');
  readonly nodes_stage = slots.map(({ frame, x, scale }, i) =>
    stageUI.add(this.node, frame, { x, scale }, `stage_${i + 1}`),
  );
  readonly node_mainmap = addNode(this.node, 'mainmap', { x: 260 });
  readonly btn_mainmap = stageUI.add(this.node_mainmap, 'sui_btn_stage');
  readonly icon_mainmap = stageUI.add(this.node_mainmap, 'sui_icon_map', { y: 63 });

  override onLoad(): void {
    const openMap = () => GFunc.popup_mainmap();
    for (const button of [this.btn_mainmap, this.icon_mainmap])
      GFunc.set_click(button, openMap, this, { pressAnimation: true });
    GFunc.adjustScreen(this.node);
    // the bar reaches from edge to edge, however wide the view is
    this.bar.width = Math.max(this.bar.width, GValue.Size_View.width / this.node.scaleX);
  }

  init(_stage: number): void {
    this.nodes_stage.forEach((slot, i) => {
      const row = GConfig.getLevelData(TData.getStage() - CURRENT_SLOT + i);
      slot.active = row !== undefined;
      slot.destroyChildren();
      if (row) addStageLabel(slot, row);
    });

    this.node_mainmap.active = GFunc.is_mainmap_unlock();
  }
}

function addStageLabel(slot: Node, { type, level }: ConfigLevelData): void {
  if (type === StageType.Boss) stageUI.add(slot, 'sui_icon_boss', { y: 5 }, 'mark');
  else
    addNumber(addNode(slot, 'mark', { y: 5 }), Enum_Num.Blood, {
      atlas: GValue.Atlas_HomeUI,
      spacing: 1,
      scale: 0.3,
    }).setNum(level);
}
