/** Base class of the second weapons: methods that `EntityPlayerDeputyFollow` calls, and code that the weapons share. */
import { E_FriendBuff, Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addImage, addNode } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { act, Component, type Node, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { type EnemyEvents, HitKind } from '../enemy/events';
import { loadWithRetries } from '../world/insist';
import type { BladeRing } from './BladeRing';
import type { EntityDWKnife } from './EntityDWKnife';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';
import { weaponRow } from './weaponRow';

type NumberTuple<N extends number, List extends number[] = []> = List['length'] extends N
  ? List
  : NumberTuple<N, [...List, number]>;

const BOOST_IMAGE = 'dwStrong';
/** `applyBooster` returns another factor for the effect's damage while the booster works. */
export const NORMAL_DAMAGE_FACTOR = 1;

export abstract class PlayerDeputyWeaponBase extends Component {
  followEntity!: EntityPlayerDeputyFollow;
  /** The weapon's `DWType`. */
  dwId = 0;
  /** Speed of the blade ring in degrees per second. */
  rtSpeed = 0;
  /** Factors for the effect's damage: by the booster, and (only for Laser, Saw and Electricity) by the strong state. */
  protected _dwStrongAtkRatio = 1;
  protected _strongAtkRatio = 1;
  protected ring!: BladeRing;
  private readonly ownedNodes: Node[] = [];

  /** Direct subclasses must also create `ring` here. */
  init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    this.followEntity = holder;
    this.dwId = weapon;
  }

  // --- Methods that `EntityPlayerDeputyFollow` calls, with their helpers

  /** For weapons that read their upgrade row: called when the weapon is created, and again before each stage. */
  resetData(): void {}
  /** Also called on the home screen. */
  updateGameLogic(dt: number): void {
    this.ring.updateGameLogic(dt);
  }
  die(): void {
    this.ring.changeShadows({ active: false });
  }
  revive(): void {
    this.ring.changeShadows({ active: true });
  }

  enterStrong(level: number): void {
    const isStrong = level !== 0;
    const { normalSpeed } = this.followEntity;
    this.setRotateSpeed(isStrong ? normalSpeed * GValue.StrongRT : normalSpeed);
    this._strongAtkRatio = isStrong ? Number(GConfig.getGbData(Enum_Gb.StrongAtk)) : 1;
    this.ring.showHalo(isStrong);
  }
  /** Called when the hero picks up a booster for second weapons, and when it ends. */
  enterDWStrong(on: boolean): void {
    this.ring.setBoostedLook(on);
  }
  setRotateSpeed(speed: number): void {
    this.rtSpeed = speed;
    this.ring.setRotateSpeed(speed);
  }
  gameOver(): void {}

  getKnives(): Node[] {
    return this.ring.knives;
  }
  /** Takes a blade that the knife boss has lost. Only the weapon Knife has room for it: for all others it fades out. */
  addKnife(blade: EntityDWKnife): void {
    blade.fadeOutAndRemove();
  }

  removeSelf(): void {
    this.ring.removeSelf();
    for (const node of this.ownedNodes) node.destroy();
    this.node.removeComponent(this);
  }
  setShadowOpacity(opacity: number): void {
    this.ring.changeShadows({ opacity });
  }
  /** The state of the weapon Wing; -1 for all other weapons. */
  getCurState(): number {
    return -1;
  }
  /** Damage of one burn (Fire) or of a second of poison (Tentacles); 0 for all other weapons. */
  getEffectAtk(): number {
    return 0;
  }

  // --- Code that the weapons share

  /** Also false while a boss is introduced: else players could leave the boss card open and win without a fight. */
  protected get mayAttack(): boolean {
    const { m_gameStart, m_gameOver, bossTimeAble } = GValue.EntityWorld;
    return m_gameStart && !m_gameOver && bossTimeAble;
  }

  /** A step of a weapon's cycle: lets the hero charge up, and then calls `done`, unless the weapon has been removed. */
  protected charge(done: () => void): void {
    this.followEntity.player!.playDwXuliAnim(() => {
      if (this.isValid) done();
    });
  }

  /** The first `count` numbers in the row's `var`. If one is missing or invalid, logs `errorText` and returns null. */
  protected upgradeRowNumbers<N extends number>(
    count: N,
    errorText = 'no dw data:',
    row = weaponRow(this.dwId),
  ): NumberTuple<N> | null {
    return firstNumbers(KVTools.stringToNumber(row?.var ?? '', GConfig.SeparatorII), count, errorText, this.dwId);
  }

  /** Damage of the weapon's effect, raised by the hero's strong state and by the booster. */
  protected withBoosts(damage: number): number {
    return damage * this._strongAtkRatio * this._dwStrongAtkRatio;
  }
  /** Damage of the weapon's effect, raised by the bonus that allies give to second weapons. */
  protected withAllyBonus(damage: number): number {
    return GFunc.getFriendBuffValue(E_FriendBuff.Attack_Sub, damage);
  }
  /** Hits an enemy, a boss or a part of a boss with the weapon's effect. */
  protected hurt(node: Node, damage: number): void {
    node.events<EnemyEvents>().emit('hurt', HitKind.effect, [damage, null, 0]);
  }

  /** Sets the booster's factor for blade hits, and returns its other numbers, which change the weapon's effect. If `on`
   *  is false or a number is missing, returns `normalNumbers`. */
  protected applyBooster<T extends number[]>(on: boolean, ...normalNumbers: T): T {
    const { followEntity: holder, dwId } = this;
    const count = 1 + normalNumbers.length;
    const boosted = on ? firstNumbers<[number, ...T]>(holder.dwStrongParam, count, 'dw strong error:', dwId) : null;
    const [bladeAttackFactor, ...effectNumbers] = boosted ?? [1, ...normalNumbers];
    holder.setKnifeDWStrongRatio(bladeAttackFactor);
    return effectNumbers;
  }

  /** Logs the effect's numbers after the booster has begun or ended. */
  protected logEffect(...numbers: number[]): void {
    KVTools.warn('\b新 特效加强:', ...numbers);
  }

  /** Shows or hides the booster's image, above or behind the blades. The image behind them also turns by itself. */
  protected showBoostImage(on: boolean, frame: string, position: 'above' | 'behind'): void {
    const holder = this.followEntity.node;
    const z = position === 'above' ? 1 : -1;
    let image = holder.child(BOOST_IMAGE);
    if (!image && on) image = this.takeOwnership(addImage(holder, frame, { name: BOOST_IMAGE, z }));
    if (!image) return;

    image.opacity = on ? 255 : 0;
    image.stop();
    if (on && position === 'behind') image.run(act.forever(act.rotateBy(0.5, -180)));
  }

  /** Makes the weapon the owner of a node in any layer: `removeSelf` destroys the node. */
  protected takeOwnership(node: Node): Node {
    this.ownedNodes.push(node);
    return node;
  }
  /** Adds a hidden skeleton, which shows nothing until its file is loaded. */
  protected addHiddenSkeleton(layer: Node, file: string, { z, name = file }: { z: number; name?: string }): Skeleton {
    const node = this.takeOwnership(addNode(layer, name, { z, opacity: 0 }));
    const skeleton = node.getOrAdd(Skeleton);
    const show = (data: Skeleton['data']) => {
      if (node.isValid) skeleton.data = data;
    };
    const ignoreFailure = () => {};
    loadWithRetries('skeleton', `skel/${file}/${file}`, show, ignoreFailure);
    return skeleton;
  }
}

/** The first `count` numbers. If there are fewer, or one is not a number, logs `errorText` and returns null. */
function firstNumbers<T extends number[]>(
  numbers: readonly number[],
  count: number,
  errorText: string,
  weapon: number,
): T | null {
  const first = numbers.slice(0, count);
  if (first.length === count && !first.some(Number.isNaN)) return first as T;
  KVTools.error(errorText, weapon);
  return null;
}
