/** The enemy heals wounded enemies near it through beams for some seconds, then rests. */
import { actionFrameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyBuff } from '../../../common/Types';
import type { ConfigAttrData } from '../../../config/records/stages';
import { angleBetween, subtract } from '../../motion/headings';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import { FrameLook } from '../FrameLook';
import type { Life } from '../Life';
import { parseNumbers } from './children';

const beamAnimation = { frames: 'ael_9_', count: 2, seconds: 2 * actionFrameTime, loops: true } as const;
/** Height of the beam's image, and the fraction of it by which a beam grows on each tick. */
const BEAM_HEIGHT = 100;
const GROWTH = 0.4;
const UP = { x: 0, y: 1 };

interface Patient {
  enemy: EntityEnemy;
  /** The patient's `untilDeath`: once it has `ended`, the node may already belong to another enemy. */
  life: Life;
  beam: FrameLook;
  isBeamGrowing: boolean;
}

export class EnemyAttrDoctorCom extends EnemyAttrBaseCom {
  private readonly cycle = new Cycle(this, this.steps);
  /** Half the side length of the square in which enemies are healed. */
  private radius = 0;
  private healSeconds = 0;
  private restSeconds = 0;
  /** Share of its full blood that a patient gets back per second. */
  private healedShare = 0;
  private patients: Patient[] = [];
  private beams: FrameLook[] = [];

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    const [radius = 0, maxPatients = 0, healSeconds = 0, restSeconds = 0, percent = 0] = parseNumbers(row.param, 5);
    Object.assign(this, { radius, healSeconds, restSeconds, healedShare: percent / 100 });
    this.cycle.restart();

    this.release(); // removes the beams of the last enemy on this node
    const { shadowNode } = GValue.EntityWorld.addEntitySys;
    this.beams = Array.from({ length: maxPatients }, () => new FrameLook(shadowNode, 'treat', beamAnimation));
    for (const { node } of this.beams) node.anchorY = 0;
  }

  override updateGameLogic(dt: number): void {
    this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this.restSeconds);
    while (this.patients.length === 0) {
      yield; // until the next tick
      this.checkEnemy();
    }
    yield* wait(this.healSeconds, (dt) => this.heal(dt));
    this.endAllTreatments();
  }

  private heal(dt: number): void {
    for (const patient of [...this.patients]) if (!this.canHeal(patient)) this.endTreatment(patient);
    this.checkEnemy();
    for (const patient of this.patients) this.continueTreatment(patient, dt);
  }

  private canHeal({ enemy, life }: Patient): boolean {
    return !life.ended && !enemy.isFullBlood() && KVTools.isVec2DiffRange(enemy.node, this.node, this.radius);
  }

  private endTreatment(patient: Patient): void {
    this.patients = this.patients.filter((other) => other !== patient);
    patient.beam.hide();
    if (!patient.life.ended) patient.enemy.removeBuff(EnemyBuff.Treat);
  }
  private endAllTreatments(): void {
    for (const patient of [...this.patients]) this.endTreatment(patient);
  }

  /** Begins to treat the nearest wounded enemies, as long as beams are free. */
  private checkEnemy(): void {
    const freeBeams = this.beams.filter((beam) => !beam.isPlaying);
    if (freeBeams.length === 0) return;

    const world = GValue.EntityWorld;
    const doctorAndPatients = [this.enemyEntity, ...this.patients.map(({ enemy }) => enemy)];
    const inReach = world.getRangeEnemysForMap(this.node, this.radius);
    const others = inReach.filter((enemy) => !doctorAndPatients.includes(enemy));
    const nearestWounded = world.getNeareastEnemysForMap(others, this.node, freeBeams.length); // only wounded ones

    for (const [i, enemy] of nearestWounded.entries()) {
      const beam = freeBeams[i]!;
      enemy.addBuff(EnemyBuff.Treat);
      beam.start();
      Object.assign(beam.node, { opacity: 0, scaleY: 0 }); // until `continueTreatment` has set its position
      this.patients.push({ enemy, life: enemy.untilDeath, beam, isBeamGrowing: true });
    }
  }

  /** The patient gets blood only after the beam has reached it. */
  private continueTreatment(patient: Patient, dt: number): void {
    const { enemy, beam } = patient;
    const offset = subtract(enemy.node, this.node);
    const fullScale = Math.hypot(offset.x, offset.y) / BEAM_HEIGHT;
    const scaleY = patient.isBeamGrowing ? beam.node.scaleY + GROWTH : fullScale;
    Object.assign(beam.node, {
      opacity: 255,
      x: this.node.x,
      y: this.node.y,
      rotation: angleBetween(offset, UP),
      scaleY: Math.min(scaleY, fullScale),
    });

    if (!patient.isBeamGrowing) enemy.bloodChange(dt * this.healedShare * enemy.data.blood);
    else if (scaleY > fullScale) patient.isBeamGrowing = false;
  }

  override release(): void {
    this.endAllTreatments();
    for (const { node } of this.beams) node.destroy();
    this.beams = [];
  }
}
