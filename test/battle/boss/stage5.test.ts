/*
 * Plays stage 5 from the first touch to the result panel with the real tables, so that the world,
 * the HUD and the spider are checked together. `until` drives the whole test: it moves the hero's
 * finger, steps the world and measures the time, and each call goes on where the last one stopped.
 */
import { expect, test } from 'vitest';
import { registeredBosses } from '../../../src/battle/boss/live';
import type { CEntityBossSpider } from '../../../src/battle/boss/spider/CEntityBossSpider';
import type { GameUI } from '../../../src/battle/hud/GameUI';
import { registerHud } from '../../../src/battle/hud/register';
import { GValue } from '../../../src/common/GValue';
import { openWorld } from '../../support/battle';
import { loadRealTables, readRealTable } from '../../support/tables';

test('stage 5 ends with a spider: banner, entry, boss card, fight, thrown-out enemies, result', () => {
  registerHud();
  loadRealTables();
  const { engine, world, step, popups, start } = openWorld({ read: readRealTable });
  start(5);
  // The hero must survive the whole stage, and with an attack of 100 it gets to the end within the
  // time limits.
  Object.assign(world.player, { invincible: true, invincibleTime: 1000, curAttack: 100 });
  engine.touch('start', 1, 360, 640);
  let tick = 0;
  /** Moves the hero around until `isReached` returns true. Returns the seconds that this took. */
  const until = (isReached: () => boolean) => {
    // `tick` is shared by all calls, so the finger goes on along its curve instead of jumping back
    // to the start.
    const from = tick;
    for (; !isReached(); tick++) {
      if (tick > from + 120 * 60) throw new Error(`not reached within two minutes: ${isReached}`);
      engine.touch('move', 1, 360 + 200 * Math.cos(tick / 40), 640 + 300 * Math.sin(tick / 30));
      step();
    }
    // Sixty steps are a second, so dividing by 6 gives tenths. 76 steps become 13 tenths, that is
    // 1.3.
    return Math.round((tick - from) / 6) / 10;
  };
  const spider = () => registeredBosses()[0] as unknown as CEntityBossSpider;
  const hud = world.gameUI as GameUI;

  until(() => !world.touchAvaliable);
  // 36 animation frames after the banner appears, the hero walks to its position
  expect(until(() => spider() !== undefined)).toBe(2);
  expect(spider().parent.y).toBe(900);
  // the spider comes down, lands, and is ready
  expect(until(() => hud.bossTipNode.active)).toBe(3);
  until(() => {
    // The card is pressed again before each step, until the spider begins to fight.
    hud.onBtnTip();
    return !spider().isInTarget;
  });
  expect([world.player.touchAble, engine.contacts.enabled]).toEqual([true, true]);

  const boss = spider();
  const place = boss.node.x;
  until(() => boss.isDead);
  expect([boss.node.x !== place, GValue.BossSpiderEnemyCount]).toEqual([true, 1]);
  expect(until(() => GValue.BossSpiderEnemyCount !== 1)).toBe(1.3);
  // "monster*count"
  const [, young] = boss.pdata.die_enemys.split('*').map(Number);
  expect(GValue.BossSpiderEnemyCount).toBe(young);
  until(() => popups.length > 0);
  expect([popups.map(([name]) => name), popups[0]![1], world.Enemys.length]).toEqual([['PanelOver'], true, 0]);
  expect(hud.goldCount).toBeGreaterThanOrEqual(300);
});
