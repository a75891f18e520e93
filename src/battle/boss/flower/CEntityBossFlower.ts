/** The flower boss: one to three heads hang from a bed of leaves at the upper edge of the view. Each has its own blood,
 *  and the boss dies with the last one. The bed, vines, flying leaves, seeds and small flowers can kill by touch. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { numbers } from '../../../common/cells';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossFlowerData } from '../../../config/records/bosses';
import { act, Collider, type Color, type Node, Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { AttackSchedule, readAttacks } from '../AttackSchedule';
import type { BossPart } from '../BossPart';
import { BODY_PART, CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { type Tints, tintsOf } from '../tints';
import { type Flower, flowerAttacks } from './attacks';
import { Flying } from './Flying';
import { Head } from './Head';
import { SmallFlower, type SmallFlowerOwner, type VolleyRules } from './SmallFlower';
import { VINE_SKELETON, Vine } from './Vine';

const LEAF = 'skel_boss_flower_leaf';
const LIMB = 'skel_boss_flower_limb';

const tints: Readonly<Record<number, Tints>> = {
  1: { attack: { r: 255, g: 53, b: 42 }, effect: { r: 255, g: 53, b: 42 } },
  2: { attack: { r: 215, g: 41, b: 255 }, effect: { r: 215, g: 41, b: 255 } },
  3: { attack: { r: 245, g: 155, b: 90 }, effect: { r: 230, g: 44, b: 60 } },
};
/** Colour of some rays of the star in which the flower ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 134, b: 179 },
  2: { r: 225, g: 110, b: 250 },
  3: { r: 255, g: 143, b: 174 },
};
const witheredColor: Color = { r: 170, g: 125, b: 95 };
/** If the last heads die within this time, the star opens between them. */
const SECONDS_TO_DIE_TOGETHER = 0.5;
const SEED_WIDTH = 250;
const SEED_FALL_SECONDS = 10 * frameTime;
const UNUSED_TAGS = 2;
/** Lower edge of the leaves that hang along the view's upper edge, in the boss's coordinates. */
const LEAVES_BOTTOM = -50;

interface Blossom {
  x: number;
  scale: number;
}

const toNumbers = numbers('*');

export class CEntityBossFlower extends CEntityBoss<ConfigMapBossFlowerData> implements Flower, SmallFlowerOwner {
  view_width = 0;
  view_height = 0;
  /** Middle of the view, in the boss's coordinates. */
  private viewMiddle: Vec2 = { x: 0, y: 0 };
  seedSpeed = 0;

  /** These four layers and `layerBehind` have their origin in the middle of the view. */
  readonly node_warnP = addNode(this.node, 'node_warnP', { z: -1 });
  readonly node_flowerP = addNode(this.node, 'node_flowerP');
  private readonly node_vineP = addNode(this.node, 'node_vineP');
  private readonly node_leafP = addNode(this.node, 'node_leafP');

  readonly heads: Head[] = [];
  readonly vines: Vine[] = [];
  flying!: Flying;
  private schedule!: AttackSchedule;
  private readonly smallFlowers: SmallFlower[] = [];
  /** Heads that died less than `SECONDS_TO_DIE_TOGETHER` ago. */
  private readonly latestDead: Head[] = [];
  private smallFlowerRules!: VolleyRules & { blood: number };

  protected build(): void {
    const { attack, image, littleFlower, target_pos } = this.pdata;
    const { attack: hitColor, effect: splashColor } = tintsOf(tints, image);
    this.flashes.litColor = hitColor;
    this.color_effect = splashColor;

    // despite their names, these two are half the view's width and height
    this.view_width = GValue.Size_View.width / 2 / GValue.MapScale;
    this.view_height = GValue.Size_View.height / 2 / GValue.MapScale;
    // the boss stands at `target_pos`, which is relative to the view's middle
    this.viewMiddle = { x: -target_pos.x / GValue.MapScale, y: -target_pos.y / GValue.MapScale };
    for (const layer of [this.node_warnP, this.layerBehind, this.node_flowerP, this.node_vineP, this.node_leafP])
      Object.assign(layer, this.viewMiddle);

    const [seedSpeed = 0, interval = 0, leafSpeed = 0, gap = 0, blood = 0] = toNumbers(littleFlower);
    this.seedSpeed = seedSpeed;
    this.smallFlowerRules = { interval, leafSpeed, gap, blood };

    this.flying = new Flying(this.node_flowerP, this.node_leafP, image, (at) => this.createSmallFlower(at));
    this.schedule = new AttackSchedule(readAttacks(attack), ({ type, params }) => flowerAttacks[type]?.(this, params));
    this.create_show();
    GAudio.playSound(Enum_Audio.bossFlowerIn);
  }

