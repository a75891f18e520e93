/** What a part of a boss shows when it is cut, struck by a laser, or dies. It decides nothing. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyBuff } from '../../common/Types';
import { addNode, setLook } from '../../common/widgets/parts';
import { act, type Color, Component, type Node, Skeleton, type Vec2 } from '../../engine';
import type { EnemyBuffComponent } from '../enemy/EnemyBuffComponent';
import { FrameLook, type Frames } from '../enemy/FrameLook';
import { addBurst, addSlashes, playLight, showLights } from '../enemy/lights';
import { addEnemyPicture, show } from '../enemy/pictures';

const rows = {
  splash: { frames: 'ah_', count: 5, seconds: frameTime, scale: 1.8 },
  laserSplash: { frames: 'ahl_', count: 9, seconds: 0.02, scale: 3 },
  death: { frames: 'aed_', count: 23, seconds: frameTime, scale: 2 },
  frozen: { frames: 'aei_', count: 8, seconds: 1.3 * frameTime, scale: 1.3, loops: true },
  fire: { frames: 'aef_', count: 7, seconds: 1.3 * frameTime, scale: 1.5, loops: true },
} satisfies Record<string, Frames>;

export const SHINE = 'skel_snake_hit_shine';
/** Seconds in which the light of a cut grows and fades. */
const LIGHT = 3 * 0.7 * frameTime;

/** Whose part it is. Only what can burn and freeze has buffs. */
export interface EffectOwner {
  readonly isDead: boolean;
  readonly buffCom?: EnemyBuffComponent;
}

export class CEnemyEffect extends Component {
  // from back to front
  readonly dbNode = addNode(this.node, 'dbNode');
  readonly node_die = addBurst(this.node);
  readonly knifeLightNode = setLook(addSlashes(this.node, 'cross'), { scale: 0.5 });
  readonly hurtLightNode = addNode(this.node, 'hurt', { opacity: 0 });
  readonly skel_snake_hit_shine = addNode(addNode(this.node, 'hit'), SHINE, { active: false }).getOrAdd(Skeleton);

  /** The snake moves it from segment to segment. */
  fireFrameAnim!: FrameLook;
  private iceFrameAnim!: FrameLook;
  private splash!: FrameLook;
  private laserSplash!: FrameLook;
  private death!: FrameLook;
  private _entity!: EffectOwner;
  /** The light of a cut shows. */
  private isActing = false;
  private dieCall: (() => void) | null = null;

  init(owner: EffectOwner): void {
    this._entity = owner;
    this.splash = new FrameLook(this.node, 'splash', rows.splash);
    this.laserSplash = new FrameLook(this.dbNode, 'laserSplash', rows.laserSplash);
    this.laserSplash.node.anchorY = 1;
    this.death = new FrameLook(this.node, 'death', rows.death, () => {
      this.splash.hide();
      this.dieCall?.();
    });
    this.iceFrameAnim = new FrameLook(this.node, 'frozen', rows.frozen);
    this.iceFrameAnim.node.z = -1;
    this.fireFrameAnim = new FrameLook(this.node, 'fire', rows.fire);
    showLights(this.node_die, this.knifeLightNode);
    show(this.hurtLightNode, 'hurtL');
    KVTools.loadSkel(`skel/${SHINE}/${SHINE}`, this.skel_snake_hit_shine);
    this.skel_snake_hit_shine.onComplete(this.shineEnded, this);
  }

  // --- A cut. Places are those of this node

  hurt(at: Vec2, color: Color): void {
    if (this.isActing) return;
    this.isActing = true;
    const aside = KVTools.random_int(-20, 20);
    const light = this.hurtLightNode;
    const place = { x: at.x + aside, y: at.y + 0.5 * Math.abs(aside) };
    Object.assign(light, place, { opacity: 255, scaleX: 1, scaleY: 1 });
    const end = () => {
      light.opacity = 0;
      this.isActing = false;
    };
    light.run(act.together(act.fadeTo(LIGHT, 178), act.scaleTo(LIGHT, 1.46)), end);
    const off = KVTools.getRandomVec2({ x: -30, y: 30 }, { x: -10, y: 10 });
    Object.assign(this.knifeLightNode, { x: at.x + off.x, y: at.y + off.y });
    playLight(this.knifeLightNode);
    play(this.splash, at, 0, color);
  }

  /** A shine where the knife touches. */
  hit(at: Vec2, rotation: number, scale: number): void {
    const { node } = this.skel_snake_hit_shine;
    if (node.active) return;
    Object.assign(node, { x: at.x, y: at.y, rotation, scaleX: scale, scaleY: scale, active: true });
    this.skel_snake_hit_shine.play('play');
  }
  private shineEnded(): void {
    this.skel_snake_hit_shine.node.active = false;
  }

  laserHurt(at: Vec2, rotation: number, color: Color): void {
    play(this.laserSplash, at, rotation, color);
  }

  // --- Death

  /** `gold` flies in coins. `ended` runs when the particle has played, and so never without one. */
  die(gold: number, color: Color, ended?: (() => void) | null, burst = true, particle = true): void {
    this.dieCall = ended ?? null;
    if (burst) playLight(this.node_die);
    if (particle) {
      this.death.start();
      this.death.node.color = color;
    }
    if (gold > 0) GValue.EntityWorld.gameUI.playGoldEnemyDie(this.node.toWorld(), gold);
    this.after(frameTime, () => {
      const ring = addEnemyPicture(this.dbNode, 'edl', { name: 'dieLight', scale: 1.55 });
      ring.run(act.scaleTo(3 * frameTime, 0.56), act.destroySelf);
    });
  }

  // --- What lasts

  /** Its owner calls it. Only when no buff is left do the flames and the ice go. */
  updateGameLogic(_dt: number): void {
    const { isDead, buffCom } = this._entity;
    if (isDead || !buffCom?.isDirty) return;
    const { iceFrameAnim: ice, fireFrameAnim: fire } = this;
    if (buffCom.hasBuff(EnemyBuff.Frozen)) {
      if (!ice.playing) ice.start();
    } else if (buffCom.hasBuff(EnemyBuff.Firing)) {
      if (!fire.playing) fire.start();
    } else {
      if (ice.playing) ice.hide();
      if (fire.playing) fire.fade();
    }
    buffCom.isDirty = false;
  }
}

/** One that plays goes on as it is. */
function play(look: FrameLook, at: Vec2, rotation: number, color: Color): void {
  if (look.playing) return;
  look.start(at, rotation);
  look.node.color = color;
}

export function addEffect(part: Node, owner: EffectOwner): CEnemyEffect {
  const node = GValue.pf_enemy_effect!.instantiate();
  part.add(node);
  const effect = node.get(CEnemyEffect)!;
  effect.init(owner);
  return effect;
}
