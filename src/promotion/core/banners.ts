/** Decides which of the registered banners show: those of the kind `_bannerType`, or two kinds in turn. */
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

/** Registers a banner, so that it shows when its kind is chosen. */
export function addBanner(banner: Banner): void {
  _destroyUnuseWxBanner(banner);
  state._bannerSwitchs.push(banner);
  if (state._isDataLoaded) _initBannerShow();
}

/** If the new banner is of the kind `WX`, destroys the registered banner of that kind. */
export function _destroyUnuseWxBanner({ bannerType }: Banner): void {
  if (bannerType !== BANNER_TYPE.WX) return;
  const old = state._bannerSwitchs.find((other) => other.bannerType === bannerType);
  if (!old) return;
  old.destroySelf();
  state._bannerSwitchs = state._bannerSwitchs.filter((other) => other !== old);
}

export function _initBannerShow(): void {
  const { _bannerType: kind } = state;
  if (kind === BANNER_TYPE.SWITCH) showOnlyKind(BANNER_TYPE.MATRIX);
  else if (kind === BANNER_TYPE.MATRIX || kind === BANNER_TYPE.GAME || kind === BANNER_TYPE.WX) showOnlyKind(kind);
}

/** The first call shows the strip of games (`MATRIX`), the next one the platform's banner (`WX`), and so on. */
export function refreshBannerSwitch(): void {
  const lastKind = state.curBannerType ?? BANNER_TYPE.WX;
  state.curBannerType = lastKind === BANNER_TYPE.WX ? BANNER_TYPE.MATRIX : BANNER_TYPE.WX;
  showOnlyKind(state.curBannerType);
}

function showOnlyKind(kind: number): void {
  state._bannerSwitchs = state._bannerSwitchs.filter(({ node }) => !node || node.isValid);
  for (const banner of state._bannerSwitchs)
    if (banner.bannerType === kind) banner.showBanner();
    else banner.hideBanner();
}