  // --- Growing

  /** Lets the flower grow: seeds fall, then leaves, heads and vines appear. */
  private create_show(): void {
    const { head, vine } = this.pdata;
    const { view_width: halfWidth } = this;
    const blossoms = head.map((entry) => {
      const [_number, x = 0, scale = 1] = toNumbers(entry);
      return { x: x * halfWidth, scale };
    });

    // these hold the heads' blood; `addHeads` later adds what can be seen and hit
    const headParts = blossoms.map((_, i) => this.addHeadPart(i));
    for (const { x, scale } of blossoms) this.dropSeed(x, scale);

    const addVines = () => {
      for (const [i, entry] of vine.entries()) this.addVine(toNumbers(entry), i);
    };
    this.node.run(
      act.wait(12 * frameTime),
      () => {
        this.addLeafBed(blossoms);
        this.addHeads(blossoms, headParts);
      },
      act.wait(10 * frameTime),
      () => this.addSideVines(blossoms),
      act.wait(15 * frameTime),
      () => this.addBackdrop(),
      act.wait(10 * frameTime),
      addVines,
    );
  }

  /** All heads have the part index `BODY_PART`, so that they pulse together when one of them is cut. */
  private addHeadPart(i: number): BossPart {
    return this.addPart(BODY_PART, this.pdata.hp, {
      diesAt: this.pdata.hp_die,
      onDeath: () => this.die_boss(this.heads[i]!),
    });
  }

  /** A seed falls to where a head will grow, and cracks the ground. */
  private dropSeed(x: number, scale: number): void {
    const atlas = GValue.Atlas_Flower!;
    const crack = addImage(this.parent, 'crack', { x, scale: 1.6 * scale, opacity: 0 }, atlas);
    crack.run(
      act.wait(SEED_FALL_SECONDS),
      act.set({ opacity: 255 }),
      act.scaleTo(3 * frameTime, 2 * scale),
      act.wait(17 * frameTime),
      act.fadeTo(9 * frameTime, 0),
      act.destroySelf,
    );

    const seed = addImage(this.parent, `seed${this.pdata.image}`, { name: 'seed' }, atlas);
    const seedScale = (SEED_WIDTH * scale) / (seed.width || SEED_WIDTH);
    const halfHeight = this.view_height;
    // straight above the landing point, because all flowers in the table have a `viewMiddle.x` of 0
    const start = { x: x + this.viewMiddle.x, y: this.viewMiddle.y + halfHeight + 100 };
    Object.assign(seed, start, { scaleX: seedScale, scaleY: seedScale });
    seed.run(act.scaleTo(9 * frameTime, 0.95 * seedScale));
    seed.run(act.moveTo(SEED_FALL_SECONDS, x, 0), act.moveBy(3 * frameTime, 0, 6), act.destroySelf);
  }

