/** Clips: short animations of a node and the nodes below it, from `resources/animation/<name>.json` or from code. */
import type { Atlas, Frame } from '../resources/atlas';
import { type Channel, type Key, makeChannel } from './keys';

/** Times are in samples, 30 a second unless `perSecond` is set. Example, a spark that flies off and is gone in 1/6 s:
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
  /** Path of the atlas with the images of the `frame` keys. */
  atlas?: string;
  samples: number;
  perSecond?: number;
  loop?: boolean;
  /** Keyframes for each node, by its path below the node that has the `ClipPlayer`; "" is that node itself. */
  nodes: Record<string, NodeKeys>;
}

type NumberField = (typeof NUMBER_FIELDS)[number];
export type NodeKeys = { [K in NumberField]?: (Key & { to: number })[] } & {
  active?: { at: number; to: boolean }[];
  frame?: { at: number; to: string }[];
};
const NUMBER_FIELDS = ['opacity', 'x', 'y', 'rotation', 'scaleX', 'scaleY'] as const;

export class Clip {
  readonly seconds: number;
  readonly loop: boolean;
  readonly nodes: readonly {
    path: string;
    channels: readonly Channel<NumberField>[];
    active: readonly { at: number; to: boolean }[];
    frames: readonly { at: number; to: Frame | null }[];
  }[];

  constructor(
    readonly name: string,
    { samples, perSecond = 30, loop = false, nodes }: ClipFile,
    atlas: Pick<Atlas, 'frame'> | null = null,
  ) {
    const inSeconds = <K extends { at: number }>(key: K): K => ({ ...key, at: key.at / perSecond });
    this.seconds = samples / perSecond;
    this.loop = loop;

    this.nodes = Object.entries(nodes).map(([path, keys]) => ({
      path,
      channels: NUMBER_FIELDS.flatMap((field) => {
        const fieldKeys = keys[field];
        return fieldKeys?.length ? [makeChannel(field, fieldKeys.map(inSeconds), (key) => key.to)] : [];
      }),
      active: (keys.active ?? []).map(inSeconds),
      frames: (keys.frame ?? []).map(({ at, to }) => ({ at: at / perSecond, to: atlas?.frame(to) ?? null })),
    }));
  }
}
