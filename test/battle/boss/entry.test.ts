/** Who brings a boss in waits until it is there, and may hold the hero as long: a boss that dies on its way answers, too. */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { liveBosses } from '../../../src/battle/boss/live';
import { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { BossType } from '../../../src/common/Types';
import { Collider } from '../../../src/engine';
import { tables } from '../../../src/launcher/tables';
import { addLevel, openWorld } from '../../support/battle';

/** The siamese boss answers with its forerunners. */
const kinds = Object.entries(BossType).filter(([, kind]) => kind !== BossType.Siamese);

test.each(kinds)('killed as soon as it can be hurt, it answers once: %s', (_name, kind) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { world, start, step, seconds } = openWorld({ read: (path) => (existsSync(path) ? readFileSync(path) : null) });
  for (const { path, fill } of tables) fill(JSON.parse(readFileSync(`resources/${path}.json`, 'utf8')));
  addLevel({ level: 2, bossList: [kind] });
  start();
  world.mapStop = true;
  const ready = vi.fn();
  world.addEntitySys.addBoss(kind, 1, ready);
  step();
  for (let i = 0; i < 30; i++) {
    for (const boss of liveBosses()) for (const { tag } of boss.node.getAllBelow(Collider)) boss.attack(0, 1e15, tag);
    // the knife bearer and the members of a ring
    for (const enemy of world.addEntitySys.enemyNode.getAllBelow(EntityEnemy))
      if (enemy.node.active) enemy.buffHurt(1e15);
    step();
  }
  expect(ready).not.toHaveBeenCalled();
  seconds(8);
  log.mockRestore();
  expect([liveBosses(), ready.mock.calls.length]).toEqual([[], 1]);
});
