/** The patterns in which enemies come, by name. `rules.ts` adapts their seconds to each stage. */
import { type EnemyName, enemies } from './enemies';
import type { FlightName } from './flights';
import type { PathName } from './formations';
import { type PostName, postNumbers } from './posts';

/** An enemy that comes: its kind, and its position or path in the view (see `posts.ts`), if it has one. */
export type Arrival = readonly [name: EnemyName, post?: PostName];
type Cast = readonly EnemyName[];

/** Enemies from ahead. `every`: seconds between two steps; each step brings one or more groups at once. */
export interface Stream {
  every: number;
  steps: readonly (readonly StreamGroup[])[];
  /** Whether the enemies fly in formation: then the seconds stay as they are, and all have the same speed. */
  inFormation?: true;
  /** Whether the enemies come close together, even if the next wave is far away. If the view moves left or right when
   *  the stream begins, all enemies start beside the view. */
  isFlood?: true;
}
/** `count` enemies of one kind. In a formation, all fly on the same path. */
export type StreamGroup = readonly [name: EnemyName, count: number, path?: PathName];

const [above, below, left, right] = [1, 2, 3, 4] as const;
/** Enemies that come from one side of the view, unless they have paths of their own. */
export interface Front {
  side: number;
  /** Where along the view's edge enemies without a path appear: a range, in view units from the edge's middle. */
  spread: readonly [from: number, to: number];
  /** Groups of enemies; `wait`: seconds between the previous group (or the start) and this one. */
  groups: readonly (readonly [wait: number, arrival: Arrival, count: number])[];
}

/** Lists `count` enemies: those of the first kind, with others mixed in. */
function arrivalsOf(count: number, [crowd, ...others]: Cast): Arrival[] {
  const comesOnce = (name: EnemyName) => enemies[name].rare === 0 || count < enemies[name].rare;

  return Array.from({ length: count }, (_enemy, i) => {
    const single = others.find((name, order) => comesOnce(name) && i === Math.floor(count / 2) + order);
    const repeated = others.find((name, order) => {
      const { rare } = enemies[name];
      const firstTurn = Math.min(rare - 1, 1 + 2 * order);
      return !comesOnce(name) && i % rare === firstTurn;
    });
    // a kind that comes only once goes first, or it might not come at all
    return [single ?? repeated ?? crowd!];
  });
}

const roundToHundredths = (seconds: number) => Math.round(seconds * 100) / 100;
/** Seconds between this enemy and the next one: more if this one is tough, and still more if it is fast as well. */
function secondsAfter([name]: Arrival): number {
  const { hits, spd } = enemies[name];
  const [leastHits, mostHits] = hits;
  const highestSpeed = Number(spd.split('*')[1]);
  const speedFactor = mostHits > 1 ? Math.max(1, highestSpeed / 240) ** 2 : 1;
  return roundToHundredths((0.45 + 0.035 * (leastHits + mostHits)) * speedFactor);
}
/** Factor for the seconds between two enemies of this kind, compared with runners; at least 1. */
const paceFactor = (name: EnemyName) => Math.max(1, secondsAfter([name]) / secondsAfter(['runner']));

// --- Streams: patterns for enemies that come from ahead, also while the view moves

/** Makes a pattern: the first group has up to `counts[0]` enemies, the second `counts[1]` … Rare kinds come singly. */
const streamPattern = (every: number, counts: readonly number[]) => (count: number, cast: Cast) => {
  const steps: StreamGroup[][] = [];
  const arrivals = arrivalsOf(count, cast);

  let sent = 0;
  while (sent < count) {
    const [name] = arrivals[sent]!;
    const isRare = enemies[name].rare > 5;
    const most = isRare ? 1 : counts[steps.length % counts.length]!;

    let size = 1;
    while (size < most && arrivals[sent + size]?.[0] === name) size++;
    steps.push([[name, size]]);
    sent += size;
  }
  return { every: roundToHundredths(every * paceFactor(cast[0]!)), steps };
};

/** Makes a pattern in which enemies of one kind fly in formation. Each step lists the paths on which an enemy comes;
 *  after the last step, the first one follows again. Patterns with several lists of steps take one of them, depending
 *  on `count`. The enemies fly through blocks, so use these patterns in layouts without any, and not before a bend. */
