/** Effects of several bosses: fire, ice, dust and stars. */
import { palette } from '../kit/palette';
import { flash, flung, glows, light, mixed, pale, spread, twinkle } from './effects';
import { type Figure, hidden, many, type Pose } from './figure';
import { arch, at, into, out, shown, wave, way, within } from './motion';

const { cream, gold, lemon, sky } = palette;

const hitShine: Figure = {
  atlas: light,
  parts: { shine: glows('star', pale) },
  animations: {
    play: {
      seconds: 0.1,
      poses: (t) => ({
        shine: {
          frame: ['ball', 'burst', 'star'][Math.min(2, Math.floor(t * 3))]!,
          turn: 25,
          scale: [0.9, 0.7, 1.1][Math.min(2, Math.floor(t * 3))]!,
        },
      }),
    },
  },
};

/** On the snake's head: a glint in the eyes when the snake appears, and stars that circle the head while it is dazed. */
const headShine: Figure = {
  atlas: light,
  parts: {
    ring: glows('line', lemon),
    ...many(2, 'glint', () => glows('star', pale)),
    ...many(6, 'streak', () => glows('streak', lemon)),
    ...many(5, 'star', (i) => ({ frame: 'star', color: i % 2 ? sky : gold })),
  },
  animations: {
    hide: hidden,
    show1: {
      seconds: 0.6,
      poses: (t) => ({
        ring: spread(within(t, 0.1, 0.9), 0.2, 1.1),
        ...many(2, 'glint', (i) => ({
          x: i ? 25 : -25,
          y: 6,
          turn: (i ? 1 : -1) * 120 * t,
          scale: 1.3 * arch(within(t, 0, 0.7)),
        })),
        // The snake hisses: six lines fan out in front of its mouth.
        ...many(6, 'streak', (i) => {
          const own = within(t, 0.12, 0.95);
          const angle = 130 + 20 * i;
          return { ...at(way(out(own), 50, 190), angle), turn: angle + 90, scale: 0.75 * arch(own) };
        }),
      }),
    },
    show2: {
      seconds: 0.9,
      poses: (t) =>
        many(5, 'star', (i) => {
          const round = t + i / 5;
          return {
            x: 78 * wave(round),
            y: 48 + 26 * wave(round, 0.25),
            turn: 200 * t,
            scale: 0.34 + 0.1 * wave(round, 0.25),
          };
        }),
    },
  },
};

