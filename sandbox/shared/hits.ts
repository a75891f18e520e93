/** While `hits.shown` is true, prints most hits on enemies and bosses, and the hero's death, each with its cause. */
import { BossPart } from '../../src/battle/boss/BossPart';
import { CEntitySnake } from '../../src/battle/boss/snake/CEntitySnake';
import { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../src/battle/enemy/events';
import { CEntityPlayer } from '../../src/battle/hero/CEntityPlayer';
import type { Collider, Node } from '../../src/engine';

const MAX_LINES = 14;
export const hits = { shown: false, lines: [] as string[] };

function print(line: string): void {
  if (!hits.shown) return;
  // Makes a new array that keeps the newest lines: a fifteenth line pushes out the oldest.
  hits.lines = [...hits.lines, line].slice(-MAX_LINES);
  console.log(line);
}

/**
 * Keeps one decimal: 2.34 becomes 23.4, then 23, then 2.3.
 */
const round = (value: number) => Math.round(value * 10) / 10;
/**
 * Looks up the name by its value; a number that `HitKind` lacks, such as 99, gives `kind 99`.
 */
const kindName = (kind: number) => Object.entries(HitKind).find(([, value]) => value === kind)?.[0] ?? `kind ${kind}`;
const sourceName = (source?: Node | null) => (source ? ` of ${source.name}` : '');

/** Replaces a method by `wrapper`, which gets the object, a function that calls the old method, and the arguments. */
function wrapMethod<T extends object>(
  type: { prototype: T },
  name: string,
  wrapper: (self: T, callMethod: () => unknown, ...args: never[]) => unknown,
): void {
  const method = Reflect.get(type.prototype, name) as (...args: unknown[]) => unknown;
  if (!method) throw new Error(`sandbox/shared/hits.ts watches the method "${name}", which no longer exists`);
  // Must be a `function`, not an arrow function: `this` is the object on which the game calls the
  // method, and the old method has to run on that same object.
  Reflect.set(type.prototype, name, function (this: T, ...args: never[]) {
    return wrapper(this, () => method.apply(this, args), ...args);
  });
}

/** Replaces methods of the game. Must be called before the page starts: existing event listeners keep the old ones. */
export function watchHits(): void {
  // cause of the hit: an outer method sets it before it calls the inner method that takes the blood
  let currentCause = '';
  // Causes nest: the outer one comes back when the inner call ends, even if it throws. This works
  // only for synchronous calls, because all of them share one variable.
  const withCause = (cause: string, callMethod: () => unknown) => {
    const outerCause = currentCause;
    currentCause = cause;
    try {
      return callMethod();
    } finally {
      currentCause = outerCause;
    }
  };

  const withHitCause = (_hurt: object, callMethod: () => unknown, kind: number, hit: readonly [number, Node?]) =>
    withCause(kindName(kind) + sourceName(hit[1]), callMethod);
  wrapMethod(EntityEnemy, 'hurt', withHitCause);
  wrapMethod(EntityEnemy, 'hurtByPlayerRevive', (_enemy, callMethod) => withCause('the revive', callMethod));
  wrapMethod(EntityEnemy, 'bloodChange', (enemy, callMethod, delta: number) => {
    // Read before the old method runs, since that may change the blood. With 10 blood and a delta
    // of -15, the line says 0 left, not -5.
    const bloodBefore = enemy._curBlood;
    const result = callMethod();
    const bloodLeft = Math.max(0, bloodBefore + delta);
    // An empty cause means that no method wrapped with a cause is running around this one.
    const cause = currentCause || 'a lasting effect';
    print(`enemy ${enemy.data.id}: ${cause} ${round(delta)}, ${round(bloodLeft)} left`);
    return result;
  });

  wrapMethod(BossPart, 'cut', (_part, callMethod) => withCause('a cut', callMethod));
  wrapMethod(BossPart, 'onHurt', (_part, callMethod, kind: number) => withCause(kindName(kind), callMethod));
  wrapMethod(BossPart, 'onLaserOrAllyHit', (_part, callMethod) => withCause('a laser or an ally', callMethod));
  wrapMethod(BossPart, 'loseBlood', (part, callMethod, damage: number) => {
    // The method's own result decides the wording. Damage arrives as a positive number, so it is
    // negated to read like the deltas of enemies, while `part.blood` is already the value after
    // the hit.
    const hasLostBlood = callMethod();
    const bossName = (Reflect.get(part, 'boss') as object).constructor.name;
    const effect = hasLostBlood ? `${round(-damage)}, ${round(part.blood)} left` : `${round(damage)} without effect`;
    print(`${bossName}, part ${part.index}: ${currentCause} ${effect}`);
    return hasLostBlood;
  });

  wrapMethod(CEntitySnake, 'attack', (_snake, callMethod) => withCause('a cut', callMethod));
  wrapMethod(CEntitySnake, 'hurt', withHitCause);
  wrapMethod(CEntitySnake, 'laserAttack', (_snake, callMethod) => withCause('the laser', callMethod));
  wrapMethod(CEntitySnake, 'bloodChange', (_snake, callMethod, delta: number) => {
    // Printed before the call, so this line precedes any that the old method itself causes.
    print(`CEntitySnake, tail: ${currentCause || 'a lasting effect'} ${round(delta)}`);
    return callMethod();
  });

  const printDeath = (hero: CEntityPlayer, callMethod: () => unknown) => {
    // Comparing the state before and after the call prints a line only if this call killed the
    // hero, not if the hero was already dead.
    const wasDead = hero.isDead;
    const result = callMethod();
    if (hero.isDead && !wasDead) print(`the hero dies: ${currentCause || 'a boss'}`);
    return result;
  };
  wrapMethod(CEntityPlayer, 'die', printDeath);
  // The cause is set around `printDeath`, because the line is printed after the old method returns
  // and still needs the enemy's id then.
  wrapMethod(CEntityPlayer, 'dieByEnemy', (hero, callMethod, enemy: EntityEnemy) =>
    withCause(`enemy ${enemy.data?.id}`, () => printDeath(hero, callMethod)),
  );
  wrapMethod(CEntityPlayer, 'dieByKnife', (_hero, callMethod, touching?: Collider) =>
    withCause(touching ? `${touching.node.name} (tag ${touching.tag})` : 'a knife', callMethod),
  );
}