  /** Adds the bed of leaves, and colliders that kill: one for each leaf, and one along the view's upper edge. */
  private addLeafBed(blossoms: readonly Blossom[]): void {
    const skin = String(this.pdata.image);
    if (blossoms.length > 1) {
      const middleLeaf = addNode(this.parent, 'leaf', { rotation: 90, scale: 0 });
      GFunc.create_skel(middleLeaf, LEAF, 'idle', { loop: true, skin });
      middleLeaf.run(act.scaleTo(0.4, 1));
      // not on the leaf, which is rotated and still grows
      const middleCollider = this.addDeadlyCollider(this.parent, box(320, 240));
      middleCollider.node.y = 50;
    }

    for (const { x, scale } of blossoms) {
      const bed = addNode(this.parent, 'leaf', { x, scale });
      const leaf = GFunc.create_skel(bed, LEAF, 'in', { skin, onLoaded: () => leaf.queueLoop('idle') });
      this.addDeadlyCollider(bed, box(400, 240));
    }

    const viewWidth = 2 * this.view_width; // the field holds half the width
    const height = 400;
    const middle = { x: 0, y: LEAVES_BOTTOM + height / 2 };
    this.addDeadlyCollider(this.parent, box(viewWidth + 40, height, middle));
  }

  private addHeads(blossoms: readonly Blossom[], parts: readonly BossPart[]): void {
    const skin = String(this.pdata.image);
    const addNumbersAndEffects = () => {
      for (const head of this.heads) head.addNumberAndEffects();
    };
    for (const [i, { x, scale }] of blossoms.entries()) {
      const isFirst = i === 0;
      const headSkin = isFirst ? skin : `${skin}_${i}`;
      const onGrown = isFirst ? addNumbersAndEffects : () => {}; // all heads grow equally fast
      this.heads.push(new Head(this.parent, parts[i]!, i, x, scale, headSkin, onGrown));
    }
  }

  private addDeadlyCollider(parent: Node, shape: Collider['shape']): Collider {
    return addCollider(parent, 'otherKnife', shape, E_CTag.Enemy_FireLine, String(this.key));
  }

  /** Two vines slide out from behind the heads, one to each side. */
  private addSideVines(blossoms: readonly Blossom[]): void {
    const starts = [
      { side: -1, x: blossoms[0]!.x },
      { side: 1, x: blossoms.at(-1)!.x },
    ];
    for (const { side, x } of starts) {
      const at = this.layerBehind.toLocal(this.parent.toWorld({ x, y: 0 }));
      const vine = addNode(this.layerBehind, 'vine', { ...at, scaleX: 0.5 * side, scaleY: 0.5 });
      GFunc.create_skel(vine, VINE_SKELETON, 'idle2', { loop: true, skin: String(this.pdata.image) });
      this.addDeadlyCollider(vine, box(350, 90, { x: 0, y: 20 }));
      vine.run(act.scaleTo(17 * frameTime, side, 1));
      vine.run(act.moveBy(21 * frameTime, 200 * side, 0));
    }
  }

  private addBackdrop(): void {
    const { layerBehind, view_width: halfWidth, view_height: halfHeight } = this;
    const bottom = LEAVES_BOTTOM - this.viewMiddle.y; // the layer's origin is the view's middle
    const hedgeLook = { z: -1, anchorY: 0, y: bottom, scale: 2, opacity: 0 };
    const hedge = addImage(layerBehind, 'bg_green', hedgeLook, GValue.Atlas_Flower!);
    hedge.run(act.fadeTo(6 * frameTime, 130));

    const limbs = [
      { x: 0.75 * halfWidth, y: halfHeight + 30, fadeFrames: 10 },
      { x: 0, y: halfHeight + 80, fadeFrames: 14 },
      { x: -0.95 * halfWidth, y: halfHeight + 110, fadeFrames: 18 },
    ];
    for (const { x, y, fadeFrames } of limbs) {
      const limb = addNode(layerBehind, 'limb', { x, y, opacity: 0 });
      GFunc.create_skel(limb, LIMB, 'idle', { loop: true, skin: String(this.pdata.image) });
      limb.run(act.fadeTo(fadeFrames * frameTime, 255));
    }
  }

  private addVine([id = 0, angle = 0, x = 0, y = 0, scale = 1]: readonly number[], i: number): void {
    const { view_width: halfWidth, view_height: halfHeight } = this;
    const position = { x: x * halfWidth, y: y * halfHeight };
    const row = { id, angle, position, scale };
    const isFullSize = Math.abs(scale) === 1;
    const layer = isFullSize ? this.node_vineP : this.layerBehind;
    const wait = 0.1 * i;
    this.vines.push(new Vine(layer, row, String(this.pdata.image), wait, String(this.key)));
  }

