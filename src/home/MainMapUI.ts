/** The map of all stages, where the player can start one. If the result screen opens the map, it only shows how the
 *  hero jumps to the player's next stage, and closes by itself. It is created anew for each opening. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_Gb } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { StageType } from '../common/Types';
import { addImage, addLabel, addNode, addTouchBlocker, INK, type NodeLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { ConfigLevelData } from '../config/records/stages';
import { act, type Color, Component, type Label, type Node, type Vec2 } from '../engine';
import { playOpening } from '../panel/PanelBase';
import { addDarkOverlay } from '../panel/parts';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { mapUI } from './map/pictures';
import { Road } from './map/Road';
import { addPath, addStone, get_path_stage } from './map/stones';
import { playAttention, playUnlock } from './map/unlock';
import { hideBehind } from './motions';

const HEIGHT = 640;
/** Distance from the last stage to the stone that stands for future stages. */
const LAST_STONE_DISTANCE = 100;

const YELLOW: Color = { r: 247, g: 255, b: 0 };

function addTitle(parent: Node, name: string, text: string, look: NodeLook): Label {
  const label = addLabel(parent, name, text, 30, look);
  label.font = 'Lilita One';
  label.outline = { width: 6, color: INK };
  return label;
}

export class MainMapUI extends Component {
  readonly node_gray = hudImages.addStretched(
    this.node,
    'hei',
    { width: 2000, height: 2000, opacity: 200 },
    'node_gray',
  );
  readonly node_ui = addNode(this.node, 'node_ui');
  readonly node_shield = addTouchBlocker(this.node, 'node_shield');
  /** The popup that offers to play a passed stage again. */
  readonly node_gray_popup = addNode(this.node, 'node_gray_popup', { active: false });
  readonly veil = addDarkOverlay(this.node_gray_popup, 200, 'veil');
  readonly node_board = mapUI.add(this.node_gray_popup, 'mm_board_bg');
  readonly shine = mapUI.add(this.node_board, 'mm_board_shine', { y: 20 });
  readonly words = mapUI.add(this.node_board, 'mm_board_font_again', { y: 19 });
  readonly label_level_num = addTitle(this.node_board, 'label_level_num', '', { y: 140, color: YELLOW });
  readonly label_level = addTitle(this.node_board, 'label_level', '    Level', { x: 57, y: 140 });
  readonly btn_ok = mapUI.add(this.node_board, 'mm_board_btn_ok', { x: 110, y: -120 }, 'btn_ok');
  readonly btn_cancel = mapUI.add(this.node_board, 'mm_board_btn_cancel', { x: -110, y: -120 }, 'btn_cancel');

  /** Whether the result screen of a won stage has opened the map. Then the map can't be touched. */
  isAfterWin = false;
  private callback: (() => void) | undefined;
  private road!: Road;
  /** Paths and stones by stage number. They are created when they first come near the view. */
  readonly dic_lines = new Map<number, Node>();
  readonly dic_stages = new Map<number, Node>();
  node_role!: Node;

  override onLoad(): void {
    GFunc.set_click(this.node_gray, () => this.isAfterWin || this.close(), this);
  }

  /** `callback` is called when the map closes by itself after a won stage. */
  init(isAfterWin: boolean, callback?: () => void): void {
    this.isAfterWin = isAfterWin;
    this.callback = callback;
    this.create_show();
    this.open_action();
    this.node_shield.active = isAfterWin;
    if (!isAfterWin) hideBehind(this.node);
  }

  /** The player's stage; but after a win, unless `afterJump` is set, the stage from which the hero jumps. */
  get_cur_stage({ afterJump = false } = {}): number {
    return TData.getStage() - (this.isAfterWin && !afterJump ? 1 : 0);
  }
  get_role_pos({ mainMapPos: { x, y } }: ConfigLevelData): Vec2 {
    return { x, y: y - 20 };
  }
  /** The map shows the hero only on ordinary stages, and during a jump from one stage to the next. */
  get_opacity_role(level: number): number {
    return GConfig.getLevelData(level)?.type === StageType.Normal ? 255 : 0;
  }
  change_stage_icon(level: number): void {
    const row = GConfig.getLevelData(level);
    const icon = this.dic_stages.get(level)?.child('icon');
    if (row && icon) mapUI.setImage(icon, get_path_stage(row, this.get_cur_stage({ afterJump: true })));
  }

  private create_show(): void {
    const view = { width: GValue.Size_View.width, height: HEIGHT };
    this.road = new Road(this.node_ui, view, GConfig.getGbData(Enum_Gb.MainmapBg));
    mapUI.addStretched(this.node_ui, 'mm_bg_shield', view, 'node_shadow');
    this.create_stages();

    const current = GConfig.getLevelData(this.get_cur_stage());
    this.node_role = this.create_role(current ? this.get_role_pos(current) : { x: 0, y: 0 });
    this.road.centreOn(GConfig.getLevelData(TData.getStage())?.mainMapPos ?? { x: 0, y: 0 });
  }

  private create_stages(): void {
    const rows = Object.values(GConfig.LevelDict);
    for (const row of rows) this.registerStage(row, () => this.onStageTapped(row));

    const lastStage = rows.at(-1);
    if (!lastStage) return;

    const { level, mainMapPos, bossDiffPos } = lastStage;
    const futureStage = Object.assign(new ConfigLevelData(), {
      level: level + 1,
      mainMapPos: { x: mainMapPos.x + LAST_STONE_DISTANCE, y: mainMapPos.y },
      bossDiffPos,
    });
    this.registerStage(futureStage, () => GFunc.showFloatTips('Stay tuned'), { isFutureStage: true });
  }

