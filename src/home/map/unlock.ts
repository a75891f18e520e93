/** The map after a win: a cage or boss at the next stage moves, the path there lights up, and the hero jumps. */
import { actInFrames } from '../../common/beats';
import { actionFrameTime as frameTime } from '../../common/clock';
import { StageType } from '../../common/Types';
import { addNode, setLook } from '../../common/widgets/parts';
import type { ConfigLevelData } from '../../config/records/stages';
import { act, type Node, type Step, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { MainMapUI } from '../MainMapUI';
import { mapUI } from './pictures';
import { addPulse } from './stones';

const { Boss, Gold, Rescue } = StageType;
const ATTENTION_SECONDS = 0.5;
const TOP_Z = 1000;

/** Moves the stone of a stage with a cage or boss. Returns how many seconds that takes: 0 for other stages. */
export function playAttention(map: MainMapUI, { type, level, mainMapPos: at }: ConfigLevelData): number {
  const stone = map.dic_stages.get(level)!;

  if (type === Rescue) {
    const words = mapUI.add(stone.parent!, 'mm_help', {
      x: at.x + 20,
      y: at.y,
      anchorX: 0,
      anchorY: 0,
      scale: 0,
      z: TOP_Z,
    });
    words.run(actInFrames.scaleTo(3, 1), act.wait(0.4), act.destroySelf);

    const lean = (x: number, y: number, degrees: number) =>
      act.together(actInFrames.moveTo(2, at.x + x, at.y + y), act.rotateTo(2 * frameTime, degrees));

    stone.stop();
    stone.run(act.forever(lean(0, 7, -5), lean(-2, 9, 4)));

    map.after(ATTENTION_SECONDS, () => {
      stone.stop();
      setLook(stone, { ...at, rotation: 0 });
    });
    return ATTENTION_SECONDS;
  }

  if (type === Boss) {
    const turn = (frames: number, degrees: number) => act.rotateTo(frames * frameTime, degrees);
    const rest = act.together(turn(4, 0), actInFrames.scaleTo(4, 1));
    const burst = () => GFunc.create_skel(addNode(stone, 'fire', { scale: 0.3 }), 'skel_boss_fire_effect', 'play3');
    stone.stop();
    stone.run(actInFrames.scaleTo(4, 1.13), burst, turn(2, -7), turn(2, 2), turn(3, -7), rest);
    return ATTENTION_SECONDS;
  }
  return 0;
}

export function playUnlock(map: MainMapUI, won: ConfigLevelData, next: ConfigLevelData, done: () => void): void {
  const { dic_stages, dic_lines, node_role: hero } = map;
  const stone = dic_stages.get(next.level)!;

  const restart = (node: Node | null | undefined, ...steps: Step[]) => {
    node?.stop();
    node?.run(...steps);
  };

  const showGold = () => {
    if (next.type === Gold) GFunc.create_skel(addNode(stone, 'gold', { scale: 0.5 }), 'skel_gift_gold', 'idle');
  };

  const path = dic_lines.get(next.level)?.child('shine');
  restart(
    path,
    act.set({ scaleX: 0.2, scaleY: 8, opacity: 255 }),
    actInFrames.scaleTo(5, 1, 3),
    actInFrames.scaleTo(4, 1),
  );

  const showAsCurrent = () => {
    setLook(stone, { scale: 0.7 });
    map.change_stage_icon(next.level);
  };
  restart(stone, actInFrames.wait(6), showAsCurrent, actInFrames.scaleTo(3, 1.1), actInFrames.scaleTo(4, 1), showGold);
  restart(dic_stages.get(won.level), actInFrames.wait(6), () => map.change_stage_icon(won.level));

  const flash = mapUI.add(stone, 'mm_shine_unlock', { opacity: 0 });
  const spread = act.together(actInFrames.scaleTo(6, 1.35), actInFrames.fadeTo(6, 0));
  flash.run(actInFrames.wait(3), act.set({ opacity: 255 }), spread, act.destroySelf);

  const [from, to] = [map.get_role_pos(won), map.get_role_pos(next)];
  const moveAbove = (frames: number, { x, y }: Vec2, distance: number) => actInFrames.moveTo(frames, x, y + distance);
  const arrive = () => {
    hero.opacity = map.get_opacity_role(next.level);
    addPulse(stone);
  };
  restart(
    hero,
    actInFrames.wait(11),
    act.set({ opacity: 255 }),
    act.together(actInFrames.scaleTo(5, 3.6), moveAbove(5, from, 140)),
    act.together(actInFrames.scaleTo(3, 1), moveAbove(3, to, -4)),
    moveAbove(3, to, 2),
    moveAbove(2, to, 0),
    arrive,
    showGold,
    actInFrames.wait(17),
    done,
  );
}
