/** What kills the hero, and whether it could be seen coming: a moment before the touch a mark showed the place, or what
 *  killed was in sight and on its way there, or it wound up: a mark lay where it came from. */
import { bossKindOf } from '../../src/battle/boss/kinds';
import { E_CTag } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { BossType } from '../../src/common/Types';
import type { Node, Vec2 } from '../../src/engine';
import { areTouching } from '../../src/engine/collision/body';
import { Eyes, type Kind, outlineDistance, type Sight, type Thing, type Watch } from './eyes';
import { BODY } from './Thumb';

export interface Death {
  /** What touched the hero. */
  by: string;
  /** Seconds for which it had been in sight, and for which it had been deadly. */
  seen: number;
  deadly: number;
  /** What told of it; null: nobody could see it coming. */
  sign: 'marked' | 'on its way' | 'wound up' | null;
}

export const describe = ({ by, seen, deadly, sign }: Death) =>
  `${by}, ${sign ?? 'NOT SEEN COMING'}; in sight for ${seen.toFixed(1)} s, deadly for ${deadly.toFixed(1)} s`;

/** Seconds that somebody needs to see it and to go. */
const NOTICE = 0.4;
/** Farther from the hero nothing can have touched it. */
const TOUCH = 40;
/** What is on its way may come so much faster than it did, and turn aside by so much. */
const FASTER = 1.25;
const ASIDE = 75;
/** Nobody stays so near to what kills and trusts it to keep still: a hero's width. */
const NEAR = 50;
/** Seconds between two points of that way. */
const STEP = 0.1;

export const deadlyKinds: readonly Kind[] = ['enemy', 'boss', 'hazard'];
const nodeOf = ({ body }: Thing) => body.collider.node;
const isMark = ({ kind }: Thing) => kind === 'mark';

export class Witness {
  /** The last looks, the oldest first. */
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
        deadly: deadlyKinds.includes(thing.kind) ? Math.min(deadly, at) : Number.POSITIVE_INFINITY,
      });
    }
    this.since = since;
  }

  /** Right after the hero has died. */
  tell(): Death {
    const { gameSeconds: now } = this.phone;
    const place = GValue.EntityWorld.player.node.toWorld();
    const touching = (things: readonly Thing[]) =>
      things
        .filter((thing) => deadlyKinds.includes(thing.kind) && outlineDistance(thing, place) < TOUCH)
        .sort((a, b) => outlineDistance(a, place) - outlineDistance(b, place))[0];
    // what touched it may be gone already
    const killer = touching(new Eyes(this.phone).look().things) ?? touching(this.sights.at(-1)?.things ?? []);
    if (!killer) return { by: 'nothing in sight', seen: 0, deadly: 0, sign: null };
    const { seen, deadly } = this.since.get(nodeOf(killer)) ?? { seen: now, deadly: now };
    const sign = this.warningOf(killer, place);
    return { by: reportName(killer), seen: now - seen, deadly: Math.max(0, now - deadly), sign };
  }

  /** What told of a thing that touches a place now. */
  warningOf(killer: Thing, place: Vec2): Death['sign'] {
    const { gameSeconds: now } = this.phone;
    const noticed = this.sights.filter(({ at }) => at <= now - NOTICE).length - 1;
    const before = this.sights[noticed];
    if (!before) return null;
    const covers = (thing: Thing) => outlineDistance(thing, place) < BODY;
    const isKiller = (thing: Thing) => !isMark(thing) && nodeOf(thing) === nodeOf(killer);
    // what lies there and does no harm yet is as good as a mark
    const signs = before.things.filter((thing) => isMark(thing) || (isKiller(thing) && thing.kind === 'unarmed'));
    // one that has wandered off since then has misled the player
    if (signs.some((sign) => covers(sign) && covers(this.lastOf(sign)))) return 'marked';
    const then = before.things.find((thing) => isKiller(thing) && deadlyKinds.includes(thing.kind));
    if (then && comesTo(then, place, now - before.at)) return 'on its way';
    return this.cameFromMark(isKiller, noticed) ? 'wound up' : null;
  }

  private lastOf({ kind, body }: Thing): Thing {
    const isSame = (thing: Thing) => thing.kind === kind && nodeOf(thing) === body.collider.node;
    return this.sights.flatMap(({ things }) => things.filter(isSame)).at(-1)!;
  }

  /** Whether it has come into sight just now, where a mark had been in time. */
  private cameFromMark(isKiller: (thing: Thing) => boolean, noticed: number): boolean {
    const first = this.sights.findIndex(({ things }) => things.some(isKiller));
    if (first < 1) return false;
    const { body } = this.sights[first]!.things.find(isKiller)!;
    const before = this.sights[Math.min(first - 1, noticed)]!;
    return before.things.some((thing) => isMark(thing) && areTouching(thing.body, body));
  }
}

/** Whether somebody who sees it move expects it at a place within so many seconds, as its way bends now or straight on. */
function comesTo(thing: Thing, place: Vec2, seconds: number): boolean {
  const { motion } = thing;
  const { velocity } = motion;
  const [from, to] = [0, STEP].map((at) => motion.seenFrom(place, at)) as [Vec2, Vec2];
  const speed = Math.hypot(to.x - from.x, to.y - from.y) / STEP;
  if (outlineDistance(thing, place) > Math.max(NEAR, BODY + FASTER * speed * seconds)) return false;
  for (let at = 0; at <= seconds + STEP; at += STEP) {
    const straight = outlineDistance(thing, { x: place.x - velocity.x * at, y: place.y - velocity.y * at });
    if (Math.min(straight, outlineDistance(thing, place, at)) < BODY + ASIDE) return true;
  }
  return false;
}

/** Nodes whose names tell nothing. */
const plain = /^(collider|body|parent|target|under|PfFrameAnim|\d*)$/;

/** Kinds of boss, with their first tag: the parts of some have no names in `E_CTag`. */
const wholeBosses = Object.entries(BossType).flatMap(([name, type]) => {
  const first = bossKindOf(type)?.tags?.[0];
  return first === undefined ? [] : [[name, first] as const];
});

/** By its tag, and by the first node above it that has a telling name. */
export function reportName({ kind, body }: Thing): string {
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
