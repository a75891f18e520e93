/** An egg that the bird fires: it flies out of a cannon, lies on the ground with blood of its own, and hatches after a
 *  while. No enemies come out if the egg is broken, or the bird dies, before that. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, type NodeLook } from '../../../common/widgets/parts';
import { act, Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { BossPart } from '../BossPart';
import type { Flashes } from '../Flashes';
import { throwEnemies } from '../family';
import { addFrameAnimation } from '../hazards/frames';

export const RADIUS = 50;
/** Seconds for which an egg blinks before it bursts: when it hatches, and when it was broken. */
const HATCH_SECONDS = 1;
const BREAK_SECONDS = 0.5;
const BURST_FRAMES = 20;
/** Factor on the distance that enemies fly out of a hatching egg. */
const FLIGHT_FACTOR = 0.3;
const LOOK_IN_MUZZLE = { scaleX: 0.6, scaleY: 0.6, rotation: 160 };

interface EggPlan {
  readonly secondsInCannon: number;
  readonly secondsOnGround: number;
  /** Point where the egg lands, counted from the cannon's muzzle. */
  readonly landing: Vec2;
  /** Enemies that hatch, each entry like "monster*count". */
  readonly servants: readonly string[];
}
type Ending = 'hatched' | 'broken';
interface Owner {
  readonly isDead: boolean;
  readonly flashes: Flashes;
}

export class Egg {
  readonly node = new Node('egg');
  /** Holds the egg's images until it bursts. */
  private readonly shell = new Node('parent');
  private part!: BossPart;
  private dying = false;

  constructor(
    private readonly boss: Owner,
    private readonly plan: EggPlan,
  ) {}

  /** Adds the egg to `layer`. It is invisible until the cannon fires it, and stays so if the bird has died by then. */
  fire(layer: Node, part: BossPart, image: number, muzzle: Node, onFired: () => void): void {
    const { node, plan } = this;
    this.part = part;
    const [dust, shadow] = this.addVisuals(image);
    layer.add(node, { z: 999 });
    Object.assign(node, LOOK_IN_MUZZLE, { opacity: 0 });

    const { x, y } = plan.landing;
    const flyShareOfDistance = (share: number, frames: number) => act.moveBy(frames * frameTime, x * share, y * share);
    const leaveMuzzle = () => {
      onFired();
      if (this.boss.isDead) return;
      Object.assign(node, layer.toLocal(muzzle.toWorld()), { opacity: 255 });
      part.addHitCircle(node, { radius: RADIUS, immuneToEffects: true });
    };
    const land = () => {
      shadow.run(act.wait(3 * frameTime), act.scaleTo(3 * frameTime, 1));
      dust.run(act.wait(8 * frameTime), act.scaleTo(3 * frameTime, 1));
    };
    const hatch = () => {
      if (!this.boss.isDead) this.startBursting('hatched');
    };

    node.run(
      act.wait(plan.secondsInCannon),
      leaveMuzzle,
      act.together(flyShareOfDistance(0.5, 3), act.scaleTo(3 * frameTime, 1.2), act.rotateTo(3 * frameTime, 0)),
      act.together(flyShareOfDistance(0.4, 8), act.scaleTo(8 * frameTime, 1)),
      flyShareOfDistance(0.1, 3),
      land,
      act.wait(plan.secondsOnGround),
      hatch,
    );
  }

  /** Adds images, blood number and hit effects. Returns dust and shadow, which have scale 0 until the egg lands. */
  private addVisuals(image: number): [dust: Node, shadow: Node] {
    const { node, shell, part } = this;
    node.add(shell);

    const add = (frame: string, look: NodeLook = {}) => addImage(shell, frame, look, GValue.Atlas_Enemy);
    const egg = add(`bird_egg_${image}`);
    const bottom = -egg.height / 2;
    const feetImage = `bird_egg_d_${image}`;
    add(feetImage, { z: -1, anchorY: 1, y: bottom + 30 });
    const shadow = add('bird_egg_dd_s', { z: -2, y: bottom + 40, scale: 0 });
    const dust = add(`bird_egg_dd_${image}`, { z: -3, y: bottom + 50, scale: 0 });
    for (const lit of [egg, shadow, dust]) this.boss.flashes.addNode(part.index, lit);

    part.addBloodNumber(egg, { scale: 0.6 });
    part.addHitEffects(node);
    return [dust, shadow];
  }

  /** Lets the egg burst after a moment. From now on it can't be hurt. */
  startBursting(ending: Ending): void {
    if (this.dying) return;
    this.dying = true;
    this.part.markDead();
    this.boss.flashes.startBlinking(this.part.index);
    const seconds = ending === 'hatched' ? HATCH_SECONDS : BREAK_SECONDS;
    this.shell.run(act.wait(seconds), () => this.burst(ending));
  }

  private burst(ending: Ending): void {
    const { node, part, boss, plan } = this;
    part.removeFromBoss();
    part.collider?.node.destroy();
    node.stop();

    const crater = addImage(node, 'missile_groundflaw', { y: -30, opacity: 0 });
    crater.run(act.fadeTo(0.2, 255));
    addFrameAnimation(node, GValue.Atlas_Game, 'mlb_', { count: 8, loops: 1 });
    GAudio.playSound(Enum_Audio.bossScorpionBomb);
    node.run(act.wait(BURST_FRAMES * frameTime), act.destroySelf);

    const enemiesComeOut = ending === 'hatched' && !boss.isDead;
    if (enemiesComeOut) {
      const at = node.toWorld();
      const hero = GValue.EntityWorld.player.node.toWorld();
      const awayFromHero = GFunc.get_rotate_by_xy(at.x - hero.x, at.y - hero.y);
      throwEnemies(plan.servants, awayFromHero, node, { distanceFactor: FLIGHT_FACTOR });
    }
    this.shell.destroy();
  }
}
