/** Plays one stage: from the home screen through the battle and back to the home screen. Also buys upgrades there. */
import { planFor } from '../../data/balance';
import { registeredBosses } from '../../src/battle/boss/live';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import type { PanelOver } from '../../src/result/PanelOver';
import { TData } from '../../src/save/TData';
import { damage } from './damage';
import { COUNT_INTERVAL, type Count, type Emptiness, measureEmptiness } from './enemyCounts';
import { Eyes, type Sight, type Thing } from './eyes';
import { Menus } from './menus';
import type { Phone } from './Phone';
import type { fixedSpots } from './places';
import { type Choice, weaponName } from './record';
import { Shopping } from './Shopping';
import { Thumb } from './Thumb';
import { type Death, describeDeath, Witness } from './Witness';

interface Battle extends Emptiness {
  end: 'won' | 'lost' | 'stuck';
  /** How the battle ended, or why it counts as stuck. */
  by: string;
  /** Seconds of game time: the whole battle, and the boss fight without its first boss card (null if none began). */
  seconds: number;
  bossSeconds: number | null;
  deaths: readonly Death[];
  revives: number;
  kills: number;
  knives: number;
  /** Share of the damage to enemies that knives did, from 0 to 1. Most bosses don't count. */
  knifeShare: number;
  /** By how many nodes the scene grew during the battle, not counting the children of inactive nodes. */
  addedNodes: number;
}
const noBattle: Battle = {
  end: 'stuck',
  by: '',
  seconds: 0,
  bossSeconds: null,
  ...measureEmptiness([]),
  deaths: [],
  revives: 0,
  kills: 0,
  knives: 0,
  knifeShare: 0,
  addedNodes: 0,
};

export interface Result extends Battle {
  stage: number;
  gold: number;
  /** Upgrade levels of the knives and of the second weapon, and the name of that weapon ("" without one). */
  level: number;
  second: number;
  weapon: string;
  /** On how many days the player has played so far. */
  day: number;
  /** Number of knife rings. `allies`: those that come along in every stage, like "2*3" for allies 2 and 3. */
  rings: number;
  allies: string;
  expected: { seconds: number; knives: number; gold: number; level: number };
  errors: string[];
  /** Milliseconds that the game logic took in a frame: median, 99th percentile and longest. */
  median: number;
  percentile99: number;
  slowest: number;
}

/** Seconds between two looks at the screen. */
const LOOK_INTERVAL = 0.1;
/** Seconds until the player gives up: in a battle (in game time), in a change of screens, and on the home screen. */
const LONGEST_BATTLE = 900;
const LONGEST_CHANGE = 60;
const LONGEST_AT_HOME = 120;
/** When START has been free for this many seconds, with no popup to close, the home screen is ready. */
const CALM_SECONDS = 3;

/** Runs the game until `look` returns true. Returns false after `seconds`, or when `beforeFrame` returns false. */
function runUntil(
  phone: Phone,
  seconds: number,
  look: (sight: Sight) => boolean,
  beforeFrame: () => boolean = () => true,
  eyes = new Eyes(phone),
): boolean {
  const end = phone.seconds + seconds;
  let nextLook = 0;
  while (phone.seconds < end && beforeFrame()) {
    if (phone.seconds >= nextLook) {
      nextLook = phone.seconds + LOOK_INTERVAL;
      if (look(eyes.look())) return true;
    }
    phone.tick();
  }
  return false;
}

/** Presses buttons of popups until none is left and START is free. Returns false if that takes too long. With `videos`
 *  it also accepts the gifts of the home screen. */
export function closeHomePopups(phone: Phone, { videos }: Pick<Habits, 'videos'>): boolean {
  const menus = new Menus(phone, videos);
  let calmSince = Number.POSITIVE_INFINITY;
  return runUntil(phone, LONGEST_AT_HOME, (sight) => {
    const isClosing = menus.pressPopupButton(sight) || menus.closePage() || menus.openGift();
    const isCalm = !isClosing && menus.startButton !== null;
    calmSince = isCalm ? Math.min(calmSince, phone.seconds) : Number.POSITIVE_INFINITY;
    return phone.seconds > calmSince + CALM_SECONDS;
  });
}

