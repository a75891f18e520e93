/** Which of the banners at the screen's edge shows: the kind that the gateway chose, or two kinds in turn. */
import type { Node } from '../../engine';
import { BANNER_TYPE } from './records';
import { state } from './state';

export interface Banner {
  readonly bannerType: number;
  /** Of a banner in the scene; the platform's own has none. */
  readonly node?: Node;
  showBanner(): void;
  hideBanner(): void;
  destroySelf(): void;
}

/** From now on it shows and hides with the others. */
export function addBanner(banner: Banner): void {
  _destroyUnuseWxBanner(banner);
  state._bannerSwitchs.push(banner);
  if (state._isDataLoaded) _initBannerShow();
}

/** There is one banner of the platform: a new one ends the last. */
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

/** The other of the two kinds; the first call shows the strip. */
export function refreshBannerSwitch(): void {
  state.curBannerType =
    (state.curBannerType ?? BANNER_TYPE.WX) === BANNER_TYPE.WX ? BANNER_TYPE.MATRIX : BANNER_TYPE.WX;
  showOnly(state.curBannerType);
}

function showOnly(kind: number): void {
  // Those of a scene that is gone have left with it.
  state._bannerSwitchs = state._bannerSwitchs.filter(({ node }) => !node || node.isValid);
  for (const banner of state._bannerSwitchs)
    if (banner.bannerType === kind) banner.showBanner();
    else banner.hideBanner();
}
