/** Presents the second weapon that the stage has unlocked, before the result screen opens. */
import { hudImages } from '../battle/hud/pictures';
import { GValue } from '../common/GValue';
import { HeroRaduisIn, HRotateSpeedIn } from '../common/rings';
import { DWType } from '../common/Types';
import { addImage, addNode, addTouchBlocker } from '../common/widgets/parts';
import { act, Sprite, type Vec2 } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { addDarkOverlay, makeButton } from '../panel/parts';
import { GFunc } from '../services/GFunc';
import { newUI } from './pictures';

/** One of the six equal parts of a weapon's ring, `distance` away from the middle of the ring. */
interface RingPart {
  frame: string;
  distance: number;
  anchorX?: number;
  scale?: number;
}
/** Rings that replace the six blades which the constructor adds. */
const specialRings: Partial<Record<DWType, RingPart>> = {
  [DWType.Laser]: { frame: 'dw2', distance: 0, anchorX: 1 },
  [DWType.Saw]: { frame: 'dw6', distance: HeroRaduisIn },
  [DWType.Wing]: { frame: 'dw7', distance: HeroRaduisIn / 2, anchorX: 0, scale: 0.33 },
};
/** For these two weapons the blades that the constructor adds would stay, but no stage unlocks them, so the game never
 *  shows the popup for them. */
const weaponsWithDefaultBlades: readonly DWType[] = [DWType.Holy, DWType.Mecha];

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

    const ringPart = specialRings[weapon];
    if (!ringPart) {
      // turns the six blades that the constructor has added into blades of this weapon
      if (!weaponsWithDefaultBlades.includes(weapon))
        for (const blade of this.weaponNode.children) setImage(blade.get(Sprite)!, `dw${weapon}`);
      return;
    }

    this.weaponNode.destroyChildren();
    if (weapon === DWType.Laser) addImage(this.weaponNode, 'dw2_0'); // the middle of its ring

    const { frame, distance, anchorX = 0.5, scale = 1 } = ringPart;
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
