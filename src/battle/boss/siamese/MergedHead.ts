/** The large head into which the small heads merge. It chases the hero, and only this head of the boss can be hurt. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { EnemyMoveType } from '../../../common/Types';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossSiameseData } from '../../../config/records/bosses';
import { act, type Color, Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { EnemyCollisionWallListener } from '../../enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from '../../enemy/EnemyMoveFix';
import { touchesSiameseBoss } from '../../hero/touch';
import { pointAlong, rotateVector, subtract } from '../../motion/headings';
import type { BossPart, PartOwner } from '../BossPart';
import { addEffect } from '../CEnemyEffect';
import { addClimax } from '../climax';
import { Claws } from './Claws';

const RADIUS = 100;
const HERO_RADIUS = 10;
/** Seconds in which a new head swells, and in which it shrinks to its usual size. */
const SWELL_SECONDS = 4 * frameTime;
/** Seconds that a new head waits. Its turn to the hero then takes as long. */
const TURN_SECONDS = 0.3;
const SPLIT_OPACITIES = [230, 200, 170, 150, 130, 110] as const;
const SPLIT_STEP_SECONDS = 5 * frameTime;
const SPLIT_SOUND_STEP = 3;
const TREMBLE = 8;
/** A dying head and its claws shake this often; each shake has two moves of `SHAKE_FRAMES` animation frames. */
const SHAKES = 5;
const SHAKE_FRAMES = 4;
/** Seconds from the burst until the boss is removed. */
const BURST_SECONDS = 23 * frameTime;
/** Colour of some rays of the star in which the boss ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 134, b: 179 },
  2: { r: 255, g: 246, b: 110 },
  3: { r: 176, g: 240, b: 80 },
};

export class MergedHead {
  readonly root = new Node('merged');
  private readonly face: Node;
  private readonly eyes: Node;
  private readonly smoke: Node;
  private readonly shadow: Node;
  readonly claws: Claws;
  private readonly moveFix: EnemyMoveFix;
  /** The rotation at which the head's current turn ends; null while the head goes straight. */
  private goalRotation: number | null = null;
  private secondsUntilTurn = 0;

  constructor(
    private readonly bossNode: Node,
    private readonly owner: PartOwner,
    private readonly row: ConfigMapBossSiameseData,
    private readonly part: BossPart,
  ) {
    const skin = String(row.image);
    const atlas = GValue.Atlas_Siamese;
    bossNode.add(this.root);

    this.shadow = addImage(addNode(this.root, 'shade', { scale: 3 }), 'small_shadow_head', { name: 'shadow' }, atlas);
    this.smoke = addNode(this.root, 'smoke');
    GFunc.create_skel(this.smoke, 'skel_siamese_smoke', 'idle', { loop: true, skin });
    const clawsNode = addNode(this.root, 'claws');
    this.face = addImage(this.root, `big_head_${skin}`, { name: 'big_head' }, atlas);
    this.claws = new Claws(clawsNode, this.face, skin);
    this.eyes = addImage(this.root, `big_face_${skin}`, { name: 'big_face', y: -47.3 }, atlas);

    const body = part.addHitCircle(this.root, { radius: RADIUS, harmless: true });
    part.target!.reach = 0;
    part.addBloodNumber(this.root, { scale: 0.6 });
    part.addHitEffects(this.root);

    this.moveFix = this.root.getOrAdd(EnemyMoveFix);
    this.moveFix.initByMoveType(EnemyMoveType.Elastic, body);
    body.getOrAdd(EnemyCollisionWallListener);
  }

  /** `formed` runs when the head has grown, and turned to where the hero was when this method was called. */
  formAt(at: Vec2, formed: () => void): void {
    const { root } = this;
    GAudio.playSound(Enum_Audio.bossSiameseMerge);
    root.stop();
    Object.assign(root, at, { opacity: 255, active: true, scaleX: 0.8, scaleY: 0.8 });
    this.claws.active = true;

    const light = addNode(root, 'merge');
    GFunc.create_skel(light, 'skel_siamese_merge', 'play', { skin: String(this.row.image) });
    light.run(act.wait(1), act.destroySelf);

    const forming = [
      act.scaleTo(SWELL_SECONDS, 1.18),
      act.scaleTo(SWELL_SECONDS, 1),
      act.wait(TURN_SECONDS),
      act.rotateTo(TURN_SECONDS, this.rotationToHero()),
    ];
    const formingSeconds = forming.reduce((sum, { seconds }) => sum + seconds, 0);
    this.claws.resetForNewHead(formingSeconds);
    const done = () => {
      this.secondsUntilTurn = this.row.followTime;
      this.goalRotation = null; // the head goes straight at first
      this.part.target!.isDead = false; // weapons can aim at the head again
      formed();
    };
    root.run(...forming, done);
  }

  private rotationToHero(): number {
    const { x, y } = subtract(this.bossNode.toLocal(GValue.EntityWorld.player.node.toWorld()), this.root);
    const isAtHero = x === 0 && y === 0;
    const facingDown = 0;
    return isAtHero ? facingDown : GFunc.get_rotate_by_xy(x, y);
  }

  touchesHero(hero: Node): boolean {
    return touchesSiameseBoss(hero, HERO_RADIUS, this.root, RADIUS);
  }

  move(dt: number): void {
    if (this.goalRotation === null) {
      this.secondsUntilTurn -= dt;
      const hitsWall = this.fixPosition();
      if (hitsWall || this.secondsUntilTurn < 0) this.startTurn();
    }
    if (this.goalRotation === null) this.goStraight(dt);
    else this.turnTo(this.goalRotation, dt);
  }

  /** Moves the head out of walls and into the view. Returns whether it hits a wall; the view's edges don't count. */
  private fixPosition(): boolean {
    const { moveFix } = this;
    moveFix.resetRadius();
    moveFix.fixPositionByWallTest();
    moveFix.fixPositionByScreenTest();
    const hitsWall = moveFix._dxDirty || moveFix._dyDirty;
    moveFix._dxDirty = false;
    moveFix._dyDirty = false;
    return hitsWall;
  }

  private startTurn(): void {
    this.secondsUntilTurn = this.row.followTime; // counted down only between turns
    this.goalRotation = this.rotationToHero();
    this.claws.disarmForTurn();
  }

  private goStraight(dt: number): void {
    const step = GFunc.get_speedXY_by_rotate(this.root.rotation, this.row.bigSpeed * dt);
    this.root.x += step.x;
    this.root.y += step.y;
  }

  private turnTo(goalRotation: number, dt: number): void {
    const { root, row } = this;
    const goalByShorterWay = GFunc.getTarRotate(root.rotation, goalRotation);
    const degreesLeft = goalByShorterWay - root.rotation;
    const step = row.speed_rotate * dt;
    const canTurn = step > 0;
    const isMoreThanOneStepLeft = Math.abs(degreesLeft) > step;
    if (canTurn && isMoreThanOneStepLeft) {
      root.rotation = (root.rotation + Math.sign(degreesLeft) * step + 360) % 360;
    } else this.goalRotation = null; // the rest of the turn is left out
  }

  /** Keeps the blood number upright, and the shadows to the lower right of head and claws, whatever the rotation. */
  updateShadow(): void {
    if (!this.root.active) return;

    const { bloodNumber } = this.part;
    if (bloodNumber) bloodNumber.node.rotation = -this.root.rotation;

    const moveShadow = (shadow: Node, owner: Node, offset: Vec2) => {
      const at = owner.toWorld();
      Object.assign(shadow, shadow.parent!.toLocal({ x: at.x + offset.x, y: at.y + offset.y }));
    };
    moveShadow(this.shadow, this.face, { x: 20, y: -30 });
    for (const { shadow, claw } of this.claws.pair) moveShadow(shadow, claw, { x: 10, y: -15 });
  }

  /** The head trembles and fades; then `onSplit` gets the position and rotation that the head had before. */
  split(onSplit: (at: Vec2, rotation: number) => void): void {
    const { root } = this;
    this.claws.returnToRest();
    // weapons can't aim at the head until it has formed again
    this.part.target!.isDead = true;

    const at = { x: root.x, y: root.y };
    const sideways = rotateVector({ x: 1, y: 0 }, -root.rotation);
    const playSound = () => GAudio.playSound(Enum_Audio.bossSiameseSplit);
    const trembling = SPLIT_OPACITIES.flatMap((opacity, i) => {
      const offset = i % 2 === 0 ? -TREMBLE : TREMBLE;
      const look = { ...pointAlong(at, sideways, offset), opacity };
      const sound = i === SPLIT_SOUND_STEP ? [playSound] : [];
      return [act.set(look), ...sound, act.wait(SPLIT_STEP_SECONDS)];
    });

    const end = () => {
      this.claws.stop();
      root.active = false;
      onSplit(at, root.rotation);
    };
    root.run(...trembling, end);
  }

  die(gold: number, onGone: () => void): void {
    const { root, claws } = this;
    root.stop();
    this.part.removeFromBoss();
    this.part.collider!.enabled = false;
    this.part.bloodNumber?.node.destroy();
    claws.die();

    GFunc.create_skel(addNode(root, 'die'), 'skel_siamese_die', 'idle', { loop: true, skin: String(this.row.image) });
    const fadeDelay = 21 * frameTime; // eyes and smoke are gone before the shaking ends
    for (const node of [this.eyes, this.smoke]) node.run(act.wait(fadeDelay), act.fadeTo(0.3, 0), act.destroySelf);

    for (const { claw, side } of claws.pair) shake(claw, -8 * side, 0);
    shake(this.face, 0, 8);

    const burst = () => {
      for (const { claw, side } of claws.pair) {
        claw.run(act.together(act.moveBy(6 * frameTime, -20 * side, 0), act.fadeTo(6 * frameTime, 0)));
      }
      const effect = addEffect(this.bossNode, this.owner);
      Object.assign(effect.node, { x: root.x, y: root.y, scaleX: 1.5, scaleY: 1.5 });
      effect.die(gold, this.owner.color_effect, onGone);
      const color = rayColors[this.row.image];
      addClimax(this.bossNode, 1.5, { at: root, color, wholeSeconds: BURST_SECONDS, fadeSeconds: 12 * frameTime });
    };

    const shakingFrames = 2 * SHAKES * SHAKE_FRAMES;
    root.run(act.wait(shakingFrames * frameTime), burst, act.wait(6 * frameTime), act.fadeTo(6 * frameTime, 0));
  }
}

function shake(node: Node, x: number, y: number): void {
  const seconds = SHAKE_FRAMES * frameTime;
  const shakes = Array.from({ length: SHAKES }, () => [act.moveBy(seconds, x, y), act.moveBy(seconds, -x, -y)]);
  node.run(...shakes.flat());
}
