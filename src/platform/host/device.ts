/** The host's phone as the game asks for it, and places on its screen: the host counts in points from the upper left, the
 *  game in units from the view's centre, upwards. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { engine, type Rect } from '../../engine';
import type { Host, SystemInfo } from './host';

/** Models with a notch. */
const NOTCHED = /iPhone ?X|iphone X/;

/** What the game wants to know, and may write to the log. */
const KNOWN = [
  ...(['brand', 'model', 'pixelRatio', 'screenWidth', 'screenHeight', 'version', 'system', 'platform'] as const),
  ...(['SDKVersion', 'benchmarkLevel', 'statusBarHeight'] as const),
];

export class Device {
  private known: SystemInfo | null = null;

  constructor(private readonly host: Host) {}

  /** Asked for once. */
  get system(): SystemInfo {
    if (!this.known) {
      // a host that does not tell its size counts in the game's own units
      const { width: screenWidth, height: screenHeight } = engine.view;
      const told: SystemInfo = { screenWidth, screenHeight, ...this.host.getSystemInfoSync?.() };
      this.known = Object.fromEntries(KNOWN.map((name) => [name, told[name]])) as unknown as SystemInfo;
      KVTools.warn(`系统信息:${JSON.stringify(this.known)}`);
    }
    return this.known;
  }
  get isIos(): boolean {
    const [word = ''] = (this.system.platform ?? '').split(' ');
    KVTools.log(word);
    return word.toLowerCase() === 'ios';
  }
  get isNotched(): boolean {
    return NOTCHED.test(this.system.model ?? '');
  }

  /** Whether the host's library is new enough. */
  knows(version: string): boolean {
    const { SDKVersion } = this.system;
    return !!SDKVersion && KVTools.version_compare(SDKVersion, version) >= 0;
  }

  /** Points a unit, across and down. */
  get scale(): { x: number; y: number } {
    const { screenWidth, screenHeight } = this.system;
    const { width, height } = GValue.Size_View;
    return { x: screenWidth / width, y: screenHeight / height };
  }

  menuButton(): Rect {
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
