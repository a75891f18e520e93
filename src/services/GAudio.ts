/** Plays music and sound effects, unless the player has switched them off. */
import { Audio_Load, Enum_Audio } from '../common/CommonEnum';
import { KVTools } from '../common/KVTools';
import { engine, type LoadError, type Sound } from '../engine';
import { TData } from '../save/TData';

/** These clips are large, so no stage waits for them: each starts as soon as it has loaded. */
const tunes: readonly string[] = [Enum_Audio.bgm_main, Enum_Audio.bgm, Enum_Audio.bgm_boss];
/** Clips to load for a battle: once the player has reached `stage`, all of `Enum_Audio` up to `last`, but no tunes. */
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

/** The clash of two knives (`rival`) has eight clips; all other sounds have one. */
export const clipPathsOf = (path: string) =>
  path === Enum_Audio.rival ? Array.from({ length: 8 }, (_, i) => `${path}${i + 1}`) : [path];

const lastNeededClip = () => tiers.find(([stage]) => TData.getStage() >= stage)?.[1] ?? Audio_Load.One;

class CommonAudio {
  /** Path of the music that was requested last; it starts when the player switches music on. */
  curBgm: string = Enum_Audio.bgm_main;
  /** If false, `loadAudios` is still loading clips. */
  loadOver = true;

  private readonly clips = new Map<string, Sound>();
  /** Ids of the effects that `playSound` has started last, by the paths of their clips. */
  private readonly effectIds = new Map<string, number>();
  /** Paths whose clips `playSound` waits for. Each effect will start at most once, even if requested several times. */
  private readonly awaitedEffects = new Set<string>();
  private hurtSounds = 0;
  private newestRequest: object | null = null;

  init() {
    this.switchAudioOnOrOff();
    for (const path of Object.values(Enum_Audio).flatMap(clipPathsOf)) this.load(path);
  }

  private switchAudioOnOrOff() {
    engine.audio.setSwitchedOff(!this.musicOn && !this.soundOn);
  }

  private load(path: string, done?: (clip: Sound | null, error: LoadError | null) => void) {
    // One path in `Enum_Audio` begins with a slash, but no file name does.
    engine.assets.load('sound', path.replace(/^\//, ''), (error, clip) => {
      if (clip) this.clips.set(path, clip);
      else {
        // an earlier load may have returned the clip before its file turned out to be missing
        this.clips.delete(path);
        KVTools.error(`sound ${path}: ${error?.message}`);
      }
      done?.(clip, error);
    });
  }
  private whenClipLoaded(path: string, play: (clip: Sound) => void) {
    const clip = this.clips.get(path);
    if (clip) play(clip);
    else this.load(path, (loaded) => loaded && play(loaded));
  }

  preLoad(path: string) {
    if (!this.clips.has(path)) this.load(path);
  }
  hasLoadGroup(path: string): boolean {
    return clipPathsOf(path).every((clip) => this.clips.has(clip));
  }
  /** Whether `clips` has the last sound to load for the player's next stage. */
  hasLoadAudioGroup(): boolean {
    return this.hasLoadGroup(lastNeededClip());
  }
  /** Loads the sounds for the player's next stage, unless `clips` already has the last of them. */
  newPlayerInit() {
    this.loadAudioGroup(lastNeededClip());
  }
  loadAudioGroup(last: Audio_Load) {
    if (this.hasLoadGroup(last)) this.loadOver = true;
    else this.loadAudios(last);
  }

  /** Loads the clips in `Enum_Audio` up to `last`, but no tunes. After another call, this one no longer sets `loadOver`. */
  loadAudios(last: Audio_Load) {
    const names = Object.values(Enum_Audio);
    const effects = names.slice(0, names.indexOf(last) + 1).filter((name) => !tunes.includes(name));
    const paths = effects.flatMap(clipPathsOf);
    const request = {};
    this.newestRequest = request;
    this.loadOver = false;

    let pending = paths.length;
    const onLoadedOrFailed = () => {
      pending--;
      if (pending === 0 && this.newestRequest === request) this.loadOver = true;
    };
    for (const path of paths) this.load(path, onLoadedOrFailed);
  }

  playBgm(path: string) {
    this.curBgm = path;
    if (!this.musicOn) return;

    const clip = this.clips.get(path);
    if (clip) {
      engine.audio.playMusic(clip);
      return;
    }
    this.load(path, (_clip, error) => {
      // plays the loaded clip, or loads it again, unless other music was requested meanwhile
      if (this.curBgm === path && !error?.final) this.playBgm(path);
    });
  }

  playSound(path: string, loop = false) {
    if (!this.soundOn || this.awaitedEffects.has(path)) return;
    const play = (clip: Sound) => this.effectIds.set(path, engine.audio.playEffect(clip, { loop }));

    const clip = this.clips.get(path);
    if (clip) {
      play(clip);
      return;
    }

    this.awaitedEffects.add(path);
    this.load(path, (loaded) => {
      // the effect may have been stopped while its clip was loading
      const isStillWanted = this.awaitedEffects.delete(path);
      if (isStillWanted && loaded && this.soundOn) play(loaded);
    });
  }
  loopSound(path: string) {
    this.playSound(path, true);
  }
  isPlaying(path: string): boolean {
    const id = this.effectIds.get(path);
    return id !== undefined && engine.audio.isEffectPlaying(id);
  }
  playSoundWithClip(clip: Sound, loop = false): number {
    return this.soundOn ? engine.audio.playEffect(clip, { loop }) : -1;
  }

  stopSoundByName(path: string) {
    this.awaitedEffects.delete(path);
    const id = this.effectIds.get(path);
    if (id === undefined) return;
    engine.audio.stop(id);
    this.effectIds.delete(path);
  }
  stopSound(id: number) {
    engine.audio.stop(id);
  }
  /** Stops all effects, but not the music. */
  stopAllSound() {
    this.awaitedEffects.clear();
    engine.audio.stopEffects();
  }

  playEnemyHurtSound() {
    if (!this.soundOn || this.hurtSounds >= MAX_HURT_SOUNDS) return;
    this.whenClipLoaded(Enum_Audio.hurt, (clip) => {
      if (this.hurtSounds >= MAX_HURT_SOUNDS) return;
      this.hurtSounds++;
      engine.audio.onFinished(engine.audio.playEffect(clip), () => this.hurtSounds--);
    });
  }

  get musicOn() {
    return TData.SettingData.music !== 0;
  }
  /** Switching music off stops all sounds at once, effects too. */
  set musicOn(on: boolean) {
    TData.setSettingMusic(on ? 1 : 0);
    this.switchAudioOnOrOff();
    if (on) this.playBgm(this.curBgm);
    else engine.audio.stopAll();
  }
  get soundOn() {
    return TData.SettingData.sound !== 0;
  }
  /** Switching sounds off does not at once stop the effects that are already playing. */
  set soundOn(on: boolean) {
    TData.setSettingSound(on ? 1 : 0);
    this.switchAudioOnOrOff();
  }
}

export const GAudio = new CommonAudio();
