/** Keeps touches from what lies behind its node. */
import { TouchTaker } from '../input/TouchTaker';

export class TouchBlocker extends TouchTaker {}
