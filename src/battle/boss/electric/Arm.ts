/** An arm of the electric boss: a lantern on a spring. Out of the lantern comes a nozzle that shoots a beam, or a gun
 *  that fires enemies. An arm has blood of its own; without blood it becomes a stump, which can still kill by touch. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode, type NodeLook } from '../../../common/widgets/parts';
import type { ConfigMapBossElectrData } from '../../../config/records/bosses';
import { act, type Color, Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addSkeleton } from '../../world/addSkeleton';
import type { BossPart } from '../BossPart';
import type { Flashes } from '../Flashes';
import { Line } from './Line';
import type { ArmRow } from './rows';

/** The first three are values of the arm's `y`. A nozzle or gun that is hidden in the arm has the fourth as its `y`. */
const Y_EXTENDED = 30;
const Y_RECOILED = 60;
const Y_DRAWN_IN = 100;
const Y_TOOL_HIDDEN = 50;
const SLIDE_BACK = 15;
/** `out`: `y` of the nozzle or gun in use. `shells`: `y` of the arm's two shells, which slide outwards for the gun. */
const toolPositions = {
  nozzle: { out: 5, shells: 0 },
  gun: { out: 7, shells: -40 },
} as const;
type Tool = keyof typeof toolPositions;

/** Animation frames until nozzle or gun is out, and those of the recoil. */
export const TOOL_FRAMES = 14;
export const RECOIL_FRAMES = 6;
/** Low, so that the arm's blood number can be read through the steam. */
const STEAM_OPACITY = 130;
const SMOKE_SECONDS = 5;

export interface Layers {
  arms: Node;
  shadows: Node;
}

export class Arm {
  readonly angle: number;
  private readonly node = new Node('arm');
  private readonly lanternGroup = new Node('bed');
  private readonly lantern: Node;
  private readonly shells = new Node('edge');
  private readonly tools: Readonly<Record<Tool, Node>>;
  private readonly shines: Readonly<Record<Tool, Node>>;
  private readonly shadows: Readonly<Record<Tool, Node>>;
  private readonly smoke: Skeleton;
  private readonly shine: Skeleton;
  private readonly line: Line;
  private readonly armLength: number;

  constructor(
    { index, angle }: ArmRow,
    private readonly row: ConfigMapBossElectrData,
    readonly part: BossPart,
    flashes: Flashes,
    layers: Layers,
  ) {
    this.angle = angle;
    const { node, lanternGroup, shells } = this;
    const { image, speed_rotate } = row;
    const add = (parent: Node, frame: string, look: NodeLook) => addImage(parent, frame, look, GValue.Atlas_Boss);
    /** Adds an image that lights up when the arm is cut. */
    const addFlashingImage = (parent: Node, name: string, look: NodeLook) => {
      const lit = add(parent, `${name}_${image}`, look);
      flashes.addNode(index, lit);
      return lit;
    };

    const pivot = addNode(layers.arms, 'pivot', { rotation: angle });
    pivot.add(node);
    this.armLength = addFlashingImage(node, 'el_arm', { anchorY: 1 }).height;
    node.y = Y_DRAWN_IN;
    node.add(lanternGroup);
    lanternGroup.y = 50 - this.armLength;

    this.lantern = addFlashingImage(lanternGroup, 'el_bed', { anchorY: 0, z: 1 });
    const { width, height } = this.lantern;
    const middle = { x: 0, y: height / 2 };
    part.addHitCircle(this.lantern, { radius: width / 2, offset: middle });
    lanternGroup.add(shells, { z: 2 });
    for (const side of [1, -1])
      addFlashingImage(shells, 'el_bed_l', { anchorX: 1, anchorY: 0, x: -25 * side, scaleX: side });
    part.addBloodNumber(lanternGroup, { y: 0.35 * height, scale: 0.4 }).z = 3;

    this.tools = {
      nozzle: addFlashingImage(lanternGroup, 'el_launch', { anchorY: 1, y: toolPositions.nozzle.out }),
      gun: addFlashingImage(lanternGroup, 'el_gun', { anchorY: 1, y: Y_TOOL_HIDDEN }),
    };
    this.shines = {
      nozzle: add(this.tools.nozzle, 'el_launch_shine', { anchorY: 1, y: 10, opacity: 0 }),
      gun: add(this.tools.gun, 'el_gun_shine', { anchorY: 0, y: -this.tools.gun.height - 5, opacity: 0 }),
    };

    const steam = { y: -this.armLength / 2, opacity: STEAM_OPACITY };
    this.smoke = addSkeleton(pivot, 'skel_electr_smoke', 'hide', steam);
    this.shine = addSkeleton(lanternGroup, 'skel_electr_shine', 'hide', { y: 50, z: 10 });
    this.line = new Line(lanternGroup, speed_rotate > 0);
    Object.assign(part.addHitEffects(pivot), { y: -0.8 * this.armLength, scaleX: 0.7, scaleY: 0.7, z: 11 });

    const shadowPivot = addNode(layers.shadows, 'foot', { rotation: angle });
    const y = 105 - 2 * this.armLength;
    this.shadows = {
      nozzle: add(shadowPivot, 'el_el_shadow', { anchorY: 0, y, opacity: 0 }),
      gun: add(shadowPivot, 'el_enemy_shadow', { anchorY: 0, y, opacity: 0 }),
    };
  }

