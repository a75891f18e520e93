/*
 * Checks sounds at two levels: the engine's player, which counts the time of sounds without any
 * device, and WebOutput, which runs on simulated Web Audio classes. The first tests use the engine
 * and the sounds that are set up anew before each test, and step it by ticks of 1/60 s. The later
 * ones put fake classes into the global scope, set the device's time by hand and read what was
 * started. They have to remove these globals at their end, or the next test would find them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { defineScene, engine, Node } from '../../src/engine';
import { Player } from '../../src/engine/audio/Player';
import { Sound, type SoundDetails } from '../../src/engine/audio/sound';
import { WebOutput } from '../../src/engine/audio/web';
import type { Clock } from '../../src/engine/time/clock';
import { createHeadlessEngine, stepTicks } from '../support/engine';

let sounds: Record<string, Sound>;

beforeEach(() => {
  const files = {
    'resources/audio/lengths.json': {
      'audio/hit': { seconds: 0.5 },
      'audio/saw': { seconds: 2 },
      'audio/tune': { seconds: 30, loop: [0.25, 29.75] },
    },
  };
  createHeadlessEngine({ files });
  sounds = {};
  for (const name of ['hit', 'saw', 'tune', 'missing'])
    engine.assets.load('sound', `audio/${name}`, (_error, sound) => {
      // 'missing' has no entry in the file of lengths, so it yields no sound and stays out of the
      // record. The first test relies on this, as it expects three entries.
      if (sound) sounds[name] = sound;
    });
  stepTicks(engine, 1);
});

it('sounds have their lengths without any sound output', () => {
  expect(Object.entries(sounds).map(([name, { details }]) => [name, details.seconds])).toEqual([
    ['hit', 0.5],
    ['saw', 2],
    ['tune', 30],
  ]);
});

it('the end of a sound effect is reported once, whether it is over or was stopped', () => {
  const ends: string[] = [];
  const play = (name: string, loop = false) => {
    const id = engine.audio.playEffect(sounds[name]!, { loop });
    engine.audio.onFinished(id, () => ends.push(`${name} ${id}`));
    return id;
  };
  play('hit');
  const cut = play('saw');
  const loop = play('saw', true);
  // Sounds must ignore this scale: 0.5 s are 30 ticks, so 'hit' is still running after 29 ticks
  // and over after one more.
  engine.timeScale = 0.02;
  stepTicks(engine, 29);
  expect(ends).toEqual([]);
  stepTicks(engine, 1);
  expect(ends).toEqual(['hit 1']);
  engine.audio.stop(cut);
  // Stopping an ended sound or an unknown id must neither fail nor report anything.
  engine.audio.stop(cut);
  engine.audio.stop(-1);
  // These 5 s go past the 2 s of the stopped 'saw', whose natural end would show up as a second
  // report. The looping one goes on.
  stepTicks(engine, 300);
  expect(ends).toEqual(['hit 1', 'saw 2']);
  // The sound ended long ago, but a callback that is added late is still called, so code that
  // waits for the end cannot hang.
  engine.audio.onFinished(cut, () => ends.push('asked late'));
  engine.audio.stopEffects();
  stepTicks(engine, 10);
  expect(ends).toEqual(['hit 1', 'saw 2', 'asked late', `saw ${loop}`]);
});

it('music continues when the scene changes, but looping effects end', () => {
  defineScene('next', [], () => new Node('next'));
  let ended = 0;
  engine.audio.playMusic(sounds.tune!);
  engine.audio.onFinished(engine.audio.playEffect(sounds.saw!, { loop: true }), () => ended++);
  engine.scenes.load('next');
  stepTicks(engine, 2);
  expect([ended, engine.audio.isMusicPlaying]).toEqual([1, true]);
  engine.audio.playMusic(sounds.hit!, { loop: false });
  // The 0.5 s of 'hit' are 30 ticks. Afterwards no music plays, so the looping tune was replaced
  // and does not come back.
  stepTicks(engine, 31);
  expect(engine.audio.isMusicPlaying).toBe(false);
});

it('the time of a sound stands still while the page is hidden', () => {
  let ended = 0;
  engine.audio.onFinished(engine.audio.playEffect(sounds.hit!), () => ended++);
  stepTicks(engine, 20);
  engine.app.setHidden(true);
  stepTicks(engine, 600);
  engine.app.setHidden(false);
  // 20 + 9 ticks make 29 of the 30 that 'hit' needs; the 600 hidden ticks between them must not
  // count.
  stepTicks(engine, 9);
  expect(ended).toBe(0);
  stepTicks(engine, 2);
  expect(ended).toBe(1);
});

it('music that is requested during a video ad is heard only after the ad', () => {
  const heard = new Set<string>();
  // The set holds what can be heard at the moment: starting adds a path and stopping removes it.
  const start = ({ path }: Sound) => {
    heard.add(path);
    return { stop: () => void heard.delete(path) };
  };
  const player = new Player(engine.clock as Clock, { start, pause() {}, resume() {} });
  player.silenceMusic(true);
  // The request has to be remembered during the silence, since nothing asks for the tune again
  // afterwards.
  player.playMusic(sounds.tune!);
  player.update();
  expect([...heard]).toEqual([]);
  player.silenceMusic(false);
  player.update();
  expect([...heard]).toEqual(['audio/tune']);
});

/** Returns an output whose audio device is simulated: `now` is the device's time in seconds, and `started` lists the
 *  sounds that it plays, with the second at which each began and its speed. */
