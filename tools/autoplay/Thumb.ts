/** The thumb that drags the hero. Without a fixed spot, it tries to keep the knives on enemies, and the hero away from
 *  dangers and near the middle of the view. It reacts late: to what was visible a moment ago (see `styles`). */
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import type { Vec2 } from '../../src/engine';
import { seededRandom } from '../../src/engine/time/random';
import { TData } from '../../src/save/TData';
import { fanDistance, type Kind, outlineDistance, type Sight, type Thing, type Viewer } from './eyes';
import { fixedSpots } from './places';
import { type Style, styles } from './styles';

/** A spot counts as hit if a danger's outline is nearer than this. */
export const HURT_DISTANCE = 24;
/** Distance to keep from a boss while nothing in view can be attacked. */
const BOSS_DISTANCE = 250;
/** The hero is expected to be on the way to a spot after this time. */
const ON_WAY_SECONDS = 0.1;
/** Distances and number of directions of the spots around the hero that the thumb compares, before `clampToView`. */
const DISTANCES = [60, 140];
const DIRECTIONS = 16;
const dangerousKinds: readonly Kind[] = ['enemy', 'boss', 'hazard', 'mark'];
/** The hero's favourite spot, as shares of the view's width and height. */
const FAVOURITE_SPOT = { x: 0.5, y: 0.42 };
/** Penalties for spots near the hero, beside those of the `Style`. The spot with the lowest sum becomes the goal. */
const penalties = {
  /** Penalties for dangers, warning marks and walls at a spot, and for dangers on the way to it. */
  hurt: 60,
  mark: 45,
  wall: 12,
  onWay: 80,
  /** Penalty for the nearest part of a boss, divided by (distance - HURT_DISTANCE)². */
  nearBoss: 2800,
  /** Penalty for a spot without a way out, if many parts of bosses are in view. One or two ways out make it lower. */
  trap: 10,
  /** Penalties for the distance to FAVOURITE_SPOT and to loot. */
  home: 0.002,
  loot: 0.0015,
  /** Penalty for each unit by which a boss part is nearer than BOSS_DISTANCE, if nothing in view can be attacked. */
  nearArmour: 0.01,
  /** If the number of enemies stays the same, `target` grows by this in each second from the 4th to the 13th. */
  impatience: 0.004,
  /** Added to `target` while the hero hurries (see `Style.hurriesAfter`). */
  hurry: 0.02,
};
/** If there are enemies, but their number stays the same for `after` seconds, an obstacle may be in the way. If then a
 *  target is in view, but no part of a boss, the hero heads for it and for a random spot in turns, `seconds` each. */
const DETOUR = { after: 15, seconds: 3 };
/** Finds the range of Laser or Electricity in its upgrade row. The hero tries to have a target within that range. */
const weaponRanges: Readonly<Record<number, (upgradeRow: readonly number[]) => number | undefined>> = {
  [DWType.Laser]: ([range]) => range,
  [DWType.Electricity]: ([_duration, range]) => range,
};
type Range = readonly [least: number, most: number];
/** Seconds for which the thumb plans to stay on the screen, and off it. */
const rhythms = {
  usual: { down: [5, 9], up: [0.1, 0.7] },
  slow: { down: [1.5, 2.5], up: [1.5, 2.5] },
} satisfies Record<string, Record<'down' | 'up', Range>>;
/** If the hero doesn't follow a drag for this many seconds, the thumb is lifted and begins again. */
const PATIENCE = 0.5;
/** The hero counts as following if it has moved by more than LEAST_STEP, or is nearer to its goal than ARRIVED. */
const LEAST_STEP = 2;
const ARRIVED = 20;
const SHORT_REST: Range = [0.1, 0.1];
/** Seconds that the thumb waits once the hero can be dragged. They are random, so that a boss's first attacks don't
 *  always find the hero at the same spot. */
const DRAG_DELAY: Range = [0.3, 0.6];
/** The thumb looks for traps only if more parts of bosses than this are in view. */
const MANY_PARTS = 4;
/** A spot is no trap if at least ENOUGH_EXITS of EXIT_DIRECTIONS directions are free: in a free direction, the point at
 *  each `distance` is at least EDGE inside the view, and after `seconds` no boss will be there. */
const ENOUGH_EXITS = 3;
const EXIT_DIRECTIONS = 12;
const EXIT_POINTS = [
  { distance: 80, seconds: 0.5 },
  { distance: 160, seconds: 0.8 },
];
/** The thumb drags the hero no nearer to the edge of the view than this. */
const EDGE = 40;
/** Touch id of the thumb; the finger that taps has another one. */
const TOUCH_ID = 1;

