/** One stage as a player goes through it: from the start button to the next home screen. */
import { expected } from '../../data/balance';
import { bossKinds } from '../../src/battle/boss/kinds';
import { liveBosses } from '../../src/battle/boss/live';
import { GValue } from '../../src/common/GValue';
import { classOf } from '../../src/engine';
import type { PanelOver } from '../../src/result/PanelOver';
import { TData } from '../../src/save/TData';
import { Eyes, type Sight } from './eyes';
import { Menus, Shopping } from './menus';
import type { Phone } from './phone';
import { Thumb } from './thumb';

export interface Result {
  stage: number;
  end: 'won' | 'lost' | 'stuck';
  /** By which way it ended, or what it waits for. */
  by: string;
  /** Of the battle, in its own time. */
  seconds: number;
  deaths: number;
  revives: number;
  knives: number;
  gold: number;
  expected: { seconds: number; knives: number; gold: number };
  errors: string[];
  /** Parts of the game that the stage needs and that do not exist yet. */
  missing: string[];
  /** Nodes that the home screen has more than before. */
  left: number;
  median: number;
  slowest: number;
}

/** Seconds between two looks at the screen. */
const GLANCE = 0.1;
/** Seconds of battle after which a stage counts as one that cannot end, and those for any way between screens. */
const LONGEST = 300;
const WAY = 60;

/** The part that an error speaks of, when it has not been built: a component, or the files of a boss without one. */
function notBuilt(text: string): string | null {
  const [, component, path] = /^(?:not built yet: (\w+)|cannot load \w+ "([^"]+)")/.exec(text) ?? [];
  const boss = bossKinds.find(({ needs }) =>
    needs.some((file) => path === ('atlas' in file ? file.atlas : `skel/${file.skeleton}/${file.skeleton}`)),
  );
  return component ?? (boss && !classOf(boss.component) ? boss.component : null);
}

/** Steps until `done`; false when it takes longer than so many seconds. */
function stepUntil(phone: Phone, seconds: number, look: (sight: Sight) => boolean): boolean {
  const eyes = new Eyes(phone);
  const end = phone.seconds + seconds;
  for (let next = 0; phone.seconds < end; phone.tick()) {
    if (phone.seconds < next) continue;
    next = phone.seconds + GLANCE;
    if (look(eyes.look())) return true;
  }
  return false;
}

/** Answers what the home screen asks, until it can be left. The number of nodes then, or null when it never comes. */
export function arrive(phone: Phone): number | null {
  const menus = new Menus(phone);
  let nodes = 0;
  let calmSince = Number.POSITIVE_INFINITY;
  const isThere = stepUntil(phone, 2 * WAY, (sight) => {
    const isCalm = !menus.answer(sight) && !menus.closePage() && menus.startButton !== null;
    if (!isCalm) calmSince = Number.POSITIVE_INFINITY;
    else calmSince = Math.min(calmSince, phone.seconds);
    nodes = sight.nodes;
    return phone.seconds > calmSince + 1;
  });
  return isThere ? nodes : null;
}

export function shop(phone: Phone, visit: number): void {
  const menus = new Menus(phone);
  const shopping = new Shopping(phone, menus, visit);
  stepUntil(phone, 2 * WAY, (sight) => !menus.answer(sight) && shopping.go());
}

export interface Habits {
  seed: number;
  frames: number;
  slow: boolean;
}

/** Plays the stage that the home screen offers. */
export function playStage(phone: Phone, { seed, frames, slow }: Habits): Result {
  const before = arrive(phone);
  const stage = TData.getStage();
  const gold = TData.getGold();
  const menus = new Menus(phone);
  phone.errors.clear();
  phone.times = [];

  const stuck = (by: string) => ({ ...summary(), end: 'stuck' as const, by });
  const battle = { seconds: 0, knives: 0, deaths: 0, revives: 0 };
  const summary = (): Omit<Result, 'end' | 'by'> => {
    const { seconds, knives, gold: due } = expected(stage);
    const times = phone.times.toSorted((a, b) => a - b);
    const errors = [...phone.errors];
    return {
      stage,
      ...battle,
      gold: TData.getGold() - gold,
      expected: { seconds, knives: knives[2], gold: due },
      errors: errors.filter((text) => notBuilt(text) === null),
      missing: [...new Set(errors.flatMap((text) => notBuilt(text) ?? []))],
      left: 0,
      median: times[Math.floor(times.length / 2)] ?? 0,
      slowest: times.at(-1) ?? 0,
    };
  };

  if (before === null) return stuck('no home screen');
  const world = GValue.EntityWorld;
  const started = stepUntil(phone, WAY, () => {
    menus.pressStart();
    return world.m_gameClick;
  });
  if (!started) return stuck('the start button does nothing');

  const dt = 1 / frames;
  const thumb = new Thumb(phone, seed + stage, slow ? 'slow' : 'usual');
  const eyes = new Eyes(phone);
  let over: PanelOver | null = null;
  let nextLook = 0;
  let told = 0;
  phone.times = [];
  for (let waited = 0; !over; phone.tick()) {
    if (world.m_gameStart && !world.m_gameOver) {
      battle.seconds += dt * GValue.PauseSlowRatio;
      battle.knives = world.player.getKnivesCount();
    } else waited += dt;
    if (battle.seconds > LONGEST) return stuck(whatIsLeft());
    if (waited > WAY) return stuck(world.m_gameStart ? 'no result' : 'the battle does not begin');
    if (phone.seconds >= nextLook) {
      nextLook = phone.seconds + GLANCE;
      const sight = eyes.look();
      if (battle.seconds >= told + 1) {
        told = battle.seconds;
        phone.tell(`${thumb.describe(sight)}, ${battle.knives} knives`);
      }
      if (menus.answer(sight)) thumb.lift();
      else thumb.think(sight);
      over = (sight.cards.find(({ name }) => name === 'PanelOver')?.get('PanelOver') as PanelOver | null) ?? null;
    }
    if (!menus.isBusy) thumb.move(dt);
  }
  thumb.lift();
  battle.deaths = world.dieCount;
  battle.revives = world.reviveCount;
  const { times } = phone;
  const end = over.outcome.won ? 'won' : 'lost';
  const by = menus.pressed.has('PanelNew') ? 'new weapon' : world.hasBoss ? 'boss' : 'all fallen';

  const isHome = stepUntil(phone, WAY, (sight) => {
    menus.answer(sight);
    return GValue.EntityWorld !== world && GValue.HomeUI !== null;
  });
  const after = isHome ? arrive(phone) : null;
  phone.times = times;
  if (after === null) return stuck('no way home');
  return { ...summary(), end, by: end === 'won' ? by : 'death', left: after - before };
}

/** Why a battle goes on and on. */
function whatIsLeft(): string {
  const { Enemys, mapMgr, waves, encounter, player, inGuide } = GValue.EntityWorld;
  const bosses = liveBosses().length;
  const places = Enemys.slice(0, 3).map(({ node, data }) => {
    const { x, y } = node.toWorld();
    return `${data.cData?.id} at ${Math.round(x)},${Math.round(y)}`;
  });
  return [
    `${Enemys.length} enemies (${places.join('; ')})`,
    bosses > 0 && `${bosses} of ${bossKinds.length} boss kinds`,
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
