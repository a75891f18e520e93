/** Base class of components that show something on their node, or clip it. */
import { Component } from '../node/Component';
import { Changed, markChanged } from '../node/changes';

export abstract class Drawn extends Component {
  override onEnable(): void {
    this.redraw();
  }
  override onDisable(): void {
    this.redraw();
  }

  protected redraw(): void {
    markChanged(this.node, Changed.Content);
  }
}
