/** The holder of the second weapon: it carries the weapon around the hero, and computes the attack of the blades. */
import { Enum_Gb } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { KVTools } from '../../common/KVTools';
import { HRotateSpeedIn } from '../../common/rings';
import { DWType, EntityTag } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import { act, type Node } from '../../engine';
import { TData } from '../../save/TData';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { CMoveWithOwnerNode } from '../knife/CMoveWithOwnerNode';
import type { RingEvents } from '../knife/events';
import { CEntityBase } from '../world/CEntityBase';
import { EntityDWKnife } from './EntityDWKnife';
import { PlayerDWKnifeComponent } from './knife/PlayerDWKnifeComponent';
import type { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';
import { weaponRow } from './weaponRow';
import { weaponClasses } from './weapons';

/** Seconds without a weapon during a change. `homeEntrance.delay` of the Mecha (mecha/traits.ts) must be longer. */
const CHANGE_SECONDS = 0.1;

export class EntityPlayerDeputyFollow extends CEntityBase {
  override teamID: number = EntityTag.Player;
  /** The hero, or null in a popup's preview of the hero. */
  player: CEntityPlayer | null = null;
  dwCom: PlayerDeputyWeaponBase | null = null;
  /** The `DWType` that `setWeapon` got last; 0 for no weapon. */
  dwId = 0;
  /** The booster's numbers for this weapon, if any, read at a stage's start. The first is the factor for blade hits. */
  dwStrongParam: number[] = [];
  /** If false, the weapon is not updated, so its ring stands still. */
  rotateAble = true;

  /** A blade's attack in the upgrade row, and the factors for the hero's strong state and for the booster. */
  knifeInitAtk = 0;
  knifeStrongRatio = 1;
  knifeDWStrongRatio = 1;

  private isChanging = false;

  get knifeCurAtk(): number {
    return this.knifeInitAtk * this.knifeDWStrongRatio * this.knifeStrongRatio;
  }
  /** Normal speed of the blade ring in degrees per second. It is negative: the main knife ring turns the other way. */
  get normalSpeed(): number {
    return -(this.player?.initDWSpeed ?? HRotateSpeedIn);
  }

  init(player: CEntityPlayer | null = null): void {
    this.player = player;
    if (player) this.node.getOrAdd(CMoveWithOwnerNode).init(this.node.parent!, this, player);
    this.setWeapon(TData.getCurSubFun());
    const events = this.node.events<RingEvents>();
    events.on('enterStrong', this.enterStrong, this);
    events.on('startGame', this.startGame, this);
  }

  /** If the hero already has a weapon, that one is removed at once, and the new one appears after `CHANGE_SECONDS`. */
  setWeapon(weapon: number): void {
    if (weapon === this.dwId) return;
    this.dwId = weapon;
    // the change that is already running reads `dwId` when it creates the weapon
    if (this.isChanging) return;

    if (!this.dwCom) {
      this.createWeapon();
      return;
    }

    this.removeWeapon();
    this.isChanging = true;
    this.after(CHANGE_SECONDS, () => {
      this.isChanging = false;
      this.createWeapon();
    });
  }

  private removeWeapon(): void {
    this.dwCom?.removeSelf();
    this.dwCom = null;
  }

  private createWeapon(): void {
    // `addKnife` may have created a weapon while the hero had none
    this.removeWeapon();

    const weaponClass = weaponClasses[this.dwId];
    if (weaponClass) this.dwCom = this.node.getOrAdd(weaponClass);
    else if (this.dwId > 0) KVTools.error('no such second weapon:', this.dwId);
    this.dwCom?.init(this, this.dwId);
    this.setRotateSpeed(this.normalSpeed);
  }

  /** Takes a blade that the knife boss has lost. If the hero has no second weapon, the blade starts a new ring. */
  addKnife(blade: Node): void {
    if (!this.dwCom) {
      const ring = this.node.getOrAdd(PlayerDWKnifeComponent);
      ring.init(this, DWType.Knife, { empty: true });
      this.dwCom = ring;
      this.setRotateSpeed(this.normalSpeed);
    }
    this.dwCom.addKnife(blade.get(EntityDWKnife)!);
  }

  resetData(): void {
    this.dwCom?.resetData();
  }

  /** Reads the attack of the blades and the numbers of the booster from the tables. */
  startGame(): void {
    const { dwId } = this;
    const row = weaponRow(dwId);
    if (row) this.knifeInitAtk = row.atk;
    else KVTools.error('no dw data:', dwId);

    const boosterRow = GConfig.getGbData(Enum_Gb.PropDWParam + dwId - 1);
    if (boosterRow !== '') this.dwStrongParam = KVTools.stringToNumber(boosterRow, GConfig.SeparatorII);
  }

  override updateGameLogic(dt: number): void {
    if (this.rotateAble) this.dwCom?.updateGameLogic(dt);
  }

  /** `level` is 1 if the hero is in the strong state now, otherwise 0. */
  enterStrong(level: number): void {
    this.knifeStrongRatio = level === 1 ? Number(GConfig.getGbData(Enum_Gb.StrongAtk)) : 1;
    this.dwCom?.enterStrong(level);
  }
  enterDWStrong(on: boolean): void {
    this.dwCom?.enterDWStrong(on);
  }
  setKnifeDWStrongRatio(ratio: number): void {
    this.knifeDWStrongRatio = ratio;
  }

  die(): void {
    this.node.active = false;
    this.dwCom?.die();
  }
  revive(): void {
    this.node.active = true;
    this.dwCom?.revive();
    this.node.scaleX = this.node.scaleY = 0.7;
    this.node.run(act.scaleTo(4 * frameTime, 1));
  }
  gameOver(): void {
    this.dwCom?.gameOver();
  }

  setRotateSpeed(speed: number): void {
    this.dwCom?.setRotateSpeed(speed);
  }
  setShadowOpacity(opacity: number): void {
    this.dwCom?.setShadowOpacity(opacity);
  }
  getKnives(): Node[] {
    return this.dwCom?.getKnives() ?? [];
  }
  getCurState(): number {
    return this.dwCom?.getCurState() ?? -1;
  }
  getEffectAtk(): number {
    return this.dwCom?.getEffectAtk() ?? 0;
  }
  /** Calls a method by its name, if the weapon has it. For methods that only one kind of weapon has. */
  excuteFunction(name: string, argument?: unknown): void {
    const weapon = this.dwCom as unknown as Record<string, unknown> | null;
    const method = weapon?.[name];
    if (typeof method === 'function') method.call(weapon, argument);
  }
}
