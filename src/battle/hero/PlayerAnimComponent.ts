/** The charge that the equipped second weapon plays around the hero. */
import { Component, type Node } from '../../engine';

export class PlayerAnimComponent extends Component {
  /** All that the equipped weapon plays is loaded. */
  isReady = false;
  /** The mecha of the home screen. */
  mechaUINode: Node | null = null;

  preLoad(): void {}
  init(_uiNode: Node): void {}
  gameWillStart(): void {}
  playXuliAnim(_callback?: () => void): void {}
  hideXuliAnim(): void {}
  playOverAnim(_callback?: () => void): void {}
  showSawBackLight(): void {}
  playWingShow(): void {}
  loadMechaRes(): void {}
}
