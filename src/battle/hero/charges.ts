/** The charges that the second weapons play around the hero: skeletons, what starts, and what calls the weapon back. */
import { DWType } from '../../common/Types';

export interface Charge {
  /** All must be there before a stage starts; those marked `elsewhere` are played by the weapon itself. */
  skeletons: readonly { path: string; z?: number; elsewhere?: true }[];
  /** Played once on each of them. */
  animation: string;
  /** Loops when that has ended. */
  idle?: string;
  hidesAtEnd?: true;
  /** The weapon is called back at this event of the first skeleton, each time it comes, or when the animation has ended. */
  calls?: { event: string } | 'end';
  /** Hiding the charge also drops the callback. */
  forgets?: true;
}

const path = (name: string) => `skel/${name}/${name}`;

export const CHARGES: Partial<Record<number, Charge>> = {
  [DWType.Electricity]: {
    skeletons: [{ path: path('skel_dw_ele') }],
    animation: 'play',
    idle: 'idle',
    calls: 'end',
  },
  [DWType.Ice]: {
    skeletons: [{ path: path('skel_ice_xuli') }],
    animation: 'play',
    hidesAtEnd: true,
    calls: { event: 'xuli' },
    forgets: true,
  },
  [DWType.Saw]: {
    skeletons: [{ path: path('skel_dw_saw') }],
    animation: 'play',
    calls: { event: 'chuxian' },
    forgets: true,
  },
  [DWType.Wing]: { skeletons: [{ path: path('skel_dw_wing') }], animation: 'play' },
  [DWType.Holy]: {
    skeletons: [{ path: path('skel_holy_wing'), z: -1 }, { path: path('skel_holy_light') }],
    animation: 'idle',
    calls: { event: 'sword' },
  },
  [DWType.Mecha]: {
    skeletons: [{ path: path('skel_dw_mecha') }, { path: path('skel_dw_mecha_smoke'), elsewhere: true }],
    animation: 'play1',
    idle: 'idle1',
    calls: 'end',
  },
};
