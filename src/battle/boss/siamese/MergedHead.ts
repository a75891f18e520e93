/** The large head into which the small heads merge. It chases the hero, and only this head of the boss can be hurt. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { EnemyMoveType } from '../../../common/Types';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossSiameseData } from '../../../config/records/bosses';
import { act, Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { EnemyCollisionWallListener } from '../../enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from '../../enemy/EnemyMoveFix';
import { touchesSiamese } from '../../hero/touch';
import { pointAlong, rotateVector, subtract } from '../../motion/headings';
import type { BossPart, PartOwner } from '../BossPart';
import { addEffect, type CEnemyEffect } from '../CEnemyEffect';
import { Claws } from './Claws';

const RADIUS = 100;
/** Radius of the hero, for the touch that kills. */
const HERO = 10;
/** Seconds of each step in which the new head grows; of the pause after that, and of its turn to the hero. */
const GROWS = 4 * frameTime;
const LOOKS = 0.3;
/** Units by which a splitting head trembles to either side, and its opacity at each step. */
const TREMBLES = 8;
const PALE = [230, 200, 170, 150, 130, 110] as const;
const BEAT = 5 * frameTime;

export class MergedHead {
  readonly root = new Node('merged');
  private readonly face: Node;
  private readonly eyes: Node;
  private readonly smoke: Node;
  private readonly shadow: Node;
  readonly claws: Claws;
  private readonly keeper: EnemyMoveFix;
  /** Whether the head is turning to the hero, and the rotation at which the turn ends. */
  private turning = false;
  private goal: number | null = null;
  private chase = 0;

  constructor(
    private readonly boss: Node,
    private readonly owner: PartOwner,
    private readonly row: ConfigMapBossSiameseData,
    private readonly part: BossPart,
  ) {
    const skin = String(row.image);
    const atlas = GValue.Atlas_Siamese;
    boss.add(this.root);
    this.shadow = addImage(addNode(this.root, 'shade', { scale: 3 }), 'small_shadow_head', { name: 'shadow' }, atlas);
    this.smoke = addNode(this.root, 'smoke');
    GFunc.create_skel(this.smoke, 'skel_siamese_smoke', 'idle', true, skin);
    const behind = addNode(this.root, 'claws');
    this.face = addImage(this.root, `big_head_${skin}`, { name: 'big_head' }, atlas);
    this.claws = new Claws(behind, this.face, skin);
    this.eyes = addImage(this.root, `big_face_${skin}`, { name: 'big_face', y: -47.3 }, atlas);
    const body = part.addBody(this.root, { radius: RADIUS, harmless: true });
    part.target!.reach = 0;
    part.addNumber(this.root, { scale: 0.6 });
    part.addEffect(this.root);
    this.keeper = this.root.getOrAdd(EnemyMoveFix);
    this.keeper.initByMoveType(EnemyMoveType.Elastic, body);
    body.getOrAdd(EnemyCollisionWallListener);
  }

  /** `formed` runs when the head has grown and turned to the hero. */
  form(at: Vec2, formed: () => void): void {
    const { root } = this;
    GAudio.playSound(Enum_Audio.bossSiameseMerge);
    root.stop();
    Object.assign(root, at, { opacity: 255, active: true, scaleX: 0.8, scaleY: 0.8 });
    this.claws.active = true;
    const light = addNode(root, 'merge');
    GFunc.create_skel(light, 'skel_siamese_merge', 'play', false, String(this.row.image));
    light.run(act.wait(1), act.destroySelf);
    const look = act.rotateTo(LOOKS, this.toHero());
    const forms = [act.scaleTo(GROWS, 1.18), act.scaleTo(GROWS, 1), act.wait(LOOKS), look];
    this.claws.reset(forms.reduce((all, { seconds }) => all + seconds, 0));
    const done = () => {
      this.chase = this.row.followTime;
      this.turning = false;
      this.goal = null;
      this.part.target!.isDead = false;
      formed();
    };
    root.run(...forms, done);
  }

  /** The rotation at which the head faces the hero. */
  private toHero(): number {
    const { x, y } = subtract(this.boss.toLocal(GValue.EntityWorld.player.node.toWorld()), this.root);
    return GFunc.get_rotate_by_xy(x, x === 0 && y === 0 ? -1 : y);
  }

