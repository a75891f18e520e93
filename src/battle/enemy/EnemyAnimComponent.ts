/** Animations of an enemy: breathing, hits, buffs and death. They move and tint only nodes inside the enemy's node. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAnim, EnemyBuff, PropType } from '../../common/Types';
import { KNIFE_BOSS, skinOf } from '../../config/skins';
import { act, ClipPlayer, type Color, type Node, type Vec2 } from '../../engine';
import { EnemyBaseComponent } from './EnemyBaseComponent';
import type { EntityEnemy } from './EntityEnemy';
import { FrameLook, type Frames } from './FrameLook';
import { playLight, showLights } from './lights';
import { addEnemyPicture, show } from './pictures';

/** Seconds after the last hit animation began until the squashed body rises and the next splash is small again. */
const HURT_SECONDS = 0.2;
/** Vertical scale of an enemy that is being hit: the least value, and the changes per tick. */
const SQUASH = { least: 0.75, down: 0.02, up: 0.05 };
/** Degrees by which the image that marks a hit is tilted. */
const MARK_LEAN = 15;
/** After an electric hit, the electric animation plays this many times. */
const SHOCKS = 6;

const rows = {
  mark: { frames: 'ae_', count: 3, seconds: 2 * frameTime },
  frozen: { frames: 'aei_', count: 8, seconds: 1.5 * frameTime, scale: 2.5, loops: true },
  fire: { frames: 'aef_', count: 7, seconds: 1.8 * frameTime, scale: 2, loops: true },
  electric: { frames: 'aeh_', count: 2, seconds: 1.8 * frameTime, loops: true },
  poison: { frames: 'aep_', count: 5, seconds: 1.8 * frameTime, scale: 2, loops: true },
  heal: { frames: 'aedoc_', count: 8, seconds: 2 * frameTime, scale: 2, loops: true },
  gold: { frames: 'aepg_', count: 4, seconds: 2 * frameTime, scale: 2 },
  smallSplash: { frames: 'ah_', count: 5, seconds: 0.02, scale: 1.8 },
  bigSplash: { frames: 'ahh_', count: 9, seconds: 0.02 },
  laserSplash: { frames: 'ahl_', count: 9, seconds: 0.02, scale: 3 },
  death: { frames: 'aed_', count: 23, seconds: 0.025, scale: 2 },
} as const satisfies Record<string, Frames>;
type Looks = Record<keyof typeof rows, FrameLook>;

type Hurt = typeof EnemyAnim.HurtNormal | typeof EnemyAnim.HurtSaw;
interface Place {
  at: Vec2;
  /** Degrees from the enemy's heading to the direction from which the hit came. */
  angle: number;
}
const middle: Vec2 = { x: 0, y: 0 };

export class EnemyAnimComponent extends EnemyBaseComponent {
  private enemy!: EntityEnemy;
  private bloodRest: Vec2 = middle;
  private looks!: Looks;
  private treatLight!: Node;
  private dieLight: Node | null = null;

  /** Animations that were requested and have not ended. */
  private acts: EnemyAnim[] = [];
  private current: EnemyAnim | null = null;
  private hit: Place = { at: middle, angle: 0 };
  private laserHit: Place = { at: middle, angle: 0 };
  private dieCall: (() => void) | null = null;
  private isHurted = false;
  private hurtTime = 0;
  private shockCount = 0;
  private goldShown = false;
  private boosted = false;
  /** Vertical scale of `uiNode`, 1 at rest. */
  private height = 1;

  override preLoad(enemy: EntityEnemy): void {
    const { animNode, splashes } = enemy;
    this.enemy = enemy;
    this.looks = {
      mark: new FrameLook(animNode, 'mark', rows.mark),
      frozen: new FrameLook(animNode, 'frozen', rows.frozen),
      fire: new FrameLook(animNode, 'fire', rows.fire),
      electric: new FrameLook(animNode, 'electric', rows.electric, () => {
        if (++this.shockCount >= SHOCKS) this.looks.electric.hide();
      }),
      poison: new FrameLook(animNode, 'poison', rows.poison),
      heal: new FrameLook(animNode, 'heal', rows.heal),
      gold: new FrameLook(animNode, 'gold', rows.gold),
      smallSplash: new FrameLook(splashes, 'smallSplash', rows.smallSplash),
      bigSplash: new FrameLook(splashes, 'bigSplash', rows.bigSplash),
      laserSplash: new FrameLook(splashes, 'laserSplash', rows.laserSplash, () => this.laserSplashEnded()),
      death: new FrameLook(splashes, 'death', rows.death, () => this.dieEnded()),
    };
    this.looks.laserSplash.node.anchorY = 1;
    this.treatLight = addEnemyPicture(enemy.body, 'treatLight', { z: -10, opacity: 0 });
    for (const light of [enemy.hurtLightNode, enemy.deputyLight]) show(light, 'hurtL');
    showLights(enemy.burst, enemy.cross);
  }