function simulateDevice() {
  const page = new EventTarget();
  const device = { now: 0, started: [] as { firstSecond: number; speed: number }[] };
  // One class plays all four Web Audio roles, so it unites the context's time, the source's speed
  // and the gain.
  class Part {
    state = 'running';
    playbackRate = { value: 1 };
    gain = { value: 1, setTargetAtTime() {} };
    get currentTime() {
      return device.now;
    }
    /**
     * Returns its argument as the real method does, so that calls can be chained.
     */
    connect = (next: unknown) => next;
    /**
     * The speed is read at the moment of the start, so a playbackRate that is set later would not
     * be seen.
     */
    start = (_when: number, firstSecond: number) =>
      device.started.push({ firstSecond, speed: this.playbackRate.value });
    stop(): void {}
  }
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  for (const name of ['AudioContext', 'DynamicsCompressorNode', 'AudioBufferSourceNode', 'GainNode'])
    vi.stubGlobal(name, Part);
  // The globals must be replaced before the output is created, so that its listeners land on the
  // simulated page. The pointerdown then gives it the user gesture that browsers demand before
  // they let sound begin.
  const output = new WebOutput();
  page.dispatchEvent(new Event('pointerdown'));
  return { device, output };
}
const clip = (details: SoundDetails = { seconds: 1 }) => new Sound('clip', details, {} as AudioBuffer);

it('of equal sounds that start together only one is heard, except for loops and after a stopped sound', () => {
  const { device, output } = simulateDevice();
  const [blast, shot] = [clip(), clip()];
  let voice: ReturnType<WebOutput['start']> = null;
  // A blast is dropped 60 ms after the last one heard but not 100 ms after it. The dropped one at
  // 60 ms does not prolong the wait, or the one at 100 ms would be silent. Other sounds and loops
  // are not held back, and a dropped start still returns a voice.
  for (const [ms, sound, loop, isHeard] of [
    [0, blast, false, true],
    [0, blast, false, false],
    [60, blast, false, false],
    [60, shot, false, true],
    [100, blast, false, true],
    [110, blast, true, true],
    [110, blast, true, true],
    [120, blast, false, false],
    [200, blast, false, true],
  ] as const) {
    device.now = ms / 1000;
    device.started = [];
    voice = output.start(sound, loop);
    expect([ms, voice !== null, device.started.length > 0]).toEqual([ms, true, isHeard]);
  }
  // Stopping the last voice lifts the wait: the same sound is heard again although the device's
  // time has not moved.
  voice?.stop();
  device.started = [];
  output.start(blast, false);
  expect(device.started.length).toBe(1);
  vi.unstubAllGlobals();
});

it('a loop with sections begins with the section that it would have reached if it had never stopped', () => {
  const { device, output } = simulateDevice();
  // The loop lasts 40 s, so each of the 8 sections has 5 s. At 17 s the section from 15 s is due,
  // hence 15.25. At 1012 s, 25 rounds are over and 12 s remain, hence 10.25. Without sections the
  // loop begins at 0.25.
  const details: SoundDetails = { seconds: 40.5, loop: [0.25, 40.25] };
  const [home, fight] = [clip({ ...details, sections: 8 }), clip(details)];
  for (const seconds of [0, 17, 39.9, 44.9, 1012]) {
    device.now = seconds;
    output.start(home, true);
  }
  output.start(fight, true);
  expect(device.started.map(({ firstSecond }) => firstSecond)).toEqual([0.25, 15.25, 35.25, 0.25, 10.25, 0.25]);
  vi.unstubAllGlobals();
});

it('hits that repeat quickly differ in speed, but notes keep theirs and so stay in tune', () => {
  const { device, output } = simulateDevice();
  const speedsOf = (sound: Sound) => {
    device.started = [];
    for (let i = 0; i < 9; i++) {
      // Steps of 0.1 s are long enough that no repetition is dropped; nine different speeds need
      // nine heard starts.
      device.now += 0.1;
      output.start(sound, false);
    }
    return new Set(device.started.map(({ speed }) => speed));
  };
  expect(speedsOf(clip({ seconds: 1, staysInTune: true }))).toEqual(new Set([1]));
  expect(speedsOf(clip()).size).toBe(9);
  vi.unstubAllGlobals();
});

it('the sound device is suspended while all sounds are off, and once more after the lock screen', async () => {
  const page = new EventTarget();
  const told: string[] = [];
  class Context {
    /**
     * The state never changes, so the log shows each call that the output makes, not the effect of
     * earlier ones.
     */
    state = 'suspended';
    suspend = async () => void told.push('stop');
    resume = async () => void told.push('wake');
    connect(): void {}
  }
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  vi.stubGlobal('AudioContext', Context);
  vi.stubGlobal('DynamicsCompressorNode', Context);
  const player = new Player(engine.clock as Clock, new WebOutput());
  const tap = () => page.dispatchEvent(new Event('pointerdown'));
  const on = () => player.setSwitchedOff(false);
  const off = () => {
    player.setSwitchedOff(true);
    // The device is not suspended at once, so 2.5 s pass before the calls are compared.
    stepTicks(engine, 150);
  };
  const lock = () => {
    player.pause();
    player.resume();
  };
  // The rows share one player and build on each other. Waking needs both a tap and sounds switched
  // on. After the lock screen a further 'stop' comes before 'wake', and with the sounds off that
  // pair waits until they are switched on.
  for (const [act, expected] of [
    [off, []],
    [tap, []],
    [on, []],
    [tap, ['wake']],
    [lock, ['stop', 'stop', 'wake']],
    [off, ['stop']],
    [lock, ['stop']],
    [tap, []],
    [on, ['stop', 'wake']],
  ] as const) {
    act();
    await new Promise(setImmediate);
    expect(told.splice(0)).toEqual(expected);
  }
  vi.unstubAllGlobals();
});
