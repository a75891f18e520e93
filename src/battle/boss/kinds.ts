/** The bosses' interfaces, and a table with the properties of each kind of boss. */
import { BossType, type EnemyAnim } from '../../common/Types';
import type { Component, Node, Vec2 } from '../../engine';
import type { Hit } from '../enemy/events';

/** Anything that weapons and allies can aim at: an enemy, a boss, or a part of a boss. */
export interface Target {
  readonly node: Node;
  /** The node to aim at if it is not `node`: a snake's tail, or the fire giant's head. */
  readonly aimNode?: Node;
  readonly isDead: boolean;
  /** Pooled enemies only: once `ended` is true, the node may belong to another enemy. */
  readonly untilDeath?: { readonly ended: boolean };
  readonly radius: number;
  /** A laser beam ends this far from the point at which it aims. */
  readonly reach: number;
  hurt(kind: number, hit: Hit): void;
  /** A hit by the laser weapon, `angle` in degrees. Targets without this method get the event "hurt" on their node. */
  laserAttack?(damage: number, angle: number): void;
  /** Ends an animation that a hit has started on the target. */
  removeAnim?(anim: EnemyAnim): void;
  getHp?(): number;
  isFullBlood?(): boolean;
}

/** Positions count from the view's centre. */
export interface BossRow {
  readonly id: number;
  readonly type: BossType;
  /** Whether the plain enemies die with this boss. */
  readonly clear: boolean;
  readonly target_pos?: Vec2;
  readonly start_pos?: Vec2;
  readonly end_pos?: Vec2;
}

/** What `world/encounter.ts` needs of a boss. All bosses but the knife boss also implement `Boss`. */
export interface Fighter {
  readonly node: Node;
  readonly isDead: boolean;
  /** The boss's knife ring, which changes layers together with the boss. */
  readonly followWeapon?: { readonly node: Node } | null;
  /** Called when this boss may begin to fight (but see `startsByItself`): from then on, most bosses move or attack. */
  setBossBegin(on: boolean): void;
}

/** What the world, the hero, weapons and other bosses need of a boss. live.ts has the list of these bosses. */
export interface Boss extends Fighter {
  updateGameLogic(dt: number): void;
  /** If true, the boss's touch can kill the hero. `point` is in the coordinates of `hero`; `radius` is the hero's. */
  isPlayerDie(hero: Node, point: Vec2, radius: number): boolean;
  /** Returns the targets for weapons and allies near `world`, a point of the view. Most bosses use `targetsNear`. */
  getListDWLasterTarget(world: Vec2, range: number): Target[];
  /** A hit on the part whose collider has this tag. `kind`: see `CutKind`. `from`: the knife or shot that hits. */
  attack(kind: number, damage: number, tag: number, from?: Node | null): void;
  /** Called for a boss that a dying boss throws out: it flies, and begins to fight where it lands. */
  leapIntoFight?(angle: number): void;
  setDieCall?(call: DieCall): void;
}
/** Called when a forerunner has died. `delay`: seconds until the next boss may come, if no other forerunner is left. */
export type DieCall = (world: Vec2, delay: number) => void;

/** `onCreated` gets a new boss before `addBoss` returns. `onReady` gets it (or a siamese boss's first forerunner) when
 *  it has entered, or has died on its way in. If no boss could be made, `onReady` is called without one. */
export type BossCallback = (boss?: Fighter) => void;
/** Passes only the first call on to `onReady`: most bosses report after their entry, and again when they die. */
export function onlyFirstCall(onReady: BossCallback): BossCallback {
  let isCalled = false;
  return (boss) => {
    if (isCalled) return;
    isCalled = true;
    onReady(boss);
  };
}

