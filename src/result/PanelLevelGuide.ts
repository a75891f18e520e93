/** The popup that explains the controls in stage 1: drag to move, lift the finger to slow time down. */
import { guideImages, hudImages } from '../battle/hud/pictures';
import { KVTools } from '../common/KVTools';
import { addNode } from '../common/widgets/parts';
import { act, Component, Skeleton, TouchBlocker } from '../engine';
import { GFunc } from '../services/GFunc';

/** Seconds until the player can close the popup, even if its animation is still loading. */
const LONGEST_WAIT = 8;

export class PanelLevelGuide extends Component {
  readonly node_gray = hudImages.addStretched(
    this.node,
    'black',
    { width: 2000, height: 2000, opacity: 100 },
    'gray',
    'sliced',
  );
  readonly ui = addNode(this.node, 'ui');
  readonly skel_levelguide = addNode(this.ui, 'skel').getOrAdd(Skeleton);
  readonly node_close = guideImages.add(this.ui, 'guide_btn_ok', { active: false, y: -450 }, 'close');

  private callback_close: (() => void) | null = null;

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
    this.node_gray.getOrAdd(TouchBlocker);
    GFunc.set_click(this.node_close, this.close, this);
  }

  init(closed: () => void): void {
    this.callback_close = closed;
    this.play_action();
  }

  /** The close button appears when the animation has played once, or after `LONGEST_WAIT` if it is still loading. */
  play_action(): void {
    const skeleton = this.skel_levelguide;
    const longestWait = this.after(LONGEST_WAIT, () => this.showCloseButton());
    const play = () => {
      longestWait.stop();
      if (skeleton.isValid) skeleton.loop('play');
    };
    skeleton.onComplete(this.showCloseButton, this);
    // if loading fails, `play` starts an empty animation: it ends after a second, and then the button appears
    KVTools.loadSkel('skel/skel_levelguide/skel_levelguide', skeleton, play, play);
  }
  private showCloseButton(): void {
    if (this.node_close.active) return;
    Object.assign(this.node_close, { active: true, opacity: 0 });
    this.node_close.run(act.fadeTo(1, 255));
  }

  close(): void {
    if (!this.node_close.active) return;

    const { callback_close } = this;
    this.callback_close = null;
    callback_close?.();
    this.node.destroy();
  }
}