export class Thumb {
  private isDown = false;
  private readonly at: Vec2 = { x: 0, y: 0 };
  /** Planned times, in seconds on the player's clock: to lift the thumb or put it down, and to begin to drag. */
  private nextChange = 0;
  private dragsAfter = 0;
  /** Where the hero last followed the thumb, and since when the thumb has waited for the hero to follow again. */
  private heroWas: Vec2 = { x: 0, y: 0 };
  private followedAt = 0;
  private goal: Vec2 | null = null;
  /** Whether the thumb puts off its planned rests: the `dangerPenalty` is high, or the hero is kept in one spot. */
  private mustStayDown = false;
  /** The last looks at the screen, the newest first, and the game time of each. */
  private sights: { sight: Sight; at: number }[] = [];
  /** Seconds of game time since the player saw what the thumb reacts to. */
  private sightAge = 0;
  /** When `enemyCount` last changed, in seconds on the player's clock. */
  private enemyCountSince = 0;
  private detour: Vec2 | null = null;
  private detourEnds = 0;
  /** Length of the world's list `Enemys` at the last look, so enemies outside the view count, too. */
  private enemyCount = 0;
  /** Position of the map at the last look, and when the map last scrolled, in seconds on the player's clock. */
  private mapPosition: Vec2 = { x: 0, y: 0 };
  private scrolledAt = 0;
  private readonly style: Style;
  private readonly random: () => number;
  /** Random numbers for the aim. They are separate, so that the thumb rests at the same times however often it aims. */
  private readonly randomMiss: () => number;

  constructor(
    private readonly phone: Viewer,
    style: keyof typeof styles,
    seed: number,
    private readonly rhythm: keyof typeof rhythms,
    private readonly fixedSpot?: keyof typeof fixedSpots,
  ) {
    this.style = styles[style];
    this.random = seededRandom(seed);
    this.randomMiss = seededRandom(seed + 1);
  }

  /** Decides where to drag the hero. Without a `fixedSpot`, the thumb reacts late: to an earlier look, if any. */
  chooseGoal(sight: Sight): void {
    if (this.fixedSpot) {
      this.keepHeroAt(fixedSpots[this.fixedSpot]);
      return;
    }
    const seenSight = this.sightToReactTo(sight);

    const enemyCount = GValue.EntityWorld.Enemys.length;
    if (enemyCount !== this.enemyCount) this.enemyCountSince = this.phone.seconds;
    this.enemyCount = enemyCount;
    this.updateDetour(seenSight);

    const { x, y } = GValue.EntityWorld.mapMgr.mapTop;
    if (x !== this.mapPosition.x || y !== this.mapPosition.y) this.scrolledAt = this.phone.seconds;
    this.mapPosition = { x, y };

    const { hero } = this;
    this.mustStayDown = this.dangerPenalty(hero, hero, seenSight) > this.style.danger;
    const attackable = seenSight.things.filter(({ isAttackable }) => isAttackable);
    const penaltyOf = (spot: Vec2) =>
      this.dangerPenalty(hero, spot, seenSight) + this.positionPenalty(spot, seenSight, attackable);
    let bestSpot = hero;
    let lowestPenalty = penaltyOf(hero);
    for (const spot of this.spotsAround(hero)) {
      const penalty = penaltyOf(spot) + this.movePenalty(hero, spot);
      if (penalty < lowestPenalty) {
        lowestPenalty = penalty;
        bestSpot = spot;
      }
    }
    this.goal = bestSpot === hero ? hero : this.aimAt(bestSpot);
  }

  private movePenalty(from: Vec2, to: Vec2): number {
    const { move, moveUnit } = this.style.penalties;
    return move + moveUnit * Math.hypot(to.x - from.x, to.y - from.y);
  }

  /** A random point near the spot, because the thumb aims as inexactly as a person. */
  private aimAt({ x, y }: Vec2): Vec2 {
    const [least, most] = this.style.miss;
    const miss = least + (most - least) * this.randomMiss();
    const angle = 2 * Math.PI * this.randomMiss();
    return { x: x + miss * Math.cos(angle), y: y + miss * Math.sin(angle) };
  }

