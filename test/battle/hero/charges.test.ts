/*
 * Follows the charge-up animation of the second weapon from the loading of its skeleton to the
 * callback and the hiding at the end. A fake file reader serves skeletons made from the table of
 * animations, so the expected delays can be read from that table: the time of an event or the
 * length of an animation. The loading tests open a stage and watch `getIsReady` themselves, while
 * most of the animation tests start from `openReadyStage`, where loading is over.
 */
import { describe, expect, it, vi } from 'vitest';
import { DWType } from '../../../src/common/Types';
import { frameTime, openStage } from './stage';

/** Skeletons without images: only the length and the events of their animations. */
const animations: Record<string, object> = {
  skel_dw_ele: { play: { seconds: 0.3 }, idle: { seconds: 0.2 } },
  skel_ice_xuli: { play: { seconds: 0.5, events: [{ at: 0.2, name: 'xuli' }] } },
  skel_dw_saw: { play: { seconds: 0.5667, events: [{ at: 0.3333, name: 'chuxian' }] } },
  skel_dw_wing: { play: { seconds: 0.3333 }, play2: { seconds: 0.3 } },
  skel_holy_wing: { idle: { seconds: 0.5, events: [{ at: 0.3, name: 'sword' }] } },
  skel_holy_light: { idle: { seconds: 0.5 } },
  skel_dw_mecha: { play1: { seconds: 0.4 }, idle1: { seconds: 0.2 }, over1: { seconds: 0.3 } },
  skel_dw_mecha_smoke: { play: { seconds: 0.3 } },
};

/**
 * The skeletons name this atlas, and a request whose path contains it gets an atlas without
 * frames.
 */
const ATLAS = 'images/none';

