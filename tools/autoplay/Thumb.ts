/** The thumb that drags the hero: it keeps the knives on what can be cut, the hero away from all that hurts or soon will,
 *  and near the middle of the view, and now and then it lifts. It acts on what it saw a moment ago, like any thumb. */
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import type { Vec2 } from '../../src/engine';
import { seeded } from '../../src/engine/time/random';
import { TData } from '../../src/save/TData';
import { type Kind, outlineDistance, type Sight, type Thing, type Watch } from './eyes';
import { places } from './places';

/** View units a second; the screen is 1280 high. */
const SPEED = 800;
/** Distance from an outline at which the hero is hurt, and what a careful player leaves. */
export const BODY = 24;
const CARE = 14;
/** What it minds about a place that it has to leave. */
const ALARM = 20;
/** Distance that it keeps from a boss that cannot be cut. */
const AWE = 250;
/** Seconds ahead for which it reckons with the way of others. */
const AHEAD = [0.1, 0.35];
/** Places it considers: so far away, in so many directions. */
const REACHES = [60, 140];
const DIRECTIONS = 16;
const hurts: readonly Kind[] = ['enemy', 'boss', 'hazard', 'mark'];
/** Where it likes to be, as shares of the view. */
const HOME = { x: 0.5, y: 0.42 };
/** What it minds about a place. */
const minds = {
  /** Something hurts there, or on the way; and how quickly that fades with the distance. */
  hurt: 60,
  way: 80,
  near: 700,
  nearBoss: 2800,
  mark: 45,
  wall: 12,
  /** At the very edge of the view: there is no way out. */
  corner: 3,
  /** The long body of a boss bars all ways on. */
  trap: 10,
  /** For each view unit between it and the middle, what lies on the ground, and what is hunted. */
  home: 0.002,
  loot: 0.0015,
  prey: 0.006,
  /** For each unit that a boss comes too near while nothing of it can be cut. */
  shy: 0.01,
  /** Added to the interest in prey for each second in which nothing falls, from the third to the thirteenth. */
  impatience: 0.004,
};
/** Seconds without a fall after which it looks for a way round what stands between: by turns it goes somewhere else for
 *  so long, and hunts again. */
const DETOUR = { after: 15, seconds: 3 };
/** How far second weapons strike that have a range, by the numbers of their row: it likes to stay within. */
const shots: Readonly<Record<number, (row: readonly number[]) => number | undefined>> = {
  [DWType.Laser]: ([range]) => range,
  [DWType.Electricity]: ([, range]) => range,
};
/** Seconds for which it stays down and up. */
type Range = readonly [least: number, most: number];
const habits = {
  usual: { down: [5, 9], up: [0.1, 0.7] },
  slow: { down: [1.5, 2.5], up: [1.5, 2.5] },
} satisfies Record<string, Record<'down' | 'up', Range>>;
/** Seconds after which a hero that does not follow is taken up anew. */
const DOUBT = 0.5;
/** Seconds for which it looks before it moves a hero that could not be dragged until now. Always the same, they would meet
 *  the first attacks of a boss always at the same moment. */
const LOOK: Range = [0.3, 0.6];
/** A boss with more parts than this can shut the hero in. */
const MANY = 4;
/** It likes to have so many ways on, in so many directions; when it would be half way there, and there. */
const EXITS = 3;
const WAYS = 12;
const EXIT = [
  { far: 80, seconds: 0.5 },
  { far: 160, seconds: 0.8 },
];
/** It keeps the hero so far from the edge of the view. */
const EDGE = 40;
/** So far from the edge it has room to flee. */
const ROOM = 160;
/** Its number; the finger that taps has another one. */
const DRAGGING = 1;

export class Thumb {
  private isDown = false;
  private readonly at: Vec2 = { x: 0, y: 0 };
  private changesAt = 0;
  /** Where the hero was when it last followed, and when. */
  private was: Vec2 = { x: 0, y: 0 };
  private obeyedAt = 0;
  private looksUntil = 0;
  private goal: Vec2 | null = null;
  /** It does not lift where something is about to hurt. */
  private isAfraid = false;
  private sight: Sight | null = null;
  /** Since when nothing has fallen. */
  private quietSince = 0;
  private detour: Vec2 | null = null;
  private detourEnds = 0;
  /** Enemies, also those out of sight: one may run in and out of it. */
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