/** Buys upgrades, and may select another second weapon (see `Shopping`). Returns false if that takes too long. */
export function buyUpgrades(phone: Phone, { buy, weapon, videos }: Choice & Pick<Habits, 'videos'>): boolean {
  const menus = new Menus(phone, videos);
  const shopping = new Shopping(phone, menus, buy, weapon);
  return runUntil(phone, LONGEST_AT_HOME, (sight) => !menus.pressPopupButton(sight) && shopping.tryToFinish());
}

export interface Habits {
  seed: number;
  /** Frames per second. */
  frames: number;
  /** Whether the player reacts faster than a person, and never misses its aim (see `styles`). */
  quick?: boolean;
  slow: boolean;
  /** Whether the player accepts every offer for a video. */
  videos?: boolean;
  /** Where the player keeps the hero in battles; if left out, the hero moves about. */
  fixedSpot?: keyof typeof fixedSpots;
}

/** Plays the stage that the home screen offers. */
export function playStage(phone: Phone, habits: Habits): Result {
  const isHomeReady = closeHomePopups(phone, habits);
  const { stage, gold: goldBefore } = TData.LastData;
  const planned = planFor(stage);
  const [, , knivesAtEnd] = planned.knives;
  const weapon = TData.getCurSubFun();
  const equipment = {
    level: TData.getPropertyLv(Enum_PropertyId.ArmsMain),
    second: weapon > 0 ? TData.getPropertyLv_Sub(weapon) : 0,
    weapon: weapon > 0 ? weaponName(weapon) : '',
    day: TData.loginDay,
    rings: 1 + Number(TData.hasEdgeKnife()) + Number(TData.hasSideKnife()),
    allies: [TData.getHasFriend() && 2, TData.getHasFriend3() && 3].filter(Boolean).join('*'),
  };

  phone.times = [];
  const hasStarted = isHomeReady && leaveHomeScreen(phone);
  const reason = isHomeReady ? 'START does nothing' : 'the home screen is not ready';
  const battle = hasStarted ? fight(phone, habits) : { ...noBattle, by: reason };
  const times = [...phone.times].sort((a, b) => a - b);

  const isBack = battle.end === 'stuck' || goHome(phone, habits);
  // read now, because popups on the home screen may pay gold, too
  const earned = TData.getGold() - goldBefore;
  if (isBack) closeHomePopups(phone, habits);
  const errors = [...phone.errors];
  phone.errors.clear();

  return {
    stage,
    ...battle,
    ...(!isBack && { end: 'stuck', by: 'the home screen does not come back' }),
    gold: earned,
    ...equipment,
    expected: { ...planned, knives: knivesAtEnd },
    errors,
    median: times[Math.floor(times.length / 2)] ?? 0,
    percentile99: times[Math.floor(0.99 * times.length)] ?? 0,
    slowest: times.at(-1) ?? 0,
  };
}

function leaveHomeScreen(phone: Phone): boolean {
  const menus = new Menus(phone);
  const world = GValue.EntityWorld;
  const hasLeft = () => world.m_gameClick;
  return runUntil(phone, LONGEST_CHANGE, () => {
    if (!hasLeft()) menus.pressStart();
    return hasLeft();
  });
}