  /** Registers a stage's stone, and the path from the stage before it. The road creates them when they come near. */
  private registerStage(row: ConfigLevelData, tapped: () => void, { isFutureStage = false } = {}): void {
    const { level } = row;
    const { x } = row.mainMapPos; // the middle of the stone; the road allows for its width
    const holder = this.road.stones;
    const current = this.get_cur_stage();

    const previous = GConfig.getLevelData(level - 1);
    if (previous) {
      const { x: previousX } = previous.mainMapPos;
      this.road.registerPart(Math.min(previousX, x), Math.max(previousX, x), () => {
        const path = addPath(holder, previous, row, current);
        this.dic_lines.set(level, path);
        return path;
      });
    }

    this.road.registerPart(x, x, () => {
      const stone = addStone(holder, row, { current, highlightsCurrent: !this.isAfterWin, isFutureStage, tapped });
      this.dic_stages.set(level, stone);
      return stone;
    });
  }

  /** Adds the hero, invisible at first. `open_action` sets its opacity later. */
  private create_role(at: Vec2): Node {
    const hero = addNode(this.road.scrollView.content, 'node_role', { ...at, opacity: 0 });

    if (this.isAfterWin) {
      const light = mapUI.add(hero, 'mm_shine_role', { y: 10, anchorY: 0 });
      const pulse = (frames: number, scaleX: number, scaleY: number, opacity: number) =>
        act.together(act.scaleTo(frames * frameTime, scaleX, scaleY), act.fadeTo(frames * frameTime, opacity));
      light.run(act.forever(pulse(5, 1.12, 0.82, 0), pulse(11, 1, 1, 255)));
    }

    addImage(hero, `h${TData.getCurSubFun()}`, { name: 'figure', anchorY: 0, scale: 0.6 });
    return hero;
  }

  /** Unrolls the map downward, in 10 frames. After a win, the hero then moves on to the next stage. */
  private open_action(): void {
    this.node.opacity = 0;
    this.node.run(act.fadeTo(3 * frameTime, 255));

    const { edgeUp, floor, stages, edgeDown } = this.road;
    const stretch = (node: Node, from: number) => {
      node.scaleY = from;
      node.run(act.scaleTo(5 * frameTime, 1, 1));
    };
    stretch(edgeUp, 0.6);
    stretch(floor, 0.1);

    Object.assign(stages, { opacity: 0, scaleY: 0.88 });
    const settle = act.together(act.moveBy(2 * frameTime, 0, -2), act.scaleTo(2 * frameTime, 1, 1));
    const showHeroOnOrdinaryStage = () => {
      this.node_role.opacity = this.get_opacity_role(this.get_cur_stage());
    };
    const appear = act.set({ opacity: 255 });
    stages.run(act.wait(3 * frameTime), appear, settle, act.moveBy(5 * frameTime, 0, 2), showHeroOnOrdinaryStage);

    const { y } = edgeDown;
    Object.assign(edgeDown, { opacity: 0, y: y + 450 });
    edgeDown.run(act.wait(frameTime), appear, act.moveTo(4 * frameTime, 0, y - 3), act.moveTo(5 * frameTime, 0, y));

    if (this.isAfterWin) this.unlock_stage();
  }

  /** After a won stage: leads the hero to the player's next stage, then closes the map. */
  private unlock_stage(): void {
    const won = GConfig.getLevelData(this.get_cur_stage());
    const next = GConfig.getLevelData(TData.getStage());
    const end = () => this.close_action();

    const leadToNextStage = () => {
      // without the map's images the road can't scroll, so the next stone may be missing
      if (!won || !next || !this.dic_stages.has(next.level)) return end();
      const attentionSeconds = playAttention(this, next);
      this.node.run(act.wait(attentionSeconds), () => playUnlock(this, won, next, end));
    };

    const untilMapIsOpen = act.wait(18 * frameTime);
    this.node.run(untilMapIsOpen, leadToNextStage);
  }

  /** Called when the player closes the map or starts a stage. */
  close(): void {
    this.node_shield.active = true;
    this.road.node.run(act.together(act.scaleTo(5 * frameTime, 1, 0), act.fadeTo(2 * frameTime, 0)));
    this.node.run(act.fadeTo(5 * frameTime, 0), act.destroySelf);
  }

  private close_action(): void {
    const end = () => {
      this.node.destroy();
      this.callback?.();
    };
    this.node.run(act.fadeTo(7 * frameTime, 0), end);
  }

  private onStageTapped(row: ConfigLevelData): void {
    const stage = TData.getStage();
    if (row.level > stage) GFunc.showFloatTips('The level is not open');
    else if (row.level === stage) this.play_stage(row);
    else if (row.challengeAgain !== 0) this.show_popup_fight(row);
    else GFunc.showFloatTips('Cannot repeat the challenge');
  }

  show_popup_fight(row: ConfigLevelData): void {
    const { node_gray_popup: popup } = this;
    this.label_level_num.text = `${row.level}`;

    popup.stop();
    popup.active = true;
    playOpening(popup, this.node_board);

    const hide = () => popup.run(act.fadeTo(3 * frameTime, 0), act.set({ active: false }));
    GFunc.set_click(this.btn_cancel, hide, this, { pressAnimation: true });
    GFunc.set_click(this.btn_ok, () => this.play_stage(row), this, { pressAnimation: true });
  }

  private play_stage({ level }: ConfigLevelData): void {
    // the player may tap OK twice, or a stage with two fingers
    const isClosing = this.node_shield.active;
    if (isClosing) return;

    if (!TData.usePower(GFunc.stageStaminaCost())) {
      GFunc.showFloatTips('Lack of strength');
      return;
    }

    this.close();
    GValue.HomeUI?.startGame(level);
  }
}
