/** The patterns in which enemies come, by name: streams while the view moves, and stops, for which it stands still. */
import { type EnemyName, enemies } from './enemies';
import type { FlightName } from './flights';
import { type PostName, postNumbers } from './posts';

/** An enemy that comes: its kind, and its post if it has one. */
export type Caller = readonly [name: EnemyName, post?: PostName];
type Cast = readonly EnemyName[];

/** Enemies from ahead. Every `every` seconds comes the next step: `count` enemies of one kind. */
export interface Stream {
  every: number;
  steps: readonly (readonly [caller: Caller, count: number])[];
}

/** Sides of the view. */
const [above, below, left, right] = [1, 2, 3, 4] as const;
export interface Front {
  side: number;
  /** Part of the edge where the enemies appear, measured from the edge's middle. */
  spread: readonly [from: number, to: number];
  /** Groups of enemies; `wait`: seconds since the group before. */
  groups: readonly (readonly [wait: number, caller: Caller, count: number])[];
}

/** `count` enemies, one after the other: the first kind is the crowd, the others are mixed in as their `rare` says. */
function file(count: number, [crowd, ...others]: Cast): Caller[] {
  return Array.from({ length: count }, (_enemy, i) => {
    const other = others.find((name, k) => {
      const { rare } = enemies[name];
      if (rare === 0 || count < rare) return i === Math.floor(count / 2) + k;
      return i % rare === Math.min(rare - 1, 1 + 2 * k);
    });
    return [other ?? crowd!];
  });
}
/** Seconds from this enemy to the next one: more if it is tough or fast. */
function rest([name]: Caller): number {
  const { hits, spd } = enemies[name];
  const [least, most] = hits;
  const fast = most > 1 ? Math.max(1, Number(spd.split('*')[1]) / 240) ** 2 : 1;
  return Math.round((0.45 + 0.035 * (least + most)) * fast * 100) / 100;
}
/** Factor for the seconds between enemies, if the crowd is tougher or faster than runners. */
const weight = (name: EnemyName) => Math.max(1, rest([name]) / rest(['runner']));

// --- While the view moves

/** Makes a stream whose steps have up to as many enemies as `counts` says in turns. Rare kinds come one at a time. */
const steady = (every: number, counts: readonly number[]) => (count: number, cast: Cast) => {
  const steps: [Caller, number][] = [];
  const callers = file(count, cast);
  for (let sent = 0; sent < count; ) {
    const [name] = callers[sent]!;
    const most = enemies[name].rare > 5 ? 1 : counts[steps.length % counts.length]!;
    let size = 1;
    while (size < most && callers[sent + size]?.[0] === name) size++;
    steps.push([[name], size]);
    sent += size;
  }
  return { every: Math.round(every * weight(cast[0]!) * 100) / 100, steps };
};

const streams = {
  trickle: steady(0.6, [1]),
  drizzle: steady(1.5, [1]),
  pairs: steady(1.1, [2]),
  bursts: steady(2.2, [4, 3]),
  tide: steady(1, [1, 1, 2, 3, 2]),
  rising: steady(1, [1, 1, 1, 2, 2, 3, 3, 4]),
  rush: steady(0.4, [1]),
  /** First one enemy of each other kind, then the crowd. */
  vanguard: (count: number, [crowd, ...others]: Cast) => ({
    every: 0.7,
    steps: [...others, ...Array<EnemyName>(count).fill(crowd!)].map((name) => [[name], 1] as const),
  }),
  /** All kinds in turns. */
  reunion: (count: number, cast: Cast) => ({
    every: 1.6,
    steps: Array.from({ length: count }, (_enemy, i) => [[cast[i % cast.length]!], 1] as const),
  }),
} satisfies Record<string, (count: number, cast: Cast) => Stream>;

// --- While the view stands

type Spread = Front['spread'];
const whole: Spread = [-300, 300];
const beside: Spread = [-100, 550];
const along = (side: number) => (side === above || side === below ? whole : beside);

/** Enemies from one side, one at a time. */
function from(side: number, callers: readonly Caller[], { start = 0.3, pace = 1, spread = along(side) } = {}): Front {
  const groups = callers.map((caller, i) => {
    const wait = i === 0 ? start : Math.round(rest(callers[i - 1]!) * pace * 100) / 100;
    return [wait, caller, 1] as const;
  });
  return { side, spread, groups };
}
/** Enemies from several sides in turns. */
const deal = (callers: readonly Caller[], sides: readonly number[], pace = sides.length, delay = 0): Front[] =>
  sides.map((side, i) =>
    from(
      side,
      callers.filter((_caller, k) => k % sides.length === i),
      { start: 0.3 + delay * i, pace },
    ),
  );
