/** Moves a knife to its slot on the ring, and turns it to match the slot. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { EntityTag, KnifeState } from '../../common/Types';
import { addImage } from '../../common/widgets/parts';
import { act, Component, type Vec2 } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { CEntityKnife } from './CEntityKnife';
import { CKnifeCountComponent } from './CKnifeCountComponent';
import { CKnifeStateComponent } from './CKnifeStateComponent';
import type { KnifeEvents } from './events';
import { RingType, ringKind } from './rings';

// speeds at which a knife moves to its slot, in units per second; the real speed is `STEP_GROWTH_PER_SECOND` higher
const SPEED = { usual: 500, afterLoss: 700, pickedUp: 300, pickedUpAfterStage: 800 };
const STEP_GROWTH_PER_SECOND = 50;
const TURN_SECONDS = 0.05;

export class CKnifeMoveCtrl extends Component {
  /** Runs after `KnifeList.update`, which tells the knife to take its slot. */
  static override order = 1;

  type: RingType = RingType.main;
  /** Angle of the slot on the ring, in degrees counterclockwise. */
  rollRotation = 0;
  /** Position of the slot, relative to the centre of the ring. */
  finalPosition: Vec2 | null = null;
  /** Whether the knife was picked up and has not reached a slot yet. */
  isCapture = false;

  private knifeEntity!: CEntityKnife;
  private count!: CKnifeCountComponent;
  private state!: CKnifeStateComponent;
  /** Added to each step. A ring sets this to 0 in each tick, so only a knife that is off its ring speeds up. */
  private extraStepLength = 0;
  private lastRotation: number | null = null;
  private isRotating = false;
  /** Speed at which the knife glides to its slot, unless it was picked up. */
  private glideSpeed = SPEED.usual;

  override onLoad(): void {
    this.node.events<KnifeEvents>().on('startChangeToAttack', this.startChangeToAttack, this);
  }

  init(knife: CEntityKnife, type: RingType = RingType.main): void {
    this.knifeEntity = knife;
    this.type = type;
    this.count = this.node.getOrAdd(CKnifeCountComponent);
    this.state = this.node.getOrAdd(CKnifeStateComponent);
  }

  /** Called by the ring in each update. The knife aims for its slot and asks for the state Attack. */
  startChangeToAttack(): void {
    this.aimForSlot();
    this.node.events<KnifeEvents>().emit('updateState', KnifeState.Attack);
    this.rotateKnife();
  }

  updateLogic(): void {
    const wasThrownOut = this.knifeEntity.isFlying;
    if (wasThrownOut) return;

    const wasJustPickedUp = this.state.isDirty && this.state.state === KnifeState.Capture;
    if (wasJustPickedUp) this.isCapture = true; // until the knife has reached its slot

    const hasNewSlot = this.count.isDirty;
    if (hasNewSlot) this.startMoveToNewSlot();
  }

  /** Called when the ring has got more or fewer knives, so that its radius and all slots have changed. */
  private startMoveToNewSlot(): void {
    const hasRingGrown = this.count.isMore;
    this.glideSpeed = hasRingGrown ? SPEED.usual : SPEED.afterLoss;

    const isOnRing = !this.isCapture;
    const lastAngle = this.rollRotation; // for the knife boss, this is already the angle of the new slot
    if (!hasRingGrown && isOnRing) this.setPosition(this.pointOnRing(lastAngle)); // jumps onto the smaller ring

    this.aimForSlot(); // in the next ticks, `update` moves the knife there
    this.rotateKnife();
    this.logicTargetInfo(); // only emits an event, which has no listeners
  }

  override update(dt: number): void {
    const slot = this.finalPosition;
    const wasThrownOut = this.knifeEntity.isFlying;
    if (wasThrownOut || !slot) return;

    const { node } = this;
    const toSlot = { x: slot.x - node.x, y: slot.y - node.y };
    const distance = Math.hypot(toSlot.x, toSlot.y);
    const isInSlot = distance === 0;
    if (isInSlot) return;

    const battleSeconds = dt * GValue.PauseSlowRatio; // battle time passes slowly in slow motion
    this.extraStepLength += STEP_GROWTH_PER_SECOND * battleSeconds;
    const step = this.speed * battleSeconds + this.extraStepLength;
    if (step >= distance) this.arrive(slot);
    else this.setPosition({ x: node.x + (toSlot.x * step) / distance, y: node.y + (toSlot.y * step) / distance });
  }

  private get speed(): number {
    if (!this.isCapture) return this.glideSpeed;
    return GValue.EntityWorld.m_gameOver ? SPEED.pickedUpAfterStage : SPEED.pickedUp;
  }

  private arrive(slot: Vec2): void {
    this.setPosition(slot);
    this.glideSpeed = SPEED.usual;

    const wasPickedUp = this.isCapture;
    if (!wasPickedUp) return;
    this.isCapture = false;

    GAudio.playSound(Enum_Audio.pick_knife);
    const shine = addImage(this.node, 'k_p_shine');
    shine.run(
      act.scaleTo(4 * frameTime, 1.8),
      act.together(act.scaleTo(10 * frameTime, 2.9), act.fadeTo(10 * frameTime, 0)),
      act.destroySelf,
    );
  }

  private get hasSlot(): boolean {
    return this.count.maxCount !== 0;
  }

  /** Aims for the knife's slot, if it has one. A picked-up knife flies to its first slot; other knives start there. */
  private aimForSlot(): void {
    if (!this.hasSlot) return;

    const { index, maxCount: slotCount } = this.count;
    const isFirstSlot = this.finalPosition === null;
    this.extraStepLength = 0;
    this.rollRotation = (360 / slotCount) * index;
    this.finalPosition = this.pointOnRing(this.rollRotation);

    const wasPickedUp = this.isCapture;
    if (isFirstSlot && !wasPickedUp) this.setPosition(this.finalPosition);
  }

  private get raduis(): number {
    return ringKind(this.type).radius(this.count.maxCount);
  }

  private pointOnRing(degrees: number): Vec2 {
    const { raduis } = this;
    const angle = (degrees * Math.PI) / 180;
    return { x: raduis * Math.cos(angle), y: raduis * Math.sin(angle) };
  }

  private rotateKnife(): void {
    if (!this.hasSlot) return;

    // the knives of the knife boss point away from the ring, those of the hero along the ring
    const rotationInFirstSlot = this.knifeEntity.teamID === EntityTag.Enemy ? 0 : 90;
    const rotationInSlot = rotationInFirstSlot - this.rollRotation;

    const hasTurnBegun = rotationInSlot === this.lastRotation;
    if (hasTurnBegun) {
      const hasTurnEnded = !this.isRotating;
      if (hasTurnEnded) this.node.rotation = rotationInSlot; // other code may have turned the knife
      return;
    }

    this.isRotating = true;
    this.lastRotation = rotationInSlot;
    this.node.stop();
    this.node.run(act.rotateTo(TURN_SECONDS, rotationInSlot), () => {
      this.isRotating = false;
    });
  }

  private logicTargetInfo(): void {
    if (this.finalPosition)
      this.node.events<KnifeEvents>().emit('logicTargetPos', [this.finalPosition, this.rollRotation, this.raduis]);
  }

  private setPosition({ x, y }: Vec2): void {
    this.node.x = x;
    this.node.y = y;
  }
}
