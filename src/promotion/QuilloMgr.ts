/** Advertises other games (the promotion), and shows or hides the banner of the app or portal around the page.
 *  Only `init` loads the promotion's code; later calls for the promotion wait until it has loaded. */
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
  /** Starts the promotion in a new battle world. The strip of games is added to `bannerHost`, other nodes to `host`. */
  init(host: Node, bannerHost: Node): void {
    facade = import('./facade')
      .then((loaded) => {
        const isWorldGone = !host.isValid || !bannerHost.isValid;
        if (isWorldGone) return loaded; // the next world calls `init` again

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

  /** Shows or hides the banner of the app or portal around the page. One `false` hides it, even after two `true`. */
  setWXBannerShow(on: boolean): void {
    if (on) shellAds()?.showBanner();
    else shellAds()?.hideBanner();
  },
};
