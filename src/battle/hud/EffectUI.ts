/** Two overlays on the battle: one while the slow prop works, one while the ice boss slows the hero. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import { act, Component, Skeleton } from '../../engine';

const SLOW = 'skel/skel_prop_slow/skel_prop_slow';
/** Seconds in which an overlay fades out. */
const FADE = 0.2;

const startMap = (veil: Skeleton) => veil.play('play', true);
const startPlayer = (veil: Skeleton) => {
  veil.play('play2');
  veil.queue('play', true);
};

export class EffectUI extends Component {
  skel_propSlow: Skeleton | null = null;
  skel_propSlow_player: Skeleton | null = null;

  init(): void {
    this.loadPropSlow();
  }

  loadPropSlow(): void {
    this.node.destroyChildren();
    this.skel_propSlow = this.addVeil('propSlow', startMap);
    this.skel_propSlow_player = this.addVeil('propSlowPlayer', startPlayer);
  }
  /** Only the width is scaled with the map: all views have the same height. */
  private addVeil(name: string, begin: (veil: Skeleton) => void): Skeleton {
    const veil = addNode(this.node, name, { scaleX: GValue.MapScale, active: false }).getOrAdd(Skeleton);
    // if the overlay was shown before its skeleton has loaded, the animation begins now
    KVTools.loadSkel(SLOW, veil, () => veil.isValid && veil.node.active && begin(veil));
    return veil;
  }

  showPropSlowAnim(on: boolean): void {
    this.show(this.skel_propSlow, on, startMap);
  }
  showPropSlowPlayerAnim(on: boolean): void {
    this.show(this.skel_propSlow_player, on, startPlayer);
  }

  /** Fades an overlay out, or shows it. If it is visible already, its animation goes on. */
  private show(veil: Skeleton | null, on: boolean, begin: (veil: Skeleton) => void): void {
    if (!veil?.isValid) {
      this.loadPropSlow();
      return;
    }
    const { node } = veil;
    node.stop();
    if (!on) {
      node.run(act.fadeTo(FADE, 0), act.set({ active: false }));
      return;
    }
    node.opacity = 255;
    if (node.active) return;
    node.active = true;
    begin(veil);
  }
}
