/** An arm of the electric boss: a lantern on a spring. Out of the lantern comes a nozzle that shoots lines, or a gun
 *  that fires enemies. An arm has blood of its own; without blood it becomes a stump, which still kills by touch. Its
 *  moves change only `y`, because an arm points straight down until its pivot is turned. */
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

/** The arm's `y`: usually, after the recoil of a shot, and drawn in. */
const OUT = 30;
const RECOILS = 60;
const AWAY = 100;
/** `y` of nozzle and gun while they are hidden in the lantern. */
const HIDDEN = 50;
/** During the entry the lantern slides out, back by this distance, and out again. */
const FURTHER = 15;
const tools = {
  launch: { out: 5, shells: 0 },
  gun: { out: 7, shells: -40 },
} as const;
type Tool = keyof typeof tools;

/** Frames until nozzle or gun is out, and frames of the recoil. */
export const READY = 14;
export const RECOIL = 6;
/** Opacity of the steam when the arm moves: low, so that the arm's number can be read. */
const FAINT = 130;
/** Seconds that a stump smokes. */
const SMOKES = 5;

export interface Layers {
  arms: Node;
  shadows: Node;
}

export class Arm {
  readonly angle: number;
  private readonly node = new Node('arm');
  private readonly bed = new Node('bed');
  private readonly lantern: Node;
  private readonly edge = new Node('edge');
  private readonly number: Node;
  private readonly tools: Readonly<Record<Tool, Node>>;
  private readonly shines: Readonly<Record<Tool, Node>>;
  private readonly shadows: Readonly<Record<Tool, Node>>;
  private readonly smoke: Skeleton;
  private readonly shine: Skeleton;
  private readonly line: Line;
  /** Length of the arm's image, which the positions on the arm depend on. */
  private readonly length: number;

  constructor(
    { index, angle }: ArmRow,
    private readonly row: ConfigMapBossElectrData,
    readonly part: BossPart,
    flashes: Flashes,
    layers: Layers,
  ) {
    this.angle = angle;
    const { node, bed, edge } = this;
    const { image, speed_rotate } = row;
    const show = (parent: Node, frame: string, look: NodeLook) => addImage(parent, frame, look, GValue.Atlas_Boss);
    /** Adds an image that lights up when the arm is hit. */
    const body = (parent: Node, name: string, look: NodeLook) => {
      const picture = show(parent, `${name}_${image}`, look);
      flashes.addNode(index, picture);
      return picture;
    };
    const pivot = addNode(layers.arms, 'pivot', { rotation: angle });
    pivot.add(node);
    this.length = body(node, 'el_arm', { anchorY: 1 }).height;
    node.y = AWAY;
    node.add(bed);
    bed.y = 50 - this.length;

    this.lantern = body(bed, 'el_bed', { anchorY: 0, z: 1 });
    const { width, height } = this.lantern;
    const middle = { x: 0, y: height / 2 };
    part.addBody(this.lantern, { radius: width / 2, offset: middle });
    bed.add(edge, 2);
    for (const side of [1, -1]) body(edge, 'el_bed_l', { anchorX: 1, anchorY: 0, x: -25 * side, scaleX: side });
    this.number = part.addNumber(bed, { y: 0.35 * height, scale: 0.4 });
    this.number.z = 3;

    this.tools = {
      launch: body(bed, 'el_launch', { anchorY: 1, y: tools.launch.out }),
      gun: body(bed, 'el_gun', { anchorY: 1, y: HIDDEN }),
    };
    this.shines = {
      launch: show(this.tools.launch, 'el_launch_shine', { anchorY: 1, y: 10, opacity: 0 }),
      gun: show(this.tools.gun, 'el_gun_shine', { anchorY: 0, y: -this.tools.gun.height - 5, opacity: 0 }),
    };

    const steam = { y: -this.length / 2, opacity: FAINT };
    this.smoke = addSkeleton(pivot, 'skel_electr_smoke', 'hide', false, steam);
    this.shine = addSkeleton(bed, 'skel_electr_shine', 'hide', false, { y: 50, z: 10 });
    this.line = new Line(bed, speed_rotate > 0);
    Object.assign(part.addEffect(pivot), { y: -0.8 * this.length, scaleX: 0.7, scaleY: 0.7, z: 11 });

    const foot = addNode(layers.shadows, 'foot', { rotation: angle });
    const y = 105 - 2 * this.length;
    this.shadows = {
      launch: show(foot, 'el_el_shadow', { anchorY: 0, y, opacity: 0 }),
      gun: show(foot, 'el_enemy_shadow', { anchorY: 0, y, opacity: 0 }),
    };
  }

