/** Base class of components that show something on their node, or clip it. */
import { Component } from '../node/Component';
import { Changed, markChanged } from '../node/changes';

export abstract class Drawn extends Component {
  override onEnable(): void {
    this.requestRedraw();
  }
  override onDisable(): void {
    this.requestRedraw();
  }

  protected requestRedraw(): void {
    markChanged(this.node, Changed.Content);
  }
}
