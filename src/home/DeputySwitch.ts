/** When the second weapon changes on the home screen, the hero vanishes for a moment and returns in the new costume,
 *  then the ring of the new weapon opens. */
import { traitsOf } from '../battle/deputy/traits';
import { actInFrames } from '../common/beats';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { DWType } from '../common/Types';
import { addImage, addNode, type NodeLook, setLook } from '../common/widgets/parts';
import { act, type Node, type Skeleton, type Sprite } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';

export const FEET_Y = -30;
/** Animation frames for which the hero stays hidden while its costume changes. */
const HIDDEN_FRAMES = 4;
const HIDDEN_FRAMES_TENTACLES = 7;

/** Replaces a running copy of the animation, so that effects don't pile up while the buy button is held. */
export function playOnce(parent: Node, name: string, look: NodeLook = {}, animation = 'play'): Skeleton {
  parent.child(name)?.destroy();
  const node = addNode(parent, name, look);
  const skeleton = GFunc.create_skel(node, name, animation);
  skeleton.onComplete(() => node.destroy(), node);
  return skeleton;
}

const player = () => GValue.EntityWorld.player;

export class DeputySwitch {
  /** The weapon that the hero is changing to; 0 while no switch runs. */
  private weapon = 0;
  private hasNewCostume = false;
  /** Rises when a switch starts or ends, so that late callbacks of earlier switches are ignored. */
  private switchCount = 0;

  constructor(private readonly home: HomeUI) {}

  /** Starts the switch to `weapon`, and equips it if the player owns it. */
  changeSubEffect(weapon: number): void {
    if (TData.hasListSub(weapon)) TData.setCurSubFun(weapon);
    GAudio.playSound(`audio/change_sub_${weapon}`);

    this.home.blockTouches('switch', true);
    this.weapon = weapon;
    this.hasNewCostume = false;
    const switchNumber = ++this.switchCount; // later steps check that this switch is still running

    const { node: hero, followPlayerIn: weaponHolder } = player();
    const normalScale = GValue.playerScale;
    const weaponRing = weaponHolder?.node;

    weaponRing?.stop();
    weaponRing?.run(act.scaleTo(5 * frameTime, 0), act.set({ opacity: 0 }));

    hero.stop();
    hero.run(
      act.wait(3 * frameTime),
      act.scaleTo(3 * frameTime, 0.7 * normalScale),
      act.set({ opacity: 0 }),
      () => {
        this.changeCostumeAndWeapon();
        this.startPreviewLater(switchNumber);
      },
      act.wait((weapon === DWType.Tentacles ? HIDDEN_FRAMES_TENTACLES : HIDDEN_FRAMES) * frameTime),
      () => setLook(hero, { scale: 0.6 * normalScale, opacity: this.home.pages.opacities.hero }),
      act.scaleTo(3 * frameTime, 1.05 * normalScale),
      act.scaleTo(4 * frameTime, normalScale),
      () => this.openRing(switchNumber),
    );
  }

  /** Completes a running switch at once, because a stage starts. */
  completeNow(): void {
    if (this.weapon === 0) return;
    if (!this.hasNewCostume) GFunc.changePlayerTheme(this.weapon);
    this.endSwitch(this.switchCount);
  }

  private changeCostumeAndWeapon(): void {
    const { weapon } = this;
    const { animCom: heroAnimations, followPlayerIn: weaponHolder } = player();
    this.hasNewCostume = true;

    // now, because `changePlayerTheme` would load the mecha suit only a moment later
    if (weapon === DWType.Mecha) heroAnimations.loadMechaRes();
    GFunc.changePlayerTheme(weapon);
    weaponHolder?.setShadowOpacity(0);
  }

  private startPreviewLater(switchNumber: number): void {
    const { weapon } = this;
    const { delay, name: entrance } = traitsOf(weapon).homeEntrance;
    const { followPlayerIn: weaponHolder } = player();

    // The weapon Mecha must exist before its preview. So this is a timer, which counts from the next tick on: a step of
    // the hero's actions would also count the rest of this tick, and start the preview too early on a slow phone.
    const startPreview = () => {
      const isOutdated = switchNumber !== this.switchCount;
      if (isOutdated) return;

      const suitOn = true;
      if (weapon === DWType.Mecha) weaponHolder?.excuteFunction('playUIAnim', suitOn);
      // for the entrance "spin", `openRing` plays this animation later, when it turns the blades
      else if (entrance !== 'spin') this.playChangeSubSpin(weapon);
    };
    this.home.after(delay, startPreview);
  }

