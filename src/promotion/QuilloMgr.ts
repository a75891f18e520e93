/** The game's door to advertising for other games. On the phone it shows and hides the shell's banner. */
import { shellAds } from '../platform/shellAds';

export const QuilloMgr = {
  /** Not counted: the last call wins. */
  setWXBannerShow(on: boolean): void {
    if (on) shellAds()?.showBanner();
    else shellAds()?.hideBanner();
  },
};
