/** For developers: starts the stage whose number is typed into the field. */
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { adjustScreen } from '../common/screen';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Component, EditBox } from '../engine';
import { TData } from '../save/TData';

export class Test extends Component {
  readonly theme = addNode(this.node, 'theme', { width: 200, height: 60, x: -80 }).getOrAdd(EditBox);

  override onLoad() {
    this.theme.text = String(TData.ThemeId);
  }
  override start() {
    adjustScreen(this.node);
  }

  onBtnClicked() {
    const stage = Number.parseInt(this.theme.text, 10);
    if (!GConfig.getLevelData(stage)) {
      KVTools.error(`there is no stage "${this.theme.text}"`);
      return;
    }
    TData.ThemeId = stage;
    this.node.active = false;
    GValue.EntityWorld.gameStart(stage);
  }
}
