/** Purchases. No store is connected: paying shows a shield for a while and calls nobody, and the shop offers nothing. */
import { Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import { act, Node, Sprite } from '../../engine';
import { showFloatTips } from '../popups';
import { create_skel } from './loading';
import { set_click } from './touch';

const SIZE = 2000;
const WAIT_SECONDS = 30;
let payShield: Node | null = null;

export function pay(_goodsId: string, _success?: () => void, _failure?: () => void): void {
  showPayShield();
}

/** Keeps touches from what lies below, until the time is up or another shield comes. */
export function showPayShield(): void {
  hidePayShield();
  const shield = new Node('payShield');
  shield.width = SIZE;
  shield.height = SIZE;
  GValue.Root_Canvas.add(shield);
  set_click(shield, null, shield);
  payShield = shield;

  const veil = new Node('veil');
  shield.add(veil);
  const picture = veil.getOrAdd(Sprite);
  picture.sizeMode = 'fixed';
  picture.frame = GValue.Atlas_Game?.frame('shield1') ?? null;
  veil.width = SIZE;
  veil.height = SIZE;
  veil.opacity = 0;
  veil.run(act.fadeTo(0.5, 255));

  const wheel = new Node('skel');
  veil.add(wheel);
  create_skel(wheel, 'skel_loading2', 'play', true);

  shield.run(
    act.sequence(
      act.wait(WAIT_SECONDS),
      act.call(() => {
        payShield = null;
        if (GConfig.isIOS) showFloatTips('please try again later');
      }),
      act.destroySelf(),
    ),
  );
}

export function hidePayShield(): void {
  payShield?.destroy();
  payShield = null;
}

// What the screens ask of the shop: nothing is on offer.
export const getShopGiftShowNode = (): Node | null => null;
export const getPopupShopGiftData = (): null => null;
export const getShopGiftShowList = (): never[] => [];
export const getShopGiftLastTime = (_time: number): number => 0;
export const getAdPayUI = (_panel: Node, _className: string, _handler: string): Node | null => null;
/** The stage from which the shop opens. */
export const getUnlockShopStage = () => GConfig.getWhole(Enum_Gb.UnlockShop);