const flame = (t: number, i: number, rounds = 2) => `flame${Math.floor((t * rounds * 4 + i) % 4)}`;
const breath: Figure = {
  atlas: light,
  parts: {
    ...many(8, 'smoke', () => ({ frame: 'puff', color: '#7a5a80' })),
    ...many(10, 'fire', (i) => ({ frame: 'flame0', color: i % 3 === 0 ? '#ffd84a' : '#ff7a2e' })),
    heat: glows('glow', '#ff9a3d'),
    ...many(6, 'spark', () => ({ frame: 'spark', color: lemon })),
  },
  animations: {
    // Fire comes out of a mouth that points down.
    vomit: {
      seconds: 0.7,
      poses: (t) => ({
        heat: { y: -40, scale: 1.1 * arch(t), opacity: arch(t) },
        ...many(10, 'fire', (i) => {
          const own = within(t, 0.05 * i, 0.05 * i + 0.5);
          const aside = (mixed(i) - 0.5) * 60;
          return {
            x: aside * own,
            y: -30 - 130 * out(own),
            turn: 180 + aside * 0.4,
            scale: (0.4 + 0.7 * own) * (1 - into(own)),
            opacity: arch(own),
            frame: flame(t, i),
          };
        }),
        ...many(6, 'spark', (i) => ({
          x: (mixed(i, 1) - 0.5) * 130 * t,
          y: -30 - (120 + 70 * mixed(i)) * out(t),
          scale: 0.9 * (1 - t),
          turn: 200 * t,
          opacity: shown(t, 0.2, 0.3),
        })),
      }),
    },
    // A few embers glow between two attacks.
    idle: {
      seconds: 1.2,
      poses: (t) => many(6, 'spark', (i) => twinkle(t, i, 50 * mixed(i) - 25, 40 * mixed(i, 2), 0.5)),
    },
    // Sparks fly into the mouth.
    play1: {
      seconds: 0.5,
      poses: (t) => ({
        heat: { y: -30, scale: 0.9 + 0.2 * wave(t), opacity: 0.6 },
        ...many(10, 'fire', (i) => {
          const own = (t + mixed(i)) % 1;
          return {
            ...at(way(into(own), 170, 20), 36 * i + 20),
            scale: 0.45 * (1 - 0.6 * own),
            turn: 36 * i,
            opacity: arch(own),
            frame: flame(t, i),
          };
        }),
        ...many(6, 'spark', (i) => {
          const own = (t + mixed(i, 3)) % 1;
          return { ...at(way(into(own), 230, 10), 60 * i), scale: 1 - 0.5 * own, turn: 180 * own, opacity: arch(own) };
        }),
      }),
    },
    // A jet of fire shoots down out of the mouth, 250 long.
    play2: {
      seconds: 0.8,
      poses: (t) => ({
        heat: { y: -90 * out(t * 2), scale: [1.1, 1.1 + 1.6 * out(t * 2)], opacity: 0.9 * shown(t, 0.08, 0.5) },
        ...many(10, 'fire', (i) => {
          const own = within(t, 0.035 * i, 0.035 * i + 0.45);
          const aside = (mixed(i) - 0.5) * 80;
          return {
            x: aside * own,
            y: -20 - 230 * out(own),
            turn: 180 + aside * 0.3,
            scale: (0.6 + 0.7 * own) * (1 - into(own)),
            opacity: arch(own),
            frame: flame(t, i),
          };
        }),
        ...many(6, 'spark', (i) => ({
          x: (mixed(i, 1) - 0.5) * 170 * out(t),
          y: -30 - (190 + 70 * mixed(i)) * out(t),
          scale: 1.2 * (1 - t),
          turn: 260 * t,
          opacity: shown(t, 0.1, 0.3),
        })),
      }),
    },
    play3: {
      seconds: 0.9,
      poses: (t) => ({
        heat: flash(t, 3),
        ...many(8, 'smoke', (i) => ({
          ...flung(within(t, 0.15, 1), i, 8, 130, { from: 40, size: 1.3 }),
          opacity: 0.6 * shown(t, 0.3, 0.5),
        })),
        ...many(10, 'fire', (i) => {
          const own = within(t, 0.02 * (i % 4), 0.8);
          return {
            ...at(way(out(own), 25, 95), 36 * i),
            turn: 36 * i,
            scale: (0.5 + 0.9 * out(own * 2)) * (1 - into(own)),
            opacity: 1 - within(own, 0.6, 1),
            frame: flame(t, i),
          };
        }),
        ...many(6, 'spark', (i) => flung(t, i, 6, 190, { from: 30, size: 1.2 })),
      }),
    },
    // The ice boss uses this figure, too: with glittering frost, and a puff of cold air.
    idle_cold: {
      seconds: 1.2,
      poses: (t) =>
        many(6, 'spark', (i) => ({
          ...twinkle(t, i, 180 * mixed(i) - 90, 150 * mixed(i, 2) - 60, 0.7),
          color: '#e6f8ff',
        })),
    },
    play_cold: {
      seconds: 0.9,
      poses: (t) => ({
        heat: { scale: 2.2 + t, opacity: 0.35 * arch(t), color: sky },
        ...many(8, 'smoke', (i) => ({
          ...flung(t, i, 8, 190, { from: 90, size: 1.1 }),
          opacity: 0.4 * shown(t, 0.2, 0.5),
          color: '#c9ecff',
        })),
        ...many(6, 'spark', (i) => ({ ...flung(t, i, 6, 220, { from: 80, size: 1.2 }), color: '#e6f8ff' })),
      }),
    },
  },
};

// --- A line of fire that hangs down from (0, 0): 1100 long, 80 wide

/** Length of the red mark that warns of the line. The game stretches the burning line by 1.1, but not the mark. */
const MARK = 1.1 * 1100;

