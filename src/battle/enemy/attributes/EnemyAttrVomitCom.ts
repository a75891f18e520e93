/** Now and then the enemy stops, turns to the hero, and spits out small enemies. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyMoveType } from '../../../common/Types';
import type { ConfigAttrData, ConfigEnemyData } from '../../../config/records/stages';
import { type Action, act, type Node, Skeleton } from '../../../engine';
import { DOWN, pointAlong, rotateVector, rotationFromDown, subtract } from '../../motion/headings';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import { setEnemyImage } from '../pictures';
import { makeChildRow, parseNumbers } from './children';

/** Seconds between two small enemies, and seconds that the enemy still rests when its mouth has closed. */
const SPIT_PAUSE = 0.25;
const REST_SECONDS = 0.2;
/** Rough distance from the enemy's centre at which the small enemies come out. */
const REACH = 30;
const CHILD_SKIN = 6;
const PLAIN_SKILL = 100;
const NEVER = { x: 999_990, y: 999_990 }; // a range, in tenths of a second
/** Images of the mouth, the same for all skins that have one. */
const MOUTH_CLOSED = { jaw: 'e_5_1', shadow: 'se_5_1' };
const MOUTH_OPEN = { jaw: 'e_5_2', shadow: 'se_5_2' };

export class EnemyAttrVomitCom extends EnemyAttrBaseCom {
  private readonly cycle = new Cycle(this, this.steps);
  /** Seconds of rest, and number of children that the enemy then spits out. */
  private duration = 0;
  private count = 0;
  private childRow!: ConfigEnemyData;

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    this.cycle.restart();

    const [count = 0, duration = 0, bloodShare = 0, sizeFactor = 0, speed = 0] = parseNumbers(row.param, 5);
    this.count = count;
    this.duration = duration;
    this.childRow = Object.assign(makeChildRow(enemy.data.cData!, sizeFactor, bloodShare), {
      speed: { x: speed, y: speed },
      attr: [PLAIN_SKILL],
      moveType: EnemyMoveType.Elastic,
      imageId: CHILD_SKIN,
      adjustDuration: NEVER,
    });
    enemy.setShadowImage(MOUTH_CLOSED.shadow);
  }

  override updateGameLogic(dt: number): void {
    this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this.duration);
    this.enemyEntity.moveAble = false;
    yield this.prepareToSpit; // until the mouth opens
    this.openMouth();
    for (let i = 0; i < this.count; i++) {
      yield* wait(SPIT_PAUSE);
      this.spit();
    }
    yield this.closeMouth; // until the enemy has rested
    this.enemyEntity.moveAble = true;
  }

  /** A node of the mouth, or null if the enemy's skin has none. */
  private mouthPart(path: string): Node | null {
    return this.enemyEntity.uiNode.child(path);
  }
  private animatePart(path: string, ...steps: Action[]): void {
    const node = this.mouthPart(path);
    node?.stop();
    if (node) this.enemyEntity.untilDeath.run(node, ...steps);
  }

  private prepareToSpit(done: () => void): void {
    const { uiNode, untilDeath } = this.enemyEntity;
    const hero = GValue.EntityWorld.player.node;
    this.node.stop(); // ends a turn that is still running
    this.node.rotation = rotationFromDown(subtract(hero.toWorld(), this.node.toWorld()));

    const skel = this.mouthPart('skel');
    if (skel) skel.opacity = 255;
    skel?.get(Skeleton)?.play('vomit');
    this.animatePart(
      'eye',
      act.set({ opacity: 255 }),
      act.forever(act.fadeTo(6 * frameTime, 128), act.fadeTo(6 * frameTime, 255)),
    );
    this.animatePart('line', act.fadeTo(4 * frameTime, 255));

    const shake = act.repeat(4, act.moveBy(2 * frameTime, -8, -8), act.moveBy(2 * frameTime, 8, 8));
    untilDeath.run(
      uiNode,
      shake,
      act.scaleTo(4 * frameTime, 1.25, 0.8),
      act.scaleTo(2 * frameTime, 1, 1.5),
      done,
      act.scaleTo(7 * frameTime, 1),
    );
  }

  private openMouth(): void {
    this.setJawImages(MOUTH_OPEN);
    this.animatePart('mouth', act.set({ opacity: 255, scaleX: 1, scaleY: 1 }));
    this.animatePart('line', act.fadeTo(12 * frameTime, 0));
    this.animatePart(
      'mandible',
      act.forever(
        act.scaleTo(2 * frameTime, 1, 1.15),
        act.scaleTo(3 * frameTime, 1),
        act.scaleTo(5 * frameTime, 1, 1.08),
        act.scaleTo(7 * frameTime, 1),
      ),
    );
    this.animatePart(
      'mouth/light',
      act.set({ scaleX: 1.1, scaleY: 1.1 }),
      act.forever(
        act.together(act.scaleTo(5 * frameTime, 1), act.fadeTo(5 * frameTime, 102)),
        act.together(act.scaleTo(5 * frameTime, 1.1), act.fadeTo(5 * frameTime, 204)),
      ),
    );
  }

  private setJawImages({ jaw, shadow }: typeof MOUTH_OPEN): void {
    const mandible = this.mouthPart('mandible');
    if (mandible) setEnemyImage(mandible, jaw);
    this.enemyEntity.setShadowImage(shadow);
  }

  private spit(): void {
    const world = GValue.EntityWorld;
    const { x, y } = this.node;
    const count = 1;
    const area = { x, y, width: 0, height: 0 };
    const children = world.addEntitySys.AddEnemy(this.childRow, count, area);
    world.addEnemys(children); // to the list of enemies that the world updates

    const ahead = rotateVector(DOWN, -this.node.rotation);
    const mouth = pointAlong(this.node, ahead, REACH);
    for (const child of children) {
      child.node.x = mouth.x + KVTools.random_int(-10, 10);
      child.node.y = mouth.y + KVTools.random_int(-10, 10);
      child.node.z = 2; // in front of the other enemies
      child.startGame();
      child.setCurDir(ahead);

      child.node.opacity = 0;
      const showInNextTick = () => {
        child.node.opacity = 255;
      };
      child.untilGone.after(0, showInNextTick);
    }
  }

  private closeMouth(done: () => void): void {
    const { untilDeath } = this.enemyEntity;
    const shut = act.scaleTo(3 * frameTime, 1, 0.4);
    this.animatePart('mandible', shut, act.set({ scaleX: 1, scaleY: 1 }));
    this.animatePart('mouth', shut, act.set({ opacity: 0 }));
    this.animatePart('eye', act.set({ opacity: 0 }));

    untilDeath.after(3 * frameTime, () => this.setJawImages(MOUTH_CLOSED));
    untilDeath.after(3 * frameTime + REST_SECONDS, () => this.mouthPart('mouth/light')?.stop());
    untilDeath.after(3 * frameTime + REST_SECONDS, done);
  }
}
