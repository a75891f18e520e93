/** Finds out what killed the hero, and whether the player was warned in time: by a mark on the spot, by the killer moving
 *  there, or by a mark where the killer appeared. */
import { bossKindOf } from '../../src/battle/boss/kinds';
import { E_CTag } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { BossType } from '../../src/common/Types';
import type { Node, Vec2 } from '../../src/engine';
import { touch } from '../../src/engine/collision/body';
import { Eyes, gap, type Kind, type Sight, type Thing, type Watch } from './eyes';
import { BODY } from './Thumb';

export interface Death {
  /** What touched the hero. */
  by: string;
  /** Seconds for which the killer had been in view, and for which it had been deadly. */
  seen: number;
  deadly: number;
  /** What warned the player; null if nothing did. */
  sign: 'marked' | 'on its way' | 'wound up' | null;
}

export const describe = ({ by, seen, deadly, sign }: Death) =>
  `${by}, ${sign ?? 'NOT SEEN COMING'}; in sight for ${seen.toFixed(1)} s, deadly for ${deadly.toFixed(1)} s`;

/** Seconds that a player needs to notice a danger and get away. */
const NOTICE = 0.4;
/** A thing that is farther from the hero than this can't have touched it. */
const TOUCH = 40;
/** A thing still counts as approaching if it must become faster by this factor, or misses the hero by ASIDE units. */
const FASTER = 1.25;
const ASIDE = 75;
/** A visible killer nearer than this is warning enough, even if it doesn't move. */
const NEAR = 50;
/** Seconds between two checked points on the path of a thing. */
const STEP = 0.1;

export const kills: readonly Kind[] = ['enemy', 'boss', 'hazard'];
const nodeOf = ({ body }: Thing) => body.collider.node;
const isMark = ({ kind }: Thing) => kind === 'mark';

export class Witness {
  /** What was visible at the last looks, the oldest first. */
  private sights: { at: number; things: readonly Thing[] }[] = [];
  /** Since when each thing has been in sight, and since when it has been deadly. */
  private since = new Map<Node, { seen: number; deadly: number }>();

  constructor(private readonly phone: Watch) {}

  remember({ things }: Sight): void {
    const at = this.phone.gameSeconds;
    this.sights = this.sights.filter((sight) => sight.at > at - 2 * NOTICE);
    this.sights.push({ at, things });
    const since: typeof this.since = new Map();
    for (const thing of things) {
      if (isMark(thing)) continue;
      const { seen = at, deadly = at } = this.since.get(nodeOf(thing)) ?? {};
      since.set(nodeOf(thing), {
        seen,
        deadly: kills.includes(thing.kind) ? Math.min(deadly, at) : Number.POSITIVE_INFINITY,
      });
    }
    this.since = since;
  }

  /** Called right after the hero has died; returns what killed it. */
  tell(): Death {
    const { gameSeconds: now } = this.phone;
    const place = GValue.EntityWorld.player.node.toWorld();
    const touching = (things: readonly Thing[]) =>
      things
        .filter((thing) => kills.includes(thing.kind) && gap(thing, place) < TOUCH)
        .sort((a, b) => gap(a, place) - gap(b, place))[0];
    // the killer may have disappeared already
    const killer = touching(new Eyes(this.phone).look().things) ?? touching(this.sights.at(-1)?.things ?? []);
    if (!killer) return { by: 'nothing in sight', seen: 0, deadly: 0, sign: null };
    const { seen, deadly } = this.since.get(nodeOf(killer)) ?? { seen: now, deadly: now };
    const sign = this.signOf(killer, place);
    return { by: nameOf(killer), seen: now - seen, deadly: Math.max(0, now - deadly), sign };
  }

  /** What warned the player of a thing that touches the given spot now; null if nothing did. */
  signOf(killer: Thing, place: Vec2): Death['sign'] {
    const { gameSeconds: now } = this.phone;
    const noticed = this.sights.filter(({ at }) => at <= now - NOTICE).length - 1;
    const before = this.sights[noticed];
    if (!before) return null;
    const covers = (thing: Thing) => gap(thing, place) < BODY;
    const isKiller = (thing: Thing) => !isMark(thing) && nodeOf(thing) === nodeOf(killer);
    // the killer itself warns like a mark while it is not yet deadly
    const signs = before.things.filter((thing) => isMark(thing) || (isKiller(thing) && thing.kind === 'unarmed'));
    // a mark that has moved away since then was no warning
    if (signs.some((sign) => covers(sign) && covers(this.lastOf(sign)))) return 'marked';
    const then = before.things.find((thing) => isKiller(thing) && kills.includes(thing.kind));
    if (then && comesTo(then, place, now - before.at)) return 'on its way';
    return this.cameFromMark(isKiller, noticed) ? 'wound up' : null;
  }

  private lastOf({ kind, body }: Thing): Thing {
    const isSame = (thing: Thing) => thing.kind === kind && nodeOf(thing) === body.collider.node;
    return this.sights.flatMap(({ things }) => things.filter(isSame)).at(-1)!;
  }

  /** Whether the killer appeared on a spot that had been marked in time. */
  private cameFromMark(isKiller: (thing: Thing) => boolean, noticed: number): boolean {
    const first = this.sights.findIndex(({ things }) => things.some(isKiller));
    if (first < 1) return false;
    const { body } = this.sights[first]!.things.find(isKiller)!;
    const before = this.sights[Math.min(first - 1, noticed)]!;
    return before.things.some((thing) => isMark(thing) && touch(thing.body, body));
  }
}

/** Whether a player who sees the thing move expects it on a spot within `seconds`, on a straight or a curved path. */
function comesTo(thing: Thing, place: Vec2, seconds: number): boolean {
  const { motion } = thing;
  const { velocity } = motion;
  const [from, to] = [0, STEP].map((at) => motion.seenFrom(place, at)) as [Vec2, Vec2];
  const speed = Math.hypot(to.x - from.x, to.y - from.y) / STEP;
  if (gap(thing, place) > Math.max(NEAR, BODY + FASTER * speed * seconds)) return false;
  for (let at = 0; at <= seconds + STEP; at += STEP) {
    const straight = gap(thing, { x: place.x - velocity.x * at, y: place.y - velocity.y * at });
    if (Math.min(straight, gap(thing, place, at)) < BODY + ASIDE) return true;
  }
  return false;
}

/** Names of nodes that don't say what a thing is. */
const plain = /^(collider|body|parent|target|under|PfFrameAnim|\d*)$/;

/** All bosses with their first tag, since the parts of some bosses have no names in `E_CTag`. */
const wholeBosses = Object.entries(BossType).flatMap(([name, type]) => {
  const first = bossKindOf(type)?.tags?.[0];
  return first === undefined ? [] : [[name, first] as const];
});

/** A name for the report, made from the thing's tag and the nearest node whose name says what it is. */
export function nameOf({ kind, body }: Thing): string {
  if (kind === 'enemy') return 'an enemy';
  const { tag, node } = body.collider;
  if (tag === 0) return 'one of a ring';
  const tags = [...Object.entries(E_CTag), ...wholeBosses].sort(([, a], [, b]) => b - a);
  const [part] = tags.find(([, first]) => first <= tag) ?? [''];
  let owner: Node | null = node;
  for (let i = 0; i < 3 && owner && plain.test(owner.name); i++) owner = owner.parent;
  const name = owner && !plain.test(owner.name) ? owner.name.replace(/_\d+$/, '') : '';
  return `${part.replace(/^[A-Za-z]+_/, '')} ${name}`.trim();
}
