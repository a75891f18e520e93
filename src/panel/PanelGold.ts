/** Offers a gift of gold. It may also open when the player can't afford an upgrade. */
import { Enum_ADShare, type Enum_AdShareType } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { TData } from '../save/TData';
import { GiftCard } from './GiftCard';

export class PanelGold extends GiftCard {
  static prefabPath = 'prefab/ui/PanelGold';
  protected override readonly isDue = () => TData.getHasGiftGold();
  protected override readonly point = Enum_ADShare.AS_Gold;
  protected override readonly endsWithAd = true;
  private successCall: (() => void) | undefined;

  init(gold: number, method: Enum_AdShareType, collected?: () => void): void {
    this.successCall = collected;
    this.showOffer(gold, method);
  }

  protected override giveGift(): void {
    TData.setGold(TData.getGold() + this.count);
    GValue.HomeUI?.playGoldEffect(this.count);
    GValue.HomeUI?.refresh_sys_lvuptip();
    TData.setHasGiftGold(false);
    GValue.HomeUI?.refresh_gift_gold();
    this.successCall?.();
  }
}
