/** How the home screen clears the way for a stage: every widget gives a little and slides off. */
import { Enum_Gb } from '../common/CommonEnum';
import { actionFrameTime as f } from '../common/clock';
import { GConfig } from '../config/GConfig';
import { act, engine, type Node } from '../engine';
import type { HomeUI } from './HomeUI';

/** Frames and ways of the two moves. */
const GIVE = 4;
const SLIDE = 5;
/** Milliseconds until the spent stamina shows; the screen's own timers end before. */
const SPENT = 5 * f * 1000;

export function playHideAction(home: HomeUI, done: () => void): void {
  const leave = (
    node: Node,
    give: [x: number, y: number],
    way: [x: number, y: number],
    fades = false,
    end = () => {},
  ) => {
    const { x, y } = node;
    const slide = act.moveTo(SLIDE * f, x + way[0], y + way[1]);
    node.stop();
    node.run(
      act.sequence(
        act.moveTo(GIVE * f, x + give[0], y + give[1]),
        fades ? act.together(slide, act.fadeTo(SLIDE * f, 0)) : slide,
        act.call(end),
      ),
    );
  };
  home.btn_start.active = false;
  leave(home.node_logo, [0, -18], [0, 260], true);
  leave(home.node_stage, [0, -36], [0, 310], true);
  leave(home.node_right, [-6, 0], [720, 0]);
  leave(home.node_left, [6, 0], [-720, 0]);
  leave(home.node_bottom, [0, 18], [0, -300], false, done);
  engine.clock.after(SPENT, () => home.isValid && home.reducePowerAction(GConfig.getWhole(Enum_Gb.PowerUse)));
}