/** Number of broad flames along the line, and of all flames: narrower, hotter ones lie in front of the broad ones. */
const BROAD = 14;
const TONGUES = BROAD + 10;
const fireLine = (hot: string, outer: string): Figure => {
  const tongues = (t: number, size: number, opacity: number) =>
    many(TONGUES, 'fire', (i) => {
      const [k, gap, wide] = i < BROAD ? [i, 79, 1] : [i - BROAD + 0.6, 107, 0.62];
      const side = i % 2 ? 1 : -1;
      return {
        x: side * 10 * wide + 4 * wave(t, mixed(i)),
        y: -38 - gap * k,
        turn: side * 12,
        scale: [-side * size * wide, size * wide * (0.95 + 0.12 * wave(t, mixed(i, 1)))] as const,
        opacity,
        frame: flame(t, i),
      };
    });
  const band = (wide: number, opacity: number, long = 1100): Pose => ({
    y: -long / 2,
    scale: [wide / 120, long / 120],
    opacity,
  });
  return {
    atlas: light,
    parts: {
      band: { frame: 'pillar', color: outer },
      core: { frame: 'pillar', color: hot },
      rim: { frame: 'edge', color: cream },
      mark: { frame: 'edge', color: palette.danger },
      ...many(TONGUES, 'fire', (i) => ({ frame: 'flame0', color: i < BROAD ? outer : hot })),
      mouth: glows('glow', hot),
    },
    animations: {
      warn: {
        seconds: 0.4,
        poses: (t) => ({
          // The band is as wide as the fire will be.
          band: band(100, 0.5 + 0.08 * wave(t), MARK),
          rim: { y: -MARK / 2, turn: 90, scale: [MARK / 64, 1.6], opacity: 0.65 + 0.35 * wave(t) },
          mark: { y: -MARK / 2, turn: 90, scale: [MARK / 64, 0.8], opacity: 0.65 + 0.35 * wave(t) },
          mouth: { scale: 0.5 + 0.12 * wave(t), opacity: 0.8 },
        }),
      },
      show: {
        seconds: 0.3,
        poses: (t) => ({
          band: band(120 + 10 * wave(t), 1),
          core: band(58 + 8 * wave(2 * t), 1),
          ...tongues(t, 1, 0.7),
          mouth: { scale: 1 + 0.1 * wave(2 * t) },
        }),
      },
      end: {
        seconds: 0.3,
        poses: (t) => ({
          band: band(120 - 30 * t, 1 - 0.45 * t),
          core: band(58 * (1 - t), 1 - t),
          ...tongues(t, 1 - 0.1 * t, 0.7 + 0.2 * t),
          mouth: { scale: 1 - t, opacity: 1 - t },
        }),
      },
      last: { seconds: 0.6, poses: (t) => ({ band: band(90, 0.55 + 0.06 * wave(t)), ...tongues(t, 0.9, 0.9) }) },
      idle: { seconds: 0.6, poses: (t) => ({ band: band(70, 0.3), ...tongues(t, 0.45, 0.6) }) },
    },
  };
};

// --- Ice that bursts out of the ground, with a radius of 80

