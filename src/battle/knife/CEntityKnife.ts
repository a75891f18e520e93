/** One knife: on a ring, in flight, or lying on the map. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { DWType, EntityTag } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { act, Collider, type Node, Sprite, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { addBody, box } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import { CEntityBase } from '../world/CEntityBase';
import { CKnifeColliderListener } from './CKnifeColliderListener';
import { CKnifeColliderNodeCtrl } from './CKnifeColliderNodeCtrl';
import { CKnifeCountComponent } from './CKnifeCountComponent';
import { CKnifeMoveCtrl } from './CKnifeMoveCtrl';
import { CKnifeOwnerComponent } from './CKnifeOwnerComponent';
import { CKnifeParentCtrl } from './CKnifeParentCtrl';
import { CKnifeSkinCtrl } from './CKnifeSkinCtrl';
import { CKnifeStateComponent } from './CKnifeStateComponent';
import type { KnifeEvents, SkinEvents } from './events';
import { KnifeDropCollisionWallListener } from './KnifeDropCollisionWallListener';
import { KnifeThrowCtrl } from './KnifeThrowCtrl';
import { glowImageName, type RingKind, RingType, ringKind, ringKinds } from './rings';
import { DropType } from './states';

/** Position of the collider at the blade's tip. `edge` is used only if the hero has the edge ring. */
const TIP_POSITION = { plain: { x: 32, y: 10 }, edge: { x: 35, y: 0 } };

export class CEntityKnife extends CEntityBase {
  /** Node of the small collider at the blade's tip, with which the knife hits. */
  readonly attackNode = addBody(this.node, 'colliderNode', 'knife', box(4, 10), TIP_POSITION.plain).node;
  /** Node of the large collider, which touches walls and blocks. */
  readonly landNode = addBody(this.node, 'landNode', 'landKnife', box(90, 30)).node;
  private readonly skin = addNode(this.node, 'skinNode').getOrAdd(Sprite);
  readonly skinNode = this.skin.node;
  /** Layer of the knives that fly or lie on the map. */
  itemNode!: Node;
  nodeCollider!: CNodeCollider;
  knifeMoveCtrl!: CKnifeMoveCtrl;
  knifeParentCtrl!: CKnifeParentCtrl;
  knifeColliderNodeCtrl!: CKnifeColliderNodeCtrl;
  shadow: Node | null = null;
  /** Whether the knife boss has thrown this knife away for good: then it leaves nothing when it lands. */
  bossDiscarded = false;

  private flight: KnifeThrowCtrl | null = null;
  private dropType: DropType = DropType.DroppedByEnemy;

  /** Not called for a knife that falls from an enemy: it only flies, and a new knife replaces it when it lands. */
  init(team: number, groundLayer: Node, type: RingType = RingType.main): void {
    const { node } = this;
    this.itemNode = groundLayer;
    if (ringKind(type).mirrored) node.scaleX = -1;

    // the blade's tip hits enemies, the whole blade touches walls
    this.nodeCollider = this.attackNode.getOrAdd(CNodeCollider);
    this.nodeCollider.init(node);
    this.landNode.getOrAdd(CNodeCollider).init(node);

    const events = node.events<KnifeEvents>();
    events.on('changeTag', this.changeColliderTag, this);
    events.on('changeKnifeAttackGroup', this.changeKnifeAttackGroup, this);

    // these record what events tell the knife
    node.getOrAdd(CKnifeCountComponent);
    node.getOrAdd(CKnifeStateComponent);
    node.getOrAdd(CKnifeOwnerComponent);
    node.getOrAdd(CKnifeColliderListener);

    // these read the records in each tick; only their order in `updateGameLogic` matters
    this.knifeMoveCtrl = node.getOrAdd(CKnifeMoveCtrl);
    this.knifeMoveCtrl.init(this, type);
    this.knifeParentCtrl = node.getOrAdd(CKnifeParentCtrl);
    this.knifeParentCtrl.init(this, groundLayer);
    this.knifeColliderNodeCtrl = node.getOrAdd(CKnifeColliderNodeCtrl);
    this.knifeColliderNodeCtrl.init(this.attackNode);

    this.skinNode.getOrAdd(CKnifeSkinCtrl).init(this); // changes the image when an event asks for it
    this.changeColliderTag(team);
    this.resetColPosition();
  }

  override updateGameLogic(dt: number): void {
    if (this.flight) {
      this.flight.updateGameLogic(dt);
      return;
    }

    // the parent changes first, because the knife's position is relative to it; `resetDirty` marks all changes as done
    this.knifeParentCtrl.updateLogic();
    this.knifeMoveCtrl.updateLogic();
    this.knifeColliderNodeCtrl.updateLogic();
    this.node.events<KnifeEvents>().emit('resetDirty');
  }

  changeColliderTag(team: number): void {
    this.teamID = team;
    for (const collider of this.node.getAllInSubtree(Collider)) collider.tag = team;
  }

