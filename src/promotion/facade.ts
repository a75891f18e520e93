/** Adds widgets that advertise other games to a battle world, and a button for more games to the home screen. */
import { GValue } from '../common/GValue';
import { settings } from '../common/settings';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { Node } from '../engine';
import { GSDK } from '../platform/GSDK';
import { Quillo } from './Quillo';
import { PLAT_TYPE_CHANNELID } from './QuilloData';
import { type Quillo_WechatBanner, WECHAT_BANNER_POSTYPE } from './WechatBanner';
import { stripMiddleFromBottom } from './widgets/Matrix';

const VERSION = '1.00.04';
/** Points of the screen by which `setQuilloBannerShow` moves the strip of games up if the platform's banner shows. */
const BANNER_POINTS = 100;
/** `extraPoints` are added to `BANNER_POINTS` on long screens: those with a `MapScale` below `mapScale`. */
const LONG_SCREEN = { mapScale: 0.95, extraPoints: 70 };

const FULL_SCREEN_IF_REFUSED = 1;

interface Slots {
  main: Node;
  float: Node;
  floatBtn: Node;
  fullScreen: Node;
  strip: Node;
}
let slots: Slots | null = null;
let wxBanner: Quillo_WechatBanner | undefined;

export function init(host: Node, bannerHost: Node): void {
  const { width, height } = GValue.Size_View;
  const { MapScale } = GValue;
  const leftEdge = -0.5 * width;
  const lowerEdge = -0.5 * height;

  Quillo.init(settings.promotion.app, VERSION, PLAT_TYPE_CHANNELID.WeChat);
  // only `setFloatShow` and `setFloatBtnShow` use `float` and `floatBtn`; the position of `floatBtn` is in map units
  slots = {
    main: addNode(host, 'main', { x: leftEdge + 70, y: 260 }),
    float: addNode(host, 'float', { z: 1 }),
    floatBtn: addNode(host, 'floatBtn', { x: leftEdge / MapScale, y: -100 / MapScale }),
    fullScreen: addNode(host, 'fullScreen', { z: 2 }),
    strip: addNode(bannerHost, 'strip', { y: lowerEdge + stripMiddleFromBottom() }),
  };
  Quillo.createQuilloUI_Main(slots.main, { cancelType: FULL_SCREEN_IF_REFUSED });
  const ignoresOtherBanners = true;
  Quillo.createQuilloUI_Matrix(slots.strip, { isOffSwitch: ignoresOtherBanners });

  // the platform's banner is outside the scene, so the banner of the previous battle world may still exist
  wxBanner?.destroySelf();
  const { banner: adUnitId } = settings.promotion;
  const { BOTTOM } = WECHAT_BANNER_POSTYPE;
  const keepsFirstAd = true;
  wxBanner = adUnitId
    ? Quillo.createQuilloUI_WechatBanner(adUnitId, BOTTOM, { x: 0, y: 0 }, ignoresOtherBanners, keepsFirstAd)
    : undefined;

  setFullScreenShow(false);
  setQuilloBannerShow(false);
}

const currentSlots = () => (GConfig.isDevelop || !slots?.main.isValid ? null : slots);

const makeSlotSetter = (name: keyof Slots) => (on: boolean) => {
  const slot = currentSlots()?.[name];
  if (slot) slot.active = on;
};
export const setMainNodeShow = makeSlotSetter('main');
export const setFloatBtnShow = makeSlotSetter('floatBtn');
export const setFloatShow = makeSlotSetter('float');

/** Shows or hides the full-screen page's parent node. In both cases makes or reopens the page, if it has games. */
export function setFullScreenShow(on: boolean): void {
  const slot = currentSlots()?.fullScreen;
  if (!slot) return;
  slot.active = on;
  Quillo.createQuilloUI_FullScreenIcon(slot);
}

/** Adds a button that opens the full-screen page. It appears after the download of `moreDatas`, if that has games. */
export function addMoreGamesButton(column: Node): void {
  if (GConfig.isDevelop) return;
  const size = { width: 96, height: 96 };
  Quillo.createQuillo_MoreGameBtn(column, { size, clickEvent: () => setFullScreenShow(true) });
}

export function setQuilloBannerShow(on: boolean): void {
  const slot = currentSlots()?.strip;
  if (!slot) return;
  slot.active = on;
  slot.y = -0.5 * GValue.Size_View.height + stripMiddleFromBottom() + spaceForBanner();
}

function spaceForBanner(): number {
  if (!wxBanner?.isShowBanner) return 0;

  const viewHeight = GValue.Size_View.height;
  const screenHeight = GSDK.getSystemInfo()?.screenHeight ?? viewHeight;
  const pointsPerUnit = screenHeight / viewHeight;

  const isLongScreen = GValue.MapScale < LONG_SCREEN.mapScale;
  const points = BANNER_POINTS + (isLongScreen ? LONG_SCREEN.extraPoints : 0);
  return points / pointsPerUnit;
}