  /** Resets the animations for a new enemy on this node. Its skin, blood number and state must be set before. */
  init(): void {
    const { fireScale, eye, uiY, child } = this.skin;
    this.bloodRest = { x: 0, y: this.enemy.bloodNum.y };
    this.acts = [];
    this.current = null;
    this.dieCall = null;
    this.isHurted = false;
    this.hurtTime = 0;
    this.height = 1;
    this.enemy.animNode.scaleX = this.enemy.animNode.scaleY = child ? 0.5 : 1;
    this.looks.heal.resize(child ? 1.5 : 2);
    this.treatLight.scaleX = this.treatLight.scaleY = child ? 0.6 : 1;
    this.looks.poison.resize(fireScale);
    this.looks.gold.node.y = eye[1] + uiY;
    this.goldShown = hasProp(PropType.Gold);
    this.enemy.uiCom.setGoldEyeShow(this.goldShown);
    this.showBoost(hasProp(PropType.DWStrong));
    if (this.enemy.stateCom.state === EnemyAction.Action) this.addAnimAct(EnemyAnim.Idle);
  }

  /** Called when the enemy is gone: hides all effects and resets the body for the next enemy on this node. */
  rest(): void {
    const { hurtLightNode, deputyLight, cross, burst } = this.enemy;
    for (const look of Object.values(this.looks)) look.hide();
    for (const light of [hurtLightNode, deputyLight, cross, burst, this.treatLight, this.dieLight]) {
      if (!light) continue;
      light.stop();
      light.get(ClipPlayer)?.stop();
      light.opacity = 0;
    }
    this.stopBody();
  }

  private get skin() {
    return skinOf(this.enemy.data.cData!.imageId);
  }

  // --- Requesting and choosing animations

  /** Requests an animation. The first requested one in this order plays: death, knife hit, saw hit, laser hit,
   *  breathing. */
  addAnimAct(anim: EnemyAnim, at: Vec2 = middle, angle = 0, dieCall?: () => void): void {
    if (anim === EnemyAnim.HurtNormal || anim === EnemyAnim.HurtSaw) this.hit = { at, angle };
    else if (anim === EnemyAnim.HurtLaser) this.laserHit = { at, angle };
    else if (anim === EnemyAnim.Die) this.dieCall = dieCall ?? null;
    if (this.hasAnimAct(anim)) return;
    this.acts.push(anim);
    this.refreshAnim();
  }

  removeAnimAct(anim: EnemyAnim): void {
    KVTools.arrRemove(this.acts, anim);
    if (anim === EnemyAnim.HurtLaser) this.laserSplashEnded();
    this.refreshAnim();
  }

  /** Always false for `Idle`, so that `addAnimAct` never ignores a request to breathe. */
  hasAnimAct(anim: EnemyAnim): boolean {
    return anim !== EnemyAnim.Idle && this.acts.includes(anim);
  }

  private refreshAnim(): void {
    if (this.hasAnimAct(EnemyAnim.Die)) this.playDie();
    else if (this.hasAnimAct(EnemyAnim.HurtNormal)) this.playHurt(EnemyAnim.HurtNormal);
    else if (this.hasAnimAct(EnemyAnim.HurtSaw)) this.playHurt(EnemyAnim.HurtSaw);
    else if (this.hasAnimAct(EnemyAnim.HurtLaser)) this.playLaserHurt();
    else if (this.current !== EnemyAnim.Idle) {
      this.current = EnemyAnim.Idle;
      this.breathe();
    }
  }

  // --- Animations of the body and the blood number

  private stopBody(): void {
    for (const [node, { x, y }] of [
      [this.enemy.body, middle],
      [this.enemy.bloodNum, this.bloodRest],
    ] as const) {
      node.stop();
      node.scaleX = node.scaleY = 1;
      node.x = x;
      node.y = y;
    }
  }

