/** The thumb that drags the hero: it keeps the knives on the enemies, the hero away from them and near the middle of
 *  the view, and now and then it lifts. It acts on what it saw a moment ago, like any thumb. */
import { GValue } from '../../src/common/GValue';
import type { Vec2 } from '../../src/engine';
import { seeded } from '../../src/engine/time/random';
import { gap, type Sight, type Thing, type Watch } from './eyes';

/** View units a second; the screen is 1280 high. */
const SPEED = 800;
/** Distance from an outline at which the hero is hurt, and what a careful player leaves. */
const BODY = 24;
const CARE = 14;
/** Seconds ahead for which it reckons with the way of others. */
const AHEAD = [0.1, 0.35];
/** Places it considers: so far away, in so many directions. */
const REACHES = [60, 140];
const DIRECTIONS = 16;
/** Where it likes to be, as shares of the view. */
const HOME = { x: 0.5, y: 0.42 };
/** What it minds about a place. */
const minds = {
  /** Something hurts there, or on the way; and how quickly that fades with the distance. */
  hurt: 60,
  way: 80,
  near: 700,
  wall: 12,
  /** For each view unit between it and the middle, what lies on the ground, and what is hunted. */
  home: 0.002,
  loot: 0.0015,
  prey: 0.006,
  /** Added to the last for each second in which nothing falls, from the third to the thirteenth. */
  impatience: 0.004,
};
/** Seconds for which it stays down and up. */
type Range = readonly [least: number, most: number];
const habits = {
  usual: { down: [5, 9], up: [0.1, 0.7] },
  slow: { down: [1.5, 2.5], up: [1.5, 2.5] },
} satisfies Record<string, Record<'down' | 'up', Range>>;
/** Seconds after which a hero that does not follow is taken up anew. */
const DOUBT = 0.5;
/** It keeps the hero so far from the edge of the view. */
const EDGE = 40;
/** Its number; the finger that taps has another one. */
const DRAGGING = 1;

export class Thumb {
  private isDown = false;
  private readonly at: Vec2 = { x: 0, y: 0 };
  private changesAt = 0;
  /** Where the hero was when it last followed, and when. */
  private was: Vec2 = { x: 0, y: 0 };
  private obeyedAt = 0;
  private goal: Vec2 | null = null;
  private sight: Sight | null = null;
  /** Since when nothing has fallen. */
  private quietSince = 0;
  private foes = 0;
  private readonly random: () => number;

  constructor(
    private readonly phone: Watch,
    seed: number,
    private readonly habit: keyof typeof habits,
  ) {
    this.random = seeded(seed);
  }

  /** Takes in what is to be seen now, and decides by what was there at the last look. */
  think(now: Sight): void {
    const seen = this.sight ?? now;
    this.sight = now;
    const foes = seen.things.filter(({ kind }) => kind === 'foe');
    if (foes.length !== this.foes) this.quietSince = this.phone.seconds;
    this.foes = foes.length;
    const me = this.hero;
    let least = Number.POSITIVE_INFINITY;
    for (const place of this.places(me)) {
      const cost = this.cost(me, place, seen, foes);
      if (cost < least) {
        least = cost;
        this.goal = place;
      }
    }
  }

  private get hero(): Vec2 {
    return GValue.EntityWorld.player.node.toWorld();
  }

  private places(me: Vec2): Vec2[] {
    const { width, height } = this.phone.engine.view;
    const hold = (at: number, size: number) => Math.min(Math.max(at, EDGE), size - EDGE);
    const places = [me];
    for (const reach of REACHES)
      for (let i = 0; i < DIRECTIONS; i++) {
        const angle = (2 * Math.PI * i) / DIRECTIONS;
        const x = hold(me.x + reach * Math.cos(angle), width);
        places.push({ x, y: hold(me.y + reach * Math.sin(angle), height) });
      }
    return places;
  }

  private cost(me: Vec2, place: Vec2, { things }: Sight, foes: readonly Thing[]): number {
    const { width, height } = this.phone.engine.view;
    const { player, isGoldLevel } = GValue.EntityWorld;
    const ring = player.radius * GValue.MapScale;
    let cost = minds.home * Math.hypot(place.x - HOME.x * width, place.y - HOME.y * height);
    const fears = !isGoldLevel && !player.invincible;
    if (fears)
      for (const foe of foes) {
        for (const seconds of AHEAD) {
          const room = gap(foe, place, seconds) - BODY;
          cost += room < CARE ? minds.hurt - room : minds.near / (room * room);
        }
        const middle = { x: (me.x + place.x) / 2, y: (me.y + place.y) / 2 };
        if (gap(foe, middle, AHEAD[0]) < BODY) cost += minds.way;
      }
    for (const thing of things) {
      if (thing.kind === 'wall' && gap(thing, place) < BODY) cost += minds.wall;
      if (thing.kind === 'loot') cost += minds.loot * Math.max(0, gap(thing, place));
    }
    // what it hunts: the nearest one, the more eagerly the longer nothing has fallen
    const prey = foes.length > 0 ? foes : things.filter(({ kind }) => kind === 'cage');
    if (prey.length === 0) return cost;
    const nearest = Math.min(...prey.map((one) => gap(one, place, AHEAD[0])));
    const quiet = Math.min(Math.max(0, this.phone.seconds - this.quietSince - 3), 10);
    // the knives reach it from the rim of the ring
    const far = Math.max(0, nearest - (fears ? ring - 20 : 0));
    return cost + (minds.prey + minds.impatience * quiet) * far;
  }

  describe({ things }: Sight): string {
    const place = ({ x, y }: Vec2) => `${Math.round(x)},${Math.round(y)}`;
    const foes = things.filter(({ kind }) => kind === 'foe').map(({ body }) => place(body));
    const hero = `hero at ${place(this.hero)}${this.isDown ? '' : ', finger up'}`;
    return `${hero}; ${foes.length} foes${foes.length > 0 ? ` at ${foes.slice(0, 6).join(' ')}` : ''}`;
  }

  /** Moves on by one frame of so many seconds. */
  move(dt: number): void {
    const { at } = this;
    if (this.phone.seconds >= this.changesAt) {
      const { down, up } = habits[this.habit];
      if (this.isDown) this.lift(up);
      else this.put(down);
      return;
    }
    if (!this.isDown || !this.goal) return;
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
      this.obeyedAt = this.phone.seconds;
    }
    if (!isOnGlass || this.phone.seconds > this.obeyedAt + DOUBT) this.lift([0.1, 0.1]);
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
  private waitFor([least, most]: Range): void {
    this.changesAt = this.phone.seconds + least + (most - least) * this.random();
  }
}
