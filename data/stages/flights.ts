/** Ways that purses take across the view on gold levels. */
import type { Cells } from '../rows';

/** Skill row, and points in fractions of the view. */
export const flights = {
  down: [14201, '0.5*1.05#0.5*-0.05'],
  left: [14702, '0.2*1.05#0.2*-0.05'],
  right: [14703, '0.8*1.05#0.8*-0.05'],
  swing: [14704, '0.2*1.05#0.8*0.8#0.2*0.55#0.8*0.3#0.2*-0.05'],
  sway: [14705, '0.8*1.05#0.2*0.8#0.8*0.55#0.2*0.3#0.8*-0.05'],
  fall: [14706, '-0.05*0.75#1.05*0.4'],
  drop: [14707, '1.05*0.75#-0.05*0.4'],
  climb: [14708, '-0.05*0.25#1.05*0.65'],
  soar: [14709, '1.05*0.25#-0.05*0.65'],
  hook: [14710, '0.25*1.05#0.25*0.35#1.05*0.35'],
  turn: [14711, '0.75*1.05#0.75*0.35#-0.05*0.35'],
  loop: [14712, '-0.05*0.7#0.7*0.7#0.7*0.35#0.3*0.35#0.3*1.05'],
  knot: [14713, '1.05*0.7#0.3*0.7#0.3*0.35#0.7*0.35#0.7*1.05'],
  fork: [14714, '0.5*1.05#0.5*0.6#0.2*0.3#-0.05*0.3'],
  branch: [14715, '0.5*1.05#0.5*0.6#0.8*0.3#1.05*0.3'],
} as const;
export type FlightName = keyof typeof flights;
export const flightSkills: readonly Cells[] = Object.values(flights).map(([id, ver]) => ({ id, fun: 14, ver }));