  // --- Movement and attacks

  protected updateFunc(dt: number): void {
    this.schedule.step(dt);
    for (const vine of this.vines) vine.moveCollidersWithBones();
    this.flying.step(dt);
  }

  /** Moves the blood numbers along with heads and small flowers, even before the fight. */
  override update(): void {
    for (const head of this.heads) head.moveNumberAndHitCircle();
    for (const flower of this.smallFlowers) flower.moveNumberWithHead();
  }

  heroPosition(): Vec2 {
    return this.node_leafP.toLocal(GValue.EntityWorld.player.node.toWorld());
  }

  /** Does nothing once the boss is dead: heads and small flowers may still have planned to shoot. */
  shootLeaf(from: Vec2, velocity: Vec2, rotation: number, scale: number): void {
    if (!this.isDead) this.flying.addLeaf(from, velocity, rotation, scale);
  }

  private createSmallFlower(at: Vec2): void {
    const { smallFlowerRules, smallFlowers } = this;
    // a part's collider gets the tag `this.tag + index`, which must differ from those of the heads
    const firstIndex = this.pdata.head.length + UNUSED_TAGS;
    const index = firstIndex + smallFlowers.length;
    const addPartWhenGrown = () =>
      this.addPart(index, smallFlowerRules.blood, { onDeath: () => flower.die(this.color_effect) });
    const flower = new SmallFlower(this, at, smallFlowerRules, String(this.pdata.image), addPartWhenGrown);
    smallFlowers.push(flower);
  }

  // --- Death

  /** Called when a head dies. */
  private die_boss(head: Head): void {
    head.die(this.color_effect, String(this.pdata.image), () => this.addSplash({ x: -80, scale: 0.7 }));
    this.latestDead.push(head);
    this.after(SECONDS_TO_DIE_TOGETHER, () => this.latestDead.shift());
    if (this.heads.every(({ isDead }) => isDead)) this.die_effect([...this.latestDead]);
  }

  /** Called when the last head has died: the boss withers and is then removed. */
  private die_effect(lastHeads: readonly Head[]): void {
    const { gameUI } = GValue.EntityWorld;
    this.startDying();
    gameUI.showStoneDrop();
    this.after(0.5, () => gameUI.showStoneDrop());
    this.node.stop();
    GValue.EntityWorld.shakeTimes(20);
    this.blinkFor(2.6); // until the last head bursts

    for (const flower of this.smallFlowers) flower.die(this.color_effect);
    this.flying.clearLeaves();
    // what is left of the flower harms nobody during the death animation
    for (const collider of this.node.getAllInSubtree(Collider)) collider.enabled = false;
    for (const { node } of this.node.getAllInSubtree(Skeleton)) node.run(act.tintTo(2.4, witheredColor));

    const burstHeadAndVines = () => {
      const blossoms = lastHeads.map((head) => this.node.toLocal(head.blossomInWorld()));
      addClimax(this.node, 1.4, { at: middleOf(blossoms), color: rayColors[this.pdata.image] });
      for (const vine of this.vines) vine.burst();
    };
    const throwChildrenAndLeaveFamily = () => {
      this.throwChildren();
      this.leaveFamilyOrEndFight();
    };
    this.show.run(
      act.scaleTo(15 * frameTime, 1.2),
      act.wait(2.1),
      burstHeadAndVines,
      act.wait(0.3),
      throwChildrenAndLeaveFamily,
      act.wait(0.1),
      () => this.node.run(act.fadeTo(0.3, 0)),
      act.wait(0.3),
      () => this.removeSelf(),
    );
  }
}

const middleOf = (points: readonly Vec2[]): Vec2 => ({
  x: points.reduce((sum, { x }) => sum + x, 0) / points.length,
  y: points.reduce((sum, { y }) => sum + y, 0) / points.length,
});
