/** The hero's knife rings: what sets one apart from the others. */
import { KVTools } from '../../common/KVTools';
import {
  EdgeRaduis,
  EdgeRotateSpeed,
  HeroRaduis,
  HeroRotateSpeed,
  SideRaduis,
  SideRotateSpeed,
} from '../../common/rings';
import { EntityTag, type Values } from '../../common/Types';
import { TData } from '../../save/TData';

/** 2 would be the ring of the second weapon, which has a holder of its own. */
export const RingType = { main: 1, edge: 3, side: 4 } as const;
export type RingType = Values<typeof RingType>;

export interface RingKind {
  type: RingType;
  /** Radius with up to six knives. */
  baseRadius: number;
  /** Degrees per second at that radius, clockwise. */
  baseSpin: number;
  radius(knives: number): number;
  /** Team of its knives. */
  tag: EntityTag;
  /** Its knives are mirrored left to right. */
  mirrored: boolean;
  /** The world's list in which its knives lie on the ground. */
  land: 'landKnifes' | 'landEdgeKnives' | 'landSideKnives';
  /** Events on the hero. */
  add: 'addKnife' | 'addKnifeEdge' | 'addKnifeSide';
  radiusChange: 'radiusChange' | 'edgeRadiusChange' | 'sideRadiusChange';
  owned(): boolean;
}

const main: RingKind = {
  type: RingType.main,
  baseRadius: HeroRaduis,
  baseSpin: HeroRotateSpeed,
  radius: KVTools.getRadiusByKnifeCount,
  tag: EntityTag.Player,
  mirrored: false,
  land: 'landKnifes',
  add: 'addKnife',
  radiusChange: 'radiusChange',
  owned: () => true,
};
const edge: RingKind = {
  type: RingType.edge,
  baseRadius: EdgeRaduis,
  baseSpin: EdgeRotateSpeed,
  radius: KVTools.getEdgeRadiusByKnifeCount,
  tag: EntityTag.PlayerEdge,
  mirrored: true,
  land: 'landEdgeKnives',
  add: 'addKnifeEdge',
  radiusChange: 'edgeRadiusChange',
  owned: () => TData.hasEdgeKnife(),
};
const side: RingKind = {
  type: RingType.side,
  baseRadius: SideRaduis,
  baseSpin: SideRotateSpeed,
  radius: KVTools.getSideRadiusByKnifeCount,
  tag: EntityTag.PlayerSide,
  mirrored: false,
  land: 'landSideKnives',
  add: 'addKnifeSide',
  radiusChange: 'sideRadiusChange',
  owned: () => TData.hasSideKnife(),
};

/** In the order in which everything that concerns all rings is done. */
export const ringKinds: readonly RingKind[] = [main, edge, side];
export const ringKind = (type: RingType): RingKind =>
  type === RingType.main ? main : type === RingType.edge ? edge : side;

/** Pictures of the hero's knives; the extra ring at the edge gives all of them another blade. */
export const knifeFrame = (skin: number) => (edge.owned() ? 'kd' : 'k') + skin;
export const glowFrame = (skin: number) => (edge.owned() ? 'kld' : 'kl') + skin;
