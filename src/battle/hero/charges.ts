/** Skeletons around the hero, for second weapons that charge up. */
import { DWType } from '../../common/Types';

export interface Charge {
  /** Skeletons to load before the weapon charges. Its own code plays those that are marked `playedByWeapon`. */
  skeletons: readonly { path: string; z?: number; playedByWeapon?: true }[];
  /** Name of the animation that is played once for each charge. */
  animation: string;
  /** Name of the animation that the first of the `skeletons` repeats after `animation`. */
  idle?: string;
  hidesAtEnd?: true;
  /** When the callback is called, if at all: at each `event` of the first skeleton, or at the end of `animation`. */
  callsBackAt?: { event: string } | 'end';
  dropsCallbackWhenHidden?: true;
}

const path = (name: string) => `skel/${name}/${name}`;

export const CHARGES: Partial<Record<number, Charge>> = {
  [DWType.Electricity]: {
    skeletons: [{ path: path('skel_dw_ele') }],
    animation: 'play',
    idle: 'idle',
    callsBackAt: 'end',
  },
  [DWType.Ice]: {
    skeletons: [{ path: path('skel_ice_xuli') }],
    animation: 'play',
    hidesAtEnd: true,
    callsBackAt: { event: 'xuli' },
    dropsCallbackWhenHidden: true,
  },
  [DWType.Saw]: {
    skeletons: [{ path: path('skel_dw_saw') }],
    animation: 'play',
    callsBackAt: { event: 'chuxian' },
    dropsCallbackWhenHidden: true,
  },
  [DWType.Wing]: { skeletons: [{ path: path('skel_dw_wing') }], animation: 'play' },
  [DWType.Holy]: {
    skeletons: [{ path: path('skel_holy_wing'), z: -1 }, { path: path('skel_holy_light') }],
    animation: 'idle',
    callsBackAt: { event: 'sword' },
  },
  [DWType.Mecha]: {
    skeletons: [{ path: path('skel_dw_mecha') }, { path: path('skel_dw_mecha_smoke'), playedByWeapon: true }],
    animation: 'play1',
    idle: 'idle1',
    callsBackAt: 'end',
  },
};
