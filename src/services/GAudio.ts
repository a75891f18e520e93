/** Music and sound effects, named by the paths of their clips, with the player's two switches. */
import { Audio_Load, Enum_Audio } from '../common/CommonEnum';
import { KVTools } from '../common/KVTools';
import { engine, type Sound } from '../engine';
import { TData } from '../save/TData';

/** The clips that a stage waits for, by the lowest stage that needs them. */
const tiers: readonly (readonly [stage: number, last: Audio_Load])[] = [
  [350, Audio_Load.TrHFifty],
  [250, Audio_Load.THFifty],
  [200, Audio_Load.TwoH],
  [150, Audio_Load.HFifty],
  [90, Audio_Load.NineTy],
  [60, Audio_Load.Sixty],
  [30, Audio_Load.Thirty],
  [11, Audio_Load.Eleven],
  [5, Audio_Load.Five],
  [2, Audio_Load.Two],
];
const MAX_HURT_SOUNDS = 4;

/** The clash of two knives is eight clips; every other name is one. */
export const clipsOf = (path: string) =>
  path === Enum_Audio.rival ? Array.from({ length: 8 }, (_, i) => `${path}${i + 1}`) : [path];

const tier = () => tiers.find(([stage]) => TData.getStage() >= stage)?.[1] ?? Audio_Load.One;

class CommonAudio {
  /** The music last asked for; it plays as soon as music is on. */
  curBgm: string = Enum_Audio.bgm_main;
  /** False while a group of clips is loading. */
  loadOver = true;

  private _isMusicOn = true;
  private _isSoundOn = true;
  private readonly clips = new Map<string, Sound>();
  /** Id of the effect last started for a path. */
  private readonly ids = new Map<string, number>();
  /** Effects that begin as soon as their clip is there: once, however often they were asked for meanwhile. */
  private readonly awaited = new Set<string>();
  private hurtSounds = 0;
  private group: object | null = null;

  init() {
    this._isMusicOn = TData.SettingData.music !== 0;
    this._isSoundOn = TData.SettingData.sound !== 0;
    this.tellOutput();
    for (const path of Object.values(Enum_Audio).flatMap(clipsOf)) this.load(path);
  }

  private tellOutput() {
    engine.audio.switchOff(!this._isMusicOn && !this._isSoundOn);
  }

  /** Answers in any case, without a clip when it does not load. */
  private load(path: string, done?: (clip: Sound | null) => void) {
    // One name begins with a slash, the files are named without.
    engine.assets.load('sound', path.replace(/^\//, ''), (error, clip) => {
      if (clip) this.clips.set(path, clip);
      else {
        // it may have been handed out before its file was lost
        this.clips.delete(path);
        KVTools.error(`sound ${path}: ${error?.message}`);
      }
      done?.(clip);
    });
  }
  private withClip(path: string, play: (clip: Sound) => void) {
    const clip = this.clips.get(path);
    if (clip) play(clip);
    else this.load(path, (loaded) => loaded && play(loaded));
  }

  preLoad(path: string) {
    if (!this.clips.has(path)) this.load(path);
  }
  hasLoadGroup(path: string): boolean {
    return clipsOf(path).every((clip) => this.clips.has(clip));
  }
  /** Whether the last of the current stage's sounds is there. */
  hasLoadAudioGroup(): boolean {
    return this.hasLoadGroup(tier());
  }
  /** Whatever else is still loading, like the sounds of the last result, no longer counts. */
  newPlayerInit() {
    this.loadAudioGroup(tier());
  }
  loadAudioGroup(last: Audio_Load) {
    if (this.hasLoadGroup(last)) this.loadOver = true;
    else this.loadAudios(last);
  }

  /** Asks for all clips up to the named one at once; `loadOver` comes when each has answered, also with a failure. */
  loadAudios(last: Audio_Load) {
    const names = Object.values(Enum_Audio);
    const paths = names.slice(0, names.indexOf(last) + 1).flatMap(clipsOf);
    const group = {};
    this.group = group;
    this.loadOver = false;
    let open = paths.length;
    const answered = () => {
      open--;
      if (open === 0 && this.group === group) this.loadOver = true;
    };
    for (const path of paths) this.load(path, answered);
  }

  playBgm(path: string) {
    this.curBgm = path;
    if (!this._isMusicOn) return;
    this.withClip(path, (clip) => {
      // It may arrive after other music was asked for, or music was switched off.
      if (this._isMusicOn && this.curBgm === path) engine.audio.music(clip, true);
    });
  }

  playSound(path: string, loop = false) {
    if (!this._isSoundOn || this.awaited.has(path)) return;
    const play = (clip: Sound) => this.ids.set(path, engine.audio.effect(clip, loop));
    const clip = this.clips.get(path);
    if (clip) {
      play(clip);
      return;
    }
    this.awaited.add(path);
    this.load(path, (loaded) => {
      if (this.awaited.delete(path) && loaded && this._isSoundOn) play(loaded);
    });
  }
  /** Whether the effect last started for that path still sounds. */
  isPlaying(path: string): boolean {
    const id = this.ids.get(path);
    return id !== undefined && engine.audio.plays(id);
  }
  /** Id of the effect, or -1. */
  playSoundWithClip(clip: Sound, loop = false): number {
    return this._isSoundOn ? engine.audio.effect(clip, loop) : -1;
  }

  stopSoundByName(path: string) {
    this.awaited.delete(path);
    const id = this.ids.get(path);
    if (id === undefined) return;
    engine.audio.stop(id);
    this.ids.delete(path);
  }
  stopSound(id: number) {
    engine.audio.stop(id);
  }
  stopAllSound() {
    this.awaited.clear();
    engine.audio.stopEffects();
  }

  /** Comes with every hit on an enemy; no more than four sound at once. */
  playEnemyHurtSound() {
    if (!this._isSoundOn || this.hurtSounds >= MAX_HURT_SOUNDS) return;
    this.withClip(Enum_Audio.hurt, (clip) => {
      if (this.hurtSounds >= MAX_HURT_SOUNDS) return;
      this.hurtSounds++;
      engine.audio.onFinished(engine.audio.effect(clip, false), () => this.hurtSounds--);
    });
  }

  get musicOn() {
    return this._isMusicOn;
  }
  /** Switching music off silences everything at once, effects too. */
  set musicOn(on: boolean) {
    this._isMusicOn = on;
    TData.setSettingMusic(on ? 1 : 0);
    this.tellOutput();
    if (on) this.playBgm(this.curBgm);
    else engine.audio.stopAll();
  }
  get soundOn() {
    return this._isSoundOn;
  }
  /** Running effects may finish. */
  set soundOn(on: boolean) {
    this._isSoundOn = on;
    TData.setSettingSound(on ? 1 : 0);
    this.tellOutput();
  }
}

export const GAudio = new CommonAudio();
