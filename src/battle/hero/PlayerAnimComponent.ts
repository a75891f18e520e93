/** Plays the charge-up animations of second weapons around the hero. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { KVTools } from '../../common/KVTools';
import { DWType } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import { act, Component, engine, type Node, type Rig, Skeleton } from '../../engine';
import { TData } from '../../save/TData';
import { traitsOf } from '../deputy/traits';
import type { Charge } from '../deputy/WeaponTraits';

const SAW_LIGHTS = 5;
const MECHA_LEAVES = 'over1';

type Callback = () => void;

export class PlayerAnimComponent extends Component {
  isReady = false;

  /** The skeletons played here, by weapon, in the order of `Charge.skeletons`. Gaps: files that are still loading. */
  private readonly skeletons = new Map<number, Skeleton[]>();
  private readonly callbacks = new Map<number, Callback | undefined>();
  private mechaOverCall: Callback | undefined;
  private readonly sawLights: Node[] = [];
  private tentaclesPulse: Node | null = null;

  /** Loads the charge-up animation of the equipped second weapon; the stage waits until `isReady`. */
  gameWillStart(): void {
    const weapon = TData.getCurSubFun();
    if (weapon === DWType.Saw) {
      while (this.sawLights.length < SAW_LIGHTS) this.sawLights.push(this.addHiddenImage('dw6_light'));
    }
    if (weapon === DWType.Tentacles) this.tentaclesPulse ??= this.addHiddenImage('dw8_0', 101);

    this.isReady = false;
    this.loadSkeletons(weapon, () => {
      this.isReady = true;
    });
  }

  /** Loads the suit of the second weapon Mecha early, because the home screen shows it, too. */
  loadMechaRes(): void {
    // loading again would hide a suit that is being shown
    if (!this.mechaUINode) this.loadSkeletons(DWType.Mecha, () => {});
  }

  get mechaUINode(): Node | null {
    return this.skeletons.get(DWType.Mecha)?.[0]?.node ?? null;
  }

  private addHiddenImage(frame: string, z = 0): Node {
    return addImage(this.node, frame, { z, opacity: 0 });
  }

  private loadSkeletons(weapon: number, done: Callback): void {
    const { charge } = traitsOf(weapon);
    if (!charge) {
      done();
      return;
    }

    let filesLeft = charge.skeletons.length;
    charge.skeletons.forEach(({ path, playedByWeapon }, index) => {
      const request = () =>
        engine.assets.load('skeleton', path, (error, data) => {
          // the scene may have been destroyed while the file was loading
          if (!this.isValid) return;
          if (!data) KVTools.error(`load_skel error${error?.message}`, path);
          const mayComeLater = !data && !error?.final;
          if (mayComeLater) {
            request(); // after several failures, `load` waits before it tries again
            return;
          }

          // files that the weapon plays itself are only loaded in advance; without its file (`data`), a skeleton shows
          // nothing, but still reports the end of its animation
          if (!playedByWeapon) this.setUpHiddenSkeleton(weapon, charge, index, data);
          filesLeft--;
          if (filesLeft === 0) done();
        });
      request();
    });
  }

  private setUpHiddenSkeleton(weapon: number, charge: Charge, index: number, data: Rig | null): void {
    const skeletons = this.skeletons.get(weapon) ?? [];
    this.skeletons.set(weapon, skeletons);

    const skeleton = skeletons[index] ?? this.addSkeleton(weapon, charge, index);
    skeletons[index] = skeleton;
    skeleton.data = data;
    skeleton.node.opacity = 0;
  }

  private addSkeleton(weapon: number, charge: Charge, index: number): Skeleton {
    const { path, z = 0 } = charge.skeletons[index]!;
    const node = addNode(this.node, path.slice(path.lastIndexOf('/') + 1), { z });
    const skeleton = node.getOrAdd(Skeleton);
    const reportsEvents = index === 0;
    if (!reportsEvents) return skeleton;

    skeleton.onComplete((animation) => this.onAnimationEnd(skeleton, weapon, charge, animation), this);

    const { callsBackAt } = charge;
    const callbackEvent = callsBackAt === 'end' ? null : callsBackAt?.event;
    skeleton.onEvent((event) => {
      if (event === callbackEvent) this.callbacks.get(weapon)?.();
    }, this);
    return skeleton;
  }

  private onAnimationEnd(skeleton: Skeleton, weapon: number, charge: Charge, animation: string): void {
    if (animation === MECHA_LEAVES) {
      skeleton.node.opacity = 0;
      this.mechaOverCall?.();
    }

    const isCharged = animation === charge.animation;
    if (!isCharged) return;
    if (charge.idle) skeleton.loop(charge.idle);
    if (charge.hidesAtEnd) skeleton.node.opacity = 0;
    if (charge.callsBackAt === 'end') this.callbacks.get(weapon)?.();
  }

  /** Plays the charge-up animation of a second weapon; the home screen also shows weapons that are not equipped.
   *  `callback` is never called for Knife, Laser and Fire, which have no such animation, nor for Wing. */
  playXuliAnim(callback?: Callback, weapon = TData.getCurSubFun()): void {
    if (weapon === DWType.Tentacles) this.playTentaclesPulse(callback);
    const { charge } = traitsOf(weapon);
    if (!charge) return;
    this.callbacks.set(weapon, callback);
    this.playOnSkeletons(weapon, charge.animation);
  }

  private playOnSkeletons(weapon: number, animation: string): void {
    this.skeletons.get(weapon)?.forEach((skeleton) => {
      skeleton.node.opacity = 255;
      skeleton.play(animation);
    });
  }

  private playTentaclesPulse(callback?: Callback): void {
    const { tentaclesPulse } = this;
    if (!tentaclesPulse) return;
    Object.assign(tentaclesPulse, { opacity: 242, scaleX: 1.2, scaleY: 1.2 });
    tentaclesPulse.run(
      act.together(act.scaleTo(3 * frameTime, 0.4), act.fadeTo(3 * frameTime, 90)),
      act.fadeTo(frameTime, 0),
      () => callback?.(),
    );
  }

  hideXuliAnim(): void {
    const weapon = TData.getCurSubFun();
    this.skeletons.get(weapon)?.forEach(({ node }) => {
      node.opacity = 0;
    });
    if (traitsOf(weapon).charge?.dropsCallbackWhenHidden) this.callbacks.delete(weapon);
  }

  /** Plays the animation with which the mecha disappears. Does nothing unless Mecha is equipped. */
  playOverAnim(callback?: Callback): void {
    if (TData.getCurSubFun() !== DWType.Mecha) return;
    this.mechaOverCall = callback;
    this.skeletons.get(DWType.Mecha)?.[0]?.play(MECHA_LEAVES);
  }

  playWingShow(): void {
    this.playOnSkeletons(DWType.Wing, 'play2');
  }

  /** Flashes a light when a saw wheel returns to the hero, unless all lights are in use. */
  showSawBackLight(): void {
    const light = this.sawLights.shift();
    if (!light) return;
    Object.assign(light, { opacity: 255, scaleX: 1, scaleY: 1 });
    light.run(act.together(act.scaleTo(5 * frameTime, 2.4), act.fadeTo(5 * frameTime, 0)), () =>
      this.sawLights.push(light),
    );
  }
}
