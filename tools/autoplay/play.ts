/** One stage as a player goes through it: from the start button to the next home screen. */
import { expected } from '../../data/balance';
import { bossesInBattle } from '../../src/battle/boss/live';
import { Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import type { PanelOver } from '../../src/result/PanelOver';
import { TData } from '../../src/save/TData';
import { damage } from './damage';
import { Eyes, type Sight, type Thing } from './eyes';
import { Menus } from './menus';
import type { Phone } from './Phone';
import type { places } from './places';
import { type Choice, weaponName } from './record';
import { Shopping } from './Shopping';
import { Thumb } from './Thumb';
import { type Death, describe, Witness } from './Witness';

interface Battle {
  end: 'won' | 'lost' | 'stuck';
  /** By which way it ended, or what it waits for. */
  by: string;
  /** In its own time: all of it, and the fight with its boss, from the end of the card that explains it, or from the
   *  banner that announces it. */
  seconds: number;
  fight: number | null;
  /** The longest time without anyone in sight, before a boss, and the first second with five of them. */
  alone: number;
  five: number | null;
  deaths: readonly Death[];
  revives: number;
  knives: number;
  /** Share of the damage that knives did to the crowd. */
  cut: number;
  /** Nodes that the scene has more at the end than at the beginning. */
  grown: number;
}
const peace: Battle = {
  end: 'stuck',
  by: '',
  seconds: 0,
  fight: null,
  alone: 0,
  five: null,
  deaths: [],
  revives: 0,
  knives: 0,
  cut: 0,
  grown: 0,
};

export interface Result extends Battle {
  stage: number;
  /** Paid for the stage. */
  gold: number;
  /** Levels of knives and second weapon, and the weapon worn, "" for none. */
  level: number;
  second: number;
  weapon: string;
  /** Of the career: the days on which the game was opened. */
  day: number;
  /** What the calendar has given for good: rings of knives, and those who always come along, like "2*3". */
  rings: number;
  allies: string;
  expected: { seconds: number; knives: number; gold: number; level: number };
  errors: string[];
  /** Milliseconds of its frames: half of them take less than the first, all but one in a hundred less than the second. */
  median: number;
  late: number;
  slowest: number;
}

/** Seconds between two looks at the screen. */
const GLANCE = 0.1;
/** Seconds between two counts of those in sight: who is cut as soon as it looks in hardly counts. */
const COUNT = 0.25;
/** Seconds of battle after which a stage counts as one that cannot end, and those for any way between screens. */
const LONGEST = 400;
const WAY = 60;
/** Seconds without a new card after which the home screen has nothing more to say. */
const CALM = 3;

/** Steps until `look` is content; false when that takes longer than so many seconds, or `tick` says no. */
function stepUntil(
  phone: Phone,
  seconds: number,
  look: (sight: Sight) => boolean,
  tick: () => boolean = () => true,
): boolean {
  const eyes = new Eyes(phone);
  const end = phone.seconds + seconds;
  for (let next = 0; phone.seconds < end && tick(); phone.tick()) {
    if (phone.seconds < next) continue;
    next = phone.seconds + GLANCE;
    if (look(eyes.look())) return true;
  }
  return false;
}

/** Answers what the home screen asks, until it can be left. False when it never comes to that. */
export function arrive(phone: Phone): boolean {
  const menus = new Menus(phone);
  let calmSince = Number.POSITIVE_INFINITY;
  return stepUntil(phone, 2 * WAY, (sight) => {
    const isCalm = !menus.pressPopupButton(sight) && !menus.closePage() && menus.startButton !== null;
    calmSince = isCalm ? Math.min(calmSince, phone.seconds) : Number.POSITIVE_INFINITY;
    return phone.seconds > calmSince + CALM;
  });
}

/** Buys upgrades and puts on a second weapon: the given one, or the last that is there. False when it finds no way back
 *  to the start button. */
export function shop(phone: Phone, { buy, weapon }: Choice): boolean {
  const menus = new Menus(phone);
  const shopping = new Shopping(phone, menus, buy, weapon);
  return stepUntil(phone, 2 * WAY, (sight) => !menus.pressPopupButton(sight) && shopping.go());
}

export interface Habits {
  seed: number;
  /** Frames a second. */
  frames: number;
  slow: boolean;
  /** It keeps the hero there. */
  still?: keyof typeof places;
}

/** Plays the stage that the home screen offers. */
export function playStage(phone: Phone, habits: Habits): Result {
  const isHome = arrive(phone);
  const { stage, gold } = TData.LastData;
  const due = expected(stage);
  const weapon = TData.getCurSubFun();
  const worn = {
    level: TData.getPropertyLv(Enum_PropertyId.ArmsMain),
    second: weapon > 0 ? TData.getPropertyLv_Sub(weapon) : 0,
    weapon: weapon > 0 ? weaponName(weapon) : '',
    day: TData.loginDay,
    rings: 1 + Number(TData.hasEdgeKnife()) + Number(TData.hasSideKnife()),
    allies: [TData.getHasFriend() && 2, TData.getHasFriend3() && 3].filter(Boolean).join('*'),
  };
  phone.times = [];

  const isOff = isHome && pressStart(phone);
  const battle = isOff ? fight(phone, habits) : { ...peace, by: isHome ? 'no way from home' : 'no home screen' };
  const times = [...phone.times].sort((a, b) => a - b);
  const isBack = battle.end === 'stuck' || goHome(phone);
  const paid = TData.getGold() - gold;
  if (isBack) arrive(phone);
  const errors = [...phone.errors];
  phone.errors.clear();
  return {
    stage,
    ...battle,
    ...(!isBack && { end: 'stuck', by: 'no way home' }),
    gold: paid,
    ...worn,
    expected: { ...due, knives: due.knives[2] },
    errors,
    median: times[Math.floor(times.length / 2)] ?? 0,
    late: times[Math.floor(0.99 * times.length)] ?? 0,
    slowest: times.at(-1) ?? 0,
  };
}

function pressStart(phone: Phone): boolean {
  const menus = new Menus(phone);
  const world = GValue.EntityWorld;
  return stepUntil(phone, WAY, () => {
    if (!world.m_gameClick) menus.pressStart();
    return world.m_gameClick;
  });
}

/** From the start button to the result. */
function fight(phone: Phone, { seed, frames, slow, still }: Habits): Battle {
  const world = GValue.EntityWorld;
  const menus = new Menus(phone);
  const thumb = new Thumb(phone, seed, slow ? 'slow' : 'usual', still);
  const witness = new Witness(phone);
  const dt = 1 / frames;
  /** More of it than the rim is in the view. */
  const isInside = ({ body: { x, y } }: Thing) => {
    const { width, height } = phone.engine.view;
    return x > 0 && x < width && y > 0 && y < height;
  };
  const battle: Battle = { ...peace };
  let waited = 0;
  let told = 0;
  let counted = 0;
  let nodes = 0;
  let fightSince: number | null = null;
  let aloneSince = 0;
  Object.assign(damage, { all: 0, knives: 0 });
  const look = (sight: Sight): boolean => {
    if (world.encounter.row && !world.isIntroducingBoss) fightSince ??= battle.seconds;
    if (world.m_gameStart && !world.m_gameOver) {
      nodes ||= sight.nodes;
      battle.grown = sight.nodes - nodes;
    }
    if (world.m_gameStart && !world.m_gameOver && battle.seconds >= counted + COUNT) {
      counted += COUNT;
      const near = sight.things.filter((thing) => (thing.kind === 'enemy' || thing.kind === 'boss') && isInside(thing));
      if (near.length > 0 || world.encounter.isRunning) aloneSince = battle.seconds;
      if (near.length >= 5) battle.five ??= battle.seconds;
      battle.alone = Math.max(battle.alone, battle.seconds - aloneSince);
    }
    witness.remember(sight);
    if (battle.seconds >= told + 1) {
      told = battle.seconds;
      phone.tell(`${thumb.describe(sight)}, ${battle.knives} knives`);
    }
    if (menus.pressPopupButton(sight)) thumb.lift();
    else thumb.think(sight);
    const over = sight.cards.find(({ name }) => name === 'PanelOver')?.get('PanelOver') as PanelOver | undefined;
    if (!over) return false;
    battle.end = over.outcome.won ? 'won' : 'lost';
    return true;
  };
  const tick = () => {
    if (world.m_gameStart && !world.m_gameOver) {
      battle.seconds += dt * GValue.PauseSlowRatio;
      battle.knives = world.player.getKnivesCount();
    } else waited += dt;
    if (world.dieCount > battle.deaths.length) {
      const death = witness.tell();
      battle.deaths = [...battle.deaths, death];
      phone.tell(`the hero dies: ${describe(death)}`);
    }
    if (!menus.isBusy) thumb.move(dt);
    return battle.seconds < LONGEST && waited < WAY;
  };
  stepUntil(phone, Number.POSITIVE_INFINITY, look, tick);
  thumb.lift();
  battle.revives = world.reviveCount;
  battle.cut = damage.knives / (damage.all || 1);
  if (fightSince !== null) battle.fight = battle.seconds - fightSince;
  if (battle.end === 'stuck')
    battle.by = world.m_gameOver ? 'no result' : world.m_gameStart ? whatIsLeft() : 'the battle does not begin';
  else if (battle.end === 'lost') battle.by = 'death';
  else battle.by = menus.pressed.has('PanelNew') ? 'new weapon' : world.hasBoss ? 'boss' : 'all fallen';
  return battle;
}

function goHome(phone: Phone): boolean {
  const menus = new Menus(phone);
  const world = GValue.EntityWorld;
  return stepUntil(phone, WAY, (sight) => {
    if (GValue.EntityWorld !== world && GValue.HomeUI !== null) return true;
    menus.pressPopupButton(sight);
    return false;
  });
}

/** Why a battle goes on and on. */
function whatIsLeft(): string {
  const { Enemys, mapMgr, waves, encounter, player, inGuide } = GValue.EntityWorld;
  const bosses = bossesInBattle().length;
  const places = Enemys.slice(0, 3).map(({ node, data }) => {
    const { x, y } = node.toWorld();
    return `${data.cData?.id} at ${Math.round(x)},${Math.round(y)}`;
  });
  return [
    `${Enemys.length} enemies (${places.join('; ')})`,
    bosses > 0 && `${bosses} bosses`,
    encounter.isRunning && 'the encounter',
    !mapMgr.mapOver && 'the map',
    player.isDead && 'a dead hero',
    !player.touchAble && 'a hero that cannot be dragged',
    inGuide && 'a card',
    !waves.isOver && 'a wave',
  ]
    .filter(Boolean)
    .join(', ');
}