const formationPattern =
  (every: number, ...variants: readonly (readonly (readonly PathName[])[])[]) =>
  (count: number, cast: Cast): Stream => {
    const names = arrivalsOf(count, cast).map(([name]) => name);
    const formation = variants[count % variants.length]!;

    const steps: StreamGroup[][] = [];
    while (names.length > 0) {
      const paths = formation[steps.length % formation.length]!;
      steps.push(names.splice(0, paths.length).map((name, i) => [name, 1, paths[i]!]));
    }
    return { every, steps, inFormation: true };
  };

const streams = {
  trickle: streamPattern(0.6, [1]),
  drizzle: streamPattern(1.5, [1]),
  pairs: streamPattern(1.1, [2]),
  bursts: streamPattern(2.2, [4, 3]),
  tide: streamPattern(1, [1, 1, 2, 3, 2]),
  rising: streamPattern(1, [1, 1, 1, 2, 2, 3, 3, 4]),
  rush: streamPattern(0.4, [1]),
  /** Two enemies at a time, with long pauses. `rules.ts` lets them come at stops. */
  helpers: streamPattern(8, [2]),
  /** Enemies fill the path. Use `grub`, so that the hero can sweep them all away. */
  flood: (count, cast) => ({ ...streamPattern(0.4, [4])(count, cast), isFlood: true }),
  /** The other kinds come first, then `count` enemies of the kind that the wave lists first. */
  vanguard: (count: number, [crowd, ...others]: Cast) => ({
    every: 0.7,
    steps: [...others, ...Array<EnemyName>(count).fill(crowd!)].map((name) => [[name, 1] as const]),
  }),
  /** The kinds of enemies in the wave take turns. */
  reunion: (count: number, cast: Cast) => ({
    every: 1.6,
    steps: Array.from({ length: count }, (_enemy, i) => [[cast[i % cast.length]!, 1] as const]),
  }),
  /** Enemies wind from side to side, one behind the other, like a snake. */
  queue: formationPattern(0.65, [['zigzag']]),
  /** Enemies fly close behind each other, on a path with bends. */
  convoy: formationPattern(0.3, [['zigzag']], [['hook']], [['mirroredZigzag']], [['mirroredHook']]),
  /** Two rows of enemies cross each other's way again and again. */
  braid: formationPattern(0.35, [['zigzag', 'mirroredZigzag']]),
  /** Four enemies fly side by side, with a gap through which the hero can slip. The next four leave another gap. */
  rake: formationPattern(1.5, [
    ['lane1', 'lane3', 'lane4', 'lane5'],
    ['lane1', 'lane2', 'lane3', 'lane5'],
    ['lane2', 'lane3', 'lane4', 'lane5'],
    ['lane1', 'lane2', 'lane4', 'lane5'],
  ]),
  /** Enemies fly as an arrow: a tip, then two pairs further and further apart, then a shaft. */
  arrow: formationPattern(0.2, [['lane3'], ['lane2', 'lane4'], ['lane1', 'lane5'], ['lane3'], ['lane3']]),
} satisfies Record<string, (count: number, cast: Cast) => Stream>;

// --- Stops: patterns for waves that come at a stop or during a boss fight

type Spread = Front['spread'];
const wholeEdge: Spread = [-300, 300];
const upperPartOfSide: Spread = [-100, 550];
const spreadOf = (side: number) => (side === above || side === below ? wholeEdge : upperPartOfSide);

/** Enemies come from one side of the view, one after the other. */
function frontFromSide(
  side: number,
  arrivals: readonly Arrival[],
  { start = 0.3, pace = 1, spread = spreadOf(side) } = {},
): Front {
  const groups = arrivals.map((arrival, i) => {
    const wait = i === 0 ? start : roundToHundredths(secondsAfter(arrivals[i - 1]!) * pace);
    return [wait, arrival, 1] as const;
  });
  return { side, spread, groups };
}

const everyNth = (arrivals: readonly Arrival[], n: number, first: number) =>
  arrivals.filter((_arrival, i) => i % n === first);

/** Divides enemies among several sides. `delay`: seconds by which each side begins later than the one before. */
const frontsFromSides = (
  arrivals: readonly Arrival[],
  sides: readonly number[],
  { pace = sides.length, delay = 0 } = {},
): Front[] =>
  sides.map((side, i) => frontFromSide(side, everyNth(arrivals, sides.length, i), { start: 0.3 + delay * i, pace }));

const enemiesAtPosts = (numbers: readonly number[], name: EnemyName = 'guard', wait = 0.2): Front => ({
  side: above,
  spread: wholeEdge,
  groups: numbers.map((post) => [wait, [name, post] as const, 1]),
});

