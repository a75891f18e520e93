/** Animations of an enemy: breathing, hits, buffs and death. They move and tint only nodes inside the enemy's node. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAnim, EnemyBuff, PropType } from '../../common/Types';
import { HULK_SKIN, skinOf } from '../../config/skins';
import { act, ClipPlayer, type Color, type Node, type Vec2 } from '../../engine';
import { EnemyBaseComponent } from './EnemyBaseComponent';
import type { EntityEnemy } from './EntityEnemy';
import { type FrameAnimation, FrameLook } from './FrameLook';
import { playLight, setLightImages } from './lights';
import { addEnemyImage, setEnemyImage } from './pictures';

/** A hit can squash the body for this many seconds. */
const HURT_SECONDS = 0.2;
/** Vertical scale of a squashed enemy: the least value, and the changes per tick. */
const SQUASH = { least: 0.75, down: 0.02, up: 0.05 };
/** Degrees between the direction of a hit and the image that marks the hit. */
const MARK_TILT = 15;

const animations = {
  mark: { frames: 'ae_', count: 3, seconds: 2 * frameTime },
  frozen: { frames: 'aei_', count: 8, seconds: 1.5 * frameTime, scale: 2.5, loops: true },
  fire: { frames: 'aef_', count: 7, seconds: 1.8 * frameTime, scale: 2, loops: true },
  electric: { frames: 'aeh_', count: 2, seconds: 1.8 * frameTime, loops: 6 },
  poison: { frames: 'aep_', count: 5, seconds: 1.8 * frameTime, scale: 2, loops: true },
  heal: { frames: 'aedoc_', count: 8, seconds: 2 * frameTime, scale: 2, loops: true },
  gold: { frames: 'aepg_', count: 4, seconds: 2 * frameTime, scale: 2 },
  smallSplash: { frames: 'ah_', count: 5, seconds: 0.02, scale: 1.8 },
  bigSplash: { frames: 'ahh_', count: 9, seconds: 0.02 },
  laserSplash: { frames: 'ahl_', count: 9, seconds: 0.02, scale: 3 },
  death: { frames: 'aed_', count: 23, seconds: 0.025, scale: 2 },
} as const satisfies Record<string, FrameAnimation>;
type Effects = Record<keyof typeof animations, FrameLook>;

type HurtAnim = typeof EnemyAnim.HurtNormal | typeof EnemyAnim.HurtSaw;
interface HitPlace {
  at: Vec2;
  /** Degrees counterclockwise from the enemy's heading to the direction from which the hit came. */
  angle: number;
}
const CENTRE: Vec2 = { x: 0, y: 0 };

export class EnemyAnimComponent extends EnemyBaseComponent {
  private effects!: Effects;
  private healGlow!: Node;
  private dieLight: Node | null = null;

  /** Animations that were requested and have not ended. */
  private requested: EnemyAnim[] = [];
  private current: EnemyAnim | null = null;
  private knifeHit: HitPlace = { at: CENTRE, angle: 0 };
  private laserHit: HitPlace = { at: CENTRE, angle: 0 };
  private onDieEnd: (() => void) | null = null;
  private secondsSinceHurt = Number.POSITIVE_INFINITY;
  private isGoldShown = false;
  private isBoostShown = false;
  /** Vertical scale that hits give to `uiNode`, 1 at rest. */
  private squashScaleY = 1;

  override preLoad(enemy: EntityEnemy): void {
    const { animNode, splashes } = enemy;
    super.preLoad(enemy);
    this.effects = {
      mark: new FrameLook(animNode, 'mark', animations.mark),
      frozen: new FrameLook(animNode, 'frozen', animations.frozen),
      fire: new FrameLook(animNode, 'fire', animations.fire),
      electric: new FrameLook(animNode, 'electric', animations.electric),
      poison: new FrameLook(animNode, 'poison', animations.poison),
      heal: new FrameLook(animNode, 'heal', animations.heal),
      gold: new FrameLook(animNode, 'gold', animations.gold),
      smallSplash: new FrameLook(splashes, 'smallSplash', animations.smallSplash),
      bigSplash: new FrameLook(splashes, 'bigSplash', animations.bigSplash),
      laserSplash: new FrameLook(splashes, 'laserSplash', animations.laserSplash, () => this.onLaserSplashEnd()),
      death: new FrameLook(splashes, 'death', animations.death, () => this.endDying()),
    };
    this.effects.laserSplash.node.anchorY = 1; // its upper end is at the enemy's centre

    this.healGlow = addEnemyImage(enemy.body, 'treatLight', { z: -10, opacity: 0 });
    for (const light of [enemy.hurtLightNode, enemy.deputyLight]) setEnemyImage(light, 'hurtL');
    setLightImages(enemy.burst, enemy.cross);
  }

