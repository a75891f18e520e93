/** Two overlays on the battle: one while the slow prop works, one while the ice boss slows the hero. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import { act, Component, Skeleton } from '../../engine';

const SLOW = 'skel/skel_prop_slow/skel_prop_slow';
const FADE_SECONDS = 0.2;

const playOnMap = (overlay: Skeleton) => overlay.play('play', true);
const playOnHero = (overlay: Skeleton) => {
  overlay.play('play2');
  overlay.queue('play', true);
};

export class EffectUI extends Component {
  skel_propSlow: Skeleton | null = null;
  skel_propSlow_player: Skeleton | null = null;

  init(): void {
    this.loadPropSlow();
  }

  loadPropSlow(): void {
    this.node.destroyChildren();
    this.skel_propSlow = this.addOverlay('propSlow', playOnMap);
    this.skel_propSlow_player = this.addOverlay('propSlowPlayer', playOnHero);
  }
  /** Only the width is scaled with the map: all views have the same height. */
  private addOverlay(name: string, begin: (overlay: Skeleton) => void): Skeleton {
    const overlay = addNode(this.node, name, { scaleX: GValue.MapScale, active: false }).getOrAdd(Skeleton);
    // if the overlay was shown before its skeleton has loaded, the animation begins now
    KVTools.loadSkel(SLOW, overlay, () => overlay.isValid && overlay.node.active && begin(overlay));
    return overlay;
  }

  showPropSlowAnim(on: boolean): void {
    this.setShown(this.skel_propSlow, on, playOnMap);
  }
  showPropSlowPlayerAnim(on: boolean): void {
    this.setShown(this.skel_propSlow_player, on, playOnHero);
  }

  /** Fades an overlay out, or shows it. If it is visible already, its animation goes on. */
  private setShown(overlay: Skeleton | null, on: boolean, begin: (overlay: Skeleton) => void): void {
    if (!overlay?.isValid) {
      this.loadPropSlow();
      return;
    }

    const { node } = overlay;
    node.stop();
    if (!on) {
      node.run(act.fadeTo(FADE_SECONDS, 0), act.set({ active: false }));
      return;
    }

    node.opacity = 255;
    if (node.active) return;
    node.active = true;
    begin(overlay);
  }
}
