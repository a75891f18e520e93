/** A stage has unlocked a second weapon: its moment, before the result. */
import { GValue } from '../common/GValue';
import { HeroRaduisIn, HRotateSpeedIn } from '../common/rings';
import { DWType } from '../common/Types';
import { place } from '../common/widgets/parts';
import { act, Node, Sprite, type Vec2 } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { GFunc } from '../services/GFunc';

/** A piece of a ring, turned about its end and put so far out along its own direction. */
interface Piece {
  frame: string;
  distance: number;
  anchorX?: number;
  scale?: number;
}
/** Weapons whose ring is not the usual one of six blades. */
const rings: Partial<Record<DWType, Piece>> = {
  [DWType.Laser]: { frame: 'dw2', distance: 0, anchorX: 1 },
  [DWType.Saw]: { frame: 'dw6', distance: HeroRaduisIn },
  [DWType.Wing]: { frame: 'dw7', distance: HeroRaduisIn / 2, anchorX: 0, scale: 0.33 },
};
/** The card keeps its own blades for them; no stage unlocks either. */
const neverNew: readonly DWType[] = [DWType.Holy, DWType.Mecha];

export class PanelNew extends PanelBase {
  static prefabPath = 'prefab/ui/PanelNew';

  // --- Set by the prefab
  uiNode!: Node;
  weaponNode!: Node;
  playerSpr!: Sprite;
  shieldNode!: Node;

  create(weapon: DWType, _from: Vec2, close: () => void): void {
    this._closeCall = close;
    this.initReward(weapon);
  }
  private initReward(weapon: DWType): void {
    const picture = (sprite: Sprite, frame: string) => GFunc.changeAtlasSprite(GValue.Atlas_Game, sprite, frame);
    picture(this.playerSpr, `h${weapon}`);
    const piece = rings[weapon];
    if (!piece) {
      if (!neverNew.includes(weapon))
        for (const blade of this.weaponNode.children) picture(blade.get(Sprite)!, `dw${weapon}`);
      return;
    }
    this.weaponNode.destroyChildren();
    const add = (frame: string) => {
      const node = new Node(frame);
      picture(node.getOrAdd(Sprite), frame);
      this.weaponNode.add(node);
      return node;
    };
    if (weapon === DWType.Laser) add('dw2_0');
    for (let rotation = 0; rotation < 360; rotation += 60) {
      const angle = (-rotation * Math.PI) / 180;
      const { frame, distance, anchorX = 0.5, scale = 1 } = piece;
      const at = { x: distance * Math.cos(angle), y: distance * Math.sin(angle) };
      place(add(frame), { ...at, rotation, anchorX, scale });
    }
  }

  override start(): void {
    GFunc.adjustScreen(this.uiNode);
    this.weaponNode.run(act.forever(act.rotateBy(1, -HRotateSpeedIn)));
  }

  onBtnCloseClicked(): void {
    this.shieldNode.active = true;
    this.close(true);
  }
}