function fight(phone: Phone, { seed, frames, quick, slow, fixedSpot }: Habits): Battle {
  const world = GValue.EntityWorld;
  const menus = new Menus(phone);
  const thumb = new Thumb(phone, quick ? 'quick' : 'person', seed, slow ? 'slow' : 'usual', fixedSpot);
  const witness = new Witness(phone);
  const frameTime = 1 / frames;
  const battle: Battle = { ...noBattle };
  const isRunning = () => world.m_gameStart && !world.m_gameOver;
  let secondsOutside = 0;
  let lastReport = 0;
  let nodesBefore = 0;
  let bossSince: number | null = null;
  const counts: Count[] = [];
  Object.assign(damage, { all: 0, knives: 0 });

  const isCentreInView = ({ body: { x, y } }: Thing) => {
    const { width, height } = phone.engine.view;
    return x > 0 && x < width && y > 0 && y < height;
  };
  const countEnemiesInView = ({ things }: Sight) => {
    const enemies = things.filter(({ kind }) => kind === 'enemy' || kind === 'boss').filter(isCentreInView);
    counts.push({ enemies: enemies.length, isBossFight: world.encounter.isRunning });
  };

  const look = (sight: Sight): boolean => {
    if (world.encounter.row && !world.isIntroducingBoss) bossSince ??= battle.seconds;
    if (isRunning()) {
      nodesBefore ||= sight.nodes;
      battle.addedNodes = sight.nodes - nodesBefore;
    }
    const nextCount = (counts.length + 1) * COUNT_INTERVAL;
    if (isRunning() && battle.seconds >= nextCount) countEnemiesInView(sight);
    witness.remember(sight);
    if (battle.seconds >= lastReport + 1) {
      lastReport = battle.seconds;
      phone.tell(`${thumb.describeSight(sight)}, ${battle.knives} knives`);
    }

    if (menus.pressPopupButton(sight)) thumb.lift();
    else thumb.chooseGoal(sight);

    const resultNode = sight.popups.find(({ name }) => name === 'PanelOver');
    const result = resultNode?.get('PanelOver') as PanelOver | undefined;
    if (!result) return false;
    battle.end = result.outcome.won ? 'won' : 'lost';
    return true;
  };

  const beforeFrame = () => {
    if (isRunning()) {
      battle.seconds += frameTime * GValue.PauseSlowRatio;
      battle.knives = world.player.getKnivesCount();
    } else secondsOutside += frameTime;

    if (world.dieCount > battle.deaths.length) {
      const death = witness.findKiller();
      battle.deaths = [...battle.deaths, death];
      phone.tell(`the hero dies, killed by ${describeDeath(death)}`);
    }
    if (!menus.isBusy) thumb.move(frameTime);
    return battle.seconds < LONGEST_BATTLE && secondsOutside < LONGEST_CHANGE;
  };

  runUntil(phone, Number.POSITIVE_INFINITY, look, beforeFrame, new Eyes(phone, { knowsFans: !quick }));
  thumb.lift();

  Object.assign(battle, measureEmptiness(counts));
  battle.revives = world.reviveCount;
  battle.kills = world.gameUI.killCount;
  battle.knifeShare = damage.knives / (damage.all || 1);
  if (bossSince !== null) battle.bossSeconds = battle.seconds - bossSince;
  battle.by = howItEnded(battle.end, world, menus);
  return battle;
}

function howItEnded(end: Battle['end'], world: CEntityWorld, menus: Menus): string {
  if (end === 'lost') return 'death';
  if (end === 'won') {
    if (menus.pressed.has('PanelNew')) return 'new weapon';
    return world.hasBoss ? 'boss' : 'stage cleared';
  }
  if (world.m_gameOver) return 'no result is shown';
  return world.m_gameStart ? `waits for ${whatBattleWaitsFor()}` : 'the battle does not begin';
}

function goHome(phone: Phone, { videos }: Habits): boolean {
  const menus = new Menus(phone, videos);
  const oldWorld = GValue.EntityWorld;
  return runUntil(phone, LONGEST_CHANGE, (sight) => {
    const isHome = GValue.EntityWorld !== oldWorld && GValue.HomeUI !== null;
    if (!isHome) menus.pressPopupButton(sight);
    return isHome;
  });
}

function whatBattleWaitsFor(): string {
  const { Enemys, mapMgr, waves, encounter, player, inGuide } = GValue.EntityWorld;
  const bosses = registeredBosses().length;
  const places = Enemys.slice(0, 3).map(({ node, data }) => {
    const { x, y } = node.toWorld();
    return `${data.cData?.id} at ${Math.round(x)},${Math.round(y)}`;
  });

  return [
    `${Enemys.length} enemies (${places.join('; ')})`,
    bosses > 0 && `${bosses} bosses`,
    encounter.isRunning && 'the end of the boss fight',
    !mapMgr.mapOver && 'the end of the map',
    player.isDead && "the dead hero's return",
    !player.touchAble && 'a hero that can be dragged',
    inGuide && 'a tap on a popup',
    !waves.isOver && 'the next wave',
  ]
    .filter(Boolean)
    .join(', ');
}
