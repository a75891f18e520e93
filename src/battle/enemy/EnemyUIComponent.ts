/** The look of an enemy: skin and face, golden eyes, blood number, and for some skins a tail or a mouth. */
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAttr } from '../../common/Types';
import { PfNum } from '../../common/widgets/PfNum';
import { addNode } from '../../common/widgets/parts';
import { skinOf } from '../../config/skins';
import { type Color, type Node, Skeleton, Sprite } from '../../engine';
import { EnemyBaseComponent } from './EnemyBaseComponent';
import type { EntityEnemy } from './EntityEnemy';
import { addEnemyImage, enemyFrame } from './pictures';

const SPIT_SKELETON = 'skel/skel_boss_fire_effect/skel_boss_fire_effect';

export class EnemyUIComponent extends EnemyBaseComponent {
  private goldEyes: Node[] = [];
  /** The colour of some skins depends on the enemy's blood. Their face is a separate image, which keeps its colours. */
  private face!: Sprite;
  private digits!: PfNum;
  /** The tail, or the parts of the mouth. They are destroyed after the enemy has died or was removed. */
  private extras: Node[] = [];
  /** The parts of the mouth that are tinted like the skin. */
  private tinted: Node[] = [];

  override preLoad(enemy: EntityEnemy): void {
    super.preLoad(enemy);
    const skin = enemy.roleSpr.node;
    this.face = addNode(skin, 'face').getOrAdd(Sprite);
    this.goldEyes = [0, 1].map(() => addEnemyImage(skin, 'goldEye', { opacity: 0 }));
    this.digits = addNode(enemy.bloodNum, 'num').getOrAdd(PfNum);
    this.digits.setParam(Enum_Num.Blood, { x: 0.5, y: 0.5 }, 0, GValue.Atlas_Enemy ?? null);
  }

  init(skinId: number): void {
    const { uiNode, bloodNum: digitsHolder, roleSpr } = this.enemy;
    const { uiY, number, eye, extra } = skinOf(skinId);
    const [holderY, digitsScale] = number;
    const canBeHurt = !this.enemy.hasAttribution(EnemyAttr.bulScreen);

    this.removeExtras();
    this.refreshSkinSpr(`e_${skinId}`);
    this.face.frame = enemyFrame(`face_${skinId}`);
    roleSpr.node.color = { r: 255, g: 255, b: 255 }; // some skins are tinted later, to show how much blood is left
    uiNode.y = uiY;

    digitsHolder.y = holderY;
    digitsHolder.opacity = canBeHurt ? 255 : 0;
    this.digits.node.scaleX = this.digits.node.scaleY = digitsScale;

    const [x, y, size] = eye;
    const hasTwoEyes = x !== 0; // the second one at the same distance on the other side
    const [firstEye, secondEye] = this.goldEyes;
    Object.assign(firstEye!, { x, y, active: true, scaleX: size, scaleY: size });
    Object.assign(secondEye!, { x: -x, y, active: hasTwoEyes, scaleX: size, scaleY: size });

    if (extra === 'tail') this.extras = [addEnemyImage(uiNode, 'tail_2', { name: 'tail', z: -1, x: 2, y: 102 })];
    if (extra === 'mouth') this.addMouth(uiNode);
  }

  /** `EnemyAttrVomitCom` finds nodes by the names that they get here, and animates them. */
  private addMouth(ui: Node): void {
    const mouth = addEnemyImage(ui, 'e_5_0', { name: 'mouth', z: -2, y: -70, opacity: 0 });
    addEnemyImage(mouth, 'e_5_light', { name: 'light', y: 20 });
    const mandible = addEnemyImage(ui, 'e_5_1', { name: 'mandible', y: -12, anchorY: 1 });

    const eye = addNode(ui, 'eye', { z: 3, y: -32, opacity: 0 });
    addEnemyImage(eye, 'eye_5', { x: -35, scale: 1.2 });
    addEnemyImage(eye, 'eye_5', { x: 35, scaleX: -1.1, scaleY: 1.2 });

    const aimLine = addEnemyImage(ui, 'e_5_line', { name: 'line', z: -3, y: -30, anchorY: 1, scaleY: 30, opacity: 0 });
    const skel = addNode(ui, 'skel', { z: 5, y: -20, opacity: 0 });
    KVTools.loadSkel(SPIT_SKELETON, skel.getOrAdd(Skeleton));

    this.extras = [mouth, mandible, eye, aimLine, skel];
    this.tinted = [mouth, mandible];
  }

  /** Removes tail and mouth, which the next enemy on this node may not have. */
  private removeExtras(): void {
    for (const node of this.extras) node.destroy();
    this.extras = [];
    this.tinted = [];
  }

  die(): void {
    this.removeExtras();
  }

  refreshBloodDisplay(blood: number): void {
    this.digits.setString(KVTools.numberToString(Math.ceil(blood)));
  }

  refreshSkinSpr(name: string): void {
    this.enemy.roleSpr.frame = enemyFrame(name);
  }

  setSkinColor(color: Color): void {
    for (const node of [this.enemy.roleSpr.node, ...this.tinted]) node.color = color;
  }

  setGoldEyeShow(on: boolean): void {
    for (const eye of this.goldEyes) eye.opacity = on ? 255 : 0;
  }

  /** Keeps the blood number upright, however the enemy is turned. */
  override lateUpdate(): void {
    let turned = 0;
    for (let node: Node | null = this.node; node; node = node.parent) turned += node.rotation;
    this.enemy.bloodNum.rotation = -turned;
  }
}