  /** The blood number bobs up and down a little. It is back in its position after each loop. */
  private breathe(): void {
    const t = 1.2 * frameTime;
    const { shown, body, bloodNum } = this.enemy;
    this.stopBody();
    shown.run(body, act.forever(act.scaleTo(4 * t, 1.02, 0.93), act.scaleTo(3 * t, 0.98, 1.01), act.scaleTo(2 * t, 1)));
    const round = [
      act.together(act.scaleTo(4 * t, 1.02, 0.93), act.moveBy(4 * t, 0, 3)),
      act.together(act.scaleTo(3 * t, 0.98, 1.01), act.moveBy(3 * t, 0, -2)),
      act.together(act.scaleTo(2 * t, 1), act.moveBy(3 * t, 0, -1)),
    ];
    shown.run(bloodNum, act.forever(...round));
  }

  private playHurt(kind: Hurt): void {
    const splash = this.isHurted ? this.looks.bigSplash : this.looks.smallSplash;
    this.isHurted = true;
    this.hurtTime = 0;
    if (this.current !== kind) {
      this.current = kind;
      this.flinch(kind);
      this.flash(kind === EnemyAnim.HurtSaw);
      this.splash(splash, this.hit.at);
    }
    if (this.hasAnimAct(EnemyAnim.HurtLaser)) this.splashLaser();
  }

  private flinch(kind: Hurt): void {
    const { shown, body, bloodNum } = this.enemy;
    const leap = (x: number, y: number, scaleX: number, scaleY: number) =>
      act.together(act.scaleTo(2 * frameTime, scaleX, scaleY), act.moveTo(2 * frameTime, x, y));
    this.stopBody();
    body.scaleY = bloodNum.scaleY = 0.9;
    shown.run(body, leap(2, 12, 1.1, 1.12), leap(0, 0, 1, 1), () => this.removeAnimAct(kind));
    shown.run(bloodNum, leap(0, 15, 1.45, 1.25), leap(0, 0, 1, 1));
  }

  private playLaserHurt(): void {
    const { shown, body, bloodNum } = this.enemy;
    const a = 0.7 * frameTime;
    const shake = (scaleY: number) =>
      act.forever(act.set({ scaleX: 1, scaleY: 0.9 }), act.scaleTo(2 * a, 1.3, scaleY), act.scaleTo(a, 1));
    this.current = EnemyAnim.HurtLaser;
    this.isHurted = true;
    this.hurtTime = 0;
    this.stopBody();
    this.splashLaser();
    shown.run(body, shake(1));
    shown.run(bloodNum, shake(1.18));
  }

  // --- Flashes and splashes of hits

  private flash(saw: boolean): void {
    const { at, angle } = this.hit;
    const size = saw ? 0.7 : 1;
    this.shine(this.enemy.hurtLightNode, at, size, saw ? 1 : 1.46);
    this.looks.mark.resize(size);
    this.looks.mark.start(scattered(at), -angle - MARK_LEAN);
  }

  private shine(light: Node, { x, y }: Vec2, from: number, to: number): void {
    const aside = KVTools.random_int(-20, 20);
    const seconds = 2.1 * frameTime;
    light.stop();
    Object.assign(light, { opacity: 255, scaleX: from, scaleY: from, x: x + aside, y: y + Math.abs(aside) / 2 });
    this.enemy.shown.run(
      light,
      act.together(act.fadeTo(seconds, 178), act.scaleTo(seconds, to)),
      act.set({ opacity: 0 }),
    );
  }

  /** Does nothing while this splash is still playing. */
  private splash(look: FrameLook, at: Vec2): void {
    if (look.playing) return;
    look.start(at, -this.hit.angle);
    look.node.color = this.particleColor;
  }

  private splashLaser(): void {
    this.looks.laserSplash.start(this.laserHit.at, -this.laserHit.angle);
    this.looks.laserSplash.node.color = this.particleColor;
  }

  /** Restarts the laser splash as long as a laser hits the enemy and the hero lives. */
  private laserSplashEnded(): void {
    this.looks.laserSplash.hide();
    if (this.enemy.player?.isDead) {
      KVTools.arrRemove(this.acts, EnemyAnim.HurtLaser);
      KVTools.arrRemove(this.acts, EnemyAnim.HurtNormal);
      this.refreshAnim();
    } else if (this.hasAnimAct(EnemyAnim.HurtLaser) && !this.hasAnimAct(EnemyAnim.Die)) this.refreshAnim();
  }

  private get particleColor(): Color {
    return this.enemy.data.cData!.imageId === KNIFE_BOSS ? { r: 0, g: 0, b: 0 } : this.enemy.skinColor;
  }

