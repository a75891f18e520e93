/** Switches for sound (music included) and vibration. Unlike most popups, this one doesn't shrink on narrow screens. */
import { AtlasImages } from '../common/widgets/parts';
import type { Node } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, makeButton } from './parts';

/** Images of the settings: `sy` is for sound, `zd` for vibration; `sy2` and `zd2` show that they are switched off. */
export const settingUI = new AtlasImages('images/setting/package_setting', [
  'node_bg',
  'sy',
  'sy2',
  'zd',
  'zd2',
  'btn_close',
]);

export class PanelSetting extends PanelBase {
  static prefabPath = 'prefab/ui/PanelSetting';
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = settingUI.add(this.node, 'node_bg');
  readonly spr_sound = this.addSwitch('sy', 'spr_sound', -102, this.onBtnSoundClicked);
  readonly spr_vibrate = this.addSwitch('zd', 'spr_vibrate', 102, this.onBtnVibrateClicked);
  readonly btn_close = makeButton(
    settingUI.add(this.body, 'btn_close', { x: 200, y: 160 }),
    this.onBtnCloseClicked,
    this,
  );

  private addSwitch(frame: 'sy' | 'zd', name: string, x: number, click: () => void): Node {
    return makeButton(settingUI.add(this.body, frame, { x, y: -20, scale: 1.1 }, name), click, this);
  }

  override start(): void {
    this.refreshSound();
    this.refreshVibrate();
  }

  refreshSound(): void {
    settingUI.setImage(this.spr_sound, GAudio.musicOn ? 'sy' : 'sy2');
  }
  refreshVibrate(): void {
    settingUI.setImage(this.spr_vibrate, TData.SettingData.shake === 1 ? 'zd' : 'zd2');
  }

  onBtnCloseClicked(): void {
    if (this.btnClickAble()) this.close();
  }
  onBtnSoundClicked(): void {
    if (!this.btnClickAble()) return;
    GAudio.musicOn = !GAudio.musicOn;
    GAudio.soundOn = GAudio.musicOn;
    this.refreshSound();
  }
  onBtnVibrateClicked(): void {
    if (!this.btnClickAble()) return;
    TData.setSettingShake(TData.SettingData.shake === 1 ? 0 : 1);
    this.refreshVibrate();
  }
}
