/** Data of the phone, and positions on its screen. The host counts screen points from the upper left corner;
 *  `menuButtonRect` returns game units from the centre of the view, with y upwards. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { engine, type Rect } from '../../engine';
import type { Host, SystemInfo } from './host';

const NOTCHED = /iPhone ?X|iphone X/;

/** The fields of the host's report that `Device` keeps and logs. */
const USED_FIELDS = [
  ...(['brand', 'model', 'pixelRatio', 'screenWidth', 'screenHeight', 'version', 'system', 'platform'] as const),
  ...(['SDKVersion', 'benchmarkLevel', 'statusBarHeight'] as const),
];

export class Device {
  private data: SystemInfo | null = null;

  constructor(private readonly host: Host) {}

  /** Data of the phone. Each `Device` asks the host only once. */
  get system(): SystemInfo {
    if (!this.data) {
      // used if the host doesn't report the screen size
      const { width: screenWidth, height: screenHeight } = engine.view;
      const reported: SystemInfo = { screenWidth, screenHeight, ...this.host.getSystemInfoSync?.() };
      this.data = Object.fromEntries(USED_FIELDS.map((name) => [name, reported[name]])) as unknown as SystemInfo;
      KVTools.warn(`系统信息:${JSON.stringify(this.data)}`);
    }
    return this.data;
  }
  get isIos(): boolean {
    const [word = ''] = (this.system.platform ?? '').split(' ');
    KVTools.log(word);
    return word.toLowerCase() === 'ios';
  }
  get isIphoneX(): boolean {
    return NOTCHED.test(this.system.model ?? '');
  }

  hasAtLeastVersion(version: string): boolean {
    const { SDKVersion } = this.system;
    return !!SDKVersion && KVTools.version_compare(SDKVersion, version) >= 0;
  }

  /** Screen points per game unit, horizontally and vertically. */
  get scale(): { x: number; y: number } {
    const { screenWidth, screenHeight } = this.system;
    const { width, height } = GValue.Size_View;
    return { x: screenWidth / width, y: screenHeight / height };
  }

  menuButtonRect(): Rect {
    const button = this.host.getMenuButtonBoundingClientRect?.() ?? { left: 0, top: 0, width: 0, height: 0 };
    const { width, height } = GValue.Size_View;
    const unit = height / this.system.screenHeight;
    return {
      x: -width / 2 + unit * button.left,
      y: height / 2 - unit * (button.top + button.height),
      width: unit * button.width,
      height: unit * button.height,
    };
  }
}
