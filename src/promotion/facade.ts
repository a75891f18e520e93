/** The places of the promotion's widgets in one battle world. They go with their scene; the next world makes its own. */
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
/** The strip stands so far above the platform's banner when that shows: points of the screen, more of them on long
 *  screens. */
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
  // The platform's banner does not go with the last world.
  wxBanner?.destroySelf();
  const { banner } = settings.promotion;
  wxBanner = banner
    ? Quillo.createQuilloUI_WechatBanner(banner, WECHAT_BANNER_POSTYPE.BOTTOM, { x: 0, y: 0 }, true, true)
    : undefined;
  setFullScreenShow(false);
  setQuilloBannerShow(false);
}

/** The slots, where the game may show them and their scene still stands. */
const open = () => (GConfig.isDevelop || !slots?.main.isValid ? null : slots);

const show = (name: keyof Slots) => (on: boolean) => {
  const slot = open()?.[name];
  if (slot) slot.active = on;
};
export const setMainNodeShow = show('main');
export const setFloatBtnShow = show('floatBtn');
export const setFloatShow = show('float');

/** Asks for the page each time: the first call makes it, each later one opens it again. */
export function setFullScreenShow(on: boolean): void {
  const slot = open()?.fullScreen;
  if (!slot) return;
  slot.active = on;
  Quillo.createQuilloUI_FullScreenIcon(slot);
}

/** A button of the home screen that opens the page. It comes when there are more games. */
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
