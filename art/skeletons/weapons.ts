/** Effects of the second weapons: around the hero before a weapon strikes, and when the hero picks one up. */
import { DWType } from '../../src/common/Types';
import { mint } from '../battle/blades';
import { accents } from '../battle/hero';
import { flash, flung, glows, light, mixed, pale, rising, spread } from './effects';
import { type Figure, hidden, many, type Pose } from './figure';
import { arch, at, into, out, shown, smooth, wave, way, within } from './motion';

// --- Charging: shown around the hero before a weapon strikes

const bolt = (t: number, i: number) => `bolt${Math.floor(t * 12 + i) % 3}`;
/** Arcs of lightning that lie on a circle. */
const arcs = (t: number, count: number, radius: number, size: number, opacity = 1) =>
  many(count, 'bolt', (i) => {
    // At the end of a loop, each arc lies where the next one began.
    const angle = (360 * (i + t)) / count;
    return {
      ...at(radius, angle),
      turn: angle,
      scale: size,
      opacity: opacity * (0.7 + 0.3 * wave(4 * t, i / count)),
      frame: bolt(t, i),
    };
  });
const electric: Figure = {
  atlas: light,
  parts: {
    glow: glows('glow', '#ffe23d'),
    ring: glows('ring', '#ffe23d'),
    ...many(5, 'bolt', () => ({ frame: 'bolt0', color: '#fff2a0' })),
    flash: glows('ball', pale),
  },
  animations: {
    play: {
      seconds: 0.5,
      poses: (t) => ({
        glow: { scale: 1.4 * out(t), opacity: 0.5 },
        ring: { scale: way(out(t), 1.3, 0.62), opacity: shown(t, 0.2) * 0.8 },
        ...arcs(t, 5, way(out(t), 95, 54), 0.4 + 0.1 * t),
        flash: { scale: 1.1 * arch(within(t, 0.6, 1)), opacity: 0.8 * arch(within(t, 0.6, 1)) },
      }),
    },
    idle: {
      seconds: 1,
      poses: (t) => ({ glow: { scale: 1.4 + 0.1 * wave(2 * t), opacity: 0.5 }, ...arcs(t, 5, 54, 0.5) }),
    },
  },
};

const freezing: Figure = {
  atlas: light,
  parts: {
    cold: glows('glow', mint.shade),
    ring: glows('ring', mint.base),
    ...many(6, 'shard', (i) => ({ frame: 'shard', color: i % 2 ? mint.base : '#ffffff' })),
    ...many(8, 'spark', () => ({ frame: 'spark', color: '#ffffff' })),
  },
  animations: {
    play: {
      seconds: 0.7,
      events: { xuli: 0.45 },
      // Crystals gather, and fly off when the event `xuli` tells the weapon to strike.
      poses: (t) => {
        const [gather, leave] = [smooth(within(t, 0, 0.6)), out(within(t, 0.64, 1))];
        return {
          cold: { scale: 0.6 + 1.2 * gather, opacity: 0.8 * shown(t, 0.2, 0.3) },
          ring: spread(within(t, 0.62, 1), 0.3, 1.2),
          ...many(6, 'shard', (i) => ({
            ...at(way(gather, 105, 52) + 70 * leave, 60 * i + 140 * (1 - gather)),
            turn: 60 * i + 140 * (1 - gather),
            scale: (0.2 + 0.4 * gather) * (1 - 0.6 * leave),
            opacity: shown(t, 0.15, 0.2),
          })),
          ...many(8, 'spark', (i) => flung(within(t, 0.6, 1), i, 8, 120, { from: 30 })),
        };
      },
    },
  },
};