const iceStab: Figure = {
  atlas: light,
  parts: {
    cold: glows('glow', sky),
    ...many(9, 'outer', (i) => ({ frame: 'shard', color: i % 2 ? '#a9dcff' : '#d2f0ff' })),
    ...many(5, 'inner', (i) => ({ frame: 'shard', color: i % 2 ? '#e6f8ff' : '#c2e8ff' })),
    ...many(8, 'bit', () => ({ frame: 'chunk1', color: '#c2e8ff' })),
    ...many(4, 'spark', () => ({ frame: 'spark', color: '#ffffff' })),
  },
  animations: (() => {
    /** Crystals that lean outwards from the middle, up to a distance of 80. */
    const crystals = (grown: (i: number) => number, opacity = 1) => ({
      ...many(9, 'outer', (i) => {
        const size = grown(i) * (0.72 + 0.1 * mixed(i));
        return { ...at(8 + 36 * size, 40 * i), turn: 40 * i, scale: [0.95, Math.max(0.01, size)] as const, opacity };
      }),
      ...many(5, 'inner', (i) => {
        const size = grown(i + 2) * (0.5 + 0.1 * mixed(i, 2));
        return {
          ...at(3 + 22 * size, 72 * i + 20),
          turn: 72 * i + 20,
          scale: [0.85, Math.max(0.01, size)] as const,
          opacity,
        };
      }),
    });
    const sparks = (t: number) =>
      many(4, 'spark', (i) => twinkle(t, i, [-34, 30, 8, -12][i]!, [20, 36, -38, -4][i]!, 1));
    return {
      show_1: {
        seconds: 0.35,
        poses: (t: number) => ({
          cold: { scale: 1.3 * out(t), opacity: 0.8 - 0.3 * t },
          ...crystals(
            (i) => out(within(t, 0.05 * (i % 4), 0.6 + 0.05 * (i % 4))) * (1 + 0.18 * arch(within(t, 0.4, 1))),
          ),
        }),
      },
      idle_1: {
        seconds: 1.2,
        poses: (t: number) => ({
          cold: { scale: 1.3, opacity: 0.5 + 0.1 * wave(t, 0) },
          ...crystals(() => 1),
          ...sparks(t),
        }),
      },
      hide_1: {
        seconds: 0.6,
        poses: (t: number) => ({
          cold: { scale: 1.3 + 0.5 * t, opacity: 0.5 * (1 - t) },
          ...crystals(() => 1 - 0.5 * within(t, 0, 0.25), 1 - within(t, 0.05, 0.25)),
          ...many(8, 'bit', (i) => flung(t, i, 8, 110, { from: 20, size: 0.45 })),
        }),
      },
    };
  })(),
};

export const bossEffects: Record<string, Figure> = {
  skel_snake_hit_shine: hitShine,
  skel_snake_head_shine: headShine,
  skel_boss_fire_effect: breath,
  // The fire boss is made of clay, which cracks: light breaks out between the pieces before they fly off.
  skel_boss_fire_die: {
    atlas: light,
    parts: {
      glow: glows('glow', '#ffb04a'),
      ...many(9, 'ray', () => glows('streak', '#ffe27a')),
      ...many(12, 'chunk', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#a39aa8' : '#8d8496' })),
      ...many(6, 'puff', () => ({ frame: 'puff', color: '#b8a8b8' })),
      flash: glows('ball', pale),
    },
    animations: {
      show: {
        seconds: 1,
        poses: (t) => ({
          glow: { scale: 0.8 + 2.6 * into(t), opacity: 0.8 * within(t, 0, 0.5) * (1 - within(t, 0.85, 1)) },
          ...many(9, 'ray', (i) => {
            const own = within(t, 0.07 * i, 0.07 * i + 0.25);
            return {
              ...at(70 + 70 * own, 40 * i + 12),
              turn: 40 * i - 78,
              scale: [1.4 * own, 1.2],
              opacity: own * (1 - within(t, 0.85, 1)),
            };
          }),
          ...many(12, 'chunk', (i) => ({ ...flung(within(t, 0.62, 1), i, 12, 330, { from: 60, size: 0.9 }) })),
          ...many(6, 'puff', (i) => flung(within(t, 0.6, 1), i, 6, 240, { from: 50, size: 2 })),
          flash: flash(within(t, 0.6, 1), 5),
        }),
      },
    },
  },
  // A ring of dust where something heavy lands.
  skel_electr_smoke: {
    atlas: light,
    parts: {
      ring: glows('ring', '#fff0d8'),
      ...many(12, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#e9dcc8' : '#cbb9b0' })),
    },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.7,
        poses: (t) => ({
          ring: { scale: [way(out(t), 0.3, 1), way(out(t), 0.12, 0.4)], opacity: 0.5 * (1 - t) },
          ...many(12, 'puff', (i) => {
            const { x, y } = at(way(out(t), 24, 92 + 16 * mixed(i)), 30 * i);
            return {
              x,
              y: 0.42 * y + 14 * out(t),
              scale: (0.35 + 0.35 * mixed(i, 1)) * (0.6 + 0.7 * out(t)) * (1 - 0.5 * into(t)),
              opacity: 0.9 * (1 - into(t)),
            };
          }),
        }),
      },
    },
  },
  skel_fire_line: fireLine('#ffe27a', '#ff6a2e'),
  skel_fire_line2: fireLine('#bff4ff', '#4f8dff'),
  skel_ice_stab: iceStab,
};
