/** Where the saved record and the settings are kept: read once at the start, written whenever a setter says so.
 *  The marks that stand beside the record, in keys of their own, are kept here too. */
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import { engine } from '../engine';
import { LastData, restore, SettingData } from './record';

/** What the record needs from the platform, which sets it before `initData`. */
export interface SavePlatform {
  /** Second place for a text that local storage refused. */
  saveData(key: string, text: string): void;
  sendSaveDataErr(key: string): void;
  /** Daily reset of the video and share counts. */
  initAdShareCount(): void;
}

type NumberField = { [K in keyof LastData]: LastData[K] extends number ? K : never }[keyof LastData];

export class StoredRecord {
  LastData = new LastData();
  SettingData = new SettingData();
  platform: SavePlatform = { saveData() {}, sendSaveDataErr() {}, initAdShareCount() {} };

  /** This run's player is new; the entry scene decides. */
  isNewPlayer = false;
  /** 1 once a platform login has completed on this device. */
  isOldPlayer = 0;

  /** The record's text as this page last read or wrote it; undefined before the first reading. */
  private known: string | null | undefined;
  private reportedSteps: Record<number, true> = {};
  private rankRecieveRecordTime = 0;

  /** Reads everything, once, before anything else touches the record. */
  initData() {
    this.isOldPlayer = Number.parseInt(this.getData('oldPlayer') ?? '', 10) || 0;
    this.isNewPlayer = false;
    this.readLastData();
    this.LastData.version = Math.max(this.LastData.version, GConfig.VersionCode);
    this.readSettingData();
    this.reportedSteps = (this.readObject('loadingReport') as Record<number, true> | null) ?? {};
  }

  readLastData() {
    const stored = this.readObject('LastData');
    if (stored) {
      const data = this.LastData;
      data.stage = 0;
      restore(data, stored);
      // damaged or lost, it follows from what was passed
      if (data.stage <= 0) data.stage = data.passStage + 1;
    }
    this.known = engine.storage.get('LastData');
    this.rankRecieveRecordTime = Number.parseInt(this.getData('rankRecieveTnak') ?? '', 10) || 0;
  }

  readSettingData() {
    const stored = this.readObject('SettingData');
    if (stored) restore(this.SettingData, stored);
  }

  /** The stored object of a key. A text that holds none is logged and counts as absent. */
  private readObject(key: string): object | null {
    const text = this.getData(key);
    if (!text) return null;
    try {
      const value: unknown = JSON.parse(text);
      if (typeof value === 'object' && value !== null && !Array.isArray(value)) return value;
    } catch {
      // Told below, like any other text without an object.
    }
    KVTools.error('stored text is not an object:', key);
    // The first save of this start replaces the record: keep the old text for whoever can mend it. What breaks later has
    // less in it.
    if (key === 'LastData' && this.getData('LastData.broken') === null) this.saveData('LastData.broken', text);
    return null;
  }

  getData(key: string): string | null {
    KVTools.log('getData', key);
    return engine.storage.get(key);
  }

  /** False when local storage refused it. */
  saveData(key: string, text: string): boolean {
    try {
      engine.storage.set(key, text);
      return true;
    } catch (error) {
      this.platform.saveData(key, text);
      // the record names the player: nobody else may read it
      KVTools.error(`保存数据出错了--${error instanceof Error ? error.message : error}`, key);
      this.platform.sendSaveDataErr(key);
      return false;
    }
  }

  getLastDataStr(): string {
    return JSON.stringify(this.LastData);
  }
  /** Whether local storage has taken it. */
  saveLastData(): boolean {
    if (this.giveWay()) return false;
    const taken = this.saveData('LastData', this.getLastDataStr());
    this.known = engine.storage.get('LastData');
    return taken;
  }
  saveSettingData() {
    if (!this.giveWay()) this.saveData('SettingData', JSON.stringify(this.SettingData));
  }

  /** The player has gone on in another page of the game: this one starts anew with what is stored, and writes nothing. */
  giveWay(): boolean {
    const stored = engine.storage.get('LastData');
    if (this.known === undefined || stored === null || stored === this.known) return false;
    engine.app.restart();
    return true;
  }

  /** Starts over. Settings, reported steps and the platform's marks stay. */
  clearLastData() {
    this.LastData = new LastData();
    this.saveLastData();
    this.rankRecieveRecordTime = 0;
    // Keys of older records: their builds would read them.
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

  /** Loading steps are reported once per installation. */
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

  /** Refuses a number that is not finite: it would be stored as null and be lost for good. */
  protected set(field: NumberField, value: number, save: boolean): boolean {
    if (!Number.isFinite(value)) {
      KVTools.error('refused for the saved record:', field, value);
      return false;
    }
    this.LastData[field] = value;
    if (save) this.saveLastData();
    return true;
  }
  protected setEntry(counts: 'propertys' | 'propertys_sub', id: number, value: number, save: boolean) {
    if (!Number.isFinite(value)) return KVTools.error('refused for the saved record:', counts, id, value);
    this.LastData[counts][id] = value;
    if (save) this.saveLastData();
  }
}