const stops = {
  front: (count, cast) => [frontFromSide(above, arrivalsOf(count, cast))],
  pincer: (count, cast) => frontsFromSides(arrivalsOf(count, cast), [left, right]),
  vice: (count, cast) => frontsFromSides(arrivalsOf(count, cast), [above, below], { pace: 2, delay: 0.6 }),
  corner: (count, cast) => frontsFromSides(arrivalsOf(count, cast), [above, count % 2 ? left : right]),
  trident: (count, cast) => frontsFromSides(arrivalsOf(count, cast), [above, left, right]),
  ring: (count, cast) => frontsFromSides(arrivalsOf(count, cast), [above, right, below, left], { pace: 3.2 }),
  /** Enemies begin to come from one side after the other, clockwise. */
  wheel: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    const quarter = Math.ceil(count / 4);
    return [above, right, below, left].map((side, i) => {
      const first = i * quarter;
      return frontFromSide(side, arrivals.slice(first, first + quarter), { start: 0.3 + first * 0.55, pace: 0.7 });
    });
  },
  /** Enemies come from above, and a little later also from below. */
  ambush: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    const first = Math.ceil(count * 0.6);
    return [
      frontFromSide(above, arrivals.slice(0, first)),
      frontFromSide(below, arrivals.slice(first), { start: 0.4 * first, pace: 0.6 }),
    ];
  },
  columns: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    return [-210, 0, 210].map((x, i) =>
      frontFromSide(above, everyNth(arrivals, 3, i), { start: 0.3 + i * 0.5, pace: 2.6, spread: [x - 30, x + 30] }),
    );
  },
  /** Enemies come from the left and the right, at four heights. */
  zip: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    return [-100, 120, 340, 480].map((y, i) => {
      const side = i % 2 === 0 ? left : right;
      return frontFromSide(side, everyNth(arrivals, 4, i), { start: 0.3 + i * 0.5, pace: 3, spread: [y, y + 60] });
    });
  },
  /** Enemies come from above in three dense groups, with pauses between them. */
  swarm: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    const third = Math.ceil(count / 3);
    const groups = arrivals.map((arrival, i) => {
      const isFirstOfThird = i % third === 0;
      const pause = i === 0 ? 0.3 : 4.5;
      return [isFirstOfThird ? pause : 0.12, arrival, 1] as const;
    });
    return [{ side: above, spread: wholeEdge, groups }];
  },
  /** From above, the other kinds come first, then `count` enemies of the kind that the wave lists first. */
  shield: (count, [crowd, ...others]) => {
    const heavy = others.map((name): Arrival => [name]);
    return [frontFromSide(above, [...heavy, ...Array<Arrival>(count).fill([crowd!])])];
  },
  /** Guards stand at four of five places in a row, while other enemies come from above. */
  gap: (count, cast) => [
    enemiesAtPosts(postNumbers.row.filter((post) => post !== count % 5)),
    frontFromSide(above, arrivalsOf(count, cast), { start: 2.5 }),
  ],
  /** Guards walk round the middle of the view, while other enemies come from the sides. */
  rounds: (count, cast) => [
    enemiesAtPosts(postNumbers.corners),
    ...frontsFromSides(arrivalsOf(count, cast), [left, right], { pace: 2, delay: 1 }),
  ],
  /** Guards walk to and fro, while other enemies come from above. */
  sentries: (count, cast) => [
    enemiesAtPosts(postNumbers.lines),
    frontFromSide(above, arrivalsOf(count, cast), { start: 2 }),
  ],
  /** Enemies of the first kind come from both sides, while the other kinds in the wave come from above. */
  press: (count, [crowd, ...others]) => [
    ...frontsFromSides(Array<Arrival>(count).fill([crowd!]), [left, right]),
    frontFromSide(
      above,
      others.flatMap((name): Arrival[] => [[name], [name]]),
      { start: 1.5, pace: 2.5 },
    ),
  ],
  /** Up to three enemies at a time come from above: first on the left, then further and further right, then back. */
  sweep: (count, cast) => {
    const all = arrivalsOf(count, cast).map((arrival, i) => {
      const queue = Math.floor(i / 3);
      const time = 0.3 + (1.95 * queue + 0.25 * (i % 3)) * paceFactor(cast[0]!);
      // 0, 1, 2, 3, 4, 3, 2, 1, 0 …
      const column = 4 - Math.abs((queue % 8) - 4);
      return { arrival, time, column };
    });
    return [-240, -120, 0, 120, 240].map((x, i) => {
      const inColumn = all.filter(({ column }) => column === i);
      const groups = inColumn.map(({ arrival, time }, n) => {
        const timeBefore = inColumn[n - 1]?.time ?? 0;
        return [roundToHundredths(time - timeBefore), arrival, 1] as const;
      });
      return { side: above, spread: [x - 10, x + 10] as const, groups };
    });
  },
  /** From the middle of each of the four sides, up to three enemies come one behind the other; again and again. */
  pulse: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    return [above, right, below, left].map((side, i) => {
      const groups = everyNth(arrivals, 4, i).map((arrival, k) => {
        const beginsNextThree = k > 0 && k % 3 === 0;
        return [beginsNextThree ? 5.5 : 0.3, arrival, 1] as const;
      });
      return { side, spread: [-20, 20] as const, groups };
    });
  },
  /** Two healers stand near the upper edge, with guards below them, while other enemies come from the sides. */
  ward: (count, cast) => [
    enemiesAtPosts(postNumbers.back, 'healer'),
    enemiesAtPosts(postNumbers.row.filter((post) => post % 2 === 0)),
    ...frontsFromSides(arrivalsOf(count, cast), [left, right], { pace: 2, delay: 1.5 }),
  ],
  /** Two vomiters stand near the upper edge and spit out enemies, while others come from the sides. */
  battery: (count, cast) => [
    enemiesAtPosts(postNumbers.back, 'vomiter'),
    ...frontsFromSides(arrivalsOf(count, cast), [left, right], { pace: 2, delay: 1.5 }),
  ],
  /** Spikers walk round the middle of the view, while other enemies come from above. */
  thicket: (count, cast) => [
    enemiesAtPosts(postNumbers.corners, 'spiker'),
    frontFromSide(above, arrivalsOf(count, cast), { start: 2 }),
  ],
  /** Comets fly into the view one by one, on several lanes, while other enemies come from above. */
  flyby: (count, cast) => [
    enemiesAtPosts([...postNumbers.lanes, ...postNumbers.lanes], 'comet', 2.2),
    frontFromSide(above, arrivalsOf(count, cast), { start: 1.5, pace: 1.2 }),
  ],
  /** Rows of comets fall on four of five lanes, while other enemies come from the sides. */
  curtain: (count, cast) => {
    const gaps = [1, 3, 0, 2, 4, 1];
    const groups = gaps.flatMap((gap) => {
      const posts = postNumbers.falls.filter((_post, i) => i !== gap);
      return posts.map((post, i) => [i === 0 ? 7 : 0, ['comet', post] as const, 1] as const);
    });
    return [
      { side: above, spread: wholeEdge, groups },
      ...frontsFromSides(arrivalsOf(count, cast), [left, right], { pace: 3 }),
    ];
  },
  /** Enemies fly in queues of up to eight, on three of the paths that purses take in gold stages. */
  parade: (count, cast) => {
    const flights: readonly FlightName[] = ['star', 'heart', 'eight'];
    const groups = arrivalsOf(count, cast).map(([name], i): Front['groups'][number] => {
      const queue = Math.floor(i / 8);
      const flight = flights[(queue + count) % flights.length]!;
      const beginsQueue = i % 8 === 0;
      const pause = i === 0 ? 0.3 : 9;
      return [beginsQueue ? pause : 0.6, [name, flight], 1];
    });
    return [{ side: above, spread: wholeEdge, groups }];
  },
  /** Enemies from above and from the sides, with long pauses, for the fight against a boss. */
  visits: (count, cast) => {
    const arrivals = arrivalsOf(count, cast);
    return [above, left, right].map((side, i) => {
      const start = 12 + 10 * i;
      const groups = everyNth(arrivals, 3, i).map((arrival, k) => [k === 0 ? start : 30, arrival, 1] as const);
      return { side, spread: spreadOf(side), groups };
    });
  },
} satisfies Record<string, (count: number, cast: Cast) => readonly Front[]>;

type StreamName = keyof typeof streams;
type StopName = keyof typeof stops;
export type PatternName = StreamName | StopName;
export const patternNames = [...Object.keys(streams), ...Object.keys(stops)] as PatternName[];

/** A wave as in a stage's line in `score.ts`: pattern, number of enemies (some patterns add more), and their kinds. */
export type Wave = readonly [pattern: PatternName, count: number, ...cast: EnemyName[]];

export const isStreamPattern = (name: PatternName): name is StreamName => name in streams;
export const streamOf = ([name, count, ...cast]: Wave): Stream => streams[name as StreamName](count, cast);
export const frontsOf = ([name, count, ...cast]: Wave): readonly Front[] => stops[name as StopName](count, cast);
