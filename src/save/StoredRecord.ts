/** Loads and saves the record of the player's progress, the settings, and some values with their own storage keys. */
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import { engine } from '../engine';
import { copyStored, LastData, SettingData } from './record';

/** Functions of the platform that the record calls. The entry scene sets them before it calls `initData`. */
export interface SavePlatform {
  /** Offers the platform a text that local storage has refused to save. */
  saveData(key: string, text: string): void;
  sendSaveDataErr(key: string): void;
  /** Resets the numbers of videos and shares on a new day. */
  initAdShareCount(): void;
}

type NumberField = { [K in keyof LastData]: LastData[K] extends number ? K : never }[keyof LastData];

export class StoredRecord {
  LastData = new LastData();
  SettingData = new SettingData();
  platform: SavePlatform = { saveData() {}, sendSaveDataErr() {}, initAdShareCount() {} };

  /** Whether the player counted as new when the game started. The entry scene sets this. */
  isNewPlayer = false;
  /** 1 after the first completed login to the mini-game host WeiXin on this device. */
  isOldPlayer = 0;

  /** The stored text after this page last loaded or saved the record; undefined before that. */
  private knownText: string | null | undefined;
  private reportedSteps: Record<number, true> = {};
  /** Number of gifts from friends for which the player has got stamina. */
  private rankRecieveRecordTime = 0;

  /** Reads what earlier runs have stored. Call this before the record is used. */
  initData() {
    this.isOldPlayer = Number.parseInt(this.getData('oldPlayer') ?? '', 10) || 0;
    this.isNewPlayer = false;
    this.readLastData();
    this.LastData.version = Math.max(this.LastData.version, GConfig.VersionCode);
    this.readSettingData();
    this.reportedSteps = (this.readStoredObject('loadingReport') as Record<number, true> | null) ?? {};
  }

  readLastData() {
    const stored = this.readStoredObject('LastData');
    if (stored) {
      const data = this.LastData;
      data.stage = 0;
      copyStored(data, stored);
      // still 0 or negative: the stored stage is missing or damaged, so take the one after the last passed stage
      if (data.stage <= 0) data.stage = data.passStage + 1;
    }

    // if the storage has another text later, another page has saved a newer record
    this.knownText = engine.storage.get('LastData');
    this.rankRecieveRecordTime = Number.parseInt(this.getData('rankRecieveTnak') ?? '', 10) || 0;
  }

  readSettingData() {
    const stored = this.readStoredObject('SettingData');
    if (stored) copyStored(this.SettingData, stored);
  }

  /** Reads a stored object. Returns null if there is none, and logs an error if the stored text is something else. */
  private readStoredObject(key: string): object | null {
    const text = this.getData(key);
    if (!text) return null;

    try {
      const value: unknown = JSON.parse(text);
      if (typeof value === 'object' && value !== null && !Array.isArray(value)) return value;
    } catch {
      // logged below, like any other text that is no object
    }

    KVTools.error('stored text is not an object:', key);
    // the next save overwrites the broken record, so a copy is kept, but only of the first one
    if (key === 'LastData' && this.getData('LastData.broken') === null) this.saveData('LastData.broken', text);
    return null;
  }

  getData(key: string): string | null {
    KVTools.log('getData', key);
    return engine.storage.get(key);
  }

  /** Returns false if local storage has refused the text. */
  saveData(key: string, text: string): boolean {
    try {
      engine.storage.set(key, text);
      return true;
    } catch (error) {
      this.platform.saveData(key, text);
      // the text is not logged, because the record contains the player's name
      KVTools.error(`保存数据出错了--${error instanceof Error ? error.message : error}`, key);
      this.platform.sendSaveDataErr(key);
      return false;
    }
  }

  getLastDataStr(): string {
    return JSON.stringify(this.LastData);
  }
  /** Returns whether the record was saved in local storage. */
  saveLastData(): boolean {
    if (this.reloadIfRecordOutdated()) return false;
    const taken = this.saveData('LastData', this.getLastDataStr());
    this.knownText = engine.storage.get('LastData');
    return taken;
  }
  saveSettingData() {
    if (!this.reloadIfRecordOutdated()) this.saveData('SettingData', JSON.stringify(this.SettingData));
  }

  /** Returns true if another page has saved a newer record. This page is then reloaded, and must not save. */
  reloadIfRecordOutdated(): boolean {
    const stored = engine.storage.get('LastData');
    if (this.knownText === undefined || stored === null || stored === this.knownText) return false;
    engine.app.reloadPage();
    return true;
  }

  /** Deletes the player's progress, but not the settings. */
  clearLastData() {
    this.LastData = new LastData();
    this.saveLastData();
    this.rankRecieveRecordTime = 0;

    // keys of older builds; this build reads only `rankRecieveTnak`
    for (const key of ['FirstRevive', 'guideStep']) this.saveData(key, '0');
    this.saveData('UserID', '');
    for (const key of ['rate', 'tenTimes', 'startCount']) this.saveData(key, '0');
    this.saveData('dayLaunch', '1');
    this.saveData('rankRecieveTnak', '0');
  }

  setSettingShake(on: number) {
    this.SettingData.shake = on;
    this.saveSettingData();
  }
  setSettingSound(on: number) {
    this.SettingData.sound = on;
    this.saveSettingData();
  }
  setSettingMusic(on: number) {
    this.SettingData.music = on;
    this.saveSettingData();
  }

  /** Whether this loading step is marked as reported: if so, it is not reported again. */
  getLoadingReport(step: number): boolean {
    return this.reportedSteps[step] === true;
  }
  setLoadingReport(step: number) {
    this.reportedSteps[step] = true;
    this.saveData('loadingReport', JSON.stringify(this.reportedSteps));
  }

  saveOldPlayer() {
    this.isOldPlayer = 1;
    this.saveData('oldPlayer', '1');
  }

  getRankRecieveRecordTime() {
    return this.rankRecieveRecordTime;
  }
  setRankRecieveRecordTime(value: number) {
    this.rankRecieveRecordTime = value;
    this.saveData('rankRecieveTnak', String(value));
  }

  /** Refuses NaN and infinite numbers: they would be stored as null, and the old value would be lost. */
  protected setNumber(field: NumberField, value: number, { save = false } = {}): boolean {
    if (!Number.isFinite(value)) {
      KVTools.error('refused for the saved record:', field, value);
      return false;
    }
    this.LastData[field] = value;
    if (save) this.saveLastData();
    return true;
  }
  protected setUpgradeLevel(counts: 'propertys' | 'propertys_sub', id: number, value: number, save: boolean) {
    if (!Number.isFinite(value)) return KVTools.error('refused for the saved record:', counts, id, value);
    this.LastData[counts][id] = value;
    if (save) this.saveLastData();
  }
}
