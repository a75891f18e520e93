/** All small heads together: they roam the view, spit enemies, form lines between neighbours, and merge again. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { ConfigMapBossSiameseData } from '../../../config/records/bosses';
import { act, engine, type Node, Sprite, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { rotateVector, subtract, unitVector } from '../../motion/headings';
import { addWarning } from '../warning';
import type { SmallHead } from './SmallHead';

/** Seconds that the small heads stand still after they have spat enemies. */
const BREATH = 0.5;
/** Spat enemies spread up to this many degrees to either side of the direction away from the hero. */
const FAN = 60;
/** Small heads turn back at these distances from the sides and the lower edge; at the upper edge, `TOP` earlier. */
const SIDE = 90;
const HEIGHT = 80;
const TOP = 100;
/** Greatest distance of a random meeting point from the middle of the view, on each axis. */
const MEETING = { x: 200, y: 350 };
/** Before a merge: seconds for which the small heads show their path, then seconds of their flight along it. */
export const LOOK = 0.8;
export const FLIGHT = 0.5;

const between = (least: number, most: number) => least + (most - least) * engine.random();

export class SmallHeads {
  private readonly room: Vec2;
  private readonly spawn: { monster: number; count: number; every: number };
  /** Seconds until the heads spit again, move on after spitting, merge in any case, may merge, and may form lines. */
  private untilSpawn: number;
  private breath = 0;
  private untilMerge = 0;
  private noMerge = 0;
  private noLines = 0;

  constructor(
    boss: Node,
    private readonly row: ConfigMapBossSiameseData,
    readonly all: readonly SmallHead[],
  ) {
    const { width, height } = GValue.Size_View;
    this.room = boss.toLocal({ x: width - SIDE, y: height - HEIGHT });
    const [monster = 0, count = 0, every = 0] = KVTools.stringToNumber(row.monster, '*');
    this.spawn = { monster, count, every };
    this.untilSpawn = every;
    this.ban();
  }

  private ban(): void {
    this.noMerge = this.row.forbidMergeTime;
    this.noLines = this.row.forbidLineTime;
  }

  /** Shows the small heads at the point where the large head has split; they fly apart from there. */
  scatter(at: Vec2, rotation: number, blood: number): void {
    this.untilSpawn = this.spawn.every;
    const { speed_move } = this.row;
    for (const [k, head] of this.all.entries())
      head.appear(at, rotation + (360 * k) / this.all.length, speed_move, blood);
  }
  hide(): void {
    for (const { root } of this.all) root.active = false;
  }

  /** Returns where the heads merge now, or null if they don't. `still`: the head that is already at that point. */
  step(dt: number): { at: Vec2; still?: SmallHead } | null {
    this.roam(dt);
    const short = this.noLines > 0 ? 0 : this.stretch(dt);
    if (this.noLines > 0) this.noLines -= dt;
    if (this.noMerge > 0) {
      this.noMerge -= dt;
      return null;
    }
    this.untilMerge -= dt;
    const late = this.untilMerge <= 0;
    if (!late && short !== this.all.length - 1) return null;
    this.untilMerge = this.row.mergeTime;
    this.ban();
    for (const head of this.all) head.hideLine();
    const [still] = this.all;
    if (!late && still) return { at: { x: still.root.x, y: still.root.y }, still };
    const { x, y } = MEETING;
    return { at: { x: between(-x, x), y: between(-y, y) } };
  }

  private roam(dt: number): void {
    this.untilSpawn -= dt;
    if (this.untilSpawn < 0) {
      this.untilSpawn = this.spawn.every;
      this.breath = BREATH;
      this.spit();
    } else if (this.breath > 0) this.breath -= dt;
    else
      for (const head of this.all) {
        const heading = this.turnBack(head.root);
        if (heading !== null) head.steer(heading, this.row.speed_move);
        head.root.x += head.way.x * dt;
        head.root.y += head.way.y * dt;
      }
  }

  /** A new heading for a head that has left its area, null for one inside. */
  private turnBack({ x, y }: Vec2): number | null {
    const { room } = this;
    if (y < -room.y) return between(-80, 80);
    if (y > room.y - TOP) return between(100, 260);
    if (x < -room.x) return between(10, 170);
    return x > room.x ? between(190, 350) : null;
  }

  /** Each head spits a fan of enemies, away from the hero. */
  private spit(): void {
    const { addEntitySys, player } = GValue.EntityWorld;
    const layer = addEntitySys.enemyNode;
    const hero = layer.toLocal(player.node.toWorld());
    const { monster, count } = this.spawn;
    for (const { body } of this.all) {
      const at = layer.toLocal(body.toWorld());
      const way = subtract(at, hero);
      const away = way.x === 0 && way.y === 0 ? { x: 0, y: -1 } : unitVector(way);
      for (let r = 0; r < count; r++) {
        const angle = count > 1 ? -FAN + (2 * FAN * r) / (count - 1) : 0;
        addEntitySys.addBossFireEnemys(monster, rotateVector(away, angle), at);
      }
    }
  }

  /** Updates the lines between neighbours; returns how many of them are short enough for a merge. */
  private stretch(dt: number): number {
    const { startLength, maxLength, minLength } = this.row;
    const { all } = this;
    let short = 0;
    for (const [k, head] of all.entries()) {
      const closes = k === all.length - 1;
      const way = subtract(all[closes ? 0 : k + 1]!.root, head.root);
      const far = Math.hypot(way.x, way.y);
      if (head.hasLine) {
        head.crackle(dt);
        if (far > maxLength) {
          head.hideLine();
          continue;
        }
      } else if (far < startLength && all.filter(({ hasLine }) => hasLine).length < all.length - 1) head.showLine();
      else continue;
      if (head.stretch(way, closes) < minLength) short++;
    }
    return short;
  }

  /** The heads turn to the meeting point, show their path to it, and fly there; `still` is there already. */
  gather(at: Vec2, still?: SmallHead): void {
    for (const head of this.all) {
      if (head === still) continue;
      const { root } = head;
      const way = subtract(at, root);
      const far = Math.hypot(way.x, way.y);
      const rotation = GFunc.get_rotate_by_xy(way.x, far === 0 ? -1 : way.y);
      const times = { fadeIn: 0.3, hold: 0.5, opacity: 180 };
      const line = addWarning(root, GValue.Atlas_Enemy, 'e_5_line', times, 998);
      line.get(Sprite)!.sizeMode = 'fixed';
      const length = still ? Math.max(0, far - 50) : far + 40;
      Object.assign(line, { anchorY: 0, width: 20, height: length, rotation: rotation + 180 });
      head.turnTo(rotation);
      root.run(act.wait(LOOK), act.moveBy(FLIGHT, way.x, way.y));
    }
  }
}
