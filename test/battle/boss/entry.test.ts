/** What a boss must do, or its stage would get stuck. The hero may be unable to move until the boss calls
 *  `onReady`, so a boss that dies during its entry must call it, too. New kinds of boss are tested automatically. */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { CEntityDWLaserTarget } from '../../../src/battle/boss/CEntityDWLaserTarget';
import { registeredBosses } from '../../../src/battle/boss/live';
import { bossOfCollider } from '../../../src/battle/contact/hits';
import { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import type { CEntityWorld } from '../../../src/battle/world/CEntityWorld';
import { isInScreen } from '../../../src/common/screen';
import { BossType } from '../../../src/common/Types';
import { Collider } from '../../../src/engine';
import { tables } from '../../../src/launcher/tables';
import { addLevel, openWorld } from '../../support/battle';

/** Without the siamese boss: if it has forerunners, one of them calls `onReady`. */
const kinds = Object.entries(BossType).filter(([, kind]) => kind !== BossType.Siamese);

/**
 * Starts a real level with the real tables and files, then adds one boss and runs a single tick.
 * `read` records the paths that are asked for, which is how missing and late files are found.
 */
function bringIn(kind: BossType) {
  const read = vi.fn((path: string) => (existsSync(path) ? readFileSync(path) : null));
  const battle = openWorld({ read });
  for (const { path, fill } of tables) fill(JSON.parse(readFileSync(`resources/${path}.json`, 'utf8')));
  addLevel({ level: 2, bossList: [kind] });
  battle.start();
  // This must come before `mockClear`, which forgets the recorded paths. From then on `read`
  // records only what is loaded after the start, that is, too late.
  const missing = read.mock.calls.flat().filter((path) => !existsSync(path));
  expect(missing, 'these files don’t exist: add skeletons in art/skeletons/index.ts, atlases in art/index.ts').toEqual(
    [],
  );
  read.mockClear();
  battle.world.mapStop = true;
  const ready = vi.fn();
  const boss = battle.world.addEntitySys.addBoss(kind, 1, ready);
  // One tick is too short for an entry, so a `ready` that has been called by now means that no
  // boss was made.
  battle.step();
  expect(ready, 'the boss could not be made: the logged error says what is missing').not.toHaveBeenCalled();
  // Sounds are left out, so they may be loaded when they are first needed.
  const filesLoadedLate = () => read.mock.calls.flat().filter((path) => !path.includes('/audio/'));
  return { ...battle, ready, boss, filesLoadedLate };
}

/** Kills all bosses and enemies that can be hurt. */
function killAll({ addEntitySys }: CEntityWorld): void {
  for (const boss of registeredBosses())
    for (const { tag } of boss.node.getAllInSubtree(Collider)) boss.attack(0, 1e15, tag);
  // the knife boss and the members of Circle are enemies, too
  for (const enemy of addEntitySys.enemyNode.getAllInSubtree(EntityEnemy)) if (enemy.node.active) enemy.buffHurt(1e15);
}

test.each(kinds)('a boss that is killed during its entry calls `onReady` once, and is removed: %s', (_name, kind) => {
  const { world, step, runSeconds, ready } = bringIn(kind);
  // Killing is repeated for 30 ticks, because parts or enemies may appear only after the first
  // one.
  for (let i = 0; i < 30; i++) {
    killAll(world);
    step();
  }
  expect(ready).not.toHaveBeenCalled();
  runSeconds(8);
  // Exactly one call is right: with none the hero might stay stuck, and a second one would
  // announce the boss twice.
  expect([registeredBosses().length, ready.mock.calls.length]).toEqual([0, 1]);
});

test.each(kinds)('a boss comes in, can be hurt by knives, dies in view, and is removed: %s', (name, kind) => {
  const { world, step, runSeconds, ready, boss, filesLoadedLate } = bringIn(kind);
  const dies = vi.spyOn(world, 'bossDie');
  runSeconds(12);
  expect(ready, `${name} must call \`onReady\` after its entry, or the hero can never move again`).toHaveBeenCalled();
  // `addBoss` may return nothing for a kind; the loop is skipped then. Otherwise a node that
  // lasers can target needs a collider by which knives find the same boss.
  for (const { node } of boss?.node.getAllInSubtree(CEntityDWLaserTarget) ?? []) {
    const part = node.get(Collider)!;
    const found = bossOfCollider(part) === boss;
    expect(found, `\`tags\` of ${name} in boss/kinds.ts must include ${part.tag}, and no other boss's may`).toBe(true);
  }
  // One kind may register several bosses, so the fight is started for each of them, not just for
  // `boss`.
  for (const one of registeredBosses()) one.setBossBegin(true);
  const { enemyNode, mapWall } = world.addEntitySys;
  for (let i = 0; i < 600; i++) {
    killAll(world);
    step();
    // The star lies in the layer of its boss, which can be either of these two. It is checked in
    // every tick in which it exists, as it may move out of view later.
    const star = enemyNode.child('climax') ?? mapWall.child('climax');
    if (star) expect(isInScreen(star.toWorld()), `the star in which ${name} ends must be in view`).toBe(true);
  }
  // This is checked at the very end, so that files needed only for attacks or the death count,
  // too.
  expect(
    filesLoadedLate().length,
    `\`needs\` of ${name} in boss/kinds.ts must include ${filesLoadedLate()}, or it appears late`,
  ).toBe(0);
  expect(dies, `${name} must call \`startDying()\` when it dies, or the fight never ends`).toHaveBeenCalled();
  expect(
    registeredBosses().length,
    `${name} must call \`removeSelf()\` after its death, or the stage can't be won`,
  ).toBe(0);
});
