/** The enemy puts out thorns and draws them in again, by turns. Thorns make its collider larger. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { EnemyAction } from '../../../common/Types';
import { addNode } from '../../../common/widgets/parts';
import type { ConfigAttrData } from '../../../config/records/stages';
import { skinOf } from '../../../config/skins';
import { act, type Node, Sprite } from '../../../engine';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import { FrameLook } from '../FrameLook';
import { addEnemyImage } from '../pictures';
import { parseNumbers } from './children';

const BODY_WITHOUT_SPIKES = '10_0';
const BODY_WITH_SPIKES = '10_1';

export class EnemyAttrThronCom extends EnemyAttrBaseCom {
  private readonly cycle = new Cycle(this, this.steps);
  /** Seconds without and with thorns. */
  private normalDuration = 0;
  private thronDuration = 0;
  /** Radius of the collider at scale 1, without and with thorns. */
  private normalRadius = 0;
  private thronRadius = 0;
  private overlay: { root: Node; circle: Node; eye: Node } | null = null;

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    const [normalDuration, thronDuration, normalRadius, thronRadius] = parseNumbers(row.param, 4);
    Object.assign(this, { normalDuration, thronDuration, normalRadius, thronRadius });

    this.release(); // removes the lightning of the last enemy on this node
    if (this.skinExtra === 'lightning') this.addLightning();

    this.playHideThronAct(); // the enemy starts without thorns
    this.cycle.restart();
  }

  private get skinExtra() {
    return skinOf(this.enemyEntity.data.cData!.imageId).extra;
  }

  /** Adds electric thorns. The lightning always shows, `circle` and `eye` only while the thorns are out. */
  private addLightning(): void {
    const root = addNode(this.enemyEntity.animNode, 'eleUI');
    new FrameLook(root, 'thorns', {
      frames: 'ae12_',
      count: 5,
      seconds: 2 * frameTime,
      scale: 1.67,
      loops: true,
    }).start();

    this.overlay = { root, circle: addHiddenLargeImage(root, 'e_12_0'), eye: addHiddenLargeImage(root, 'e_102_eye') };
    this.overlay.eye.x = -1;
    this.overlay.eye.y = -44;
  }

  override updateGameLogic(dt: number): void {
    if (this.enemyEntity.stateCom.state === EnemyAction.Action) this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this.normalDuration);
    this.playShowThronAct();
    yield* wait(this.thronDuration);
    this.playHideThronAct();
  }

  private playShowThronAct(): void {
    const { uiNode, untilDeath } = this.enemyEntity;
    const { x, y } = uiNode;
    const shake = act.sequence(
      act.wait(2 * frameTime),
      act.set({ x: x + 6, y: y - 3 }),
      act.wait(2 * frameTime),
      act.set({ x, y }),
    );
    const showThorns = () => this.setUIThron();
    const enlargeCollider = () => this.enemyEntity.setRadius(this.thronRadius);

    untilDeath.run(
      uiNode,
      act.repeat(8, shake),
      act.scaleTo(3 * frameTime, 0.75),
      act.scaleTo(4 * frameTime, 1.05),
      act.scaleTo(2 * frameTime, 0.6),
      act.wait(frameTime),
      showThorns,
      act.scaleTo(3 * frameTime, 1.2),
      act.scaleTo(4 * frameTime, 1),
      enlargeCollider,
    );
  }

  private playHideThronAct(): void {
    const { uiNode, untilDeath } = this.enemyEntity;
    const hideThorns = () => this.setUINormal();
    const shrinkCollider = () => this.enemyEntity.setRadius(this.normalRadius);

    untilDeath.run(
      uiNode,
      act.scaleTo(4 * frameTime, 1.2),
      act.scaleTo(3 * frameTime, 0.7),
      act.wait(frameTime),
      hideThorns,
      act.scaleTo(2 * frameTime, 1.05),
      act.scaleTo(3 * frameTime, 1),
      shrinkCollider,
    );
  }

  /** Shows the thorns: spikes in the image of the body, or `circle` and `eye` in the overlay. */
  private setUIThron(): void {
    if (this.skinExtra === 'spikes') this.setBodyImage(BODY_WITH_SPIKES);
    if (!this.overlay) return;

    const { eye, circle } = this.overlay;
    eye.run(act.fadeTo(5 * frameTime, 255));
    Object.assign(circle, { opacity: 255, scaleX: 0.3, scaleY: 0.3 });
    const flicker = act.sequence(
      act.set({ scaleX: 1, scaleY: 1 }),
      act.wait(2 * frameTime),
      act.set({ scaleY: -1 }),
      act.wait(2 * frameTime),
      act.set({ scaleX: -1 }),
      act.wait(frameTime),
    );
    circle.run(act.scaleTo(5 * frameTime, 1), act.forever(flicker));
  }

  private setUINormal(): void {
    if (this.skinExtra === 'spikes') this.setBodyImage(BODY_WITHOUT_SPIKES);
    if (!this.overlay) return;
    for (const node of [this.overlay.eye, this.overlay.circle]) {
      node.stop();
      node.opacity = 0;
    }
  }

  private setBodyImage(name: string): void {
    this.enemyEntity.uiCom.refreshSkinSpr(`e_${name}`);
    this.enemyEntity.setShadowImage(`se_${name}`);
  }

  override release(): void {
    this.overlay?.root.destroy();
    this.overlay = null;
  }
}

/** Doubles the image's width and height, not its scale, because the flicker of `circle` changes the scale. */
function addHiddenLargeImage(parent: Node, name: string): Node {
  const node = addEnemyImage(parent, name, { opacity: 0 });
  const { width, height } = node;
  node.get(Sprite)!.sizeMode = 'fixed';
  return Object.assign(node, { width: width * 2, height: height * 2 });
}
