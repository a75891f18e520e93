/** What the game calls to advertise other games (the promotion), and to show the banner of the app around the page. The
 *  promotion's code is loaded only when `init` is called; later calls for it wait until it has loaded. */
import { error } from '../common/log';
import type { Node } from '../engine';
import { shellAds } from '../platform/shellAds';

type Facade = typeof import('./facade');
let facade: Promise<Facade | null> | null = null;

const callWhenLoaded =
  (name: Exclude<keyof Facade, 'init' | 'addMoreGamesButton'>) =>
  (on: boolean): void =>
    void facade?.then((loaded) => loaded?.[name](on));

export const QuilloMgr = {
  /** Starts the promotion in a new battle world. `bannerHost` gets the strip of games, `host` the other widgets. */
  init(host: Node, bannerHost: Node): void {
    facade = import('./facade')
      .then((loaded) => {
        if (!host.isValid || !bannerHost.isValid) return loaded;
        loaded.init(host, bannerHost);
        QuilloMgr.setWXBannerShow(false);
        return loaded;
      })
      .catch((fault) => {
        error('no promotion:', fault);
        return null;
      });
  },

  setMainNodeShow: callWhenLoaded('setMainNodeShow'),
  setFloatBtnShow: callWhenLoaded('setFloatBtnShow'),
  setFloatShow: callWhenLoaded('setFloatShow'),
  setFullScreenShow: callWhenLoaded('setFullScreenShow'),
  setQuilloBannerShow: callWhenLoaded('setQuilloBannerShow'),
  addMoreGamesButton(column: Node): void {
    void facade?.then((loaded) => loaded?.addMoreGamesButton(column));
  },

  /** Only the last call counts: one `false` hides the banner, even after two `true`. */
  setWXBannerShow(on: boolean): void {
    if (on) shellAds()?.showBanner();
    else shellAds()?.hideBanner();
  },
};