/** `failures`: by skeleton, how many requests for its file fail before one succeeds. */
function fakeFiles(failures: Record<string, number> = {}) {
  // A request ends in one of three ways: it throws while failures are left for its skeleton,
  // returns the bytes of a JSON file, or returns null for a name that the table doesn't have.
  return vi.fn((path: string) => {
    const name = path.match(/skel\/(\w+)\//)?.[1] ?? '';
    if ((failures[name] ?? 0) > 0) {
      // Counts down in the caller's object. With `{ skel_holy_wing: 3 }` the first three requests
      // throw and the fourth gets the file.
      failures[name]!--;
      throw new Error('no network');
    }
    const own = animations[name];
    const file = path.includes(ATLAS)
      ? { frames: {}, meta: { image: 'none.webp', size: { w: 1, h: 1 } } }
      : own && { atlas: ATLAS, bones: [], slots: [], skins: { default: {} }, animations: own };
    return file ? new TextEncoder().encode(JSON.stringify(file)) : null;
  });
}

/**
 * The default reader is created anew for each call, so stages share neither recorded requests nor
 * failure counts.
 */
const openReadyStage = (weapon: number, read = fakeFiles()) => {
  const stage = openStage({ weapon, read });
  stage.hero.gameWillStart();
  // Gives up after 60 steps without an error; a hero that isn't ready by then shows up in the
  // checks of the test.
  for (let i = 0; i < 60 && !stage.hero.getIsReady(); i++) stage.step();
  return stage;
};

describe('loading the charge-up animation', () => {
  it.each([
    ['Knife', true],
    ['Tentacles', true],
    ['Holy', false],
  ] as const)('the animation of the second weapon %s is ready without loading: %s', (weapon, atOnce) => {
    const { hero, step } = openStage({ weapon: DWType[weapon], read: fakeFiles() });
    hero.gameWillStart();
    // No step has run since `gameWillStart`, so true here means that there was nothing to wait
    // for.
    expect(hero.getIsReady()).toBe(atOnce);
    step(5);
    expect(hero.getIsReady()).toBe(true);
  });

  it.each(['skel_holy_wing', 'skel_holy_light'])(
    'the stage waits for %s, which is requested until it comes, and the weapon is called back once',
    (late) => {
      vi.spyOn(console, 'error').mockImplementation(() => {});
      const { hero, step, seconds } = openStage({ weapon: DWType.Holy, read: fakeFiles({ [late]: 3 }) });
      hero.gameWillStart();
      // Five steps are too few for three failures and a success, but the second that follows is
      // enough. The Holy weapon needs both skeletons, so a delay of either one holds up the stage.
      step(5);
      expect(hero.getIsReady()).toBe(false);

      seconds(1);
      expect(hero.getIsReady()).toBe(true);

      const call = vi.fn();
      hero.playDwXuliAnim(call);
      seconds(1);
      expect(call).toHaveBeenCalledTimes(1);
    },
  );

  it('a missing skeleton file prevents neither the start of the stage nor the callback of the weapon', () => {
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    // Spying again on a method can return the existing spy, together with the calls recorded by
    // the test before.
    logged.mockClear();
    const { hero, seconds } = openStage({ weapon: DWType.Electricity });
    hero.gameWillStart();
    seconds(3);
    expect(hero.getIsReady()).toBe(true);
    // `String` joins the arguments of one logged call, so the text is found in whichever argument
    // it stands. One entry in three seconds means that the missing file is not reported again and
    // again.
    expect(logged.mock.calls.filter((line) => String(line).includes('load_skel'))).toHaveLength(1);

    const call = vi.fn();
    hero.playDwXuliAnim(call);
    seconds(1.1);
    expect(call).toHaveBeenCalledTimes(1);
  });

  it('a hero that is destroyed while files load causes no error', () => {
    const { hero, step } = openStage({ weapon: DWType.Ice, read: fakeFiles() });
    hero.gameWillStart();
    // Destroyed before the first step, while the requests are still open, so their results arrive
    // for a hero that is gone.
    hero.node.destroy();
    expect(() => step(5)).not.toThrow();
    expect(hero.getIsReady()).toBe(false);
  });
});

describe('charge-up animation', () => {
  // Ice, Saw and Holy are called back by an event, before their animation ends: Ice after 0.2 of
  // 0.5 s. Electricity and Mecha wait for the full length of 0.3 and 0.4 s. Tentacles has no
  // skeleton in the table and takes four animation frames.
  it.each([
    // weapon, seconds until the callback, opacity of the skeleton or image at the end
    ['Electricity', 0.3, 255],
    ['Ice', 0.2, 0],
    ['Saw', 0.3333, 255],
    ['Holy', 0.3, 255],
    ['Mecha', 0.4, 255],
    ['Tentacles', 4 * frameTime, 0],
  ] as const)('the second weapon %s is called back after %d s', (weapon, delay, opacity) => {
    const { hero, seconds } = openReadyStage(DWType[weapon]);
    const call = vi.fn();
    const shown = () => hero.node.children.find(({ name }) => /^(skel_|dw8)/.test(name))?.opacity;
    // A missing child would give undefined, so this also proves that the node exists before the
    // animation starts, only invisible.
    expect(shown()).toBe(0);

    hero.playDwXuliAnim(call);
    // The two checks enclose the callback: for Ice the first comes after 0.17 s and the second
    // after 0.24 s.
    seconds(delay - 0.03);
    expect([call.mock.calls.length, shown() !== 0]).toEqual([0, true]);

    seconds(0.07);
    expect(call).toHaveBeenCalledTimes(1);

    seconds(1);
    expect([call.mock.calls.length, shown()]).toEqual([1, opacity]);
  });

  it.each(['Knife', 'Laser', 'Fire', 'Wing'] as const)('the second weapon %s is never called back', (weapon) => {
    const { hero, seconds } = openReadyStage(DWType[weapon]);
    const call = vi.fn();
    hero.playDwXuliAnim(call);
    // The same mock goes to the start and to the end of the animation, so one check covers both
    // callbacks.
    hero.playDWOverAnim(call);
    seconds(2);
    expect(call).not.toHaveBeenCalled();
  });

  it('hiding the animation cancels the callback of the Saw, but not that of the Holy light', () => {
    for (const [weapon, calls] of [
      [DWType.Saw, 0],
      [DWType.Holy, 1],
    ] as const) {
      const { hero, seconds } = openReadyStage(weapon);
      const call = vi.fn();
      hero.playDwXuliAnim(call);
      // Runs before any step, when neither callback is due yet: the Saw's would come after 0.3333
      // s, the Holy light's after 0.3 s.
      hero.playerEleAttack();
      seconds(1);
      expect(call).toHaveBeenCalledTimes(calls);
    }
  });

  it('of six saw wheels that return within 5 animation frames only five flash a light', () => {
    const { hero, seconds } = openReadyStage(DWType.Saw);
    const lit = () => hero.node.children.filter(({ name, opacity }) => name === 'dw6_light' && opacity > 0).length;
    // No step runs between the six calls, so all of them compete for the lights at the same
    // moment.
    for (let i = 0; i < 6; i++) hero.showSawBackLight();
    expect(lit()).toBe(5);
    seconds(5 * frameTime + 1 / 60);
    expect(lit()).toBe(0);
    // Shows that the limit holds only for lights in use: once they have gone out, a new flash is
    // possible.
    hero.showSawBackLight();
    expect(lit()).toBe(1);
  });

  it.each(['Mecha', 'Knife'] as const)(
    'the preview of the Mecha shows its suit while the second weapon %s is equipped',
    (equipped) => {
      const { hero, seconds } = openStage({ weapon: DWType[equipped], read: fakeFiles() });
      const holder = hero.followPlayerIn!;
      // The holder gets the Mecha directly, whatever the hero has equipped, and 0.2 s to load it.
      // With the Knife equipped, nothing else would ask for the suit.
      holder.setWeapon(DWType.Mecha);
      seconds(0.2);
      holder.excuteFunction('playUIAnim', true);
      seconds(4 * frameTime + 0.1);
      expect(hero.animCom.mechaUINode?.opacity).toBe(255);
    },
  );

  it('on the home screen the mecha stays visible until its last animation has ended', () => {
    const { hero, seconds } = openStage({ weapon: DWType.Mecha, read: fakeFiles() });
    hero.animCom.loadMechaRes();
    seconds(0.1);
    expect(hero.animCom.mechaUINode?.opacity).toBe(0);

    hero.playDwXuliAnim();
    // loading again must not hide the mecha
    hero.animCom.loadMechaRes();
    // Longer than the 0.4 s of `play1`, so the charge-up is over before the last animation starts.
    seconds(1);
    const gone = vi.fn();
    hero.playDWOverAnim(gone);
    // `over1` lasts 0.3 s: after 0.25 s the mecha must still be visible, after 0.35 s it is hidden
    // and the callback has run.
    seconds(0.25);
    expect(hero.animCom.mechaUINode?.opacity).toBe(255);

    seconds(0.1);
    expect([gone.mock.calls.length, hero.animCom.mechaUINode?.opacity]).toEqual([1, 0]);
  });
});
