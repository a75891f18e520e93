/** Enums of the battle, for example of stages, teams, knives, enemies, bosses and props.
 *  Tables, saved records, reports or image names contain many of these numbers, so change none. */
export type Values<T> = T[keyof T];

export const StageType = {
  Normal: 0,
  Boss: 1,
  Gold: 2,
  Rescue: 3,
} as const;
export type StageType = Values<typeof StageType>;

/** Effects on the whole battle. `Attract`: a light attracts enemies. */
export const WorldEffect = {
  Attract: 0,
} as const;
export type WorldEffect = Values<typeof WorldEffect>;

/** Teams. The hero's three knife rings have one each (`Player`, `PlayerEdge`, `PlayerSide`). Knives that the knife boss
 *  has thrown have the number -2. */
export const EntityTag = {
  None: 0,
  Player: 1,
  Enemy: 2,
  Friend: 3,
  PlayerEdge: 4,
  PlayerSide: 5,
} as const;
export type EntityTag = Values<typeof EntityTag>;

/** Second weapons. Image names ("dw4") and the saved record contain these numbers. */
export const DWType = {
  Knife: 1,
  Laser: 2,
  Fire: 3,
  Electricity: 4,
  Ice: 5,
  Saw: 6,
  Wing: 7,
  Tentacles: 8,
  Holy: 9,
  Mecha: 10,
} as const;
export type DWType = Values<typeof DWType>;

/** States of a knife. `Init`: it is put into a ring; `Capture`: it starts to fly there; `Release`: it leaves it. */
export const KnifeState = {
  Drop: 0,
  Normal: 1,
  Capture: 2,
  CaptureFinish: 3,
  Attack: 4,
  Defence: 5,
  Release: 6,
  Init: 7,
} as const;
export type KnifeState = Values<typeof KnifeState>;

/** Kinds of enemies; 100 to 110 are bosses. `Electr`: parts of the electric boss, and of several other bosses. */
export const EnemyType = {
  Normal: 1,
  Special: 2,
  Connect: 11,
  Knife: 100,
  Snake: 101,
  Circle: 102,
  Fire: 103,
  Electr: 104,
  Ice: 105,
  Spider: 106,
  Scorpion: 107,
  Bird: 108,
  Siamese: 110,
  TenTimes: 200,
} as const;
export type EnemyType = Values<typeof EnemyType>;

/** Special behaviours of enemies: the numbers in the field `fun` of a skill. Some have a file in
 *  `battle/enemy/attributes/`. An enemy with `bulScreen` can't be hurt, and leaves the view after some bounces. */
export const EnemyAttr = {
  Normal: 1,
  Sleep: 2,
  Gold: 3,
  RanDir: 4,
  Thron: 5,
  bulScreen: 6,
  Doctor: 7,
  Connect: 8,
  Split: 9,
  Vomit: 10,
  Enter: 11,
  Track: 12,
  InitDir: 13,
  TrackOnce: 14,
  SplitMin: 10001,
  TenTimes: 10002,
} as const;
export type EnemyAttr = Values<typeof EnemyAttr>;

/** What an enemy is doing. `None` and `Action` are the same number: a new enemy is active unless it sleeps. */
export const EnemyAction = {
  None: 0,
  Action: 0,
  Sleep: 1,
  Awaking: 2,
  Dead: 3,
} as const;
export type EnemyAction = Values<typeof EnemyAction>;

/** How an enemy moves: `mov` of a monster row, where 0 means that the enemy moves only along a path. */
export const EnemyMoveType = {
  Follow: 1,
  Elastic: 2,
  SpeedUp: 3,
  Static: 4,
} as const;
export type EnemyMoveType = Values<typeof EnemyMoveType>;

/** Temporary effects on an enemy. `Treat`: another enemy heals it. */
export const EnemyBuff = {
  SlowDown: 1,
  Frozen: 2,
  Firing: 3,
  Treat: 4,
  Poison: 5,
} as const;
export type EnemyBuff = Values<typeof EnemyBuff>;

/** How a ring or blade hit an enemy last. This decides in which direction it is pushed, if at all. */
export const EnemyHurtState = {
  None: 0,
  Normal: 0,
  Knife: 1,
  Laser: 2,
  Frozen: 3,
  Fire: 4,
  Ele: 5,
  Saw: 6,
  Wing: 7,
  Tentacles: 8,
  Edge: 100,
  KnifeSide: 101,
} as const;
export type EnemyHurtState = Values<typeof EnemyHurtState>;

export const EnemyAnim = {
  Idle: 0,
  HurtNormal: 1,
  HurtLaser: 2,
  HurtSaw: 3,
  Die: 4,
} as const;
export type EnemyAnim = Values<typeof EnemyAnim>;

/** Kinds of bosses, as in the rows of bosses and in `btp` of a stage's row. */
export const BossType = {
  Knife: 1,
  Snake: 2,
  Circle: 3,
  Fire: 4,
  Electr: 5,
  Ice: 6,
  Spider: 7,
  Scorpion: 8,
  Bird: 9,
  Octopus: 10,
  Siamese: 11,
  Flower: 12,
} as const;
export type BossType = Values<typeof BossType>;

/** States of the hero; `StrongIII` is the frenzy. */
export const HeroState = {
  Normal: 1,
  StrongIII: 4,
  DWStrong: 5,
  Dead: 6,
} as const;
export type HeroState = Values<typeof HeroState>;

/** What a killed enemy may drop: a knife, or a prop (see `PropType`). */
export const DropType = {
  Weapon: 1,
  Prop: 2,
} as const;
export type DropType = Values<typeof DropType>;

/** Props to pick up: frenzy, slower enemies, gold for hits, booster of the second weapon. */
export const PropType = {
  Strong: 1,
  Slow: 2,
  Gold: 3,
  DWStrong: 4,
} as const;
export type PropType = Values<typeof PropType>;

export const PoolType = {
  PLAYER: 0,
  PLAYER_MAIN_FOLLOW: 1,
  PLAYER_DW_FOLLOW: 2,
  KNIFE: 3,
  ENEMY: 4,
  PROP: 5,
  FOLLOW_ENEMY: 6,
  EFFECT: 7,
  DW_KNIFE: 8,
  CAGE: 9,
  COUNT: 10,
} as const;
export type PoolType = Values<typeof PoolType>;
