/** All small heads together: they roam the view, spit enemies, are joined by lines, and merge again. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { ConfigMapBossSiameseData } from '../../../config/records/bosses';
import { act, engine, type Node, Sprite, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { rotateVector, subtract, unitVector } from '../../motion/headings';
import { addWarning } from '../warning';
import type { SmallHead } from './SmallHead';

/** Seconds that the small heads stand still after they have spat enemies. */
const SPIT_PAUSE = 0.5;
/** Spat enemies spread up to this many degrees to either side of the direction away from the hero. */
const SPREAD = 60;
/** Distances from the edges of the view at which small heads turn back, in view units. */
const SIDE_MARGIN = 90;
const LOWER_MARGIN = 80;
/** The upper margin is larger than `LOWER_MARGIN` by this many map units. */
const UPPER_EXTRA = 100;
/** Greatest distance of a random meeting point from the middle of the view, on each axis, in map units. */
const MEETING_RANGE = { x: 200, y: 350 };
/** Before a merge, small heads first show their path, then they fly. */
export const LOOK_SECONDS = 0.8;
export const FLIGHT_SECONDS = 0.5;
const PATH_LINE_Z = 998;

const randomBetween = (least: number, most: number) => least + (most - least) * engine.random();

export class SmallHeads {
  private readonly area: Vec2;
  private readonly spawn: { monster: number; count: number; every: number };
  private secondsUntilSpit: number;
  private secondsUntilMove = 0;
  private secondsUntilMergeAllowed = 0;
  private secondsUntilLinesAllowed = 0;
  /** Seconds until the heads merge even if they are far apart; counted only while merges are allowed. */
  private secondsUntilForcedMerge = 0;

  constructor(
    boss: Node,
    private readonly row: ConfigMapBossSiameseData,
    readonly heads: readonly SmallHead[],
  ) {
    const { width, height } = GValue.Size_View;
    this.area = boss.toLocal({ x: width - SIDE_MARGIN, y: height - LOWER_MARGIN });
    const [monster = 0, count = 0, every = 0] = KVTools.stringToNumber(row.monster, '*');
    this.spawn = { monster, count, every };
    this.secondsUntilSpit = every;
    this.startPauseOfMergesAndLines();
  }

  /** With this many lines, all heads are joined. */
  private get linesOfWholeChain(): number {
    return this.heads.length - 1;
  }

  private startPauseOfMergesAndLines(): void {
    this.secondsUntilMergeAllowed = this.row.forbidMergeTime;
    this.secondsUntilLinesAllowed = this.row.forbidLineTime;
  }

  /** Shows the small heads at the point where the large head has split; they fly apart from there. */
  scatter(at: Vec2, rotation: number, blood: number): void {
    this.secondsUntilSpit = this.spawn.every;
    const { speed_move } = this.row;
    for (const [k, head] of this.heads.entries())
      head.appear(at, rotation + (360 * k) / this.heads.length, speed_move, blood);
  }
  hide(): void {
    for (const { root } of this.heads) root.active = false;
  }

  /** Returns where the heads must merge now, or null if they go on. `waitingHead`: the head that is there already. */
  step(dt: number): { at: Vec2; waitingHead?: SmallHead } | null {
    this.roam(dt);

    let shortLines = 0; // lines between heads that are close enough to merge
    if (this.secondsUntilLinesAllowed > 0) this.secondsUntilLinesAllowed -= dt;
    else shortLines = this.updateLines(dt);

    if (this.secondsUntilMergeAllowed > 0) {
      this.secondsUntilMergeAllowed -= dt;
      return null;
    }

    this.secondsUntilForcedMerge -= dt;
    const isMergeForced = this.secondsUntilForcedMerge <= 0;
    const areAllHeadsClose = shortLines === this.linesOfWholeChain;
    if (!isMergeForced && !areAllHeadsClose) return null;

    // for the next time that the heads roam
    this.secondsUntilForcedMerge = this.row.mergeTime;
    this.startPauseOfMergesAndLines();
    for (const head of this.heads) head.hideLine();

    if (isMergeForced) {
      const { x, y } = MEETING_RANGE;
      const randomPoint = { x: randomBetween(-x, x), y: randomBetween(-y, y) };
      return { at: randomPoint };
    }
    const waitingHead = this.heads[0]!;
    const { x, y } = waitingHead.root;
    return { at: { x, y }, waitingHead };
  }