  /** Remembers a look, and returns an earlier one (see `Style.looksBehind`). */
  private sightToReactTo(sight: Sight): Sight {
    const { gameSeconds } = this.phone;
    this.sights = [{ sight, at: gameSeconds }, ...this.sights].slice(0, this.style.looksBehind + 1);

    const seen = this.sights.at(-1)!;
    this.sightAge = gameSeconds - seen.at;
    return seen.sight;
  }

  private keepHeroAt(spot: Vec2 | null): void {
    const { width, height } = this.phone.engine.view;
    this.goal = spot && this.clampToView({ x: spot.x * width, y: spot.y * height });
    this.mustStayDown = true;
  }

  /** Begins or ends a detour (see `DETOUR`). */
  private updateDetour({ things }: Sight): void {
    const { seconds, engine } = this.phone;
    const isLost =
      this.enemyCount > 0 &&
      seconds > this.enemyCountSince + DETOUR.after &&
      things.every(({ kind }) => kind !== 'boss');
    if (!isLost || seconds > this.detourEnds) this.detour = null;

    const isNextDue = seconds >= this.detourEnds + DETOUR.seconds;
    if (!isLost || !isNextDue) return;
    this.detour = { x: this.random() * engine.view.width, y: this.random() * engine.view.height };
    this.detourEnds = seconds + DETOUR.seconds;
  }

  private get hero(): Vec2 {
    return GValue.EntityWorld.player.node.toWorld();
  }

  private spotsAround({ x, y }: Vec2): Vec2[] {
    const spots: Vec2[] = [];
    for (const distance of DISTANCES)
      for (let i = 0; i < DIRECTIONS; i++) {
        const angle = (2 * Math.PI * i) / DIRECTIONS;
        spots.push(this.clampToView({ x: x + distance * Math.cos(angle), y: y + distance * Math.sin(angle) }));
      }
    return spots;
  }
  private clampToView({ x, y }: Vec2): Vec2 {
    const { width, height } = this.phone.engine.view;
    const clamp = (value: number, size: number) => Math.min(Math.max(value, EDGE), size - EDGE);
    return { x: clamp(x, width), y: clamp(y, height) };
  }

  /** Even an invincible hero avoids parts of bosses: invincibility may end while the hero is still inside one. */
  private mustAvoid(kind: Kind): boolean {
    const { player, isGoldLevel } = GValue.EntityWorld;
    if (isGoldLevel) return false;
    // nothing hurts a hero in a finished mecha suit; once the hero is visible again, that ends too soon to rely on
    const isSuited = player.mechaInvicible && !player.skinSpr.enabled;
    return kind === 'boss' || !(player.invincible || isSuited);
  }

  /** Penalties for dangers and walls at a spot, near it, or on the hero's way there. */
  private dangerPenalty(hero: Vec2, spot: Vec2, { things }: Sight): number {
    const { lookAhead, safety, penalties: stylePenalties } = this.style;
    const way = this.pointsBetween(hero, spot);
    const wayLength = Math.hypot(spot.x - hero.x, spot.y - hero.y);
    let penalty = 0;
    let bossDistance = Number.POSITIVE_INFINITY;

    for (const thing of things) {
      const { kind } = thing;
      if (kind === 'wall') {
        if (outlineDistance(thing, spot) < HURT_DISTANCE) penalty += penalties.wall;
        if (stylePenalties.wallOnWay && way.some((point) => outlineDistance(thing, point) < HURT_DISTANCE))
          penalty += stylePenalties.wallOnWay;
      }
      if (!dangerousKinds.includes(kind) || !this.mustAvoid(kind)) continue;

      for (const { seconds, weight } of lookAhead) {
        const distance = this.expectedDistance(thing, spot, seconds) - HURT_DISTANCE;
        if (distance < safety) penalty += weight * ((kind === 'mark' ? penalties.mark : penalties.hurt) - distance);
        else if (kind === 'boss') bossDistance = Math.min(bossDistance, distance);
        else penalty += (weight * stylePenalties.near) / (distance * distance);
      }
      if (kind === 'mark') continue;
      const isWithin = (distance: number, point: Vec2) =>
        this.expectedDistance(thing, point, ON_WAY_SECONDS) < distance;
      // most things are too far from the spot to touch the way: that saves looking at each point
      const mayBeOnWay = isWithin(HURT_DISTANCE + wayLength, spot);
      if (mayBeOnWay && way.some((point) => isWithin(HURT_DISTANCE, point))) penalty += penalties.onWay;
    }

    // of the boss parts near the spot only the nearest counts: many parts together would drive the hero into a corner
    return penalty + penalties.nearBoss / (bossDistance * bossDistance);
  }