const sawing: Figure = {
  atlas: light,
  parts: {
    glow: glows('glow', '#8af070'),
    blur: { frame: 'saw', color: '#4fbf5a' },
    saw: { frame: 'saw', color: '#d9ffc4' },
    ...many(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#ffe23d' : pale })),
  },
  animations: {
    play: {
      seconds: 0.5667,
      events: { chuxian: 0.3333 },
      poses: (t) => {
        const grown = out(within(t, 0, 0.55)) * (1 - into(within(t, 0.6, 1)));
        const turn = 900 * t * t;
        return {
          glow: { scale: 1.9 * grown, opacity: 0.7 },
          blur: { scale: 0.88 * grown, turn: -turn, opacity: 0.6 },
          saw: { scale: 0.74 * grown, turn, opacity: 0.95 },
          ...many(10, 'spark', (i) => flung(within(t, 0.45, 1), i, 10, 130, { from: 50, size: 1.1 })),
        };
      },
    },
  },
};

/** Feathers that fan out on both sides as `open` grows from 0 to 1. */
const fan = (open: number, size: number, opacity = 1, lift = 0) =>
  many(10, 'feather', (i): Pose => {
    const [side, k] = [i % 2 ? 1 : -1, Math.floor(i / 2)];
    const angle = way(open, 12, 34 + 24 * k);
    const long = size * (1 - 0.1 * k) * (0.5 + 0.5 * open);
    const { x, y } = at(62 * long, angle);
    return { x: side * (x + 10), y: y - 14 + lift, turn: side * angle, scale: [side * long, long], opacity };
  });
const feathers = (color: string, other: string) =>
  many(10, 'feather', (i) => ({ frame: 'feather', color: i % 4 < 2 ? color : other }));
const winged: Figure = {
  atlas: light,
  parts: { glow: glows('glow', '#c9a8ff'), ...feathers('#e4d4ff', '#c3a4ff'), ring: glows('ring', '#e4d4ff') },
  animations: {
    play: {
      seconds: 0.3333,
      poses: (t) => ({
        glow: { scale: 1.8 * out(t), opacity: 0.7 * (1 - into(t)) },
        ...fan(out(t * 1.3), 0.75, 1 - within(t, 0.75, 1)),
        ring: spread(t, 0.2, 1.1),
      }),
    },
    play2: {
      seconds: 0.3,
      poses: (t) => ({ glow: { scale: 1.4 * (1 - t), opacity: 0.6 }, ...fan(1 - out(t), 0.75, 1 - within(t, 0.6, 1)) }),
    },
  },
};

const holy = '#ffd45a';
const holyWing: Figure = {
  atlas: light,
  parts: { glow: glows('glow', holy), ...feathers('#fff6cf', '#ffe48a'), halo: { frame: 'line', color: holy } },
  animations: {
    idle: {
      seconds: 1.2,
      events: { sword: 0.6 },
      poses: (t) => ({
        glow: { scale: 2.2 * smooth(within(t, 0, 0.4)), opacity: 0.7 * shown(t, 0.2, 0.25) },
        ...fan(smooth(within(t, 0, 0.45)) * (1 + 0.08 * wave(t * 2)), 1, shown(t, 0.12, 0.2), 6 * arch(t)),
        halo: { y: 66 + 4 * arch(t), scale: [0.24, 0.08], opacity: shown(within(t, 0.2, 1), 0.2, 0.25) },
      }),
    },
  },
};
const holyLight: Figure = {
  atlas: light,
  parts: {
    beam: glows('glow', holy),
    core: glows('ball', pale),
    ...many(8, 'spark', () => ({ frame: 'spark', color: pale })),
    flash: glows('star', pale),
  },
  animations: {
    idle: {
      seconds: 1.2,
      poses: (t) => ({
        beam: { y: 150, scale: [0.9 * arch(t), 4.4], opacity: 0.75 * arch(t) },
        core: { y: 140, scale: [0.4 * arch(t), 5], opacity: 0.6 * arch(t) },
        ...many(8, 'spark', (i) => {
          const pose = rising(t, i, -56 + 16 * i, -40, 170, 0.9);
          return { ...pose, opacity: pose.opacity! * Math.min(1, 4 * arch(t)) };
        }),
        flash: { y: 70, turn: 90 * t, scale: 1.3 * arch(within(t, 0.4, 0.62)), opacity: 1 },
      }),
    },
  },
};

const teal = accents[10]!;
const plates = (closed: number, opacity: number) =>
  many(6, 'plate', (i) => {
    const angle = 60 * i + 30 + 160 * (1 - closed);
    return { ...at(way(closed, 170, 40), angle), turn: angle, scale: 0.9 - 0.25 * closed, opacity };
  });
const suit = (t: number): Record<string, Pose> => ({
  glow: { scale: 1.7 + 0.1 * wave(t), opacity: 0.55 },
  ring: { y: -52, scale: [0.5 + 0.03 * wave(t), 0.17] },
  suit: { y: 2 * wave(t), scale: [1.32, 1.32 + 0.02 * wave(t, 0.3)] },
});
/** Six plates close around the hero, who then stands in the mecha suit; at the end they fly off. */
const mecha: Figure = {
  atlas: 'skel/package_figures',
  parts: {
    glow: glows('glow', teal),
    ring: { frame: 'line', color: '#bff7ee' },
    suit: { frame: 'mecha' },
    ...many(6, 'plate', () => ({ frame: 'plate' })),
    flash: glows('ball', pale),
  },
  animations: {
    play1: {
      seconds: 1.3,
      poses: (t) => ({
        ...(t < 0.72 && plates(smooth(within(t, 0.05, 0.68)), within(t, 0, 0.1))),
        ...(t >= 0.66 && suit(0)),
        ...(t < 0.66 && { glow: { scale: 1.7 * smooth(within(t, 0.1, 0.66)), opacity: 0.55 } }),
        flash: flash(within(t, 0.62, 0.95), 2.6),
      }),
    },
    idle1: { seconds: 1.2, poses: suit },
    over1: {
      seconds: 0.5,
      poses: (t) => ({
        ...(t < 0.15 && suit(0)),
        ...plates(1 - out(t), 1 - within(t, 0.6, 1)),
        flash: flash(within(t, 0, 0.5), 2.2),
      }),
    },
  },
};
const smoke: Figure = {
  atlas: light,
  parts: many(10, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#e8e0f4' : '#cfc4e6' })),
  animations: {
    play: {
      seconds: 0.7,
      poses: (t) =>
        many(10, 'puff', (i) => ({
          ...at(way(out(t), 40, 125 + 20 * mixed(i)), 36 * i),
          turn: 60 * t,
          scale: 0.5 + 0.9 * out(t),
          opacity: 0.9 * (1 - within(t, 0.3, 1)),
        })),
    },
  },
};

/** The dart of the Tentacles bursts: a bright ring of radius 260 around ink so thin that enemies in it stay visible. */
const inkBurst: Figure = {
  atlas: light,
  parts: {
    ...many(9, 'ink', (i) => ({ frame: 'puff', color: i % 2 ? '#9a6fe0' : '#6a3fa0' })),
    glow: glows('ring', '#ffe23d'),
    ring: { frame: 'line', color: '#ffe23d' },
    ...many(5, 'arm', () => ({ frame: 'coil', color: '#fff2a0' })),
    ...many(10, 'drop', (i) => ({ frame: 'drop', color: i % 2 ? '#c9a8ff' : '#8ae234' })),
  },
  animations: {
    play: {
      seconds: 0.6,
      events: { buff: 0.1 },
      poses: (t) => {
        // The burst has its full size when the event `buff` tells the game to poison the enemies.
        const open = out(t * 5);
        const fades = 1 - within(t, 0.45, 1);
        return {
          ...many(9, 'ink', (i) => ({
            ...at(i ? way(open, 20, 165) : 0, 45 * i),
            turn: 50 * t + 40 * i,
            scale: way(open, 0.5, 1.9),
            opacity: 0.16 * fades,
          })),
          glow: { scale: way(open, 0.3, 260 / 107), opacity: 0.35 * fades },
          ring: { scale: way(open, 0.3, 260 / 114), opacity: 0.75 * fades },
          ...many(5, 'arm', (i) => ({
            ...at(way(out(t * 2), 10, 150), 72 * i + 120 * t),
            turn: 400 * t + 72 * i,
            scale: 0.4 * out(t * 3) * (1 - within(t, 0.5, 1)),
            opacity: 0.8,
          })),
          ...many(10, 'drop', (i) => flung(within(t, 0.05, 1), i, 10, 240, { from: 40, size: 0.8 })),
        };
      },
    },
  },
};

// --- Picking up a weapon: a ring with a radius of 85 opens around the hero in the weapon's colour

interface Entrance {
  frame: string;
  color: string;
  count: number;
  /** Scale of the images on the ring, and their turn: 0 points outwards. */
  size: number;
  turn: number;
}
const entrances: Readonly<Record<string, Entrance>> = {
  [DWType.Knife]: { frame: 'slash', color: '#bcd6ff', count: 6, size: 0.42, turn: 0 },
  [DWType.Laser]: { frame: 'streak', color: '#ff8ad0', count: 12, size: 0.6, turn: -90 },
  [DWType.Fire]: { frame: 'flame', color: '#ff8b3d', count: 10, size: 0.62, turn: 0 },
  [DWType.Electricity]: { frame: 'bolt', color: '#fff08a', count: 6, size: 0.55, turn: 0 },
  [DWType.Ice]: { frame: 'shard', color: '#c2e8ff', count: 10, size: 0.55, turn: 0 },
  [DWType.Saw]: { frame: 'saw', color: '#a9f08a', count: 6, size: 0.34, turn: 0 },
  [DWType.Wing]: { frame: 'feather', color: '#dcc8ff', count: 8, size: 0.5, turn: 20 },
  [DWType.Tentacles]: { frame: 'coil', color: '#ff9ad0', count: 6, size: 0.42, turn: 0 },
  [DWType.Holy]: { frame: 'star', color: '#fff0a8', count: 8, size: 0.6, turn: 0 },
} satisfies Record<Exclude<DWType, typeof DWType.Mecha>, Entrance>;
const entrance = (weapon: string): Figure => {
  const { frame, color, count, size, turn } = entrances[weapon]!;
  const films: Readonly<Record<string, number>> = { flame: 4, bolt: 3 };
  const frames = films[frame];
  const picture = (t: number, i: number) => (frames ? `${frame}${Math.floor(t * 10 + i) % frames}` : frame);
  const accent = accents[Number(weapon)]!;
  return {
    atlas: light,
    parts: {
      glow: glows('glow', accent),
      ring: glows('ring', accent),
      line: { frame: 'line', color },
      ...many(count, 'piece', (i) => ({ frame: picture(0, i), color })),
      ...many(8, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? color : pale })),
    },
    animations: {
      idle: hidden,
      play: {
        seconds: 0.6,
        poses: (t) => {
          const spun = 200 * (1 - out(t));
          return {
            glow: { scale: 2.2 * out(t), opacity: 0.8 * (1 - smooth(t)) },
            ring: spread(t, 0.25, 1.05),
            line: { scale: way(out(t), 0.2, 85 / 114), opacity: shown(t, 0.15, 0.5) },
            ...many(count, 'piece', (i) => {
              const angle = (360 * i) / count - spun;
              return {
                ...at(way(out(t * 1.2), 15, 85), angle),
                turn: angle + turn + (frame === 'saw' || frame === 'coil' ? 700 * t : 0),
                scale: size * out(t * 2) * (1 - 0.5 * within(t, 0.7, 1)),
                opacity: 1 - within(t, 0.65, 1),
                frame: picture(t, i),
              };
            }),
            ...many(8, 'spark', (i) => flung(within(t, 0.25, 1), i, 8, 150, { from: 70 })),
          };
        },
      },
    },
  };
};
/** The Holy weapon also has light that falls on the hero, in front of the hero's image. */
const blessing: Figure = {
  atlas: light,
  parts: {
    beam: glows('glow', holy),
    core: glows('ball', pale),
    ...many(8, 'spark', () => ({ frame: 'spark', color: pale })),
  },
  animations: {
    play: {
      seconds: 0.6,
      poses: (t) => ({
        beam: { y: 190, scale: [1.3 * (1 - 0.7 * into(t)), 5], opacity: 0.7 * shown(t, 0.15, 0.5) },
        core: { y: 170, scale: [0.6 * (1 - 0.7 * into(t)), 5.4], opacity: 0.6 * shown(t, 0.15, 0.5) },
        ...many(8, 'spark', (i) => ({
          x: -70 + 20 * i,
          y: way(out(t), 210, -10 + 30 * mixed(i)),
          turn: 180 * t,
          scale: 0.6 + 0.6 * mixed(i, 1),
          opacity: shown(t, 0.2, 0.4),
        })),
      }),
    },
  },
};

