/** Two overlays on the battle: one for the slow prop, and one for the ice boss's breath, which slows the hero. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import { act, Component, Skeleton } from '../../engine';

const SLOW = 'skel/skel_prop_slow/skel_prop_slow';
const FADE_SECONDS = 0.2;

export class EffectUI extends Component {
  skel_propSlow: Skeleton | null = null;
  skel_propSlow_player: Skeleton | null = null;

  init(): void {
    this.loadPropSlow();
  }

  loadPropSlow(): void {
    this.node.destroyChildren();
    this.skel_propSlow = this.addHiddenOverlay('propSlow');
    this.skel_propSlow_player = this.addHiddenOverlay('propSlowPlayer');
  }
  /** The overlay's width is scaled with the map, but not its height: all views are equally high. */
  private addHiddenOverlay(name: string): Skeleton {
    const overlay = addNode(this.node, name, { scaleX: GValue.MapScale, active: false }).getOrAdd(Skeleton);
    // if the overlay is visible already, its animation begins now: before, its skeleton was missing
    KVTools.loadSkel(SLOW, overlay, () => overlay.isValid && overlay.node.active && this.playAnimation(overlay));
    return overlay;
  }

  private playAnimation(overlay: Skeleton): void {
    if (overlay === this.skel_propSlow) overlay.loop('play');
    else {
      overlay.play('play2'); // the opening
      overlay.queueLoop('play');
    }
  }

  showPropSlowAnim(on: boolean): void {
    this.setShown(this.skel_propSlow, on);
  }
  showPropSlowPlayerAnim(on: boolean): void {
    this.setShown(this.skel_propSlow_player, on);
  }

  /** If the overlay is missing, this call only creates both overlays, hidden: the next call can show them. */
  private setShown(overlay: Skeleton | null, on: boolean): void {
    if (!overlay?.isValid) this.loadPropSlow();
    else if (on) this.show(overlay);
    else this.fadeOut(overlay);
  }

  /** If the overlay is visible already, its animation goes on. */
  private show(overlay: Skeleton): void {
    const { node } = overlay;
    node.stop(); // it may be fading out
    node.opacity = 255;
    if (node.active) return;
    node.active = true;
    this.playAnimation(overlay);
  }

  private fadeOut({ node }: Skeleton): void {
    node.stop();
    node.run(act.fadeTo(FADE_SECONDS, 0), act.set({ active: false }));
  }
}