/** The component on a boss's node. bosses.ts lists the classes. */
export interface BossComponent extends Component, Boss {
  readonly node: Node;
  init(moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void;
}

export interface BossKind {
  type: BossType;
  layer: 'enemyNode' | 'mapWall';
  /** Order on the layer at first: a higher value is in front. */
  z: number;
  name?: string;
  /** Whether the boss's node is at the view's centre during `init`. */
  centred?: boolean;
  /** Field of the boss's row with its position after `init`. A boss that is thrown out doesn't use it. */
  place?: 'target_pos' | 'start_pos' | 'end_pos';
  /** Collider tags of the parts that knives hit: the first, and the one after the last. No other collider may use them
   *  (see `E_CTag`). Without tags, knives hit the boss like a plain enemy. */
  tags?: readonly [number, number];
  /** Files to load before the stage starts. `into`: field of `GValue` for the atlas. */
  needs: readonly BossFile[];
  /** While its boss card is open, the boss is on it, above the dark overlay and below the text. */
  isOnCard?: boolean;
  /** If a fight without a boss card begins with this boss, the world doesn't call the boss's `setBossBegin`. */
  startsByItself?: boolean;
  /** Searches for the strongest enemies on the screen ignore this boss. */
  isNeverStrongest?: boolean;
}
export type BossFile =
  | {
      atlas: string;
      into: 'Atlas_Snake' | 'Atlas_Test' | 'Atlas_Boss' | 'Atlas_Octopus' | 'Atlas_Siamese' | 'Atlas_Flower';
    }
  | { skeleton: string };

const BOSS_ATLAS: BossFile = { atlas: 'images/boss/package_boss', into: 'Atlas_Boss' };
const skeletons = (...names: readonly string[]): BossFile[] => names.map((skeleton) => ({ skeleton }));
const SPIDER = skeletons('skel_boss_spider');
const SCORPION = skeletons('skel_boss_scorpion', 'skel_scorpion_shine', 'skel_boss_fire_effect');
const SNAKE: readonly BossFile[] = [
  { atlas: 'images/boss/package_snake', into: 'Atlas_Snake' },
  ...skeletons('skel_snake_head_shine'),
];
const ELECTR: readonly BossFile[] = [
  BOSS_ATLAS,
  ...skeletons(
    ...['smoke', 'shine', 'eye_shine', 'ball', 'line', 'die', 'die_smoke'].map((part) => `skel_electr_${part}`),
  ),
];

const onGround = { layer: 'enemyNode', z: 999, place: 'target_pos' } as const;
const onWall = { layer: 'mapWall', z: 999, place: 'target_pos' } as const;

/** The order matters: bosses are updated in this order, and some queries return them in it. */
const kinds: Readonly<Record<keyof typeof BossType, Omit<BossKind, 'type'>>> = {
  Knife: { layer: 'enemyNode', z: 10000, needs: [], isOnCard: true },
  Snake: {
    layer: 'enemyNode',
    z: 9999,
    name: 'BossSnake',
    centred: true,
    tags: [1000, 1101],
    needs: SNAKE,
    isOnCard: true,
    startsByItself: true,
  },
  Circle: {
    layer: 'enemyNode',
    z: 0,
    place: 'start_pos',
    needs: [],
    isOnCard: true,
    startsByItself: true,
    isNeverStrongest: true,
  },
  Fire: {
    layer: 'mapWall',
    z: 999,
    name: 'BossFire',
    centred: true,
    place: 'end_pos',
    tags: [3000, 3001],
    needs: [
      { atlas: 'test/package_test', into: 'Atlas_Test' },
      ...skeletons('skel_boss_fire_effect', 'skel_electr_smoke', 'skel_boss_fire_die'),
    ],
    startsByItself: true,
  },
  Siamese: {
    layer: 'enemyNode',
    z: 999,
    name: 'BossSiamese',
    centred: true,
    tags: [31000, 31001],
    // the files of the bosses that it sends first are needed, too
    needs: [
      ...ELECTR,
      ...SCORPION,
      ...SPIDER,
      ...SNAKE,
      { atlas: 'images/bossSiamese/package_siamese', into: 'Atlas_Siamese' },
      ...skeletons(...['egg', 'smoke', 'merge', 'claw', 'die'].map((part) => `skel_siamese_${part}`)),
    ],
    startsByItself: true,
  },
  Electr: {
    ...onGround,
    name: 'BossElectr',
    centred: true,
    tags: [1200, 1300],
    needs: ELECTR,
  },
  Ice: {
    ...onGround,
    centred: true,
    tags: [1400, 1401],
    needs: skeletons('skel_boss_ice', 'skel_ice_air', 'skel_ice_stab', 'skel_boss_fire_effect', 'skel_changesub_5'),
  },
  Spider: { ...onGround, tags: [1500, 1501], needs: SPIDER },
  Scorpion: {
    ...onGround,
    tags: [1600, 1601],
    needs: SCORPION,
  },
  Bird: {
    ...onWall,
    tags: [20000, 29999],
    needs: skeletons(
      ...['skel_boss_bird', 'skel_scorpion_shine', 'skel_effect_spray', 'skel_gun_shine', 'skel_effect_rushsmoke'],
    ),
  },
  Octopus: {
    ...onWall,
    tags: [30000, 30001],
    needs: [
      { atlas: 'images/bossOctopus/package_octopus', into: 'Atlas_Octopus' },
      ...skeletons('skel_boss_octopus', 'skel_boss_octopus_body', 'skel_boss_octopus_tentacle'),
    ],
  },
  Flower: {
    ...onWall,
    tags: [32000, 32999],
    needs: [
      { atlas: 'images/bossFlower/package_flower', into: 'Atlas_Flower' },
      ...skeletons(...['', '_die', '_leaf', '_limb', '_seed', '_vine'].map((part) => `skel_boss_flower${part}`)),
    ],
  },
};
export const bossKinds: readonly BossKind[] = Object.entries(kinds).map(([name, kind]) => ({
  type: BossType[name as keyof typeof BossType],
  ...kind,
}));
export const bossKindOf = (type: number | undefined) => bossKinds.find((kind) => kind.type === type);
