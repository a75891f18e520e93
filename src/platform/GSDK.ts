/** The one door to the platform: videos, reports, vibration, and what only a mini-game platform has. */
import type { Enum_Channel, Enum_Loading } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import { engine } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { type PlatformAdapter, withoutPlatform } from './adapter';
import { LMReport } from './LMReport';
import { shellAds } from './shellAds';

/** Adapters of channels: each puts itself here. */
export const adapters = new Map<Enum_Channel, new () => PlatformAdapter>();

/** Only where reports are on. */
const reported =
  <A extends unknown[]>(send: (...args: A) => void) =>
  (...args: A): void => {
    if (GConfig.BiReport) send(...args);
  };

type Passed = Pick<PlatformAdapter, keyof typeof withoutPlatform>;
const passedOn = Object.fromEntries(
  Object.entries(withoutPlatform).map(([name, answer]) => [
    name,
    (...args: unknown[]) => {
      const { gameSdk } = GSDK;
      if (!gameSdk || (name.includes('bi_') && !GConfig.BiReport)) return answer;
      return (gameSdk[name as keyof Passed] as (...args: unknown[]) => unknown)(...args);
    },
  ]),
) as unknown as Passed;

export const GSDK = {
  ...passedOn,

  /** Null on the phone's own channel and in development. */
  gameSdk: null as PlatformAdapter | null,
  /** A video is loaded on the platform; its adapter writes this. */
  isAdverReady: false,

  /** First call of every start. */
  initSdk(): void {
    const Adapter = GConfig.isDevelop ? undefined : adapters.get(GConfig.channel);
    this.gameSdk = Adapter ? new Adapter() : null;
    if (this.gameSdk && TData.getStage() > 1) this.preLoadAdver(0);
  },

  preLoadAdver(point: number): void {
    if (!this.isAdverReady) passedOn.preLoadAdver(point);
  },

  /** `closed` hears whether the video was watched to the end. Without the shell every video counts as watched, at
   *  once; a shell without a loaded one never answers, so ask it first. */
  showAdver(point: number, closed?: (watched: boolean) => void) {
    KVTools.log('显示广告', point);
    const ads = shellAds();
    if (!ads) return closed?.(true);
    // The shell tells at any moment, also behind a hidden page, and perhaps twice: the game hears it once, in a tick.
    let open = true;
    ads.showRewardedAd((earned) => {
      if (!open) return;
      open = false;
      engine.clock.after(0, () => closed?.(earned));
    });
  },

  /** A dialog with two buttons. One that cannot open counts as cancelled. */
  show_model(
    title: string,
    content: string,
    onConfirm?: () => void,
    onCancel?: () => void,
    cancelText = 'Cancel',
    showCancel = true,
  ) {
    if (this.gameSdk) return this.gameSdk.show_model(title, content, onConfirm, onCancel, cancelText, showCancel);
    GFunc.createPrefabByName('PanelModal', GValue.Root_Canvas, (dialog) =>
      dialog ? dialog.create(title, content, onConfirm, onCancel) : onCancel?.(),
    );
  },

  /** Deletes what the platform has stored of the game's files. */
  clearStorage(done: () => void): void {
    if (this.gameSdk) this.gameSdk.clearStorage(done);
    else done();
  },

  f_is_ios: () => engine.app.os === 'ios',
  /** Nobody shows this button. */
  setAuthorizeBtnShow(_on: boolean): void {},

  virbrate(long: boolean): void {
    KVTools.log('振动');
    if (TData.SettingData.shake === 1) engine.app.vibrate(long ? 0 : 20);
  },

  // --- Reports

  /** Each step once per installation, also when its report gets lost. */
  sendLoadingReport: reported((step: Enum_Loading) => {
    if (TData.getLoadingReport(step)) return;
    LMReport.sendLoading(step);
    TData.setLoadingReport(step);
  }),
  sendLoginReport: reported(LMReport.sendLogin),
  sendGuideReport: reported(LMReport.sendGuide),
  sendOnlineReport: reported(LMReport.sendOnline),
  sendDieCount: reported(LMReport.sendDieInfo),
  sendStageFail: reported(LMReport.sendStageFail),
  sendWeaponLv: reported(LMReport.sendWeaponLev),
  sendAdverCount: reported(LMReport.sendAdverCount),
  sendVideoShow: reported(LMReport.sendVideoShow),
  sendVideoFinish: reported(LMReport.sendVideoFinish),
  sendShareOut: reported(LMReport.sendShareOut),
  sendShareIn: reported(LMReport.sendShareIn),
  sendSaveDataErr: reported(LMReport.sendSaveDataErr),
  sendGameErr: reported(LMReport.sendGameErr),
  sendMainLvup: (level: number) => passedOn.send_bi_action(3, 0, level),
  sendSubLvup: (weapon: number, level: number) => passedOn.send_bi_action(4, weapon, level),
};