  /** Resets the animations for a new enemy on this node. Its skin and state must be set before. */
  init(): void {
    this.requested = [];
    this.current = null;
    this.onDieEnd = null;
    this.secondsSinceHurt = Number.POSITIVE_INFINITY;
    this.squashScaleY = 1;

    const { fireScale, eye, uiY: bodyY, child: isSmall } = this.skin;
    const [, eyeInBodyY] = eye;
    this.enemy.animNode.scaleX = this.enemy.animNode.scaleY = isSmall ? 0.5 : 1;
    this.effects.heal.setScale(isSmall ? 1.5 : 2);
    this.healGlow.scaleX = this.healGlow.scaleY = isSmall ? 0.6 : 1;
    this.effects.poison.setScale(fireScale); // poison is scaled like flames
    this.effects.gold.node.y = bodyY + eyeInBodyY;

    // the enemy may appear while these props already work
    this.isGoldShown = hasProp(PropType.Gold);
    this.enemy.uiCom.setGoldEyeShow(this.isGoldShown);
    this.isBoostShown = hasProp(PropType.DWStrong);
    this.setEffectsBoosted(this.isBoostShown);

    const isAsleep = this.enemy.stateCom.state !== EnemyAction.Action;
    if (!isAsleep) this.addAnimAct(EnemyAnim.Idle);
  }

  /** Called when the enemy is gone: hides all effects and resets the body for the next enemy on this node. */
  stopAll(): void {
    const { hurtLightNode, deputyLight, cross, burst } = this.enemy;
    for (const effect of Object.values(this.effects)) effect.hide();
    for (const light of [hurtLightNode, deputyLight, cross, burst, this.healGlow, this.dieLight]) {
      if (!light) continue;
      light.stop();
      light.get(ClipPlayer)?.stop();
      light.opacity = 0;
    }
    this.resetBody();
  }

  private get skin() {
    return skinOf(this.enemy.data.cData!.imageId);
  }

  /** Requests an animation. Of all requested ones, the first in this order plays: death, knife hit, saw hit, laser hit,
   *  breathing. The splash of a laser hit also shows during a knife hit. */
  addAnimAct(anim: EnemyAnim, at: Vec2 = CENTRE, angle = 0): void {
    if (anim === EnemyAnim.HurtNormal || anim === EnemyAnim.HurtSaw) this.knifeHit = { at, angle };
    else if (anim === EnemyAnim.HurtLaser) this.laserHit = { at, angle };

    if (this.hasAnimAct(anim)) return;
    this.requested.push(anim);
    this.playRequested();
  }

  startDeathAnimation(onEnd: () => void): void {
    this.onDieEnd = onEnd;
    this.addAnimAct(EnemyAnim.Die);
  }

  removeAnimAct(anim: EnemyAnim): void {
    KVTools.arrRemove(this.requested, anim);
    if (anim === EnemyAnim.HurtLaser) this.onLaserSplashEnd();
    this.playRequested();
  }

  hasAnimAct(anim: EnemyAnim): boolean {
    return anim !== EnemyAnim.Idle && this.requested.includes(anim);
  }

  private playRequested(): void {
    if (this.hasAnimAct(EnemyAnim.Die)) this.playDie();
    else if (this.hasAnimAct(EnemyAnim.HurtNormal)) this.playHurt(EnemyAnim.HurtNormal);
    else if (this.hasAnimAct(EnemyAnim.HurtSaw)) this.playHurt(EnemyAnim.HurtSaw);
    else if (this.hasAnimAct(EnemyAnim.HurtLaser)) this.playLaserHurt();
    else if (this.current !== EnemyAnim.Idle) {
      this.current = EnemyAnim.Idle;
      this.breathe();
    }
  }

  private resetBody(): void {
    resetNode(this.enemy.body, CENTRE);
    const [numberY] = this.skin.number;
    resetNode(this.enemy.bloodNum, { x: 0, y: numberY });
  }

  /** The blood number bobs up and down a little. It is back in its position after each loop. */
  private breathe(): void {
    const beat = 1.2 * frameTime;
    const { untilGone, body, bloodNum } = this.enemy;
    this.resetBody();

    const bodyLoop = [act.scaleTo(4 * beat, 1.02, 0.93), act.scaleTo(3 * beat, 0.98, 1.01), act.scaleTo(2 * beat, 1)];
    untilGone.run(body, act.forever(...bodyLoop));

    const numberLoop = [
      act.together(act.scaleTo(4 * beat, 1.02, 0.93), act.moveBy(4 * beat, 0, 3)),
      act.together(act.scaleTo(3 * beat, 0.98, 1.01), act.moveBy(3 * beat, 0, -2)),
      act.together(act.scaleTo(2 * beat, 1), act.moveBy(3 * beat, 0, -1)), // one beat longer than the body's last step
    ];
    untilGone.run(bloodNum, act.forever(...numberLoop));
  }