  /** Takes in what is to be seen now, and decides by what was there at the last look. */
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

  /** It goes there, and only lifts to take hold again. */
  private stay(place: Vec2 | null): void {
    const { width, height } = this.phone.engine.view;
    this.goal = place && this.inView({ x: place.x * width, y: place.y * height });
    this.isAfraid = true;
  }

  /** The nearest way to its prey may end at a block. A boss has many parts and takes long: there it stays. */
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

  /** Who cannot be hurt still keeps out of a boss: that ends sooner than one gets out of it. */
  private fears(kind: Kind): boolean {
    const { player, isGoldLevel } = GValue.EntityWorld;
    if (isGoldLevel) return false;
    // the suit hides the hero; once it has opened it protects for a moment only
    const isSuited = player.mechaInvicible && !player.skinSpr.enabled;
    return kind === 'boss' || !(player.invincible || isSuited);
  }

  /** What it minds about a place: the harm that is or will be there, and what is in the way. */
  private fear(me: Vec2, place: Vec2, { things }: Sight): number {
    const middle = { x: (me.x + place.x) / 2, y: (me.y + place.y) / 2 };
    let cost = 0;
    let nearest = Number.POSITIVE_INFINITY;
    for (const thing of things) {
      const { kind } = thing;
      if (kind === 'wall' && outlineDistance(thing, place) < BODY) cost += minds.wall;
      if (!hurts.includes(kind) || !this.fears(kind)) continue;
      for (const seconds of AHEAD) {
        const room = outlineDistance(thing, place, seconds) - BODY;
        if (room < CARE) cost += (kind === 'mark' ? minds.mark : minds.hurt) - room;
        else if (kind === 'boss') nearest = Math.min(nearest, room);
        else cost += minds.near / (room * room);
      }
      if (kind !== 'mark' && outlineDistance(thing, middle, AHEAD[0]) < BODY) cost += minds.way;
    }
    // of a boss with many parts only the nearest one counts, or they would drive it into a corner
    return cost + minds.nearBoss / (nearest * nearest);
  }

  /** How far it is from where it likes to be: near its prey, what lies on the ground, and the middle. */
  private greed(place: Vec2, { things }: Sight, prey: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    let cost = minds.home * Math.hypot(place.x - HOME.x * width, place.y - HOME.y * height);
    for (const side of [place.x, width - place.x, place.y, height - place.y])
      cost += minds.corner * Math.max(0, 1 - side / ROOM) ** 2;
    for (const thing of things) {
      if (thing.kind === 'loot') cost += minds.loot * Math.max(0, outlineDistance(thing, place));
      if (thing.kind === 'boss' && prey.length === 0)
        cost += minds.shy * Math.max(0, AWE - outlineDistance(thing, place));
    }
    const parts = things.filter(({ kind }) => kind === 'boss');
    if (parts.length > MANY) cost += minds.trap * Math.max(0, 1 - this.exits(place, parts) / EXITS);
    const hunted = prey.length > 0 ? prey : things.filter(({ kind }) => kind === 'cage');
    if (hunted.length === 0) return cost;
    // the nearest one, the more eagerly the longer nothing has fallen
    const quiet = Math.min(Math.max(0, this.phone.seconds - this.quietSince - 3), 10);
    const eager = minds.prey + minds.impatience * quiet;
    if (this.detour) return cost + eager * Math.hypot(place.x - this.detour.x, place.y - this.detour.y);
    const { player } = GValue.EntityWorld;
    const shot = (shots[TData.getCurSubFun()]?.(player.dwParam) ?? Number.POSITIVE_INFINITY) * GValue.MapScale;
    const far = hunted.map((one) => {
      const away = outlineDistance(one, place, AHEAD[0]);
      // the knives reach it from the rim of the ring
      const knives = this.fears(one.kind) ? player.radius * GValue.MapScale - 20 : 0;
      return Math.max(0, away - knives) + Math.max(0, away - shot);
    });
    return cost + eager * Math.min(...far);
  }

  /** How many ways lead on from a place between the parts of a boss. */
  private exits(place: Vec2, parts: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    const isOpen = ({ x, y }: Vec2, seconds: number) =>
      Math.min(x, width - x, y, height - y) >= EDGE &&
      parts.every((part) => outlineDistance(part, { x, y }, seconds) > BODY + 5);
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

  /** Moves on by one frame of so many seconds. */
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
