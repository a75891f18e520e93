/** How the hero dies and is revived. */
import { Enum_Audio, Enum_Gb } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { EnemyAttr, EnemyMoveType, HeroState, PropType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import { act } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import { distance } from '../motion/headings';
import type { CEntityPlayer } from './CEntityPlayer';
import { isAliveAndAwake } from './touch';

/** Before it bursts, the hero's body swells in these steps; `at` is its position relative to the hero. */
const SWELL: readonly {
  frames: number;
  scale: readonly [number, number];
  at: readonly [number, number];
  opacity: number;
}[] = [
  { frames: 2, scale: [1.15, 1.05], at: [3, 6], opacity: 216 },
  { frames: 1, scale: [1.22, 1.08], at: [0, 0], opacity: 204 },
  { frames: 2, scale: [1.37, 1.14], at: [3, 6], opacity: 173 },
  { frames: 1, scale: [1.45, 1.17], at: [0, 0], opacity: 153 },
  { frames: 2, scale: [1.5, 1.46], at: [3, 6], opacity: 186 },
  { frames: 1, scale: [1.53, 1.61], at: [0, 0], opacity: 204 },
  { frames: 2, scale: [1.5, 1.8], at: [3, 6], opacity: 255 },
];

const INVINCIBLE_SECONDS = 5;
/** Tag of the blinking, so that it can be stopped while other actions go on. */
const BLINK_TAG = 1001;
/** The shock wave of a revive, or of the second weapon Mecha, reaches this far outside the main ring. */
const SHOCK_REACH = 250;
const PUSH_SECONDS = 0.37;
/** Used if the table has no number of seconds for the strong state after a revive. */
const STRONG_SECONDS = 2;

export function die(hero: CEntityPlayer): void {
  const world = GValue.EntityWorld;
  if (hero.invincible || hero.mechaInvicible || world.m_gameOver || hero.isDead) return;

  hero.isDead = true;
  world.dieCount++;
  hero.stopMove();
  hero.touchAble = false;
  // ends the slow motion that `stopMove` may have started: players see the death at full speed
  world.setTouching(true);

  GAudio.stopSoundByName(Enum_Audio.laserAtk);
  GAudio.stopSoundByName(Enum_Audio.hurt);
  hero.animCom.hideXuliAnim(); // the second weapon's charge-up animation
  hero.updateState(HeroState.Dead);
  for (const holder of hero.ringHolders()) holder.die();

  const swell = SWELL.map(({ frames, scale, at, opacity }) => {
    const seconds = frames * frameTime;
    return act.together(act.moveTo(seconds, ...at), act.scaleTo(seconds, ...scale), act.fadeTo(seconds, opacity));
  });
  hero.uiNode.run(...swell, () => playDeathAnimation(hero));
}

function playDeathAnimation(hero: CEntityPlayer): void {
  hero.skel_die.node.active = true;
  hero.skel_die.play('idle');
  hero.uiNode.active = false;
  if (hero.shadow) hero.shadow.active = false;
}

export function dieIfDeadly(hero: CEntityPlayer, enemy: EntityEnemy): void {
  if (!GValue.EntityWorld.isGoldLevel && isAliveAndAwake(enemy)) die(hero);
}

export function offerReviveOrLose(hero: CEntityPlayer): void {
  const world = GValue.EntityWorld;
  hero.node.active = false;
  // the touch blocker of a boss's introduction may still be there, and would block the popups that follow
  world.shieldNode.active = false;
  const lose = () => world.addPanelOver(false);
  if (world.isReviveAble()) world.addPanelRevive(lose, () => revive(hero));
  else lose();
}

/** Shows the hero again, but `isDead` stays true until `finishRevive` sets it to false. */
export function revive(hero: CEntityPlayer): void {
  const world = GValue.EntityWorld;
  world.reviveCount++;
  hero.moveTouch?.init(hero);
  hero.touchAble = !world.isIntroducingBoss; // `resumeFight` allows dragging again

  showBody(hero, { scale: 0.7 });
  hero.invincible = true;
  hero.invincibleTime = INVINCIBLE_SECONDS;
  hero.uiNode.run(act.scaleTo(4 * frameTime, 1.4), act.scaleTo(5 * frameTime, 1));
  GAudio.playSound(Enum_Audio.revive);

  const showRingsAndBlink = () => {
    for (const holder of hero.ringHolders()) holder.revive();
    hero.updateState(hero.stateCom.state);
    hero.skinSpr.node.runTagged(BLINK_TAG, act.forever(act.fadeTo(0.08, 10), act.fadeTo(0.08, 255)));
  };
  hero.after(0, () => hero.playReviveAnim());
  hero.after(8 * frameTime, () => finishRevive(hero));
  hero.after(15 * frameTime, showRingsAndBlink);
}

function showBody(hero: CEntityPlayer, { scale = 1 } = {}): void {
  hero.node.active = true;
  hero.skel_die.node.active = false;
  if (hero.shadow) hero.shadow.active = true;
  Object.assign(hero.uiNode, { active: true, x: 0, y: 0, opacity: 255, scaleX: scale, scaleY: scale });
}

/** Makes a dead hero look alive, with hidden knife rings: a gold stage counts as won even after the hero's death. */
export function showAlive(hero: CEntityPlayer): void {
  showBody(hero);
  for (const { holder } of hero.rings) {
    if (!holder) continue;
    holder.revive();
    holder.node.stop();
    Object.assign(holder.node, { scaleX: 0, scaleY: 0 });
  }
}

/** Sends out the shock wave. Then the battle goes on, with the hero in the strong state. */
function finishRevive(hero: CEntityPlayer): void {
  const damage = Number(GConfig.getGbData(Enum_Gb.ReviveAtk)) * hero.initAttack;
  const struck = pushEnemiesAway(hero);
  for (const enemy of struck) enemy.hurtByPlayerRevive(damage);

  const secondsToWait = struck.length > 0 ? 0.4 : 0;
  hero.after(secondsToWait, () => {
    hero.isDead = false;
    const seconds = Number.parseInt(GConfig.getGbData(Enum_Gb.ReviveStrongTime), 10);
    hero.stateCom.onProp(PropType.Strong, Number.isNaN(seconds) ? STRONG_SECONDS : seconds);
  });
}

/** Pushes enemies in reach, except bosses, towards the edge of the reach. Also returns those that can't be pushed. */
export function pushEnemiesAway(hero: CEntityPlayer): EntityEnemy[] {
  const reach = hero.radius + SHOCK_REACH;
  const centre = hero.getPositionForMap();
  const inReach = GValue.EntityWorld.Enemys.filter(({ isBoss, node }) => !isBoss && distance(centre, node) <= reach);

  for (const enemy of inReach) {
    const { node } = enemy;
    const distanceNow = distance(centre, node);
    if (distanceNow === 0 || !canBePushed(enemy)) continue;
    const growth = reach / distanceNow - 1;
    node.run(act.moveBy(PUSH_SECONDS, (node.x - centre.x) * growth, (node.y - centre.y) * growth));
  }
  return inReach;
}

const canBePushed = (enemy: EntityEnemy) =>
  !enemy.hasAttribution(EnemyAttr.Enter) &&
  !enemy.hasAttribution(EnemyAttr.TrackOnce) &&
  enemy.getMoveType() !== EnemyMoveType.Static;

export function updateInvincibility(hero: CEntityPlayer, dt: number): void {
  hero.invincibleTime -= dt;
  if (hero.invincibleTime >= 0) return;

  hero.invincible = false;
  hero.skinSpr.node.stop(BLINK_TAG);
  hero.skinSpr.node.opacity = 255;
}