  /** Shows a hit by a knife or a saw, unless the same animation is already playing. */
  private playHurt(kind: HurtAnim): void {
    const { bigSplash, smallSplash } = this.effects;
    const wasJustHit = this.secondsSinceHurt < HURT_SECONDS;
    this.secondsSinceHurt = 0;

    const isAlreadyPlaying = this.current === kind;
    if (!isAlreadyPlaying) {
      this.current = kind;
      this.flinch(kind);
      this.showHitMark({ isSaw: kind === EnemyAnim.HurtSaw });
      this.showSplash(wasJustHit ? bigSplash : smallSplash, this.knifeHit.at);
    }

    const isLaserHittingToo = this.hasAnimAct(EnemyAnim.HurtLaser);
    if (isLaserHittingToo) this.showLaserSplash();
  }

  private flinch(kind: HurtAnim): void {
    const { untilGone, body, bloodNum } = this.enemy;
    const leap = (x: number, y: number, scaleX: number, scaleY: number) =>
      act.together(act.scaleTo(2 * frameTime, scaleX, scaleY), act.moveTo(2 * frameTime, x, y));

    this.resetBody();
    body.scaleY = bloodNum.scaleY = 0.9;
    untilGone.run(body, leap(2, 12, 1.1, 1.12), leap(0, 0, 1, 1), () => this.removeAnimAct(kind));
    untilGone.run(bloodNum, leap(0, 15, 1.45, 1.25), leap(0, 0, 1, 1));
  }

  private playLaserHurt(): void {
    const { untilGone, body, bloodNum } = this.enemy;
    const beat = 0.7 * frameTime;
    const swellAgainAndAgain = (height: number) =>
      act.forever(act.set({ scaleX: 1, scaleY: 0.9 }), act.scaleTo(2 * beat, 1.3, height), act.scaleTo(beat, 1));

    this.current = EnemyAnim.HurtLaser;
    this.secondsSinceHurt = 0;
    this.showLaserSplash();

    this.resetBody(); // ends the last animation, just as the next one will end this one
    untilGone.run(body, swellAgainAndAgain(1));
    untilGone.run(bloodNum, swellAgainAndAgain(1.18));
  }

  private showHitMark({ isSaw }: { isSaw: boolean }): void {
    const { at, angle } = this.knifeHit;
    const size = isSaw ? 0.7 : 1;
    const endSize = isSaw ? 1 : 1.46;
    this.flashLight(this.enemy.hurtLightNode, at, size, endSize);
    this.effects.mark.setScale(size);
    this.effects.mark.start(randomPointNear(at), -angle - MARK_TILT);
  }

  private flashLight(light: Node, at: Vec2, startScale = 1, endScale = 1.46): void {
    const randomAside = KVTools.random_int(-20, 20);
    const seconds = 2.1 * frameTime;

    light.stop();
    light.opacity = 255;
    light.scaleX = light.scaleY = startScale;
    light.x = at.x + randomAside;
    light.y = at.y + Math.abs(randomAside) / 2;
    this.enemy.untilGone.run(
      light,
      act.together(act.fadeTo(seconds, 178), act.scaleTo(seconds, endScale)),
      act.set({ opacity: 0 }),
    );
  }

  private showSplash(splash: FrameLook, at: Vec2): void {
    if (splash.isPlaying) return;
    splash.start(at, -this.knifeHit.angle);
    splash.node.color = this.splashColor;
  }

  private showLaserSplash(): void {
    this.effects.laserSplash.start(this.laserHit.at, -this.laserHit.angle);
    this.effects.laserSplash.node.color = this.splashColor;
  }

  /** Restarts the laser splash as long as a laser hits the enemy and the hero lives. */
  private onLaserSplashEnd(): void {
    this.effects.laserSplash.hide();
    const isHeroDead = this.enemy.player?.isDead;
    if (isHeroDead) {
      KVTools.arrRemove(this.requested, EnemyAnim.HurtLaser);
      KVTools.arrRemove(this.requested, EnemyAnim.HurtNormal);
    }
    const isStillHit = this.hasAnimAct(EnemyAnim.HurtLaser) && !this.hasAnimAct(EnemyAnim.Die);
    if (isHeroDead || isStillHit) this.playRequested();
  }