  private playChangeSubSpin(weapon: number): void {
    const { effect_player, show_player, pages } = this.home;
    const opacity = pages.opacities.secondWeapon;
    player().followPlayerIn?.setShadowOpacity(0);
    playOnce(effect_player, `skel_changesub_${weapon}`, { y: FEET_Y, opacity });
    if (weapon === DWType.Holy) playOnce(show_player, 'skel_changesub_9_0', { y: FEET_Y, z: 90, opacity });
  }

  /** Opens the ring of the new weapon, then ends the switch. Three weapons have an animation of their own. */
  private openRing(switchNumber: number): void {
    const holder = player().followPlayerIn;
    const end = () => this.endSwitch(switchNumber);
    if (!holder) {
      end();
      return;
    }

    const ring = holder.node;
    const normalScale = GValue.playerScale; // 1, unless the cheat panel has changed it
    const blades = holder.getKnives();
    ring.stop();
    ring.opacity = this.home.pages.opacities.secondWeapon;

    const { scaleTo, wait } = actInFrames;
    const { name: entrance } = traitsOf(this.weapon).homeEntrance;

    if (entrance === 'cut' && blades.length > 0) {
      setLook(ring, { scale: normalScale });
      player().setDWRotateAble(false);
      // the first blade that is shown ends the switch; further calls of `end` do nothing
      for (const blade of blades) showSawBlade(ring, blade, end);
    } else if (entrance === 'spin') {
      player().setDWRotateAble(false);
      for (const blade of blades) turnHolyBlade(blade);
      this.home.after(3 * frameTime, () => switchNumber === this.switchCount && this.playChangeSubSpin(this.weapon));
      setLook(ring, { scale: 0.4 });
      ring.run(scaleTo(10, 1.4), scaleTo(4, normalScale), end);
    } else if (entrance === 'swing') {
      player().setDWRotateAble(false);
      for (const blade of blades) swingTentacle(blade);
      setLook(ring, { scale: 0.4 });
      ring.run(scaleTo(5, 1.4), scaleTo(4, normalScale), wait(4), end); // the tentacles swing for the same time
    } else {
      setLook(ring, { scale: 0.5 * normalScale });
      ring.run(
        scaleTo(3, 0.7 * normalScale),
        scaleTo(2, 0.9 * normalScale),
        scaleTo(4, 1.3 * normalScale),
        scaleTo(10, normalScale),
        end,
      );
    }
  }

  /** Ends the switch: the hero and its ring look as the open page needs it. */
  private endSwitch(switchNumber: number): void {
    const isOutdated = switchNumber !== this.switchCount;
    if (isOutdated) return;
    this.weapon = 0;
    this.switchCount++; // later callbacks of this switch are outdated

    const { node: hero, followPlayerIn: weaponHolder } = player();
    for (const node of [hero, weaponHolder?.node]) {
      node?.stop();
      if (node) setLook(node, { scale: GValue.playerScale });
    }

    player().setDWRotateAble(true);
    this.home.pages.changeSysEffectPlayer();
    this.home.blockTouches('switch', false);
  }
}

function showSawBlade(ring: Node, blade: Node, end: () => void): void {
  const pointOnBlade = { x: 0, y: -95 };
  const { x, y } = ring.toLocal(blade.toWorld(pointOnBlade));
  const oppositeDirection = blade.rotation + 180;
  const entrance = addNode(ring, 'cut', { x, y, rotation: oppositeDirection });

  blade.opacity = 0;
  const skeleton = GFunc.create_skel(entrance, 'skel_sub_6', 'show');
  skeleton.onComplete(() => {
    blade.opacity = 255;
    entrance.destroy();
    end();
  }, entrance);
  // without this call, `onComplete` would never come if the animation can't be loaded
  skeleton.play('show');
}

function turnHolyBlade(blade: Node): void {
  blade.run(act.together(act.rotateBy(10 * frameTime, 360), act.scaleTo(10 * frameTime, 1)));

  const light = addImage(blade, 'dw9_light', { name: 'light', opacity: 0, z: 100, rotation: -90 });
  light.run(
    act.fadeTo(11 * frameTime, 255),
    act.together(act.scaleTo(5 * frameTime, 2), act.fadeTo(5 * frameTime, 0)),
    act.destroySelf,
  );
}

function swingTentacle(blade: Node): void {
  const image = (blade.get('EntityDWKnife') as { spr_knife?: Sprite } | null)?.spr_knife?.node;
  if (!image) return;
  setLook(image, { rotation: 30, scale: 2.5 });
  image.run(act.scaleTo(5 * frameTime, 1));
  image.run(act.rotateTo(9 * frameTime, -100), act.rotateTo(4 * frameTime, -90));
}
