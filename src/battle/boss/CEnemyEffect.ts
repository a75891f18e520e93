/** Visual effects on a boss: hits, fire, ice and death. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyBuff } from '../../common/Types';
import { addNode, setLook } from '../../common/widgets/parts';
import { act, type Color, Component, type Node, Skeleton, type Vec2 } from '../../engine';
import type { EnemyBuffComponent } from '../enemy/EnemyBuffComponent';
import { type FrameAnimation, FrameLook } from '../enemy/FrameLook';
import { addHiddenBurst, addHiddenSlashes, playLight, setLightImages } from '../enemy/lights';
import { addEnemyImage, setEnemyImage } from '../enemy/pictures';

const animations = {
  splash: { frames: 'ah_', count: 5, seconds: frameTime, scale: 1.8 },
  laserSplash: { frames: 'ahl_', count: 9, seconds: 0.02, scale: 3 },
  death: { frames: 'aed_', count: 23, seconds: frameTime, scale: 2 },
  frozen: { frames: 'aei_', count: 8, seconds: 1.3 * frameTime, scale: 1.3, loops: true },
  fire: { frames: 'aef_', count: 7, seconds: 1.3 * frameTime, scale: 1.5, loops: true },
} satisfies Record<string, FrameAnimation>;

export const HIT_SHINE = 'skel_snake_hit_shine';
const CUT_LIGHT_SECONDS = 3 * 0.7 * frameTime;

/** The boss on which the effects are shown. Only snakes have `buffCom`. */
export interface EffectOwner {
  readonly isDead: boolean;
  readonly buffCom?: EnemyBuffComponent;
}

interface DeathOptions {
  onSplashEnd?: (() => void) | null | undefined;
  hasFlash?: boolean;
  hasSplash?: boolean;
}

export class CEnemyEffect extends Component {
  // Listed from back to front; `init` adds other nodes in front of these and behind them
  readonly dbNode = addNode(this.node, 'dbNode');
  readonly node_die = addHiddenBurst(this.node);
  readonly knifeLightNode = setLook(addHiddenSlashes(this.node, 'cross'), { scale: 0.5 });
  readonly hurtLightNode = addNode(this.node, 'hurt', { opacity: 0 });
  readonly skel_snake_hit_shine = addNode(addNode(this.node, 'hit'), HIT_SHINE, { active: false }).getOrAdd(Skeleton);

  /** The flames on a burning boss. A snake's segment sets their `y`. */
  fireFrameAnim!: FrameLook;
  private iceFrameAnim!: FrameLook;
  private splash!: FrameLook;
  private laserSplash!: FrameLook;
  private death!: FrameLook;
  private _entity!: EffectOwner;
  private dieCall: (() => void) | null = null;

  init(owner: EffectOwner): void {
    this._entity = owner;
    const { dbNode: backLayer, node_die: deathFlash } = this;

    this.splash = new FrameLook(this.node, 'splash', animations.splash);
    this.laserSplash = new FrameLook(backLayer, 'laserSplash', animations.laserSplash);
    this.laserSplash.node.anchorY = 1;
    this.death = new FrameLook(this.node, 'death', animations.death, () => {
      this.splash.hide();
      this.dieCall?.();
    });
    this.iceFrameAnim = new FrameLook(this.node, 'frozen', animations.frozen);
    this.iceFrameAnim.node.z = -1;
    this.fireFrameAnim = new FrameLook(this.node, 'fire', animations.fire);

    setLightImages(deathFlash, this.knifeLightNode);
    setEnemyImage(this.hurtLightNode, 'hurtL');
    KVTools.loadSkel(`skel/${HIT_SHINE}/${HIT_SHINE}`, this.skel_snake_hit_shine);
    this.skel_snake_hit_shine.onComplete(this.hideShine, this);
  }

  /** Shows a cut, unless the light of an earlier cut is showing. `at`: in this node's coordinates. */
  hurt(at: Vec2, color: Color): void {
    const light = this.hurtLightNode;
    const isShowingCut = light.opacity > 0;
    if (isShowingCut) return;

    const sideways = KVTools.random_int(-20, 20);
    const lightPosition = { x: at.x + sideways, y: at.y + 0.5 * Math.abs(sideways) };
    Object.assign(light, lightPosition, { opacity: 255, scaleX: 1, scaleY: 1 });
    const grow = act.together(act.fadeTo(CUT_LIGHT_SECONDS, 178), act.scaleTo(CUT_LIGHT_SECONDS, 1.46));
    light.run(grow, act.set({ opacity: 0 }));

    const slashPosition = { x: at.x + KVTools.random_int(-30, 30), y: at.y + KVTools.random_int(-10, 10) };
    Object.assign(this.knifeLightNode, slashPosition);
    playLight(this.knifeLightNode);

    startUnlessPlaying(this.splash, color, at);
  }

  /** Shows a shine, unless one is showing already. `at`: in this node's coordinates. */
  hit(at: Vec2, rotation = 0, scale = 1): void {
    const { node } = this.skel_snake_hit_shine;
    if (node.active) return;
    Object.assign(node, { x: at.x, y: at.y, rotation, scaleX: scale, scaleY: scale, active: true });
    this.skel_snake_hit_shine.play('play');
  }
  private hideShine(): void {
    this.skel_snake_hit_shine.node.active = false;
  }

  laserHurt(at: Vec2, rotation: number, color: Color): void {
    startUnlessPlaying(this.laserSplash, color, at, rotation);
  }

  /** Shows a death, and pays `gold` in coins. */
  die(gold: number, color: Color, onSplashEnd?: (() => void) | null, hasFlash = true, hasSplash = true): void {
    this.showDeath(color, { onSplashEnd, hasFlash, hasSplash });
    if (gold > 0) GValue.EntityWorld.gameUI.playGoldEnemyDie(this.node.toWorld(), gold);
  }

  /** Without a splash, `onSplashEnd` is never called. */
  showDeath(color: Color, { onSplashEnd, hasFlash = true, hasSplash = true }: DeathOptions = {}): void {
    const { death: deathSplash, dbNode: backLayer } = this;
    this.dieCall = onSplashEnd ?? null;
    if (hasFlash) playLight(this.node_die);
    if (hasSplash) {
      deathSplash.start();
      deathSplash.node.color = color;
    }

    this.after(frameTime, () => {
      const shrinkingLight = addEnemyImage(backLayer, 'edl', { name: 'dieLight', scale: 1.55 });
      shrinkingLight.run(act.scaleTo(3 * frameTime, 0.56), act.destroySelf);
    });
  }

  /** Called by snakes. Once shown, flames and ice both stay until the snake is neither burning nor frozen. */
  updateGameLogic(_dt: number): void {
    const { isDead, buffCom } = this._entity;
    const buffsHaveChanged = buffCom?.isDirty;
    if (isDead || !buffsHaveChanged) return;

    const { iceFrameAnim: ice, fireFrameAnim: fire } = this;
    if (buffCom.hasBuff(EnemyBuff.Frozen)) {
      if (!ice.isPlaying) ice.start();
    } else if (buffCom.hasBuff(EnemyBuff.Firing)) {
      if (!fire.isPlaying) fire.start();
    } else {
      if (ice.isPlaying) ice.hide();
      if (fire.isPlaying) fire.fadeOut();
    }
    buffCom.isDirty = false;
  }
}

function startUnlessPlaying(look: FrameLook, color: Color, at: Vec2, rotation = 0): void {
  if (look.isPlaying) return;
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