  /** Names the knife's colliders. On an ally's ring, their name is the id of the ally's table row. */
  changeColliderName(name: string): void {
    for (const collider of this.node.getAllInSubtree(Collider)) collider.name = name;
  }

  changeKnifeAttackGroup(group: string): void {
    this.nodeCollider.changeNodeGroup(group);
  }

  changeSkin(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.skin, frame);
    this.resetColPosition();
  }

  resetColPosition(): void {
    Object.assign(this.attackNode, ringKind(RingType.edge).isOwned() ? TIP_POSITION.edge : TIP_POSITION.plain);
  }

  setShadow(shadow: Node): void {
    this.shadow = shadow;
  }

  changeShadowImage(frame: string): void {
    if (this.shadow) GFunc.changeAtlasSprite(GValue.Atlas_Shadow, this.shadow.get(Sprite), frame);
  }

  /** Starts a flight; `speed`: units per second at first. */
  initDrop(direction: Vec2, dropType: DropType = DropType.DroppedByEnemy, speed = 800, checkWalls = true): void {
    this.dropType = dropType;
    if (checkWalls) this.landNode.getOrAdd(KnifeDropCollisionWallListener);
    this.flight = this.node.getOrAdd(KnifeThrowCtrl);
    this.flight.init(speed, direction, checkWalls);

    this.initDropUI();
    this.node.events<KnifeEvents>().on('dropOver', this.dropOver, this);
  }

  /** Adds a blinking glow behind a knife that flies or can be picked up. */
  initDropUI(): void {
    const light = addImage(this.node, glowImageName(GConfig.getPropertyData_Main()!.imageId), { name: 'light', z: -1 });
    light.run(
      act.forever(
        act.fadeTo(2 * frameTime, 255),
        act.together(act.fadeTo(4 * frameTime, 0), act.scaleTo(4 * frameTime, 1.2)),
        act.wait(3 * frameTime),
        act.set({ scaleX: 1, scaleY: 1 }),
      ),
    );
  }

  /** Removes the glow and the components of the flight. */
  removeDropUI(): void {
    this.node.child('light')?.destroy();
    const listener = this.landNode.get(KnifeDropCollisionWallListener);
    if (listener) this.landNode.removeComponent(listener);
    if (this.flight) this.node.removeComponent(this.flight);
    this.flight = null;
  }

  private get wasThrownByBoss(): boolean {
    return this.teamID === -EntityTag.Enemy && this.dropType === DropType.ThrownFromRing;
  }
  get isFlying(): boolean {
    return this.flight !== null;
  }
  /** Whether the knife is flying, and will leave a knife for the hero where it lands. */
  get isFallingForHero(): boolean {
    return this.isFlying && !this.wasThrownByBoss;
  }

  /** Ends the knife's flight: a knife to pick up, a blade for the hero, or nothing takes its place. */
  dropOver(): void {
    if (!this.wasThrownByBoss) this.addNewKnife();
    else if (!this.bossDiscarded) this.giveBladeToHero();
    this.removeSelf();
  }

  /** Sends the hero a blade. It joins the blades around the hero only if the second weapon is Knife or none. */
  private giveBladeToHero(): void {
    const world = GValue.EntityWorld;
    for (const blade of world.addEntitySys.addDWKnife(1, DWType.Knife)) {
      blade.node.x = this.node.x;
      blade.node.y = this.node.y;
      blade.node.rotation = this.node.rotation + 90;
      world.addKnife(blade);
      this.itemNode.add(blade.node);
      world.player.addKnifeIn(blade.node);
    }
  }

  /** Puts a knife on the ground, and a hidden copy of it for each other ring that the hero has. */
  addNewKnife(): void {
    for (const ring of ringKinds) if (ring.isOwned()) this.addGroundKnifeFor(ring);
  }

  /** Puts a knife where this one has landed. When the hero picks it up, it joins `ring`. */
  private addGroundKnifeFor(ring: RingKind): void {
    const world = GValue.EntityWorld;
    const isHiddenTwin = ring.type !== RingType.main; // each ring gets a knife here, but only the main one is visible
    for (const knife of world.addEntitySys.AddKnife(1, EntityTag.None, ring.type)) {
      knife.initDropUI();
      world.addKnife(knife);
      world[ring.groundList].push(knife);
      knife.node.events<KnifeEvents>().emit('changeKnifeAttackGroup', 'landKnife');

      knife.node.x = this.node.x;
      knife.node.y = this.node.y;
      knife.node.rotation = this.node.rotation;
      if (isHiddenTwin) knife.node.opacity = 0;
      knife.skinNode.events<SkinEvents>().emit('changeSkin', world.player.knifeImage);
    }
  }

  removeSelf(): void {
    GValue.EntityWorld.removeKnife(this);
    this.shadow?.destroy();
    this.node.destroy();
  }
}

/** Flying knives that turn into knives to pick up when they land. */
export const fallingKnivesForHero = (): CEntityKnife[] =>
  GValue.EntityWorld.knifes.filter(
    (knife) => knife instanceof CEntityKnife && knife.isFallingForHero,
  ) as CEntityKnife[];