  private get splashColor(): Color {
    return this.enemy.data.cData!.imageId === HULK_SKIN ? { r: 0, g: 0, b: 0 } : this.enemy.skinColor;
  }

  /** Shows the flash, slashes and splash of a hit by a blade, or by an ally's shot that counts as one. */
  playDeputyHurtAnim(at: Vec2): void {
    const { deputyLight, cross } = this.enemy;
    this.flashLight(deputyLight, at);
    Object.assign(cross, randomPointNear(at));
    playLight(cross);
    this.showSplash(this.effects.bigSplash, at);
  }

  playElectricityAct(): void {
    this.effects.electric.start();
  }

  private playDie(): void {
    const { mark, frozen, fire, heal, gold, poison, electric, death } = this.effects;
    const { burst, splashes, untilGone } = this.enemy;
    this.resetBody();
    for (const effect of [mark, frozen, fire, heal, gold, poison, electric]) effect.hide();
    this.healGlow.opacity = 0;

    playLight(burst);
    death.start(); // at its end, `untilGone` ends, too
    death.node.color = this.splashColor;

    this.dieLight ??= addEnemyImage(splashes, 'edl', { name: 'dieLight', opacity: 0 });
    this.dieLight.stop();
    untilGone.run(
      this.dieLight,
      act.wait(frameTime),
      act.set({ opacity: 255, scaleX: 1.55, scaleY: 1.55 }),
      act.scaleTo(3 * frameTime, 0.56),
      act.set({ opacity: 0 }),
    );
  }

  private endDying(): void {
    const { onDieEnd } = this;
    this.onDieEnd = null;
    this.requested = [];
    onDieEnd?.();
  }

  updateGameLogic(dt: number): void {
    this.updateSquash(dt);

    const { buffCom } = this.enemy;
    if (!this.enemy.isDead && buffCom.isDirty) {
      this.updateBuffEffects();
      buffCom.isDirty = false;
    }

    const hasGold = hasProp(PropType.Gold);
    if (hasGold !== this.isGoldShown) {
      this.isGoldShown = hasGold;
      this.enemy.uiCom.setGoldEyeShow(hasGold);
      if (hasGold) this.effects.gold.start(); // plays once, and then hides itself
    }

    const hasBoost = hasProp(PropType.DWStrong);
    if (hasBoost !== this.isBoostShown) {
      this.isBoostShown = hasBoost;
      this.setEffectsBoosted(hasBoost);
    }
  }

  private updateSquash(dt: number): void {
    this.secondsSinceHurt += dt;
    this.squashScaleY =
      this.secondsSinceHurt < HURT_SECONDS
        ? Math.max(SQUASH.least, this.squashScaleY - SQUASH.down)
        : Math.min(1, this.squashScaleY + SQUASH.up);
    this.enemy.uiNode.scaleY = this.squashScaleY;
  }

  /** Shows the strongest buff: ice, fire or poison. Its animation stays until the enemy has none of these three. */
  private updateBuffEffects(): void {
    const { frozen, fire, poison, heal } = this.effects;
    const strongestFirst = [
      { buff: EnemyBuff.Frozen, effect: frozen },
      { buff: EnemyBuff.Firing, effect: fire },
      { buff: EnemyBuff.Poison, effect: poison },
    ];
    const strongest = strongestFirst.find(({ buff }) => this.enemy.hasBuff(buff));
    if (!strongest) {
      if (frozen.isPlaying) frozen.hide();
      if (fire.isPlaying) fire.fadeOut();
      if (poison.isPlaying) poison.fadeOut();
    } else if (!strongest.effect.isPlaying) strongest.effect.start();

    const isTreated = this.enemy.hasBuff(EnemyBuff.Treat);
    if (isTreated === heal.isPlaying) return;
    if (isTreated) heal.start();
    else heal.hide();
    this.healGlow.opacity = isTreated ? 255 : 0;
  }

  private setEffectsBoosted(on: boolean): void {
    const { fireY, boostFireY, fireScale } = this.skin;
    this.effects.electric.setImages(on ? 'aehs_' : 'aeh_');
    this.effects.fire.setImages(on ? 'aefs_' : 'aef_');
    this.effects.fire.node.y = on ? boostFireY : fireY;
    this.effects.fire.setScale(fireScale);
  }
}

const hasProp = (kind: PropType) => GValue.PropMgr.hasProp(kind);

function resetNode(node: Node, { x, y }: Vec2): void {
  node.stop();
  node.scaleX = node.scaleY = 1;
  node.x = x;
  node.y = y;
}

const randomPointNear = ({ x, y }: Vec2): Vec2 => ({
  x: x + KVTools.random_int(-30, 30),
  y: y + KVTools.random_int(-10, 10),
});
