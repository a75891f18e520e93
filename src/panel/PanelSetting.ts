/** The settings: one switch for music and sounds, one for vibration. */
import { Pictures } from '../common/widgets/parts';
import type { Node } from '../engine';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { PanelBase } from './PanelBase';
import { addVeil, press } from './parts';

/** The "2" stands for off. */
export const settingUI = new Pictures('images/setting/package_setting', [
  'node_bg',
  'sy',
  'sy2',
  'zd',
  'zd2',
  'btn_close',
]);

export class PanelSetting extends PanelBase {
  static prefabPath = 'prefab/ui/PanelSetting';
  spr_sound!: Node;
  spr_vibrate!: Node;

  override start(): void {
    this.refreshSound();
    this.refreshVibrate();
  }

  refreshSound(): void {
    settingUI.show(this.spr_sound, GAudio.musicOn ? 'sy' : 'sy2');
  }
  refreshVibrate(): void {
    settingUI.show(this.spr_vibrate, TData.SettingData.shake === 1 ? 'zd' : 'zd2');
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

/** It keeps its size on every phone. */
export function buildSetting(root: Node): void {
  const card = root.getOrAdd(PanelSetting);
  addVeil(root, 180);
  const ui = settingUI.add(root, 'node_bg');
  card.body = ui;
  card.spr_sound = press(
    settingUI.add(ui, 'sy', { x: -102, y: -20, scale: 1.1 }, 'spr_sound'),
    card.onBtnSoundClicked,
    card,
  );
  card.spr_vibrate = press(
    settingUI.add(ui, 'zd', { x: 102, y: -20, scale: 1.1 }, 'spr_vibrate'),
    card.onBtnVibrateClicked,
    card,
  );
  press(settingUI.add(ui, 'btn_close', { x: 200, y: 160 }), card.onBtnCloseClicked, card);
}
