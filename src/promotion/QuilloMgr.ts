/** The game's door to advertising for other games. On the phone it shows and hides the shell's banner; where a channel
 *  starts the promotion, that comes as a file of its own, and what is asked of it waits for the file. */
import { error } from '../common/log';
import type { Node } from '../engine';
import { shellAds } from '../platform/shellAds';

type Facade = typeof import('./facade');
let facade: Promise<Facade | null> | null = null;

const pass =
  (name: Exclude<keyof Facade, 'init' | 'addMoreGamesButton'>) =>
  (on: boolean): void =>
    void facade?.then((loaded) => loaded?.[name](on));

export const QuilloMgr = {
  /** Each battle world starts it with its own two nodes: for the widgets, and for the strip at the lower edge. */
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

  setMainNodeShow: pass('setMainNodeShow'),
  setFloatBtnShow: pass('setFloatBtnShow'),
  setFloatShow: pass('setFloatShow'),
  setFullScreenShow: pass('setFullScreenShow'),
  setQuilloBannerShow: pass('setQuilloBannerShow'),
  addMoreGamesButton(column: Node): void {
    void facade?.then((loaded) => loaded?.addMoreGamesButton(column));
  },

  /** Not counted: the last call wins. */
  setWXBannerShow(on: boolean): void {
    if (on) shellAds()?.showBanner();
    else shellAds()?.hideBanner();
  },
};
