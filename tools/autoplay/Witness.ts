/** Finds out what killed the hero, and whether the player was warned in time. */
import { bossKindOf } from '../../src/battle/boss/kinds';
import { E_CTag } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { BossType } from '../../src/common/Types';
import type { Node, Vec2 } from '../../src/engine';
import { areTouching } from '../../src/engine/collision/body';
import { Eyes, type Kind, outlineDistance, type Sight, type Thing, type Viewer } from './eyes';
import { HURT_DISTANCE } from './Thumb';

export interface Death {
  /** Name of the thing that probably killed the hero. */
  by: string;
  /** Seconds of game time for which the killer had been in view, and for which it had counted as deadly there. */
  seen: number;
  deadly: number;
  /** What warned the player; null if nothing did. */
  warning: 'a mark on the spot' | 'its approach' | 'a mark where it appeared' | null;
}

export const describeDeath = ({ by, seen, deadly, warning }: Death) =>
  `${by}; warning: ${warning ?? 'NONE'}; in view for ${seen.toFixed(1)} s, deadly for ${deadly.toFixed(1)} s`;

/** Seconds of game time that a player needs to notice a danger and get away. */
const REACTION_SECONDS = 0.4;
/** Only a thing nearer to the hero than this can count as the killer. */
const TOUCH_DISTANCE = 40;
/** A thing seems to reach a spot if it could get there at FASTER times its speed, and misses by MOST_MISS at most. */
const FASTER = 1.25;
const MOST_MISS = 75;
/** A deadly thing nearer to a spot than this is expected to reach it, even if it doesn't move. */
const NEAR = 50;
/** Seconds between two checked points on the path of a thing. */
const STEP = 0.1;

export const deadlyKinds: readonly Kind[] = ['enemy', 'boss', 'hazard'];
const nodeOf = ({ body }: Thing) => body.collider.node;
const isMark = ({ kind }: Thing) => kind === 'mark';

export class Witness {
  /** What `Eyes` found at the last looks at the screen, the oldest look first. */
  private sights: { at: number; things: readonly Thing[] }[] = [];
  /** Since when each possible killer has been in view, and since when it has counted as deadly there, in game time. */
  private since = new Map<Node, { seenSince: number; deadlySince: number }>();

  constructor(private readonly phone: Viewer) {}

  remember({ things }: Sight): void {
    const at = this.phone.gameSeconds;
    this.sights = this.sights.filter((sight) => sight.at > at - 2 * REACTION_SECONDS);
    this.sights.push({ at, things });

    const since: typeof this.since = new Map();
    for (const thing of things) {
      if (isMark(thing)) continue;
      const { seenSince = at, deadlySince = at } = this.since.get(nodeOf(thing)) ?? {};
      const isDeadly = deadlyKinds.includes(thing.kind);
      since.set(nodeOf(thing), {
        seenSince,
        deadlySince: isDeadly ? Math.min(deadlySince, at) : Number.POSITIVE_INFINITY,
      });
    }
    this.since = since;
  }

  /** Called right after the hero has died. */
  findKiller(): Death {
    const { gameSeconds: now } = this.phone;
    const hero = GValue.EntityWorld.player.node.toWorld();
    const nearestKiller = (things: readonly Thing[]) =>
      things
        .filter((thing) => deadlyKinds.includes(thing.kind) && outlineDistance(thing, hero) < TOUCH_DISTANCE)
        .sort((a, b) => outlineDistance(a, hero) - outlineDistance(b, hero))[0];
    const visibleNow = new Eyes(this.phone).look().things;
    // the killer may have disappeared already
    const killer = nearestKiller(visibleNow) ?? nearestKiller(this.sights.at(-1)?.things ?? []);
    if (!killer) return { by: 'something invisible', seen: 0, deadly: 0, warning: null };

    const { seenSince = now, deadlySince = now } = this.since.get(nodeOf(killer)) ?? {};
    const warning = this.warningOf(killer, hero);
    return { by: nameForReport(killer), seen: now - seenSince, deadly: Math.max(0, now - deadlySince), warning };
  }

