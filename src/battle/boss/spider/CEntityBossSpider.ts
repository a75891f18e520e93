/** The spider: it moves about, and kills by touch. When it dies, it may throw out other bosses and enemies. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { EnemyType } from '../../../common/Types';
import { addImage } from '../../../common/widgets/parts';
import { act, type Color, type Node, type Skeleton, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addSkeleton } from '../../world/addSkeleton';
import { CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';

const SKELETON = 'skel_boss_spider';
const RADIUS = 100;
const BODY_MIDDLE = { x: 0, y: 24 };
const THREAD_LENGTH = 1000;
const DYING_SECONDS = 38 * frameTime;
const BLINKING_SECONDS = 0.75;
const DEATH_FADE_SECONDS = 0.1;
const REMOVE_DELAY = 1;
/** Seconds from the spider's burst until the next boss may come, if no other forerunner is left. */
const NEXT_BOSS_DELAY = 1.3;

/** Tint of the splashes, by the row's `image`. */
const splashTints: Readonly<Record<number, Color>> = {
  2: { r: 63, g: 157, b: 253 },
  3: { r: 248, g: 255, b: 2 },
};

/** Colour of some rays of the star in which the spider ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 145, b: 145 },
  2: { r: 90, g: 175, b: 255 },
  3: { r: 255, g: 236, b: 90 },
};

export class CEntityBossSpider extends CEntityBoss {
  private skel_boss!: Skeleton;
  private node_white_line!: Node;

  protected build(moveIn: boolean): void {
    const { image } = this.pdata;
    this.color_effect = splashTints[image] ?? this.color_effect;

    const thread = addImage(this.parent, 'white_line');
    this.node_white_line = thread;
    thread.get(Sprite)!.sizeMode = 'fixed';
    Object.assign(thread, { anchorY: 0, height: THREAD_LENGTH, opacity: moveIn ? 255 : 0 });

    this.createBodyPart({ radius: RADIUS, type: EnemyType.Spider }, { onDeath: () => this.die() });
    Object.assign(this.bodyPart.collider!.node, BODY_MIDDLE);
    const firstAnimation = moveIn ? 'in' : 'idle';
    this.skel_boss = GFunc.create_skel(this.node_body, SKELETON, firstAnimation, { loop: true, skin: String(image) });
    for (const from of ['in', 'change', 'idle']) this.skel_boss.setFadeSeconds(from, 'die', DEATH_FADE_SECONDS);
    this.skel_boss.onComplete(this.onAnimationEnd, this);
    this.bodyPart.addBloodNumber(this.node_body, { y: 25, scale: 0.6 });
    this.bodyPart.addHitEffects(this.parent);
  }

  private onAnimationEnd(animation: string): void {
    if (animation === 'change' && !this.isDead) GFunc.loop_skel(this.skel_boss, 'idle');
  }

  protected override enterFunc(): void {
    if (!this.isDead) {
      GFunc.play_skel(this.skel_boss, 'change');
      GAudio.playSound(Enum_Audio.bossSpiderIn);
    }
    super.enterFunc();
  }

  protected override beginFunc(): void {
    this.node_white_line.destroy();
  }

  protected updateFunc(dt: number): void {
    this.move?.step(dt);
  }

  private die(): void {
    this.startDying();
    GAudio.playSound(Enum_Audio.bossSpiderDie);
    GFunc.loop_skel(this.skel_boss, 'die');
    // scraps of paper fly out; they have a skeleton of their own, so that they don't blink like the body
    addSkeleton(this.show, SKELETON, 'scraps');
    this.blinkFor(BLINKING_SECONDS);
    this.show.run(
      act.wait(DYING_SECONDS),
      () => this.burstAndThrowChildren(),
      act.wait(REMOVE_DELAY),
      () => this.removeSelf(),
    );
  }

  private burstAndThrowChildren(): void {
    this.node_body.opacity = 0;
    this.bodyPart.effect!.showDeath(this.color_effect);
    addClimax(this.node, 1, { at: BODY_MIDDLE, color: rayColors[this.pdata.image] });
    this.dieCall?.(this.node.toWorld(), NEXT_BOSS_DELAY);
    this.throwChildren();
    this.leaveFamilyOrEndFight();
  }
}
