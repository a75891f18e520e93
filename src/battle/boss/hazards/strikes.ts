/** Attacks on a marked point of the ground: ice that bursts out of it, and a missile that falls on it. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addWarning, type WarningOptions } from '../warning';
import { addFrameAnimation } from './frames';

/** Radius of the deadly circle, as a share of the warning image's width. */
export const DEADLY_SHARE = 0.4;
/** Height from which the missile falls, in map units, and seconds that the fall takes. */
const FALL_HEIGHT = 1200;
const FALL_SECONDS = 10 * frameTime;

/** The three blasts of a missile: position, largest random offset, scale, and seconds after the landing. */
const blasts = [
  { x: -80, y: -80, spread: 20, scale: 0.6, wait: 0 },
  { x: 50, y: 30, spread: 20, scale: 0.7, wait: 0.15 },
  { x: 0, y: 0, spread: 0, scale: 1, wait: 0.1 },
];

function prepareStrike(
  ground: Node,
  world: Vec2,
  scale: number,
  frame: string,
  times: WarningOptions,
): [hazard: Node, collider: Collider] {
  const hazard = addNode(ground, 'strike', { ...ground.toLocal(world), scale });
  const warning = addWarning(hazard, GValue.Atlas_Game, frame, times);
  const collider = addCollider(hazard, 'otherKnife', circle(DEADLY_SHARE * warning.width), E_CTag.Boss_IceStab);
  collider.enabled = false;
  return [hazard, collider];
}

function addCrack(hazard: Node, frame: string): Node {
  const crack = addImage(hazard, frame, { name: 'crack', y: -30, opacity: 0 });
  crack.run(act.fadeTo(0.2, 255));
  return crack;
}

/** `warn`: seconds until the ice bursts out of the ground. `active`: seconds for which the ice is then deadly. */
export function addIceStab(ground: Node, skin: string, world: Vec2, scale: number, warn: number, active: number): void {
  const [hazard, collider] = prepareStrike(ground, world, scale, 'enemy_warning', { hold: warn });
  let crack: Node;
  let ice: Skeleton;

  const stab = () => {
    collider.enabled = true;
    crack = addCrack(hazard, 'groundflaw');
    const onLoaded = () => ice.queueLoop('idle_1');
    ice = GFunc.create_skel(addNode(hazard, 'ice'), 'skel_ice_stab', 'show_1', { skin, onLoaded });
  };
  const retreat = () => {
    collider.enabled = false;
    ice.play('hide_1');
    crack.destroy();
    GAudio.playSound(Enum_Audio.iceGlandHide);
  };
  const secondsToRetreat = 2;
  hazard.run(act.wait(warn), stab, act.wait(active), retreat, act.wait(secondsToRetreat), act.destroySelf);
}

/** `warn`: seconds until the missile falls. `active`: seconds from then until the strike is no longer deadly. */
export function addMissile(ground: Node, world: Vec2, scale: number, warn: number, active: number): void {
  const [hazard, collider] = prepareStrike(ground, world, scale, 'missile_warning', {
    hold: warn + FALL_SECONDS + 5 * frameTime,
    fadeOut: 5 * frameTime,
  });
  const { x, y } = hazard;
  let isOver = false;
  let crack: Node | null = null;

  const land = () => {
    // a short strike may be over before the missile lands
    collider.enabled = !isOver;
    crack = addCrack(hazard, 'missile_groundflaw');
    for (const blast of blasts) addBlast(hazard, blast);
  };
  const fall = () => {
    const missile = addImage(ground, 'missile', { x, y: y + FALL_HEIGHT, anchorY: 0, z: 9999 });
    missile.run(act.moveTo(FALL_SECONDS, x, y), land, act.destroySelf);
  };
  const end = () => {
    isOver = true;
    collider.enabled = false;
  };
  const fadeCrack = () => crack?.run(act.fadeTo(8 * frameTime, 0));

  const untilCrackFades = act.wait(1);
  const untilRemoval = act.wait(1);
  hazard.run(act.wait(warn), fall, act.wait(active), end, untilCrackFades, fadeCrack, untilRemoval, act.destroySelf);
}

function addBlast(hazard: Node, { x, y, spread, scale, wait }: (typeof blasts)[number]): void {
  const range = { x: 0, y: spread };
  const offset = KVTools.getRandomVec2(range, range);
  const burst = () => {
    const at = { x: x + offset.x, y: y + offset.y };
    addFrameAnimation(hazard, GValue.Atlas_Game, 'mlb_', { count: 8, loops: 1, ...at, scale });
    GAudio.playSound(Enum_Audio.bossScorpionBomb);
  };
  hazard.run(act.wait(wait), burst);
}
