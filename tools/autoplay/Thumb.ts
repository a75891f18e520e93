/** The thumb that drags the hero. It keeps the knives on enemies, and the hero away from dangers and near the middle of
 *  the view. Now and then it is lifted. Like a human it reacts late: it decides by what was visible a moment ago. */
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import type { Vec2 } from '../../src/engine';
import { seeded } from '../../src/engine/time/random';
import { TData } from '../../src/save/TData';
import { gap, type Kind, type Sight, type Thing, type Watch } from './eyes';
import { places } from './places';

/** Speed of the thumb in view units per second; the view is 1280 units high. */
const SPEED = 800;
/** The hero is hurt at this distance from an outline. The thumb keeps the distance CARE more than that. */
export const BODY = 24;
const CARE = 14;
/** If the dangers on the hero's spot cost more than this, the thumb must not be lifted. */
const ALARM = 20;
/** Distance to keep from a boss while it can't be hurt. */
const AWE = 250;
/** Dangers are avoided where they will be in so many seconds. */
const AHEAD = [0.1, 0.35];
/** The thumb compares spots at these distances from the hero, in this number of directions. */
const REACHES = [60, 140];
const DIRECTIONS = 16;
const hurts: readonly Kind[] = ['enemy', 'boss', 'hazard', 'mark'];
/** The hero's favourite spot, as shares of the view's width and height. */
const HOME = { x: 0.5, y: 0.42 };
/** Costs of a spot. The thumb drags the hero to the spot with the lowest sum. */
const minds = {
  /** For a danger on the spot, and halfway there. `near` and `nearBoss` are divided by the square of the distance. */
  hurt: 60,
  way: 80,
  near: 700,
  nearBoss: 2800,
  mark: 45,
  wall: 12,
  /** For a spot at the edge of the view, where the hero can't escape. */
  corner: 3,
  /** For a spot between the parts of a long boss, with no way out. */
  trap: 10,
  /** For each view unit of distance to the favourite spot, to loot on the ground, and to the nearest enemy. */
  home: 0.002,
  loot: 0.0015,
  prey: 0.006,
  /** For each unit that the hero is too near to a boss that can't be hurt. */
  shy: 0.01,
  /** Added to `prey` for each second without a change in the number of enemies, from the 3rd to the 13th second. */
  impatience: 0.004,
};
/** If the number of enemies stays the same for `after` seconds, an obstacle may be in the way. Then the hero goes to a
 *  random spot for `seconds`, and hunts again for as long. */
const DETOUR = { after: 15, seconds: 3 };
/** Range of the second weapons that have one, from their table row. The hero stays within that range of an enemy. */
const shots: Readonly<Record<number, (row: readonly number[]) => number | undefined>> = {
  [DWType.Laser]: ([range]) => range,
  [DWType.Electricity]: ([, range]) => range,
};
type Range = readonly [least: number, most: number];
/** Seconds for which the thumb stays on the screen, and off it. */
const habits = {
  usual: { down: [5, 9], up: [0.1, 0.7] },
  slow: { down: [1.5, 2.5], up: [1.5, 2.5] },
} satisfies Record<string, Record<'down' | 'up', Range>>;
/** If the hero doesn't follow for this many seconds, the thumb is lifted and begins again. */
const DOUBT = 0.5;
/** Seconds to wait when the hero can be dragged again. They are random: otherwise the first attacks of a boss would always
 *  come at the same moment. */
const LOOK: Range = [0.3, 0.6];
/** A boss with more parts than this can trap the hero. */
const MANY = 4;
/** A spot between the parts of a boss is a trap if fewer than EXITS of WAYS directions are free. A direction is free if
 *  both its points in EXIT will be free when the hero gets there. */
const EXITS = 3;
const WAYS = 12;
const EXIT = [
  { far: 80, seconds: 0.5 },
  { far: 160, seconds: 0.8 },
];
/** Smallest distance that the hero keeps from the edge of the view. */
const EDGE = 40;
/** At this distance from the edge of the view the hero has room to escape. */
const ROOM = 160;
/** Touch id of the thumb; the finger that taps has another one. */
const DRAGGING = 1;

export class Thumb {
  private isDown = false;
  private readonly at: Vec2 = { x: 0, y: 0 };
  private changesAt = 0;
  /** Where the hero was when it last followed the thumb, and when that was. */
  private was: Vec2 = { x: 0, y: 0 };
  private obeyedAt = 0;
  private looksUntil = 0;
  private goal: Vec2 | null = null;
  /** Whether the hero is in danger: then the thumb is not lifted, since that would leave the hero where it is. */
  private isAfraid = false;
  private sight: Sight | null = null;
  /** When the number of enemies last changed, in seconds. */
  private quietSince = 0;
  private detour: Vec2 | null = null;
  private detourEnds = 0;
  /** Number of enemies, also outside the view: an enemy that runs out of the view must not count as a change. */
  private alive = 0;
  private readonly random: () => number;

