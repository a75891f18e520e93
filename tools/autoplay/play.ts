/** Plays one stage like a human: from the home screen through the battle and back to the home screen. */
import { expected } from '../../data/balance';
import { liveBosses } from '../../src/battle/boss/live';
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
  /** How the battle ended; if it is stuck, what it waits for. */
  by: string;
  /** Seconds of game time: the whole battle, and the boss fight alone (null without a boss). The fight begins after the
   *  boss card or with the banner. */
  seconds: number;
  fight: number | null;
  /** Longest time in seconds without an enemy in view, except in boss fights. `five`: the second when five came in view. */
  alone: number;
  five: number | null;
  deaths: readonly Death[];
  revives: number;
  knives: number;
  /** Share of the damage to enemies that knives did, from 0 to 1. */
  cut: number;
  /** By how many nodes the scene has grown since the battle began. */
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
  /** Gold that the player got for the stage. */
  gold: number;
  /** Upgrade levels of the knives and of the second weapon, and the name of that weapon ("" without one). */
  level: number;
  second: number;
  weapon: string;
  /** On how many days the player has opened the game so far. */
  day: number;
  /** Number of knife rings, and the allies that come along in every stage, like "2*3". */
  rings: number;
  allies: string;
  expected: { seconds: number; knives: number; gold: number; level: number };
  errors: string[];
  /** Milliseconds that the game logic took in a frame: median, 99th percentile and longest. */
  median: number;
  late: number;
  slowest: number;
}

/** Seconds between two looks at the screen. */
const GLANCE = 0.1;
/** Seconds between two counts of the enemies in view. */
const COUNT = 0.25;
/** A battle that takes more seconds than LONGEST counts as stuck, and so does a change of screens longer than WAY. */
const LONGEST = 400;
const WAY = 60;
/** If no popup has opened for this many seconds, the home screen is ready. */
const CALM = 3;

/** Runs the game until `look` returns true. Returns false after `seconds`, or if `tick` returns false. */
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

/** Closes all popups of the home screen, until a stage can be started. Returns false if that takes too long. */
export function arrive(phone: Phone): boolean {
  const menus = new Menus(phone);
  let calmSince = Number.POSITIVE_INFINITY;
  return stepUntil(phone, 2 * WAY, (sight) => {
    const isCalm = !menus.answer(sight) && !menus.closePage() && menus.startButton !== null;
    calmSince = isCalm ? Math.min(calmSince, phone.seconds) : Number.POSITIVE_INFINITY;
    return phone.seconds > calmSince + CALM;
  });
}

/** Buys upgrades, and selects a second weapon: the given one, or the newest. Returns false if the start button doesn't come
 *  back. */
export function shop(phone: Phone, { buy, weapon }: Choice): boolean {
  const menus = new Menus(phone);
  const shopping = new Shopping(phone, menus, buy, weapon);
  return stepUntil(phone, 2 * WAY, (sight) => !menus.answer(sight) && shopping.go());
}

export interface Habits {
  seed: number;
  /** Frames a second. */
  frames: number;
  slow: boolean;
  /** The spot where the hero stands for the whole battle. */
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

function fight(phone: Phone, { seed, frames, slow, still }: Habits): Battle {
  const world = GValue.EntityWorld;
  const menus = new Menus(phone);
  const thumb = new Thumb(phone, seed, slow ? 'slow' : 'usual', still);
  const witness = new Witness(phone);
  const dt = 1 / frames;
  /** Whether the centre of a thing is in the view. */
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
    if (world.encounter.row && !world.introduces) fightSince ??= battle.seconds;
    if (world.m_gameStart && !world.m_gameOver) {
      nodes ||= sight.nodes;
      battle.grown = sight.nodes - nodes;
    }
    if (world.m_gameStart && !world.m_gameOver && battle.seconds >= counted + COUNT) {
      counted += COUNT;
      const near = sight.things.filter((thing) => (thing.kind === 'enemy' || thing.kind === 'boss') && isInside(thing));
      if (near.length > 0 || world.encounter.running) aloneSince = battle.seconds;
      if (near.length >= 5) battle.five ??= battle.seconds;
      battle.alone = Math.max(battle.alone, battle.seconds - aloneSince);
    }
    witness.remember(sight);
    if (battle.seconds >= told + 1) {
      told = battle.seconds;
      phone.tell(`${thumb.describe(sight)}, ${battle.knives} knives`);
    }
    if (menus.answer(sight)) thumb.lift();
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
    menus.answer(sight);
    return false;
  });
}

/** Everything that keeps the battle from ending. */
function whatIsLeft(): string {
  const { Enemys, mapMgr, waves, encounter, player, inGuide } = GValue.EntityWorld;
  const bosses = liveBosses().length;
  const places = Enemys.slice(0, 3).map(({ node, data }) => {
    const { x, y } = node.toWorld();
    return `${data.cData?.id} at ${Math.round(x)},${Math.round(y)}`;
  });
  return [
    `${Enemys.length} enemies (${places.join('; ')})`,
    bosses > 0 && `${bosses} bosses`,
    encounter.running && 'the encounter',
    !mapMgr.mapOver && 'the map',
    player.isDead && 'a dead hero',
    !player.touchAble && 'a hero that cannot be dragged',
    inGuide && 'a card',
    !waves.over && 'a wave',
  ]
    .filter(Boolean)
    .join(', ');
}
