/** Adds the promotion's widgets to a battle world, and shows or hides them. Each world has its own nodes for them. */
import { GValue } from '../common/GValue';
import { settings } from '../common/settings';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { Node } from '../engine';
import { GSDK } from '../platform/GSDK';
import { Quillo } from './Quillo';
import { PLAT_TYPE_CHANNELID } from './QuilloData';
import { type Quillo_WechatBanner, WECHAT_BANNER_POSTYPE } from './WechatBanner';
import { matrixMiddle } from './widgets/Matrix';

const VERSION = '1.00.04';
/** Points of the screen by which the strip of games moves up if the platform's banner shows. If `MapScale` is below
 *  `scale`, the screen is long, and `points` are added. */
const BANNER = 100;
const LONG = { scale: 0.95, points: 70 };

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
  Quillo.init(settings.promotion.app, VERSION, PLAT_TYPE_CHANNELID.WeChat);
  slots = {
    main: addNode(host, 'main', { x: -0.5 * width + 70, y: 260 }),
    float: addNode(host, 'float', { z: 1 }),
    floatBtn: addNode(host, 'floatBtn', { x: (-width / MapScale) * 0.5, y: -100 / MapScale }),
    fullScreen: addNode(host, 'fullScreen', { z: 2 }),
    strip: addNode(bannerHost, 'strip', { y: -0.5 * height + matrixMiddle() }),
  };
  Quillo.createQuilloUI_Main(slots.main, { cancelType: 1 });
  Quillo.createQuilloUI_Matrix(slots.strip, { isOffSwitch: true });
  // the platform's banner is not part of the scene, so the one of the last world still exists
  wxBanner?.destroySelf();
  const { banner } = settings.promotion;
  wxBanner = banner
    ? Quillo.createQuilloUI_WechatBanner(banner, WECHAT_BANNER_POSTYPE.BOTTOM, { x: 0, y: 0 }, true, true)
    : undefined;
  setFullScreenShow(false);
  setQuilloBannerShow(false);
}

/** Returns null in development, and if the battle world with the slots has been destroyed. */
const open = () => (GConfig.isDevelop || !slots?.main.isValid ? null : slots);

const show = (name: keyof Slots) => (on: boolean) => {
  const slot = open()?.[name];
  if (slot) slot.active = on;
};
export const setMainNodeShow = show('main');
export const setFloatBtnShow = show('floatBtn');
export const setFloatShow = show('float');

/** The first call makes the full-screen page, later calls open it again. With `false` it stays hidden. */
export function setFullScreenShow(on: boolean): void {
  const slot = open()?.fullScreen;
  if (!slot) return;
  slot.active = on;
  Quillo.createQuilloUI_FullScreenIcon(slot);
}

/** Adds a button that opens the full-screen page. It appears after the download, if that has brought games. */
export function addMoreGamesButton(column: Node): void {
  if (GConfig.isDevelop) return;
  const size = { width: 96, height: 96 };
  Quillo.createQuillo_MoreGameBtn(column, { size, clickEvent: () => setFullScreenShow(true) });
}

export function setQuilloBannerShow(on: boolean): void {
  const slot = open()?.strip;
  if (!slot) return;
  slot.active = on;
  slot.y = -0.5 * GValue.Size_View.height + matrixMiddle() + aboveBanner();
}

function aboveBanner(): number {
  if (!wxBanner?.isShowBanner) return 0;
  const ratio = (GSDK.getSystemInfo()?.screenHeight ?? GValue.Size_View.height) / GValue.Size_View.height;
  return (BANNER + (GValue.MapScale < LONG.scale ? LONG.points : 0)) / ratio;
}
