/** Decides which banner shows at the edge of the screen: the kind that the gateway chose, or two kinds in turn. */
import type { Node } from '../../engine';
import { BANNER_TYPE } from './records';
import { state } from './state';

export interface Banner {
  readonly bannerType: number;
  /** Missing if the platform draws the banner over the game. */
  readonly node?: Node;
  showBanner(): void;
  hideBanner(): void;
  destroySelf(): void;
}

/** Registers a banner. From now on it shows only when its kind is chosen. */
export function addBanner(banner: Banner): void {
  _destroyUnuseWxBanner(banner);
  state._bannerSwitchs.push(banner);
  if (state._isDataLoaded) _initBannerShow();
}

/** Destroys the platform's old banner if the new one is the platform's, too: there can be only one. */
export function _destroyUnuseWxBanner({ bannerType }: Banner): void {
  const last = bannerType === BANNER_TYPE.WX && state._bannerSwitchs.find((other) => other.bannerType === bannerType);
  if (!last) return;
  last.destroySelf();
  state._bannerSwitchs = state._bannerSwitchs.filter((other) => other !== last);
}

export function _initBannerShow(): void {
  const { _bannerType: kind } = state;
  if (kind === BANNER_TYPE.SWITCH) showOnly(BANNER_TYPE.MATRIX);
  else if (kind === BANNER_TYPE.MATRIX || kind === BANNER_TYPE.GAME || kind === BANNER_TYPE.WX) showOnly(kind);
}

/** Shows the other one of two kinds of banners. The first call shows the strip of games (`MATRIX`). */
export function refreshBannerSwitch(): void {
  state.curBannerType =
    (state.curBannerType ?? BANNER_TYPE.WX) === BANNER_TYPE.WX ? BANNER_TYPE.MATRIX : BANNER_TYPE.WX;
  showOnly(state.curBannerType);
}

function showOnly(kind: number): void {
  // forget banners that were destroyed with their scene
  state._bannerSwitchs = state._bannerSwitchs.filter(({ node }) => !node || node.isValid);
  for (const banner of state._bannerSwitchs)
    if (banner.bannerType === kind) banner.showBanner();
    else banner.hideBanner();
}
