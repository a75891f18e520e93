/** The fourth ally, into which three others merge: a knife ring that roams the view and throws six petals at a time. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import type { ConfigFriend4Data } from '../../../config/records/upgrades';
import { act, type Node, type Vec2 } from '../../../engine';
import { CEntityAlly } from '../CEntityAlly';
import { Charge } from '../Charge';
import { randomHeadingToRear } from '../entry';
import { Petal } from './Petal';

const PETALS = 6;
/** Seconds that the ally roams before it first charges. The strong state can make them fewer. */
const SECONDS_BEFORE_FIRST_CHARGE = 2;

export class CEntityFriend4 extends CEntityAlly<ConfigFriend4Data> {
  protected readonly look = {
    body: 'f4',
    shadow: 'fs4',
    knives: 'fk4',
    charge: 'skel_friend4_charge',
    shotLayer: { layer: 'playerNode', z: 0 },
    framesUntilLeaving: 4,
    framesUntilTrail: 8,
  } as const;
  private attackTimer!: Charge<true>;
  private readonly petals: Petal[] = [];

  /** The ally appears at `at`, and is large for a moment. */
  protected override comeIn(_merge: boolean, at: Vec2): void {
    Object.assign(this.node, at);
    this.node_tail.opacity = 0;
    this.roaming.heading = randomHeadingToRear(GValue.EntityWorld.player.inDirTag);

    this.attackTimer = new Charge(this, {
      period: this.data,
      skeleton: this.charge,
      takeAim: () => true as const, // petals fly in all directions, so the ally can always attack
      launch: () => this.throwPetals(),
      secondsPassed: this.data.attackTime - SECONDS_BEFORE_FIRST_CHARGE,
    });

    const growAndShrink = (node: Node, growFrames: number) =>
      node.run(act.scaleTo(growFrames * frameTime, 2), act.scaleTo(4 * frameTime, 1));
    growAndShrink(this.node_body, 4);
    growAndShrink(this.node_shadow, 4);
    growAndShrink(this.ring!.node, 6);

    const roam = () => this.setStopMove(false);
    this.after(12 * frameTime, roam);
  }

  protected override roamAndAttack(dt: number): void {
    super.roamAndAttack(dt);
    this.attackTimer.step(dt);
  }

  private throwPetals(): void {
    const from = this.node.toWorld();
    for (let i = 0; i < PETALS; i++) this.getUnusedPetal().launch(from, (360 / PETALS) * i);
  }

  private getUnusedPetal(): Petal {
    const free = this.petals.find((petal) => petal.isUnused);
    if (free) return free;
    const petal = new Petal(this, this.shotsNode, this.data);
    this.petals.push(petal);
    return petal;
  }

  protected override moveShots(dt: number): void {
    for (const petal of this.petals) petal.flyOutThenBack(dt);
  }
}
