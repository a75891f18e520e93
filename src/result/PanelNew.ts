/** Presents the second weapon that the stage has unlocked, before the result screen opens. */
import { traitsOf } from '../battle/deputy/traits';
import { hudImages } from '../battle/hud/pictures';
import { GValue } from '../common/GValue';
import { HRotateSpeedIn } from '../common/rings';
import type { DWType } from '../common/Types';
import { addImage, addNode, addTouchBlocker } from '../common/widgets/parts';
import { act, Sprite, type Vec2 } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { addDarkOverlay, makeButton } from '../panel/parts';
import { GFunc } from '../services/GFunc';
import { newUI } from './pictures';

export class PanelNew extends PanelBase {
  static prefabPath = 'prefab/ui/PanelNew';

  readonly layer = addDarkOverlay(this.node, 220);
  readonly uiNode = addNode(this.node, 'ui');
  readonly title = newUI.add(this.uiNode, 't2');
  readonly show = addNode(this.uiNode, 'new', { y: 68, scale: 1.3 });
  readonly weaponNode = addNode(this.show, 'deputyWeapon');
  readonly playerSpr = addImage(this.show, 'h0', { name: 'player' }).get(Sprite)!;
  readonly btn_close = makeButton(
    hudImages.add(this.uiNode, 'gb', { x: 206, y: 358 }, 'btn_close'),
    this.onBtnCloseClicked,
    this,
  );
  readonly shieldNode = addTouchBlocker(this.node, 'shield', { active: false });

  constructor() {
    super();
    for (let i = 0; i < 6; i++) {
      const angle = (i * Math.PI) / 3;
      const at = { x: 100 * Math.sin(angle), y: 100 * Math.cos(angle), rotation: 60 * i - 70 };
      addImage(this.weaponNode, 'dw1', { name: `${i}`, ...at });
    }
  }

  create(weapon: DWType, _from: Vec2, close: () => void): void {
    this._closeCall = close;
    this.initReward(weapon);
  }
  private initReward(weapon: DWType): void {
    const setImage = (sprite: Sprite, frame: string) => GFunc.changeAtlasSprite(GValue.Atlas_Game, sprite, frame);
    setImage(this.playerSpr, `h${weapon}`);

    const { popupRing } = traitsOf(weapon);
    if (popupRing === 'never') return;
    if (popupRing === 'blades') {
      // turns the six blades that the constructor has added into blades of this weapon
      for (const blade of this.weaponNode.children) setImage(blade.get(Sprite)!, `dw${weapon}`);
      return;
    }

    const { frame, distance, anchorX = 0.5, scale = 1, middle } = popupRing;
    this.weaponNode.destroyChildren();
    if (middle) addImage(this.weaponNode, middle);

    for (let rotation = 0; rotation < 360; rotation += 60) {
      // nodes rotate clockwise, in degrees
      const angle = (-rotation * Math.PI) / 180;
      const at = { x: distance * Math.cos(angle), y: distance * Math.sin(angle) };
      addImage(this.weaponNode, frame, { ...at, rotation, anchorX, scale });
    }
  }

  override start(): void {
    GFunc.adjustScreen(this.uiNode);
    this.weaponNode.run(act.forever(act.rotateBy(1, -HRotateSpeedIn)));
  }

  onBtnCloseClicked(): void {
    this.shieldNode.active = true;
    this.close({ interstitial: true });
  }
}
