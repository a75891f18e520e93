/** What the game knows of each kind of boss: spawner, stage loading, encounter, hits, queries and win check ask here. */
import { BossType, type EnemyAnim } from '../../common/Types';
import type { Component, Node, Vec2 } from '../../engine';
import type { Hit } from '../enemy/events';

/** What weapons and allies aim at: an enemy, a member or a part of a boss, or a whole boss. */
export interface Target {
  readonly node: Node;
  /** Where it is aimed at when that is not its own node: a snake's tail. */
  readonly aimNode?: Node;
  readonly isDead: boolean;
  /** Ends when the node becomes somebody else. Left out: it never does. */
  readonly alive?: { readonly ended: boolean };
  readonly radius: number;
  /** How far before the point that is aimed at a beam ends. */
  readonly reach: number;
  /** A hit without a contact: allies aim and hurt. */
  hurt(kind: number, hit: Hit): void;
  /** The laser weapon's hit, `angle` in degrees. Who has none gets the event "hurt" on its node instead. */
  laserAttack?(damage: number, angle: number): void;
  /** Ends what a hit shows for as long as it lasts. */
  removeAnim?(anim: EnemyAnim): void;
  getHp?(): number;
  isFullBlood?(): boolean;
}

/** What every boss row has. Places are view units counted from the view's centre. */
export interface BossRow {
  readonly id: number;
  readonly type: BossType;
  /** The small enemies die with this boss. */
  readonly clear: boolean;
  readonly target_pos?: Vec2;
  readonly start_pos?: Vec2;
  readonly end_pos?: Vec2;
}

/** What the encounter needs of a boss. For the knife boss, an enemy with a ring, this is all there is. */
export interface Fighter {
  readonly node: Node;
  readonly isDead: boolean;
  /** Goes where the boss goes. */
  readonly followWeapon?: { readonly node: Node } | null;
  /** The fight begins: its entry has ended and the hero can move. */
  setBossBegin(on: boolean): void;
}

/** What world, hero and weapons need of a boss. While it lives it is entered in the registry, see live.ts. */
export interface Boss extends Fighter {
  updateGameLogic(dt: number): void;
  /** Whether its touch kills now: the hero's node, a point in that node's space, the hero's radius. */
  isPlayerDie(hero: Node, point: Vec2, radius: number): boolean;
  /** What can be hurt of it now and lies within `range` plus its own radius of the world point, on both axes. */
  getListDWLasterTarget(world: Vec2, range: number): Target[];
  /** A cut (`CutKind`) on the part whose collider has that tag. `from`: the cutting knife. */
  attack(kind: number, damage: number, tag: number, from?: Node | null): void;
  /** Flies out of its dying parent and begins where it lands. Kinds without it enter in their own way. */
  leap?(angle: number): void;
  /** Tells where its death ends, and the seconds until its place is free. */
  setDieCall?(call: DieCall): void;
}
export type DieCall = (world: Vec2, delay: number) => void;

/** `onCreated` runs inside the spawner's call, `onReady` when the entry has ended; without a boss when none could be made. */
export type BossCallback = (boss?: Fighter) => void;
/** Whoever waits for a boss is answered once, also when it dies on its way in. */
export function callOnce(onReady: BossCallback): BossCallback {
  let answered = false;
  return (boss) => {
    if (answered) return;
    answered = true;
    onReady(boss);
  };
}

/** The component that the spawner puts on a new node; its class stands in bosses.ts. */
export interface BossComponent extends Component, Boss {
  readonly node: Node;
  init(moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void;
}

export interface BossKind {
  type: BossType;
  layer: 'enemyNode' | 'mapWall';
  /** Draw order on its layer. */
  z: number;
  name?: string;
  /** It stands at the view's centre while it is set up. */
  centred?: boolean;
  /** Member of its row that places it after the set-up. */
  place?: 'target_pos' | 'start_pos' | 'end_pos';
  /** Tags of the colliders that take cuts: first, and the one after the last. They are its own; `E_CTag` tells others that
   *  are taken. Left out: it is cut as enemies are. */
  tags?: readonly [number, number];
  /** Files that must be there before the stage starts, and the atlas' place in `GValue`. */
  needs: readonly BossFile[];
  /** Until the fight begins it stands on the card that introduces it, between the shade and the paper. */
  overCard?: boolean;
  /** Without an introduction it starts by its own rules. */
  ownStart?: boolean;
  /** Weapons that look for the strongest enemy on the screen do not see it. */
  hidden?: boolean;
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

/** In the order in which a tick steps them and queries name them. */
const kinds: Readonly<Record<keyof typeof BossType, Omit<BossKind, 'type'>>> = {
  Knife: { layer: 'enemyNode', z: 10000, needs: [], overCard: true },
  Snake: {
    layer: 'enemyNode',
    z: 9999,
    name: 'BossSnake',
    centred: true,
    tags: [1000, 1101],
    needs: SNAKE,
    overCard: true,
    ownStart: true,
  },
  Circle: {
    layer: 'enemyNode',
    z: 0,
    place: 'start_pos',
    needs: [],
    overCard: true,
    ownStart: true,
    hidden: true,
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
    ownStart: true,
  },
  Siamese: {
    layer: 'enemyNode',
    z: 999,
    name: 'BossSiamese',
    centred: true,
    tags: [31000, 31001],
    // with those of its forerunners
    needs: [
      ...ELECTR,
      ...SCORPION,
      ...SPIDER,
      ...SNAKE,
      { atlas: 'images/bossSiamese/package_siamese', into: 'Atlas_Siamese' },
      ...skeletons(...['egg', 'smoke', 'merge', 'claw', 'die'].map((part) => `skel_siamese_${part}`)),
    ],
    ownStart: true,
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