  /** What warned the player of a thing that touches the given spot now; null if nothing did. */
  warningOf(killer: Thing, spot: Vec2): Death['warning'] {
    const { gameSeconds: now } = this.phone;
    // the last look after which the player still had time to react
    const lastInTime = this.sights.filter(({ at }) => at <= now - REACTION_SECONDS).length - 1;
    const before = this.sights[lastInTime];
    if (!before) return null;

    const coversSpot = (thing: Thing) => outlineDistance(thing, spot) < HURT_DISTANCE;
    const isKiller = (thing: Thing) => !isMark(thing) && nodeOf(thing) === nodeOf(killer);

    // the killer itself counts as a mark if it was visible, but still harmless (`unarmed`)
    const marks = before.things.filter((thing) => isMark(thing) || (isKiller(thing) && thing.kind === 'unarmed'));
    // a mark counts only if it still covered the spot when it was last seen
    if (marks.some((mark) => coversSpot(mark) && coversSpot(this.lastSightingOf(mark)))) return 'a mark on the spot';

    const killerBefore = before.things.find((thing) => isKiller(thing) && deadlyKinds.includes(thing.kind));
    if (killerBefore && seemsToReach(killerBefore, spot, now - before.at)) return 'its approach';
    return this.cameFromMark(isKiller, lastInTime) ? 'a mark where it appeared' : null;
  }

  private lastSightingOf({ kind, body }: Thing): Thing {
    const isSame = (thing: Thing) => thing.kind === kind && nodeOf(thing) === body.collider.node;
    return this.sights.flatMap(({ things }) => things.filter(isSame)).at(-1)!;
  }

  /** Whether the killer appeared where a mark was one look before, or in `sights[lastInTime]` if that is earlier. */
  private cameFromMark(isKiller: (thing: Thing) => boolean, lastInTime: number): boolean {
    const first = this.sights.findIndex(({ things }) => things.some(isKiller));
    if (first < 1) return false;
    const { body } = this.sights[first]!.things.find(isKiller)!;
    const before = this.sights[Math.min(first - 1, lastInTime)]!;
    return before.things.some((thing) => isMark(thing) && areTouching(thing.body, body));
  }
}

/** Whether a player must expect the thing near a spot within `seconds`, on a straight or a curved path. */
function seemsToReach(thing: Thing, spot: Vec2, seconds: number): boolean {
  const { motion } = thing;
  const { velocity } = motion;
  const from = motion.relativePositionOf(spot, 0);
  const to = motion.relativePositionOf(spot, STEP);
  const speed = Math.hypot(to.x - from.x, to.y - from.y) / STEP;
  if (outlineDistance(thing, spot) > Math.max(NEAR, HURT_DISTANCE + FASTER * speed * seconds)) return false;

  for (let time = 0; time <= seconds + STEP; time += STEP) {
    const onStraightPath = outlineDistance(thing, { x: spot.x - velocity.x * time, y: spot.y - velocity.y * time });
    const onCurve = outlineDistance(thing, spot, time);
    if (Math.min(onStraightPath, onCurve) < HURT_DISTANCE + MOST_MISS) return true;
  }
  return false;
}

/** Names of nodes that don't say what a thing is. */
const vagueName = /^(collider|body|parent|target|under|PfFrameAnim|\d*)$/;

const bossTags = Object.entries(BossType).flatMap(([name, type]) => {
  const first = bossKindOf(type)?.tags?.[0];
  return first === undefined ? [] : [[name, first] as const];
});

/** A name for the report, like "IceStab strike". */
export function nameForReport({ kind, body }: Thing): string {
  if (kind === 'enemy') return 'an enemy';
  const { tag, node } = body.collider;
  if (tag === 0) return 'a member of the Circle';

  // each name stands for all tags from its own number on, until the next name's number
  const tags = [...Object.entries(E_CTag), ...bossTags].sort(([, a], [, b]) => b - a);
  const [part] = tags.find(([, firstTag]) => firstTag <= tag) ?? [''];

  let owner: Node | null = node;
  for (let i = 0; i < 3 && owner && vagueName.test(owner.name); i++) owner = owner.parent;
  const name = owner && !vagueName.test(owner.name) ? owner.name.replace(/_\d+$/, '') : '';
  return `${part.replace(/^[A-Za-z]+_/, '')} ${name}`.trim();
}