const posted = (numbers: readonly number[], name: EnemyName = 'guard', wait = 0.2): Front => ({
  side: above,
  spread: whole,
  groups: numbers.map((post) => [wait, [name, post] as const, 1]),
});

const stops = {
  /** From ahead, all over the width. */
  front: (count, cast) => [from(above, file(count, cast))],
  pincer: (count, cast) => deal(file(count, cast), [left, right]),
  /** From ahead and from behind. */
  vice: (count, cast) => deal(file(count, cast), [above, below], 2, 0.6),
  /** From ahead and one side. */
  corner: (count, cast) => deal(file(count, cast), [above, count % 2 ? left : right]),
  trident: (count, cast) => deal(file(count, cast), [above, left, right]),
  ring: (count, cast) => deal(file(count, cast), [above, right, below, left], 3.2),
  /** Side after side, clockwise. */
  wheel: (count, cast) => {
    const callers = file(count, cast);
    const part = Math.ceil(count / 4);
    return [above, right, below, left].map((side, i) =>
      from(side, callers.slice(i * part, (i + 1) * part), { start: 0.3 + i * part * 0.55, pace: 0.7 }),
    );
  },
  /** First from ahead, then suddenly from behind. */
  ambush: (count, cast) => {
    const callers = file(count, cast);
    const first = Math.ceil(count * 0.6);
    return [from(above, callers.slice(0, first)), from(below, callers.slice(first), { start: 0.4 * first, pace: 0.6 })];
  },
  /** In three columns from ahead. */
  columns: (count, cast) => {
    const callers = file(count, cast);
    return [-210, 0, 210].map((x, i) =>
      from(
        above,
        callers.filter((_caller, k) => k % 3 === i),
        { start: 0.3 + i * 0.5, pace: 2.6, spread: [x - 30, x + 30] },
      ),
    );
  },
  /** The sides in turns, each time a little higher. */
  zip: (count, cast) => {
    const callers = file(count, cast);
    return [-100, 120, 340, 480].map((y, i) =>
      from(
        i % 2 === 0 ? left : right,
        callers.filter((_caller, k) => k % 4 === i),
        { start: 0.3 + i * 0.5, pace: 3, spread: [y, y + 60] },
      ),
    );
  },
  /** Three times a third of all enemies at once, with pauses between. */
  swarm: (count, cast) => {
    const callers = file(count, cast);
    const third = Math.ceil(count / 3);
    const groups = callers.map((caller, i) => [i % third === 0 ? (i === 0 ? 0.3 : 4.5) : 0.12, caller, 1] as const);
    return [{ side: above, spread: whole, groups }];
  },
  /** The other kinds in front, the crowd behind them. */
  shield: (count, [crowd, ...others]) => {
    const heavy = others.map((name): Caller => [name]);
    return [from(above, [...heavy, ...Array<Caller>(count).fill([crowd!])])];
  },
  /** A wall of guards with one gap, and the crowd behind it. */
  gap: (count, cast) => [
    posted(postNumbers.row.filter((post) => post !== count % 5)),
    from(above, file(count, cast), { start: 2.5 }),
  ],
  /** Guards that walk round the hero while the crowd comes from the sides. */
  rounds: (count, cast) => [posted(postNumbers.corners), ...deal(file(count, cast), [left, right], 2, 1)],
  /** Guards that walk to and fro. */
  sentries: (count, cast) => [posted(postNumbers.lines), from(above, file(count, cast), { start: 2 })],
  /** The crowd comes from both sides, while the other kinds come from ahead. */
  press: (count, [crowd, ...others]) => [
    ...deal(Array<Caller>(count).fill([crowd!]), [left, right]),
    from(
      above,
      others.flatMap((name): Caller[] => [[name], [name]]),
      { start: 1.5, pace: 2.5 },
    ),
  ],
  /** Queues of three enemies from the upper edge: the first at its left end, then further to the right, then back. */
  sweep: (count, cast) => {
    const due = file(count, cast).map((caller, k) => {
      const swing = Math.floor(k / 3);
      const at = 0.3 + (1.95 * swing + 0.25 * (k % 3)) * weight(cast[0]!);
      return { caller, at, column: 4 - Math.abs((swing % 8) - 4) };
    });
    return [-240, -120, 0, 120, 240].map((x, i) => {
      const mine = due.filter(({ column }) => column === i);
      const groups = mine.map(({ caller, at }, n) => {
        return [Math.round(100 * (at - (mine[n - 1]?.at ?? 0))) / 100, caller, 1] as const;
      });
      return { side: above, spread: [x - 10, x + 10] as const, groups };
    });
  },
  /** Three enemies from the middle of each side at the same time, again and again. */
  pulse: (count, cast) => {
    const callers = file(count, cast);
    return [above, right, below, left].map((side, i) => {
      const mine = callers.filter((_caller, k) => k % 4 === i);
      const groups = mine.map((caller, k) => [k === 0 ? 0.3 : k % 3 === 0 ? 5.5 : 0.3, caller, 1] as const);
      return { side, spread: [-20, 20] as const, groups };
    });
  },
  /** Two healers far ahead, with guards in front of them, while the crowd comes from the sides. */
  ward: (count, cast) => [
    posted(postNumbers.back, 'healer'),
    posted(postNumbers.row.filter((post) => post % 2 === 0)),
    ...deal(file(count, cast), [left, right], 2, 1.5),
  ],
  /** Two vomiters stand far ahead and spit out enemies, while the crowd comes from the sides. */
  battery: (count, cast) => [posted(postNumbers.back, 'vomiter'), ...deal(file(count, cast), [left, right], 2, 1.5)],
  /** Spikers walk round the hero, while the crowd comes from ahead. */
  thicket: (count, cast) => [posted(postNumbers.corners, 'spiker'), from(above, file(count, cast), { start: 2 })],
  /** Comets cross the view, one lane after the other, while the crowd comes from ahead. */
  flyby: (count, cast) => [
    posted([...postNumbers.lanes, ...postNumbers.lanes], 'comet', 2.2),
    from(above, file(count, cast), { start: 1.5, pace: 1.2 }),
  ],
  /** Rows of comets fall from above, each with its gap in another position, while the crowd comes from the sides. */
  curtain: (count, cast) => {
    const volleys = [1, 3, 0, 2, 4, 1].map((gap) => postNumbers.falls.filter((_post, i) => i !== gap));
    const groups = volleys.flatMap((posts) =>
      posts.map((post, i) => [i === 0 ? 7 : 0, ['comet', post] as const, 1] as const),
    );
    return [{ side: above, spread: whole, groups }, ...deal(file(count, cast), [left, right], 3)];
  },
  /** Queues of enemies that fly on the paths of purses. */
  parade: (count, cast) => {
    const figures: readonly FlightName[] = ['star', 'heart', 'eight'];
    const groups = file(count, cast).map(([name], i): Front['groups'][number] => {
      const figure = figures[(Math.floor(i / 8) + count) % figures.length]!;
      return [i % 8 === 0 ? (i === 0 ? 0.3 : 9) : 0.6, [name, figure], 1];
    });
    return [{ side: above, spread: whole, groups }];
  },
  /** Single enemies from ahead and from the sides, with long pauses, for the fight against a boss. */
  visits: (count, cast) => {
    const callers = file(count, cast);
    return [above, left, right].map((side, i) => {
      const mine = callers.filter((_caller, k) => k % 3 === i);
      const groups = mine.map((caller, n) => [n === 0 ? 12 + 10 * i : 30, caller, 1] as const);
      return { side, spread: along(side), groups };
    });
  },
} satisfies Record<string, (count: number, cast: Cast) => readonly Front[]>;

type StreamName = keyof typeof streams;
type StopName = keyof typeof stops;
export type PatternName = StreamName | StopName;
export const patternNames = [...Object.keys(streams), ...Object.keys(stops)] as PatternName[];

/** A wave as in the line of a stage: pattern, number of enemies, and their kinds, of which the first is the crowd. */
export type Wave = readonly [pattern: PatternName, count: number, ...cast: EnemyName[]];

export const isStream = (name: PatternName): name is StreamName => name in streams;
export const stream = ([name, count, ...cast]: Wave): Stream => streams[name as StreamName](count, cast);
export const stop = ([name, count, ...cast]: Wave): readonly Front[] => stops[name as StopName](count, cast);
