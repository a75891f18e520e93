/** Prints every hit in a battle: who was hit, by what, and how much blood it cost. */
import { BossPart } from '../../src/battle/boss/BossPart';
import { CEntitySnake } from '../../src/battle/boss/snake/CEntitySnake';
import { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../src/battle/enemy/events';
import { CEntityPlayer } from '../../src/battle/hero/CEntityPlayer';
import type { Collider, Node } from '../../src/engine';

const MOST = 14;
export const hits = { shown: false, lines: [] as string[] };

function tell(line: string): void {
  if (!hits.shown) return;
  hits.lines = [...hits.lines, line].slice(-MOST);
  console.log(line);
}

const round = (value: number) => Math.round(value * 10) / 10;
const kindName = (kind: number) => Object.entries(HitKind).find(([, value]) => value === kind)?.[0] ?? `kind ${kind}`;
const sourceName = (source?: Node | null) => (source ? ` of ${source.name}` : '');

/** Replaces a method by `around`, which gets the object, a function that calls the old method, and the arguments. */
function wrap<T extends object>(
  type: { prototype: T },
  name: string,
  around: (self: T, go: () => unknown, ...args: never[]) => unknown,
): void {
  const method = Reflect.get(type.prototype, name) as (...args: unknown[]) => unknown;
  if (!method) throw new Error(`no method ${name} to watch`);
  Reflect.set(type.prototype, name, function (this: T, ...args: never[]) {
    return around(this, () => method.apply(this, args), ...args);
  });
}

/** Must be called before the page starts: event listeners keep the methods that they were registered with. */
export function watchHits(): void {
  // cause of the hit: an outer method sets it before it calls the inner method that takes the blood
  let by = '';
  const because = (cause: string, go: () => unknown) => {
    const before = by;
    by = cause;
    try {
      return go();
    } finally {
      by = before;
    }
  };

  const byHit = (_hurt: object, go: () => unknown, kind: number, hit: readonly [number, Node?]) =>
    because(kindName(kind) + sourceName(hit[1]), go);
  wrap(EntityEnemy, 'hurt', byHit);
  wrap(EntityEnemy, 'hurtByPlayerRevive', (_enemy, go) => because('the revive', go));
  wrap(EntityEnemy, 'bloodChange', (enemy, go, delta: number) => {
    const before = enemy._curBlood;
    const answer = go();
    const { id } = enemy.data;
    tell(`enemy ${id}: ${by || 'a lasting effect'} ${round(delta)}, ${round(Math.max(0, before + delta))} left`);
    return answer;
  });

  wrap(BossPart, 'cut', (_part, go) => because('a cut', go));
  wrap(BossPart, 'onHurt', (_part, go, kind: number) => because(kindName(kind), go));
  wrap(BossPart, 'struck', (_part, go) => because('the laser', go));
  wrap(BossPart, 'lose', (part, go, damage: number) => {
    const took = go();
    const name = (Reflect.get(part, 'boss') as object).constructor.name;
    const end = took ? `${round(-damage)}, ${round(part.blood)} left` : `${round(damage)} refused`;
    tell(`${name}, part ${part.index}: ${by} ${end}`);
    return took;
  });

  wrap(CEntitySnake, 'attack', (_snake, go) => because('a cut', go));
  wrap(CEntitySnake, 'hurt', byHit);
  wrap(CEntitySnake, 'laserAttack', (_snake, go) => because('the laser', go));
  wrap(CEntitySnake, 'bloodChange', (_snake, go, delta: number) => {
    tell(`CEntitySnake, tail: ${by || 'a lasting effect'} ${round(delta)}`);
    return go();
  });

  wrap(CEntityPlayer, 'dieByEnemy', (_hero, go, enemy: EntityEnemy) => because(`enemy ${enemy.data?.id}`, go));
  wrap(CEntityPlayer, 'dieByKnife', (_hero, go, touching?: Collider) =>
    because(touching ? `${touching.node.name} (tag ${touching.tag})` : 'a knife', go),
  );
  wrap(CEntityPlayer, 'die', (hero, go) => {
    const before = hero.isDead;
    const answer = go();
    if (hero.isDead && !before) tell(`the hero dies: ${by || 'a boss'}`);
    return answer;
  });
}