  get isDead(): boolean {
    return this.part.isDead;
  }
  get gunMuzzle(): Vec2 {
    return this.shines.gun.toWorld();
  }

  keepNumberUpright(ringRotation: number): void {
    this.part.bloodNumber!.node.rotation = -ringRotation - this.angle;
  }

  sparkle(): void {
    GFunc.play_skel(this.shine, 'show');
  }

  /** The entry: the arm extends; then the lantern slides out, back a little, and out again. */
  slideOut(): void {
    const { node, lanternGroup, armLength } = this;
    node.stop();
    lanternGroup.stop();
    node.run(act.moveTo(5 * frameTime, 0, Y_EXTENDED));

    const lanternY = -armLength - 35;
    const lanternYFarOut = lanternY - SLIDE_BACK;
    const arrive = () => {
      GFunc.play_skel(this.smoke, 'show');
      this.showShadow('nozzle');
    };
    const spark = () => {
      this.line.shineBall();
      this.sparkle();
      GAudio.playSound(Enum_Audio.bossElectrIn);
    };
    lanternGroup.run(
      act.wait(5 * frameTime),
      act.moveTo(8 * frameTime, 0, lanternYFarOut),
      arrive,
      act.moveTo(4 * frameTime, 0, lanternY),
      act.wait(24 * frameTime),
      act.moveTo(6 * frameTime, 0, lanternYFarOut),
      spark,
    );
  }

  extendAfterAttack(): void {
    this.extend();
    GFunc.play_skel(this.smoke, 'show');
  }

  private extend(): void {
    for (const node of [this.node, this.tools.nozzle, this.tools.gun, this.shells]) node.stop();
    this.node.run(act.moveTo(4 * frameTime, 0, Y_EXTENDED));
  }

  /** Pulls the other tool back into the arm, then pushes `tool` out. */
  switchToTool(tool: Tool): void {
    const { out, shells } = toolPositions[tool];
    const otherTool = tool === 'gun' ? 'nozzle' : 'gun';
    this.extend();
    this.tools[otherTool].run(act.moveTo(4 * frameTime, 0, Y_TOOL_HIDDEN));
    this.tools[tool].run(act.wait(9 * frameTime), act.moveTo(5 * frameTime, 0, out));
    this.shells.run(act.wait(TOOL_FRAMES * frameTime), act.moveTo(5 * frameTime, 0, shells));
  }

  private recoil(tool: Tool): void {
    this.showShadow(tool);
    this.node.stop();
    this.shines[tool].stop();
    this.node.run(act.moveTo(RECOIL_FRAMES * frameTime, 0, Y_RECOILED));
  }

  /** The arm recoils, then its nozzle glows. `WARN_SECONDS` after this call, its beam shoots; it stays for `lasts`
   *  seconds. */
  shootBeam(lasts: number): void {
    GAudio.playSound(Enum_Audio.bossElectrLaunch);
    this.recoil('nozzle');

    const shine = this.shines.nozzle;
    const glow = () => {
      this.line.announce();
      shine.opacity = 255;
    };
    shine.run(act.wait(RECOIL_FRAMES * frameTime), glow);

    const onLineEnd = () => {
      shine.opacity = 0;
    };
    this.line.shootAfterWarning(lasts, onLineEnd);
  }

  chargeGun(): void {
    GAudio.playSound(Enum_Audio.bossElectrGun);
    this.recoil('gun');
    this.shines.gun.run(act.fadeTo(RECOIL_FRAMES * frameTime, 255));
  }

  endGunGlow(): void {
    this.shines.gun.opacity = 0;
  }

  private showShadow(tool: Tool): void {
    this.shadows.nozzle.opacity = tool === 'nozzle' ? 255 : 0;
    this.shadows.gun.opacity = tool === 'gun' ? 255 : 0;
  }

  retractForGood(): void {
    this.node.stop();
    this.node.run(act.together(act.moveTo(10 * frameTime, 0, Y_DRAWN_IN), act.fadeTo(10 * frameTime, 0)));
    this.removeLineAndShadows();
  }

  private removeLineAndShadows(): void {
    this.line.remove();
    this.shadows.nozzle.destroy();
    this.shadows.gun.destroy();
  }

  /** Turns the arm into a stump with a burnt lantern, which smokes for a while. */
  die(color: Color): void {
    const { node, lanternGroup, lantern } = this;
    node.stop();
    node.y = Y_EXTENDED;
    this.part.effect!.showDeath(color);
    this.removeLineAndShadows();
    for (const child of lanternGroup.children) if (child !== lantern) child.destroy();

    GFunc.changeAtlasSprite(GValue.Atlas_Boss, lantern.get(Sprite), `el_arm_die_${this.row.image}`);
    const smoke = addSkeleton(lantern, 'skel_electr_die_smoke', 'show', { loop: true, y: 20 }).node;
    smoke.run(act.fadeTo(SMOKE_SECONDS, 0), act.destroySelf);
  }
}
