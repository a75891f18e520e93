/** Two veils over the battle: one while the slow prop runs, one while the ice boss slows the hero. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import { act, Component, Skeleton } from '../../engine';

const SLOW = 'skel/skel_prop_slow/skel_prop_slow';
/** Seconds. */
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
  /** Narrowed with the map, not lowered: the view is as high as ever. */
  private addVeil(name: string, begin: (veil: Skeleton) => void): Skeleton {
    const veil = addNode(this.node, name, { scaleX: GValue.MapScale, active: false }).getOrAdd(Skeleton);
    // what was shown before its pictures came begins with them
    KVTools.loadSkel(SLOW, veil, () => veil.isValid && veil.node.active && begin(veil));
    return veil;
  }

  showPropSlowAnim(on: boolean): void {
    this.show(this.skel_propSlow, on, startMap);
  }
  showPropSlowPlayerAnim(on: boolean): void {
    this.show(this.skel_propSlow_player, on, startPlayer);
  }

  /** A veil that is up already keeps its animation. */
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