  /** Distance that the player expects between a point and the outline of a thing, `seconds` from now. */
  private expectedDistance(thing: Thing, point: Vec2, seconds: number): number {
    if (thing.fan) return fanDistance(thing.fan, point);
    if (!this.style.expectsPresent) return outlineDistance(thing, point, seconds);

    const distance = outlineDistance(thing, point, this.sightAge + seconds, 'straight');
    // knives push an enemy away only for a moment, so the distance to where it is now counts, too
    return thing.kind === 'enemy' ? Math.min(distance, outlineDistance(thing, point)) : distance;
  }

  /** Points on a straight way, `Style.wayStep` apart at most, without both ends. At least the middle is among them. */
  private pointsBetween(from: Vec2, to: Vec2): Vec2[] {
    const distance = Math.hypot(to.x - from.x, to.y - from.y);
    const steps = Math.max(2, Math.ceil(distance / this.style.wayStep));
    return Array.from({ length: steps - 1 }, (_, i) => {
      const share = (i + 1) / steps;
      return { x: from.x + share * (to.x - from.x), y: from.y + share * (to.y - from.y) };
    });
  }

  /** Penalties for a bad position: far from loot or targets, near an edge, without a way out, and so on. */
  private positionPenalty(spot: Vec2, { things }: Sight, attackable: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    const { room, penalties: stylePenalties } = this.style;
    let penalty = penalties.home * Math.hypot(spot.x - FAVOURITE_SPOT.x * width, spot.y - FAVOURITE_SPOT.y * height);
    for (const edgeDistance of [spot.x, width - spot.x, spot.y, height - spot.y])
      penalty += stylePenalties.edge * Math.max(0, 1 - edgeDistance / room) ** 2;

    const canHurtNothing = attackable.length === 0;
    for (const thing of things) {
      if (thing.kind === 'loot') penalty += penalties.loot * Math.max(0, outlineDistance(thing, spot));
      if (thing.kind === 'boss' && canHurtNothing)
        penalty += penalties.nearArmour * Math.max(0, BOSS_DISTANCE - outlineDistance(thing, spot));
    }
    const bossParts = things.filter(({ kind }) => kind === 'boss');
    if (bossParts.length > MANY_PARTS) {
      const exitShare = this.countExits(spot, bossParts) / ENOUGH_EXITS;
      penalty += penalties.trap * Math.max(0, 1 - exitShare);
    }

    const targets = canHurtNothing ? things.filter(({ kind }) => kind === 'cage') : attackable;
    return penalty + this.targetPenalty(spot, targets);
  }

  /** Penalty for the distance to the nearest target (if the hero hurries, to the uppermost one) or, in a detour, to its
   *  random spot. It is 0 without a target. */
  private targetPenalty(spot: Vec2, targets: readonly Thing[]): number {
    if (targets.length === 0) return 0;

    const quietSeconds = Math.min(Math.max(0, this.phone.seconds - this.enemyCountSince - 3), 10);
    const { isHurrying } = this;
    const penaltyPerUnit =
      this.style.penalties.target + penalties.impatience * quietSeconds + (isHurrying ? penalties.hurry : 0);
    if (this.detour) return penaltyPerUnit * Math.hypot(spot.x - this.detour.x, spot.y - this.detour.y);

    const { player } = GValue.EntityWorld;
    const weaponRange = weaponRanges[TData.getCurSubFun()]?.(player.dwParam) ?? Number.POSITIVE_INFINITY;
    const highest = (one: Thing, other: Thing) => (other.body.y > one.body.y ? other : one);
    const distances = (isHurrying ? [targets.reduce(highest)] : targets).map((target) => {
      const distance = this.expectedDistance(target, spot, ON_WAY_SECONDS);
      // a hero who must avoid the target goes only as near as the knife ring reaches
      const knifeRange = this.mustAvoid(target.kind) ? player.radius * GValue.MapScale - 20 : 0;
      return Math.max(0, distance - knifeRange) + Math.max(0, distance - weaponRange * GValue.MapScale);
    });
    return penaltyPerUnit * Math.min(...distances);
  }

  /** Whether the hero hurries (see `Style.hurriesAfter`). */
  private get isHurrying(): boolean {
    const isBossFight = GValue.EntityWorld.encounter.isRunning;
    return !isBossFight && this.phone.seconds > this.scrolledAt + this.style.hurriesAfter;
  }

