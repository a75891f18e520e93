/** Animations with which the widgets of the home screen appear and disappear. */
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { setLook } from '../common/widgets/parts';
import { act, Component, engine, type Node, type Vec2 } from '../engine';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';

/** Animation frames of a widget's small move inward, of its slide off the screen, and of its return. */
const INWARD_FRAMES = 4;
const SLIDE_FRAMES = 5;
const RETURN_FRAMES = 5;
/** Animation frames in which widgets disappear behind a popup, or appear again. */
const FADE_FRAMES = 4;
const SPENT_STAMINA_DELAY_MS = 5 * frameTime * 1000;

/** Shows or hides a button, which pops up when it appears. `scale` is its final size. */
export function showButton(node: Node, on: boolean, scale = 1): void {
  if (on && !node.active) {
    node.stop();
    setLook(node, { scale: 0.5 * scale, opacity: 255 });
    node.run(act.scaleTo(3 * frameTime, 1.1 * scale), act.scaleTo(2 * frameTime, scale));
  }
  node.active = on;
}

class WidgetHider extends Component {
  static readonly all = new Set<WidgetHider>();
  readonly widgets = new Set<Node>();

  override onDestroy(): void {
    WidgetHider.all.delete(this);
    const isHomeScreenLeaving = GValue.IsInGame;
    if (isHomeScreenLeaving) return;

    const stillHidden = new Set([...WidgetHider.all].flatMap(({ widgets }) => [...widgets]));
    for (const widget of this.widgets)
      if (widget.isValid && !stillHidden.has(widget)) widget.run(act.fadeTo(FADE_FRAMES * frameTime, 255));
  }
}

/** Fades out widgets of the home screen that would stick out behind `cover`, until `cover` is destroyed: START, the row
 *  of stages, the side buttons, and those in `more`. */
export function hideBehind(cover: Node, ...more: readonly Node[]): void {
  const home = GValue.HomeUI;
  const isClosed = !cover.isValid;
  if (!home || isClosed) return;

  const hider = cover.getOrAdd(WidgetHider); // shows the widgets again when `cover` is destroyed
  WidgetHider.all.add(hider);
  const hidden = hider.widgets;
  for (const widget of [home.btn_start, home.node_stage, home.node_left, home.node_right, ...more]) {
    if (hidden.has(widget)) continue;
    hidden.add(widget);
    widget.run(act.fadeTo(FADE_FRAMES * frameTime, 0));
  }
}

/** Plays the start of a stage: the START button disappears, most other widgets slide off, the spent stamina shows. */
export function playHideAction(home: HomeUI, done: () => void): void {
  const slideOff = (node: Node, inward: Vec2, outward: Vec2, { fades = false, end = () => {} } = {}) => {
    const { x, y } = node;
    const slide = act.moveTo(SLIDE_FRAMES * frameTime, x + outward.x, y + outward.y);
    const fade = act.fadeTo(SLIDE_FRAMES * frameTime, 0);
    node.run(
      act.moveTo(INWARD_FRAMES * frameTime, x + inward.x, y + inward.y),
      fades ? act.together(slide, fade) : slide,
      end,
    );
  };

  home.btn_start.active = false;
  slideOff(home.node_logo, { x: 0, y: -18 }, { x: 0, y: 260 }, { fades: true });
  slideOff(home.node_stage, { x: 0, y: -36 }, { x: 0, y: 310 }, { fades: true });
  slideOff(home.node_right, { x: -6, y: 0 }, { x: 720, y: 0 });
  slideOff(home.node_left, { x: 6, y: 0 }, { x: -720, y: 0 });
  slideOff(home.node_bottom, { x: 0, y: 18 }, { x: 0, y: -300 }, { end: done });

  engine.clock.after(SPENT_STAMINA_DELAY_MS, () => home.isValid && home.reducePowerAction(GFunc.stageStaminaCost()));
}

/** Plays the return from a stage: most widgets slide in, the hero and its rings grow. */
export function playReturnAction(home: HomeUI): void {
  const slideIn = (node: Node, fromX: number, fromY: number) => {
    const { x, y } = node;
    setLook(node, { x: x + fromX, y: y + fromY });
    node.run(act.moveTo(RETURN_FRAMES * frameTime, x, y));
  };
  slideIn(home.node_logo, 0, 260);
  slideIn(home.node_right, 200, 0);
  slideIn(home.node_left, -200, 0);
  slideIn(home.node_bottom, 0, -300);

  const { player } = GValue.EntityWorld;
  for (const { node } of [player, ...player.ringHolders()]) {
    setLook(node, { scale: 0.5 * GValue.playerScale });
    node.run(act.scaleTo(RETURN_FRAMES * frameTime, GValue.playerScale));
  }
}