  /** Shows the flash, slashes and splash of a hit by a second weapon's blade or an ally's shot. */
  playDeputyHurtAnim(at: Vec2): void {
    const { deputyLight, cross } = this.enemy;
    this.shine(deputyLight, at, 1, 1.46);
    Object.assign(cross, scattered(at));
    playLight(cross);
    this.splash(this.looks.bigSplash, at);
  }

  playElectricityAct(): void {
    this.shockCount = 0;
    this.looks.electric.start();
  }

  // --- Death animation

  private playDie(): void {
    const { mark, frozen, fire, heal, gold, poison, electric, death } = this.looks;
    const { burst, splashes, shown } = this.enemy;
    this.stopBody();
    for (const look of [mark, frozen, fire, heal, gold, poison, electric]) look.hide();
    this.treatLight.opacity = 0;
    playLight(burst);
    death.start();
    death.node.color = this.particleColor;
    this.dieLight ??= addEnemyPicture(splashes, 'edl', { name: 'dieLight', opacity: 0 });
    this.dieLight.stop();
    shown.run(
      this.dieLight,
      act.wait(frameTime),
      act.set({ opacity: 255, scaleX: 1.55, scaleY: 1.55 }),
      act.scaleTo(3 * frameTime, 0.56),
      act.set({ opacity: 0 }),
    );
  }

  /** Forgets the death request and its callback: a laser that ends later would otherwise make the enemy die again. */
  private dieEnded(): void {
    const ended = this.dieCall;
    this.dieCall = null;
    this.acts = [];
    ended?.();
  }

  // --- Changes on each tick: squashed body, effects of buffs, gold prop

  updateGameLogic(dt: number): void {
    this.squash(dt);
    const { buffCom } = this.enemy;
    if (!this.enemy.isDead && buffCom.isDirty) {
      this.showBuffs();
      buffCom.isDirty = false;
    }
    const gold = hasProp(PropType.Gold);
    if (gold !== this.goldShown) {
      this.goldShown = gold;
      this.enemy.uiCom.setGoldEyeShow(gold);
      if (gold) this.looks.gold.start();
    }
    const boosted = hasProp(PropType.DWStrong);
    if (boosted !== this.boosted) this.showBoost(boosted);
  }

  private squash(dt: number): void {
    if (this.isHurted) {
      this.hurtTime += dt;
      if (this.hurtTime >= HURT_SECONDS) {
        this.hurtTime = 0;
        this.isHurted = false;
      }
    }
    this.height = this.isHurted
      ? Math.max(SQUASH.least, this.height - SQUASH.down)
      : Math.min(1, this.height + SQUASH.up);
    this.enemy.uiNode.scaleY = this.height;
  }

  /** Starts the effect of the strongest buff. Effects that already play end together, with the last of these buffs. */
  private showBuffs(): void {
    const { frozen, fire, poison, heal } = this.looks;
    const strongest = (
      [
        [EnemyBuff.Frozen, frozen],
        [EnemyBuff.Firing, fire],
        [EnemyBuff.Poison, poison],
      ] as const
    ).find(([buff]) => this.enemy.hasBuff(buff));
    if (!strongest) {
      if (frozen.playing) frozen.hide();
      if (fire.playing) fire.fade();
      if (poison.playing) poison.fade();
    } else if (!strongest[1].playing) strongest[1].start();

    const treated = this.enemy.hasBuff(EnemyBuff.Treat);
    if (treated === heal.playing) return;
    if (treated) heal.start();
    else heal.hide();
    this.treatLight.opacity = treated ? 255 : 0;
  }

  /** Switches to the flames and lightning of a boosted second weapon, or back to the normal ones. */
  private showBoost(on: boolean): void {
    const { fireY, boostFireY, fireScale } = this.skin;
    this.boosted = on;
    this.looks.electric.change(on ? 'aehs_' : 'aeh_');
    this.looks.fire.change(on ? 'aefs_' : 'aef_');
    this.looks.fire.node.y = on ? boostFireY : fireY;
    this.looks.fire.resize(fireScale);
  }
}

const hasProp = (kind: PropType) => GValue.PropMgr.hasProp(kind);

/** A random point near the given one, so that no two hits look the same. */
const scattered = ({ x, y }: Vec2): Vec2 => ({
  x: x + KVTools.random_int(-30, 30),
  y: y + KVTools.random_int(-10, 10),
});
