/** Offers a gift of stamina, which may raise the player's stamina above its maximum. */
import { Enum_ADShare, type Enum_AdShareType } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { TData } from '../save/TData';
import { GiftCard } from './GiftCard';
import { giveStamina } from './parts';

export class PanelPower extends GiftCard {
  static prefabPath = 'prefab/ui/PanelPower';
  protected override readonly isDue = () => TData.getHasGiftPower();
  protected override readonly point = Enum_ADShare.AS_Power;
  protected override readonly endsWithAd = false;

  init(stamina: number, method: Enum_AdShareType): void {
    this.showOffer(stamina, method);
  }

  protected override giveGift(): void {
    giveStamina(this.count);
    TData.setHasGiftPower(false);
    GValue.HomeUI?.refresh_gift_power();
  }
}