  /** Number of free directions around a spot (see ENOUGH_EXITS). */
  private countExits(spot: Vec2, bossParts: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    const isFree = ({ x, y }: Vec2, seconds: number) => {
      const edgeDistance = Math.min(x, width - x, y, height - y);
      const isSafeFrom = (part: Thing) => outlineDistance(part, { x, y }, seconds) > HURT_DISTANCE + 5;
      return edgeDistance >= EDGE && bossParts.every(isSafeFrom);
    };

    const angles = Array.from({ length: EXIT_DIRECTIONS }, (_, i) => (2 * Math.PI * i) / EXIT_DIRECTIONS);
    const exits = angles.filter((angle) =>
      EXIT_POINTS.every(({ distance, seconds }) =>
        isFree({ x: spot.x + distance * Math.cos(angle), y: spot.y + distance * Math.sin(angle) }, seconds),
      ),
    );
    return exits.length;
  }

  describeSight({ things }: Sight): string {
    const format = ({ x, y }: Vec2) => `${Math.round(x)},${Math.round(y)}`;
    const list = (what: string, isListed: (thing: Thing) => boolean) => {
      const positions = things.filter(isListed).map(({ body }) => format(body));
      return positions.length > 0 ? `; ${positions.length} ${what} at ${positions.slice(0, 6).join(' ')}` : '';
    };

    const hero = `hero at ${format(this.hero)}${this.isDown ? '' : ', finger up'}`;
    const targets = list('targets', ({ isAttackable }) => isAttackable);
    const dangers = list('other dangers', ({ kind, isAttackable }) => !isAttackable && dangerousKinds.includes(kind));
    return hero + targets + dangers;
  }

  /** Moves, lifts or puts down the thumb, if it is time for that. `frameTime`: seconds for the movement. */
  move(frameTime: number): void {
    const { at } = this;
    const { seconds } = this.phone;
    const neverTouches = this.fixedSpot === 'start';
    if (neverTouches) return;
    const canDragHero = GValue.EntityWorld.player.touchAble;
    if (!canDragHero) this.dragsAfter = this.randomTimeFromNow(DRAG_DELAY);

    const mayChange = !this.isDown || !this.mustStayDown;
    if (seconds >= this.nextChange && mayChange) {
      const { down, up } = rhythms[this.rhythm];
      if (this.isDown) this.lift(up);
      else this.putDown(down);
      return;
    }

    if (!this.isDown || !this.goal) return;
    if (seconds < this.dragsAfter) {
      this.followedAt = seconds;
      return;
    }

    // the hero moves in the direction of the drag, wherever the thumb is
    const { hero, goal } = this;
    const { speed, brakingSeconds } = this.style;
    const toGoal = { x: goal.x - hero.x, y: goal.y - hero.y };
    const distance = Math.hypot(toGoal.x, toGoal.y);
    const share = Math.min(1, (speed * frameTime) / (distance || 1), frameTime / brakingSeconds);
    at.x += toGoal.x * share;
    at.y += toGoal.y * share;

    const hasFollowed = Math.hypot(hero.x - this.heroWas.x, hero.y - this.heroWas.y) > LEAST_STEP;
    if (distance < ARRIVED || hasFollowed) {
      this.heroWas = hero;
      this.followedAt = seconds;
    }

    const { width, height } = this.phone.engine.view;
    const isOnScreen = at.x >= 0 && at.x <= width && at.y >= 0 && at.y <= height;
    if (!isOnScreen || seconds > this.followedAt + PATIENCE) this.lift(SHORT_REST);
    else this.phone.engine.touch('move', TOUCH_ID, at.x, at.y);
  }

  private putDown(stay: Range): void {
    const { width, height } = this.phone.engine.view;
    Object.assign(this.at, { x: width / 2, y: height * 0.4 });
    this.phone.engine.touch('start', TOUCH_ID, this.at.x, this.at.y);
    this.isDown = true;
    this.followedAt = this.phone.seconds;
    this.planNextChange(stay);
  }
  lift(rest: Range = [0, 0]): void {
    if (this.isDown) this.phone.engine.touch('end', TOUCH_ID, this.at.x, this.at.y);
    this.isDown = false;
    this.planNextChange(rest);
  }
  private planNextChange(range: Range): void {
    this.nextChange = this.randomTimeFromNow(range);
  }
  private randomTimeFromNow([least, most]: Range): number {
    return this.phone.seconds + least + (most - least) * this.random();
  }
}