  constructor(
    private readonly phone: Watch,
    seed: number,
    private readonly habit: keyof typeof habits,
    private readonly still?: keyof typeof places,
  ) {
    this.random = seeded(seed);
  }

  /** Decides where to drag the hero, by what was visible at the previous look. */
  think(now: Sight): void {
    if (this.still) {
      this.stay(places[this.still]);
      return;
    }
    const seen = this.sight ?? now;
    this.sight = now;
    const prey = seen.things.filter(({ isPrey }) => isPrey);
    const { length } = GValue.EntityWorld.Enemys;
    if (length !== this.alive) this.quietSince = this.phone.seconds;
    this.alive = length;
    this.lookForWay(seen);
    const me = this.hero;
    this.isAfraid = this.fear(me, me, seen) > ALARM;
    let least = Number.POSITIVE_INFINITY;
    for (const place of this.places(me)) {
      const cost = this.fear(me, place, seen) + this.greed(place, seen, prey);
      if (cost < least) {
        least = cost;
        this.goal = place;
      }
    }
  }

  /** Keeps the hero in a fixed spot, and the thumb on the screen. */
  private stay(place: Vec2 | null): void {
    const { width, height } = this.phone.engine.view;
    this.goal = place && this.inView({ x: place.x * width, y: place.y * height });
    this.isAfraid = true;
  }

  /** Chooses a detour if an obstacle may be in the way to the enemies. Not near a boss: its fight takes long anyway. */
  private lookForWay({ things }: Sight): void {
    const { seconds, engine } = this.phone;
    const isLost =
      this.alive > 0 && seconds > this.quietSince + DETOUR.after && things.every(({ kind }) => kind !== 'boss');
    if (!isLost || seconds > this.detourEnds) this.detour = null;
    if (!isLost || seconds < this.detourEnds + DETOUR.seconds) return;
    this.detour = { x: this.random() * engine.view.width, y: this.random() * engine.view.height };
    this.detourEnds = seconds + DETOUR.seconds;
  }

  private get hero(): Vec2 {
    return GValue.EntityWorld.player.node.toWorld();
  }

  private places(me: Vec2): Vec2[] {
    const places = [me];
    for (const reach of REACHES)
      for (let i = 0; i < DIRECTIONS; i++) {
        const angle = (2 * Math.PI * i) / DIRECTIONS;
        places.push(this.inView({ x: me.x + reach * Math.cos(angle), y: me.y + reach * Math.sin(angle) }));
      }
    return places;
  }
  private inView({ x, y }: Vec2): Vec2 {
    const { width, height } = this.phone.engine.view;
    const hold = (at: number, size: number) => Math.min(Math.max(at, EDGE), size - EDGE);
    return { x: hold(x, width), y: hold(y, height) };
  }

  /** Even an invincible hero keeps away from bosses: invincibility may end while the hero is still inside one. */
  private fears(kind: Kind): boolean {
    const { player, isGoldLevel } = GValue.EntityWorld;
    if (isGoldLevel) return false;
    // a closed suit hides the hero; after it has opened, it protects only for a moment
    const isSuited = player.mechaInvicible && !player.skinSpr.enabled;
    return kind === 'boss' || !(player.invincible || isSuited);
  }

  /** Cost of all dangers and walls on a spot, and of dangers on the way there. */
  private fear(me: Vec2, place: Vec2, { things }: Sight): number {
    const middle = { x: (me.x + place.x) / 2, y: (me.y + place.y) / 2 };
    let cost = 0;
    let nearest = Number.POSITIVE_INFINITY;
    for (const thing of things) {
      const { kind } = thing;
      if (kind === 'wall' && gap(thing, place) < BODY) cost += minds.wall;
      if (!hurts.includes(kind) || !this.fears(kind)) continue;
      for (const seconds of AHEAD) {
        const room = gap(thing, place, seconds) - BODY;
        if (room < CARE) cost += (kind === 'mark' ? minds.mark : minds.hurt) - room;
        else if (kind === 'boss') nearest = Math.min(nearest, room);
        else cost += minds.near / (room * room);
      }
      if (kind !== 'mark' && gap(thing, middle, AHEAD[0]) < BODY) cost += minds.way;
    }
    // only the nearest part of a boss counts: many parts together would drive the hero into a corner
    return cost + minds.nearBoss / (nearest * nearest);
  }