/** A slit of light opens at (0, 0), and a saw blade comes out of it and moves to (0, -95). */
const sawCut: Figure = {
  atlas: light,
  parts: {
    cut: glows('streak', '#d9ffc4'),
    glow: glows('glow', '#8af070'),
    saw: { frame: 'saw', color: '#d9ffc4' },
    ...many(6, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#ffe23d' : pale })),
  },
  animations: {
    show: {
      seconds: 0.5,
      poses: (t) => {
        const y = -95 * out(within(t, 0.1, 0.7));
        return {
          cut: { y: y / 2, turn: 90, scale: [Math.max(0.05, -y / 150), 1.5 * shown(t, 0.1, 0.4)] },
          glow: { y, scale: 0.8 * arch(t) },
          saw: {
            y,
            turn: 720 * t,
            scale: 0.3 * out(t * 3) * (1 - 0.5 * within(t, 0.8, 1)),
            opacity: 1 - within(t, 0.8, 1),
          },
          ...many(6, 'spark', (i) => {
            const pose = flung(within(t, 0.3, 1), i, 6, 70, { from: 14, size: 0.8 });
            return { ...pose, y: pose.y! + y };
          }),
        };
      },
    },
  },
};

/** The shock wave that throws the crowd back when the mecha suit opens. */
const mechaShock: Figure = {
  atlas: light,
  parts: {
    glow: glows('glow', teal),
    ring: glows('ring', teal),
    line: { frame: 'line', color: '#d9fff8' },
    ...many(12, 'spark', () => ({ frame: 'spark', color: '#d9fff8' })),
  },
  animations: {
    play: {
      seconds: 0.6,
      poses: (t) => ({
        glow: { scale: 4.5 * out(t), opacity: 0.7 * (1 - smooth(t)) },
        ring: spread(t, 0.4, 3.3),
        line: spread(t, 0.3, 3),
        ...many(12, 'spark', (i) => flung(t, i, 12, 330, { from: 60, size: 1.6 })),
      }),
    },
  },
};

const FLAT = 0.56;
/** Cracks in the ground where the holy sword has struck, with light in them. */
const cracks = (grown: number, shine: number) => ({
  glow: { scale: [2.4 * grown, 2.4 * FLAT * grown] as const, opacity: 0.5 + 0.2 * shine },
  ...many(9, 'crack', (i): Pose => {
    const long = (0.75 + 0.5 * mixed(i)) * grown;
    const { x, y } = at(80 * long, 40 * i + 14 * mixed(i, 2));
    const turn = (Math.atan2(-y * FLAT, x) * 180) / Math.PI;
    return { x, y: y * FLAT, turn, scale: [long, 1.1] };
  }),
  ...many(9, 'gleam', (i): Pose => {
    const long = (0.75 + 0.5 * mixed(i)) * grown;
    const { x, y } = at(66 * long, 40 * i + 14 * mixed(i, 2));
    const turn = (Math.atan2(-y * FLAT, x) * 180) / Math.PI;
    return { x, y: y * FLAT, turn, scale: [0.8 * long, 0.45], opacity: 0.75 + 0.25 * shine };
  }),
});
const holyCrack: Figure = {
  atlas: light,
  parts: {
    glow: glows('glow', holy),
    ...many(9, 'crack', () => ({ frame: 'streak', color: '#4a2440' })),
    ...many(9, 'gleam', () => ({ frame: 'streak', color: '#ffe48a' })),
    wave: glows('ring', holy),
  },
  animations: {
    play: {
      seconds: 0.4,
      poses: (t) => {
        const size = way(out(t), 0.4, 2.2);
        return { ...cracks(out(t * 2), 0), wave: { scale: [size, size * FLAT], opacity: 1 - smooth(t) } };
      },
    },
    idle: { seconds: 1, poses: (t) => cracks(1, wave(t)) },
  },
};
/** Stones that the holy sword throws up when it strikes the ground. */
const holyStone: Figure = {
  atlas: light,
  parts: many(7, 'stone', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#d8b98a' : '#b98f74' })),
  animations: {
    idle: {
      seconds: 0.4,
      poses: (t) =>
        many(7, 'stone', (i) => {
          const { x, y } = at(way(out(t), 12, 44 + 22 * mixed(i)), 51 * i + 20);
          const size = 0.24 + 0.16 * mixed(i, 3);
          return { x, y: y * FLAT + 60 * arch(t) * mixed(i, 1), turn: 200 * out(t) + 70 * i, scale: size };
        }),
    },
  },
};

export const weapons: Record<string, Figure> = {
  skel_dw_mecha_fick: mechaShock,
  skel_holy_crack: holyCrack,
  skel_holy_stone: holyStone,
  skel_dw_ele: electric,
  skel_ice_xuli: freezing,
  skel_dw_saw: sawing,
  skel_dw_wing: winged,
  skel_holy_wing: holyWing,
  skel_holy_light: holyLight,
  skel_dw_mecha: mecha,
  skel_dw_mecha_smoke: smoke,
  skel_dw_tentacles_bomb: inkBurst,
  ...Object.fromEntries(Object.keys(entrances).map((weapon) => [`skel_changesub_${weapon}`, entrance(weapon)])),
  skel_changesub_9_0: blessing,
  skel_sub_6: sawCut,
};
