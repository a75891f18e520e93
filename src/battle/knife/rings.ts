/** The hero's three knife rings, and how they differ. */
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

export const RingType = { main: 1, edge: 3, side: 4 } as const;
export type RingType = Values<typeof RingType>;

export interface RingKind {
  type: RingType;
  /** Radius with up to six knives. */
  baseRadius: number;
  /** Usual degrees per second at `baseRadius`; negative is counterclockwise. */
  baseSpin: number;
  radius(knifeCount: number): number;
  team: EntityTag;
  mirrored: boolean;
  /** Name of the world's list of knives on the ground that are meant for this ring. */
  groundList: 'landKnifes' | 'landEdgeKnives' | 'landSideKnives';
  /** The hero has events and methods with these names: they add a knife to this ring, or set its radius. */
  addEvent: 'addKnife' | 'addKnifeEdge' | 'addKnifeSide';
  radiusEvent: 'radiusChange' | 'edgeRadiusChange' | 'sideRadiusChange';
  isOwned(): boolean;
}

const main: RingKind = {
  type: RingType.main,
  baseRadius: HeroRaduis,
  baseSpin: HeroRotateSpeed,
  radius: KVTools.getRadiusByKnifeCount,
  team: EntityTag.Player,
  mirrored: false,
  groundList: 'landKnifes',
  addEvent: 'addKnife',
  radiusEvent: 'radiusChange',
  isOwned: () => true,
};
const edge: RingKind = {
  type: RingType.edge,
  baseRadius: EdgeRaduis,
  baseSpin: EdgeRotateSpeed,
  radius: KVTools.getEdgeRadiusByKnifeCount,
  team: EntityTag.PlayerEdge,
  mirrored: true,
  groundList: 'landEdgeKnives',
  addEvent: 'addKnifeEdge',
  radiusEvent: 'edgeRadiusChange',
  isOwned: () => TData.hasEdgeKnife(),
};
const side: RingKind = {
  type: RingType.side,
  baseRadius: SideRaduis,
  baseSpin: SideRotateSpeed,
  radius: KVTools.getSideRadiusByKnifeCount,
  team: EntityTag.PlayerSide,
  mirrored: false,
  groundList: 'landSideKnives',
  addEvent: 'addKnifeSide',
  radiusEvent: 'sideRadiusChange',
  isOwned: () => TData.hasSideKnife(),
};

/** The order matters: the last ring that the hero owns sets the reach for picking up knives. */
export const ringKinds: readonly RingKind[] = [main, edge, side];
export const ringKind = (type: RingType): RingKind =>
  type === RingType.main ? main : type === RingType.edge ? edge : side;

/** Names of the hero's knife images. With the edge ring, the knives on all rings get another blade. */
export const knifeImageName = (skin: number) => (edge.isOwned() ? 'kd' : 'k') + skin;
export const glowImageName = (skin: number) => (edge.isOwned() ? 'kld' : 'kl') + skin;
