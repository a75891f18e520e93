/** A second weapon as its holder sees it, and the rules that all weapons share. What one does not do stays as here. */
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

/** A list of so many numbers. */
type Numbers<N extends number, List extends number[] = []> = List['length'] extends N
  ? List
  : Numbers<N, [...List, number]>;

/** Picture of the boost, on the holder. */
const BOOST = 'dwStrong';

export abstract class PlayerDeputyWeaponBase extends Component {
  followEntity!: EntityPlayerDeputyFollow;
  /** Its `DWType`. */
  dwId = 0;
  /** Degrees per second. */
  rtSpeed = 0;
  /** On the weapon's own effect, while it is boosted and while the hero is strong. */
  protected _dwStrongAtkRatio = 1;
  protected _strongAtkRatio = 1;
  /** Set by `init`. */
  protected ring!: BladeRing;
  private readonly made: Node[] = [];

  /** Builds the ring, and all that the weapon shows at first. */
  init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    this.followEntity = holder;
    this.dwId = weapon;
  }

  // --- What the holder calls

  /** Before each stage. */
  resetData(): void {}
  /** Goes on on the home screen. */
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
    const { spin } = this.followEntity;
    this.setRotateSpeed(level === 0 ? spin : spin * GValue.StrongRT);
    this.setHurtRatio(level === 0 ? 1 : Number(GConfig.getGbData(Enum_Gb.StrongAtk)));
    this.ring.enterStrong(level !== 0);
  }
  /** The booster has been picked up, or has run out. */
  enterDWStrong(on: boolean): void {
    this.ring.enterDWStrong(on);
  }
  setRotateSpeed(speed: number): void {
    this.rtSpeed = speed;
    this.ring.setRotateSpeed(speed);
  }
  setHurtRatio(ratio: number): void {
    this._strongAtkRatio = ratio;
    this.refreshAttack();
  }
  /** Works out anew what the effect does, from its row and the two factors. */
  protected refreshAttack(): void {}
  gameOver(): void {}

  /** The blades of its ring. */
  getKnives(): Node[] {
    return this.ring.knives;
  }
  /** Takes one that has landed. Only a ring of knives has room for it. */
  addKnife(blade: EntityDWKnife): void {
    blade.fadeOut();
  }

  /** Takes everything away that the weapon has made, and the weapon. */
  removeSelf(): void {
    this.ring.removeSelf();
    for (const node of this.made) node.destroy();
    this.node.remove(this);
  }
  setShadowOpacity(opacity: number): void {
    this.ring.changeShadows({ opacity });
  }
  getCurState(): number {
    return -1;
  }
  /** What burns or poisons. */
  getEffectAtk(): number {
    return 0;
  }

  // --- Rules that the weapons share

  /** Whether a charge or strike goes on: the stage runs, and no boss is being introduced. Else whoever leaves its card
   *  open would win without a fight. */
  protected get mayAct(): boolean {
    const { m_gameStart, m_gameOver, bossTimeAble } = GValue.EntityWorld;
    return m_gameStart && !m_gameOver && bossTimeAble;
  }

  /** The first numbers of its upgrade row. When it has fewer, null, and the log says `trouble`. */
  protected rowNumbers<N extends number>(
    count: N,
    trouble = 'no dw data:',
    row = weaponRow(this.dwId),
  ): Numbers<N> | null {
    return enough(KVTools.stringToNumber(row?.var ?? '', GConfig.SeparatorII), count, trouble, this.dwId);
  }

  /** Damage of its effect with what the allies add. */
  protected withAllies(damage: number): number {
    return GFunc.getFriendBuffValue(E_FriendBuff.Attack_Sub, damage);
  }
  /** Hurts an enemy or a part of a boss by its effect. */
  protected hurt(node: Node, damage: number): void {
    node.events<EnemyEvents>().emit('hurt', HitKind.effect, [damage, null, 0]);
  }

  /** What the booster says, or `plain` without it. The first number is the factor on the blades; they take it here. */
  protected boost<T extends [number, ...number[]]>(on: boolean, plain: [...T]): T {
    const { followEntity: holder, dwId } = this;
    const now = (on && enough<T>(holder.dwStrongParam, plain.length, 'dw strong error:', dwId)) || plain;
    holder.setKnifeDWStrongRatio(now[0]);
    return now;
  }

  /** Tells the log what the effect does after a change of the boost. */
  protected logEffect(...numbers: number[]): void {
    KVTools.warn('\b新 特效加强:', ...numbers);
  }

  /** The picture that goes with the boost: made when it is first shown, then kept. Behind the ring it turns. */
  protected showBoost(on: boolean, frame: string, place: 'above' | 'behind'): void {
    const holder = this.followEntity.node;
    const z = place === 'above' ? 1 : -1;
    const picture = holder.child(BOOST) ?? (on ? this.keep(addImage(holder, frame, { name: BOOST, z })) : null);
    if (!picture) return;
    picture.opacity = on ? 255 : 0;
    picture.stop();
    if (on && place === 'behind') picture.run(act.forever(act.rotateBy(0.5, -180)));
  }

  /** What the weapon adds anywhere, on its holder or on the ground, goes through here: it leaves with the weapon. */
  protected keep(node: Node): Node {
    this.made.push(node);
    return node;
  }
  /** Hidden until the weapon plays it. No stage waits for its file: without that it shows nothing. */
  protected keepSkeleton(layer: Node, file: string, z: number, name = file): Skeleton {
    const node = this.keep(addNode(layer, name, { z, opacity: 0 }));
    const skeleton = node.getOrAdd(Skeleton);
    const dress = (data: Skeleton['data']) => {
      if (node.isValid) skeleton.data = data;
    };
    loadWithRetries('skeleton', `skel/${file}/${file}`, dress, () => {});
    return skeleton;
  }
}

/** The first of them, if so many are there. */
function enough<T extends number[]>(
  numbers: readonly number[],
  count: number,
  trouble: string,
  weapon: number,
): T | null {
  const first = numbers.slice(0, count);
  if (first.length === count && !first.some(Number.isNaN)) return first as T;
  KVTools.error(trouble, weapon);
  return null;
}