  get isDead(): boolean {
    return this.part.isDead;
  }
  /** Where enemies leave the gun. */
  get muzzle(): Vec2 {
    return this.shines.gun.toWorld();
  }

  /** Keeps the arm's number upright. `turned`: degrees that the ring of arms has turned. */
  straighten(turned: number): void {
    this.number.rotation = -turned - this.angle;
  }

  twinkle(): void {
    GFunc.play_skel(this.shine, 'show');
  }

  // --- Moves

  /** Slides the arm out, which takes 47 frames. */
  enter(): void {
    const { node, bed, length } = this;
    const out = -length - 35;
    node.stop();
    bed.stop();
    node.run(act.moveTo(5 * frameTime, 0, OUT));
    const arrive = () => {
      GFunc.play_skel(this.smoke, 'show');
      this.showShadow('launch');
    };
    const spark = () => {
      this.line.spark();
      this.twinkle();
      GAudio.playSound(Enum_Audio.bossElectrIn);
    };
    bed.run(
      act.wait(5 * frameTime),
      act.moveTo(8 * frameTime, 0, out - FURTHER),
      arrive,
      act.moveTo(4 * frameTime, 0, out),
      act.wait(24 * frameTime),
      act.moveTo(6 * frameTime, 0, out - FURTHER),
      spark,
    );
  }

  rest(): void {
    this.settle();
    GFunc.play_skel(this.smoke, 'show');
  }

  private settle(): void {
    for (const node of [this.node, this.tools.launch, this.tools.gun, this.edge]) node.stop();
    this.node.run(act.moveTo(4 * frameTime, 0, OUT));
  }

  /** Draws the other tool into the lantern, then pushes `tool` out between the lantern's shells. */
  take(tool: Tool): void {
    const { out, shells } = tools[tool];
    this.settle();
    this.tools[tool === 'gun' ? 'launch' : 'gun'].run(act.moveTo(4 * frameTime, 0, HIDDEN));
    this.tools[tool].run(act.wait(9 * frameTime), act.moveTo(5 * frameTime, 0, out));
    this.edge.run(act.wait(READY * frameTime), act.moveTo(5 * frameTime, 0, shells));
  }

  private recoil(tool: Tool): void {
    this.showShadow(tool);
    this.node.stop();
    this.shines[tool].stop();
    this.node.run(act.moveTo(RECOIL * frameTime, 0, RECOILS));
  }

  /** A crackling ball announces the line; then the line shoots across the field and stays for `lasts` seconds. */
  launch(lasts: number): void {
    GAudio.playSound(Enum_Audio.bossElectrLaunch);
    const shine = this.shines.launch;
    this.recoil('launch');
    const charge = () => {
      this.line.charge();
      shine.opacity = 255;
    };
    shine.run(act.wait(RECOIL * frameTime), charge);
    this.line.shoot(lasts, () => {
      shine.opacity = 0;
    });
  }

  loadGun(): void {
    GAudio.playSound(Enum_Audio.bossElectrGun);
    this.recoil('gun');
    this.shines.gun.run(act.fadeTo(RECOIL * frameTime, 255));
  }

  closeGun(): void {
    this.shines.gun.opacity = 0;
  }

  private showShadow(tool: Tool): void {
    this.shadows.launch.opacity = tool === 'launch' ? 255 : 0;
    this.shadows.gun.opacity = tool === 'gun' ? 255 : 0;
  }

  // --- Death

  /** Draws the arm in when the whole boss dies. */
  fold(): void {
    this.node.stop();
    this.node.run(act.together(act.moveTo(10 * frameTime, 0, AWAY), act.fadeTo(10 * frameTime, 0)));
    this.disarm();
  }

  private disarm(): void {
    this.line.remove();
    this.shadows.launch.destroy();
    this.shadows.gun.destroy();
  }

  /** Turns the arm into a stump with a black lantern, which smokes for a while. */
  die(color: Color): void {
    const { node, bed, lantern } = this;
    node.stop();
    node.y = OUT;
    this.part.effect!.die(0, color);
    this.disarm();
    for (const child of bed.children) if (child !== lantern) child.destroy();
    GFunc.changeAtlasSprite(GValue.Atlas_Boss, lantern.get(Sprite), `el_arm_die_${this.row.image}`);
    const smoke = addSkeleton(lantern, 'skel_electr_die_smoke', 'show', true, { y: 20 }).node;
    smoke.run(act.fadeTo(SMOKES, 0), act.destroySelf);
  }
}