  touches(hero: Node): boolean {
    return touchesSiamese(hero, HERO, this.root, RADIUS);
  }

  // --- Movement

  move(dt: number): void {
    const { keeper, row } = this;
    if (!this.turning) {
      this.chase -= dt;
      keeper.resetRadius();
      keeper.fixPositionByWallTest();
      keeper.fixPositionByScreenTest();
      const hits = keeper._dxDirty || keeper._dyDirty;
      keeper._dxDirty = keeper._dyDirty = false;
      if (hits || this.chase < 0) {
        this.turning = true;
        this.claws.sweep();
      }
    }
    if (!this.turning) {
      const way = GFunc.get_speedXY_by_rotate(this.root.rotation, row.bigSpeed * dt);
      this.root.x += way.x;
      this.root.y += way.y;
      return;
    }
    if (this.goal === null) {
      this.chase = row.followTime;
      this.goal = this.toHero();
    }
    const left = GFunc.getTarRotate(this.root.rotation, this.goal) - this.root.rotation;
    const step = row.speed_rotate * dt;
    if (Math.abs(left) > step && step > 0)
      this.root.rotation = (this.root.rotation + Math.sign(left) * step + 360) % 360;
    else {
      this.turning = false;
      this.goal = null;
    }
  }

  /** Keeps the shadows to the lower right of head and claws, however the head is turned. */
  updateShadow(): void {
    const drop = (shadow: Node, from: Node, x: number, y: number) => {
      const at = from.toWorld();
      Object.assign(shadow, shadow.parent!.toLocal({ x: at.x + x, y: at.y + y }));
    };
    if (!this.root.active) return;
    // the blood number stays upright
    if (this.part.number) this.part.number.node.rotation = -this.root.rotation;
    drop(this.shadow, this.face, 20, -30);
    for (const { shadow, claw } of this.claws.pair) drop(shadow, claw, 10, -15);
  }

  /** The head trembles and fades; then `apart` gets its last position and rotation. */
  split(apart: (at: Vec2, rotation: number) => void): void {
    const { root } = this;
    this.claws.rest();
    // weapons can't aim at the head until it has formed again
    this.part.target!.isDead = true;
    const aside = rotateVector({ x: 1, y: 0 }, -root.rotation);
    const beats = PALE.flatMap((opacity, i) => {
      const place = { ...pointAlong(root, aside, i % 2 ? TREMBLES : -TREMBLES), opacity };
      const sound = () => GAudio.playSound(Enum_Audio.bossSiameseSplit);
      return [act.set(place), ...(i === 3 ? [sound] : []), act.wait(BEAT)];
    });
    const at = { x: root.x, y: root.y };
    const end = () => {
      this.claws.stop();
      root.active = false;
      apart(at, root.rotation);
    };
    root.run(...beats, end);
  }

  // --- Death

  die(gold: number, gone: () => void): void {
    const { root, claws } = this;
    root.stop();
    this.part.remove();
    this.part.collider!.enabled = false;
    this.part.number?.node.destroy();
    claws.die();
    GFunc.create_skel(addNode(root, 'die'), 'skel_siamese_die', 'idle', true, String(this.row.image));
    for (const node of [this.eyes, this.smoke]) node.run(act.wait(21 * frameTime), act.fadeTo(0.3, 0), act.destroySelf);
    const shake = (node: Node, x: number, y: number) =>
      node.run(
        ...Array.from({ length: 5 }, () => [act.moveBy(4 * frameTime, x, y), act.moveBy(4 * frameTime, -x, -y)]).flat(),
      );
    for (const { claw, mirror } of claws.pair) shake(claw, -8 * mirror, 0);
    shake(this.face, 0, 8);
    const burst = () => {
      for (const { claw, mirror } of claws.pair)
        claw.run(act.together(act.moveBy(6 * frameTime, -20 * mirror, 0), act.fadeTo(6 * frameTime, 0)));
      const effect: CEnemyEffect = addEffect(this.boss, this.owner);
      Object.assign(effect.node, { x: root.x, y: root.y, scaleX: 1.5, scaleY: 1.5 });
      effect.die(gold, this.owner.color_effect, gone);
    };
    root.run(act.wait(40 * frameTime), burst, act.wait(6 * frameTime), act.fadeTo(6 * frameTime, 0));
  }
}