  private roam(dt: number): void {
    this.secondsUntilSpit -= dt;
    if (this.secondsUntilSpit < 0) {
      this.secondsUntilSpit = this.spawn.every;
      this.secondsUntilMove = SPIT_PAUSE;
      this.spitEnemies();
      return;
    }
    if (this.secondsUntilMove > 0) {
      this.secondsUntilMove -= dt;
      return;
    }

    for (const head of this.heads) {
      const heading = this.headingBack(head.root);
      if (heading !== null) head.steer(heading, this.row.speed_move);
      head.root.x += head.velocity.x * dt;
      head.root.y += head.velocity.y * dt;
    }
  }

  /** Returns a random heading away from a crossed edge of the heads' area, or null if the head is inside the area. */
  private headingBack({ x, y }: Vec2): number | null {
    const { area } = this;
    if (y < -area.y) return randomBetween(-80, 80);
    if (y > area.y - UPPER_EXTRA) return randomBetween(100, 260);
    if (x < -area.x) return randomBetween(10, 170);
    return x > area.x ? randomBetween(190, 350) : null;
  }

  /** Each head spits a fan of enemies, away from the hero. */
  private spitEnemies(): void {
    const { addEntitySys, player } = GValue.EntityWorld;
    const layer = addEntitySys.enemyNode;
    const hero = layer.toLocal(player.node.toWorld());
    const { monster, count } = this.spawn;

    for (const { body } of this.heads) {
      const at = layer.toLocal(body.toWorld());
      const fromHero = subtract(at, hero);
      const isAtHero = fromHero.x === 0 && fromHero.y === 0;
      const away = isAtHero ? { x: 0, y: -1 } : unitVector(fromHero);
      for (let i = 0; i < count; i++) {
        const angle = count > 1 ? -SPREAD + (2 * SPREAD * i) / (count - 1) : 0;
        addEntitySys.addBossFireEnemys(monster, rotateVector(away, angle), at);
      }
    }
  }

  /** Updates the line from each head to the next. Returns how many lines are short enough for the heads to merge. */
  private updateLines(dt: number): number {
    const { startLength: appearsBelow, maxLength: vanishesAbove, minLength: mergesBelow } = this.row;
    const { heads } = this;
    let shortLines = 0;
    for (const [i, head] of heads.entries()) {
      const leadsToFirstHead = i === heads.length - 1;
      const next = leadsToFirstHead ? heads[0]! : heads[i + 1]!;
      const toNext = subtract(next.root, head.root);
      const distance = Math.hypot(toNext.x, toNext.y);

      if (head.hasLine) {
        head.flickerLine(dt);
        if (distance > vanishesAbove) head.hideLine();
      } else if (distance < appearsBelow) {
        const lineCount = heads.filter(({ hasLine }) => hasLine).length;
        if (lineCount < this.linesOfWholeChain) head.showLine();
      }

      if (!head.hasLine) continue;
      const lineLength = head.stretchLine(toNext, leadsToFirstHead); // the line to the first head ends before it
      if (lineLength < mergesBelow) shortLines++;
    }
    return shortLines;
  }

  /** The heads turn to the meeting point, show their path to it, and fly there; `waitingHead` is there already. */
  flyTogether(at: Vec2, waitingHead?: SmallHead): void {
    for (const head of this.heads) {
      if (head === waitingHead) continue;
      const { root } = head;
      const path = subtract(at, root);
      const distance = Math.hypot(path.x, path.y);
      const isThere = distance === 0;
      const facingDown = 0;
      const rotation = isThere ? facingDown : GFunc.get_rotate_by_xy(path.x, path.y);

      // the line ends at the waiting head, or a little beyond the meeting point if no head waits there
      const lineLength = waitingHead ? Math.max(0, distance - 50) : distance + 40;
      addPathLine(root, rotation, lineLength);
      head.turnBodyTo(rotation);
      root.run(act.wait(LOOK_SECONDS), act.moveBy(FLIGHT_SECONDS, path.x, path.y));
    }
  }
}

/** Shows a line from a head in the direction in which the head flies next. `rotation`: 0 is down. */
function addPathLine(head: Node, rotation: number, length: number): void {
  const fadeIn = 0.3;
  const holdUntilFlight = LOOK_SECONDS - fadeIn;
  const options = { fadeIn, hold: holdUntilFlight, opacity: 180, z: PATH_LINE_Z };
  const line = addWarning(head, GValue.Atlas_Enemy, 'e_5_line', options);
  line.get(Sprite)!.sizeMode = 'fixed';
  const rotationFromUp = rotation + 180; // the line in the image points up
  Object.assign(line, { anchorY: 0, width: 20, height: length, rotation: rotationFromUp });
}
