/** Clips: short movements of the nodes below another one, `resources/animation/<name>.json` or built by the game. */
import type { Atlas, Frame } from '../resources/atlas';
import { type Channel, channel, type Key } from './keys';

/** Times are counted in samples, 30 a second unless said. Example, a spark that flies off and goes out in 1/6 s:
 *
 *  {
 *    "atlas": "images/game/package_enemy",
 *    "samples": 5,
 *    "nodes": { "hit/spark": {
 *      "x": [{ "at": 0, "to": 0 }, { "at": 5, "to": 80 }],
 *      "opacity": [{ "at": 3, "to": 255 }, { "at": 5, "to": 0 }],
 *      "frame": [{ "at": 0, "to": "spark1" }, { "at": 2, "to": "spark2" }]
 *    } }
 *  } */
export interface ClipFile {
  /** Where its frames are. */
  atlas?: string;
  samples: number;
  perSecond?: number;
  loop?: boolean;
  /** By their path below the player's node; "" is that node itself. */
  nodes: Record<string, NodeKeys>;
}

type Numbers = (typeof numbers)[number];
export type NodeKeys = { [K in Numbers]?: (Key & { to: number })[] } & {
  active?: { at: number; to: boolean }[];
  frame?: { at: number; to: string }[];
};
const numbers = ['opacity', 'x', 'y', 'rotation', 'scaleX', 'scaleY'] as const;

export class Clip {
  readonly seconds: number;
  readonly loop: boolean;
  readonly nodes: readonly {
    path: string;
    channels: readonly Channel<Numbers>[];
    active: readonly { at: number; to: boolean }[];
    frames: readonly { at: number; to: Frame | null }[];
  }[];

  /** `frames` finds its pictures. */
  constructor(
    readonly name: string,
    { samples, perSecond = 30, loop = false, nodes }: ClipFile,
    frames: Pick<Atlas, 'frame'> | null = null,
  ) {
    const inSeconds = <K extends { at: number }>(key: K): K => ({ ...key, at: key.at / perSecond });
    this.seconds = samples / perSecond;
    this.loop = loop;
    this.nodes = Object.entries(nodes).map(([path, keys]) => ({
      path,
      channels: numbers.flatMap((name) =>
        keys[name]?.length ? [channel(name, keys[name].map(inSeconds), (key) => key.to)] : [],
      ),
      active: (keys.active ?? []).map(inSeconds),
      frames: (keys.frame ?? []).map(({ at, to }) => ({ at: at / perSecond, to: frames?.frame(to) ?? null })),
    }));
  }
}