  /** Cost of the distance to enemies, loot and the favourite spot, and of spots without a way out. */
  private greed(place: Vec2, { things }: Sight, prey: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    let cost = minds.home * Math.hypot(place.x - HOME.x * width, place.y - HOME.y * height);
    for (const side of [place.x, width - place.x, place.y, height - place.y])
      cost += minds.corner * Math.max(0, 1 - side / ROOM) ** 2;
    for (const thing of things) {
      if (thing.kind === 'loot') cost += minds.loot * Math.max(0, gap(thing, place));
      if (thing.kind === 'boss' && prey.length === 0) cost += minds.shy * Math.max(0, AWE - gap(thing, place));
    }
    const parts = things.filter(({ kind }) => kind === 'boss');
    if (parts.length > MANY) cost += minds.trap * Math.max(0, 1 - this.exits(place, parts) / EXITS);
    const hunted = prey.length > 0 ? prey : things.filter(({ kind }) => kind === 'cage');
    if (hunted.length === 0) return cost;
    // only the nearest enemy counts, and counts more the longer the number of enemies stays the same
    const quiet = Math.min(Math.max(0, this.phone.seconds - this.quietSince - 3), 10);
    const eager = minds.prey + minds.impatience * quiet;
    if (this.detour) return cost + eager * Math.hypot(place.x - this.detour.x, place.y - this.detour.y);
    const { player } = GValue.EntityWorld;
    const shot = (shots[TData.getCurSubFun()]?.(player.dwParam) ?? Number.POSITIVE_INFINITY) * GValue.MapScale;
    const far = hunted.map((one) => {
      const away = gap(one, place, AHEAD[0]);
      // the hero need not go nearer than the radius of the knife ring
      const knives = this.fears(one.kind) ? player.radius * GValue.MapScale - 20 : 0;
      return Math.max(0, away - knives) + Math.max(0, away - shot);
    });
    return cost + eager * Math.min(...far);
  }

  /** Number of directions in which the hero can leave a spot between the parts of a boss. */
  private exits(place: Vec2, parts: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    const isOpen = ({ x, y }: Vec2, seconds: number) =>
      Math.min(x, width - x, y, height - y) >= EDGE && parts.every((part) => gap(part, { x, y }, seconds) > BODY + 5);
    const ways = Array.from({ length: WAYS }, (_, i) => (2 * Math.PI * i) / WAYS);
    return ways.filter((angle) =>
      EXIT.every(({ far, seconds }) =>
        isOpen({ x: place.x + far * Math.cos(angle), y: place.y + far * Math.sin(angle) }, seconds),
      ),
    ).length;
  }

  describe({ things }: Sight): string {
    const place = ({ x, y }: Vec2) => `${Math.round(x)},${Math.round(y)}`;
    const tell = (what: string, which: (thing: Thing) => boolean) => {
      const places = things.filter(which).map(({ body }) => place(body));
      return places.length > 0 ? `; ${places.length} ${what} at ${places.slice(0, 6).join(' ')}` : '';
    };
    const hero = `hero at ${place(this.hero)}${this.isDown ? '' : ', finger up'}`;
    const prey = tell('to cut', ({ isPrey }) => isPrey);
    const dangers = tell('to fear', ({ kind, isPrey }) => !isPrey && hurts.includes(kind));
    return hero + prey + dangers;
  }

  /** Moves, lifts or puts down the thumb, in a frame of `dt` seconds. */
  move(dt: number): void {
    const { at } = this;
    const { seconds } = this.phone;
    if (this.still === 'start') return;
    if (!GValue.EntityWorld.player.touchAble) this.looksUntil = this.after(LOOK);
    if (seconds >= this.changesAt && !(this.isDown && this.isAfraid)) {
      const { down, up } = habits[this.habit];
      if (this.isDown) this.lift(up);
      else this.put(down);
      return;
    }
    if (!this.isDown || !this.goal) return;
    if (seconds < this.looksUntil) {
      this.obeyedAt = seconds;
      return;
    }
    const me = this.hero;
    const way = { x: this.goal.x - me.x, y: this.goal.y - me.y };
    const far = Math.hypot(way.x, way.y);
    const share = Math.min(1, (SPEED * dt) / (far || 1));
    at.x += way.x * share;
    at.y += way.y * share;
    const { width, height } = this.phone.engine.view;
    const isOnGlass = at.x >= 0 && at.x <= width && at.y >= 0 && at.y <= height;
    if (far < 20 || Math.hypot(me.x - this.was.x, me.y - this.was.y) > 2) {
      this.was = me;
      this.obeyedAt = seconds;
    }
    if (!isOnGlass || seconds > this.obeyedAt + DOUBT) this.lift([0.1, 0.1]);
    else this.phone.engine.touch('move', DRAGGING, at.x, at.y);
  }

  private put(stay: Range): void {
    const { width, height } = this.phone.engine.view;
    Object.assign(this.at, { x: width / 2, y: height * 0.4 });
    this.phone.engine.touch('start', DRAGGING, this.at.x, this.at.y);
    this.isDown = true;
    this.obeyedAt = this.phone.seconds;
    this.waitFor(stay);
  }
  lift(rest: Range = [0, 0]): void {
    if (this.isDown) this.phone.engine.touch('end', DRAGGING, this.at.x, this.at.y);
    this.isDown = false;
    this.waitFor(rest);
  }
  private waitFor(range: Range): void {
    this.changesAt = this.after(range);
  }
  private after([least, most]: Range): number {
    return this.phone.seconds + least + (most - least) * this.random();
  }
}
