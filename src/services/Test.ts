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
    const level = Number.parseInt(this.theme.text, 10);
    if (!GConfig.getLevelData(level)) {
      KVTools.error(`there is no level "${this.theme.text}"`);
      return;
    }
    TData.ThemeId = level;
    this.node.active = false;
    GValue.EntityWorld.gameStart(level);
  }
}
