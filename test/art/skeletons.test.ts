/** Jointed figures: their images exist, and their animations have the events and lengths that the game expects. */
import { existsSync, readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { figures } from '../../art/skeletons';
import { skeletonFile } from '../../art/skeletons/figure';
import { weaponTraits } from '../../src/battle/deputy/traits';
import { DWType } from '../../src/common/Types';
import { engine, type Rig } from '../../src/engine';
import { makeChannel, valueAt } from '../../src/engine/view/keys';
import type { SkeletonFile } from '../../src/engine/view/skeleton/format';
import { createHeadlessEngine, stepTicks } from '../support/engine';

const builtFile = (path: string) => `resources/${path}.json`;
const paths = Object.keys(figures);
const readSkeleton = (path: string): SkeletonFile =>
  JSON.parse(readFileSync(builtFile(path.includes('/') ? path : `skel/${path}/${path}`), 'utf8'));

beforeEach(() => {
  createHeadlessEngine({ read: (path) => (existsSync(path) ? readFileSync(path) : null) });
});
afterEach(() => vi.restoreAllMocks());

test('every jointed figure loads and finds all its images', () => {
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const loaded = new Map<string, Rig | null>();
  for (const path of paths) engine.assets.load('skeleton', path, (_error, data) => loaded.set(path, data));
  stepTicks(engine, 5);
  expect(paths.length).toBeGreaterThan(45);
  expect(paths.filter((path) => !loaded.get(path))).toEqual([]);
  expect(warned.mock.calls.flat()).toEqual([]);
});

/** Animations that the game plays, by skeleton, and the seconds that each may last (null: any length). */
const expected: Record<string, Record<string, readonly [from: number, to: number] | null>> = {
  'images/skel/skel_player_die': { idle: [0.3, 0.8] },
  'images/skel/skel_player_revive': { play: [0.6, 0.6] },
  'images/skel/skel_pass_bomb': {
    light: null,
    idle: null,
    ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((place) => [`play${place}`, [0.3, 1] as const])),
  },
  'images/skel/skel_guide_slide': { play: null },
  'images/skel/skel_colorbar': { play: null },
  'images/loginReward/skel_btn_checkin': { play: null },
  ...Object.fromEntries(
    ['knife', 'friend', 'knife_three', 'friend_three', 'character'].map((gift) => [
      `images/loginReward/skel_${gift}`,
      { play: null, idle: null },
    ]),
  ),
  skel_goldlv_rim: { play: null },
  skel_prop_slow: { play: [1, 1], play2: [2.03, 2.03] },
  skel_loading: { idle2: null },
  skel_loading2: { play: null },
  skel_siamese_egg: { idle: null },
  skel_siamese_smoke: { idle: null },
  skel_siamese_merge: { play: [0.3, 1] },
  skel_siamese_claw: { idle: null },
  skel_siamese_die: { idle: null },
  skel_boss_bird: {
    in: null,
    change: [0.3, 0.99],
    idle: null,
    rush: null,
    back: null,
    laser: [0.5, 2],
    bullet2: [0.1, 0.5],
    bulletb: [0.1, 0.5],
    die: [1.66, 2.6],
  },
  skel_effect_spray: { show: null },
  skel_gun_shine: { show: null },
  skel_effect_rushsmoke: { show: [0.7, 0.9] },
  skel_boss_scorpion: {
    in: null,
    change: [0.3, 0.99],
    idle: null,
    // The end of this animation warns that the scorpion runs again, 1.5 seconds after the attack began.
    missile: [1.4, 1.5],
    charge: null,
    spurt: null,
    die: [2.13, 2.4],
  },
  skel_scorpion_shine: { idle: null },
  // The electric boss bursts 1.5 seconds after its last animation has begun.
  skel_electr_die: { hide: null, show: [1.5, 2.5] },
  skel_electr_ball: { hide: null, shine: [0.3, 0.6], show: [0.2, 0.5], idle: null },
  ...Object.fromEntries(['line', 'shine', 'smoke'].map((part) => [`skel_electr_${part}`, { hide: null, show: null }])),
  skel_electr_die_smoke: { show: null },
  skel_electr_eye_shine: { show: null },
  skel_boss_spider: { in: null, change: [0.3, 0.99], idle: null, die: [1.27, 1.4], scraps: null },
  // Leaves fly after 0.93 seconds and a seed after 1.2; a dying head must have lost its petals when it bursts.
  skel_boss_flower: {
    in: [0.8, 1],
    idle: null,
    bite: [1, 1.99],
    seed: [1.2, 1.99],
    monster: [1, 1.99],
    leaf: [0.93, 1.99],
    die: [2.5, 2.6],
  },
  skel_boss_flower_vine: { idle: null, idle2: null, wield: [0.6, 1.2] },
  skel_boss_flower_seed: { in: null, idle: null, attack: [0.6, 1.5] },
  skel_boss_flower_leaf: { in: null, idle: null },
  skel_boss_flower_limb: { idle: null },
  skel_boss_flower_die: { die: null },
  skel_boss_octopus: { in: [0.5, 1.59], idle: null, laser: [2, 2], die: null },
  skel_boss_octopus_tentacle: { idle: null, clap: null, laser: [3, 3.39], spit: [2, 2.59], spit2: [0.2, 1] },
  skel_boss_octopus_body: { in: null, idle: null },
  skel_snake_head_shine: { hide: null, show1: null, show2: null },
  skel_snake_hit_shine: { play: [0.1, 0.1] },
  skel_dw_saw: { play: [0.5667, 0.5667] },
  skel_dw_wing: { play: [0.3333, 0.3333], play2: [0.3, 0.3] },
  skel_dw_mecha: { play1: [1.3, 1.3], idle1: null, over1: null },
  skel_dw_mecha_smoke: { play: null },
  skel_dw_tentacles_bomb: { play: null },
  skel_dw_mecha_fick: { play: [0.3, 0.99] },
  skel_holy_crack: { play: null, idle: null },
  skel_holy_stone: { idle: null },
  skel_boss_fire_effect: {
    idle: null,
    play1: null,
    play2: [0.7, 0.9],
    vomit: [0.7, 0.7],
    play3: [0.3, 1],
    idle_cold: null,
    play_cold: [0.3, 1],
  },
  skel_boss_ice: { in_1: [2.4, 2.4], idle_1: null, shake_1: [1, 2], bellow_1: [0.8, 2], die_1: [1.8, 1.8] },
  skel_ice_air: { idle: null, show: [0.5, 2] },
  skel_boss_fire_die: { show: [0.8, 1.1] },
  skel_electr_smoke: { hide: null, show: [0.5, 1] },
  skel_friend_mergeline: { idle: [0.5, 0.5] },
  skel_friend_mergeffect: { idle: null },
  skel_friend2_charge: { hide: null, show: [0.4, 0.5] },
  skel_friend3_charge: { hide: null, show: [0.4, 0.5] },
  skel_friend4_charge: { hide: null, show: [0.4, 0.5] },
  skel_friend2_hit: { show: [0.3, 0.4] },
  skel_fire_line: { warn: null, show: null, end: null, last: null, idle: null },
  skel_fire_line2: { warn: null, show: null, end: null, last: null, idle: null },
  skel_ice_stab: { show_1: null, idle_1: null, hide_1: [0.2, 1.99] },
  skel_levelguide: { play: [2, 2] },
  skel_btn_shine: { play: [0.3, 0.69] },
  skel_friend2_icon: { fly: null, idle: null },
  skel_friend3_icon: { fly: null, idle: null },
  skel_newhero: { play: null },
  skel_sub_lvup: { show: null },
  skel_main_lvup_circle: { play: null },
  skel_main_lvup_shine: { play: [0.4, 0.4] },
  ...Object.fromEntries(
    [...Object.values(DWType).filter((weapon) => weapon !== DWType.Mecha), '9_0'].map((weapon) => [
      `skel_changesub_${weapon}`,
      { play: [0.6, 0.6] as const },
    ]),
  ),
  skel_changesub_5: { idle: null, play: [0.6, 0.6] },
  skel_sub_6: { show: [0.2, 0.6] },
  skel_sub_lock: { lock: null, hide: null, white: null, unlock: null, shine: null },
  skel_gift_gold: { idle: null },
  skel_gift_shine: { idle: null },
  skel_gold_up: { idle: null, play: null },
  skel_gold_lvup: { play: null },
};

test.each(Object.entries(expected))(
  '%s has all animations that the game plays, and they last as long as the game expects',
  (path, needed) => {
    const { animations } = readSkeleton(path);
    expect(Object.keys(animations)).toEqual(expect.arrayContaining(Object.keys(needed)));
    for (const [name, range] of Object.entries(needed)) {
      const { seconds } = animations[name]!;
      if (range) expect([name, seconds >= range[0] && seconds <= range[1]]).toEqual([name, true]);
    }
  },
);

test('the charge animations of all second weapons exist and send the events that the weapons wait for', () => {
  for (const { charge } of Object.values(weaponTraits)) {
    if (!charge) continue;
    const { skeletons, animation, idle, callsBackAt } = charge;
    const { animations } = readSkeleton(skeletons[0]!.path);
    expect(Object.keys(animations)).toEqual(expect.arrayContaining([animation, ...(idle ? [idle] : [])]));
    if (typeof callsBackAt === 'object')
      expect(animations[animation]!.events?.map(({ name }) => name)).toContain(callsBackAt.event);
  }
  expect(readSkeleton('skel_dw_saw').animations.play!.events).toEqual([{ at: 0.3333, name: 'chuxian' }]);
});

test('the few keyframes of a movement stay close to the function that the movement was written as', () => {
  const swings = (t: number) => ({ x: 200 * Math.sin(7 * t), y: 150 * t ** 3, scale: 1 + t, turn: 90 * Math.sqrt(t) });
  const { animations } = skeletonFile({
    atlas: '',
    parts: { ball: { frame: 'ball' } },
    animations: { play: { seconds: 2, poses: (t) => ({ ball: swings(t) }) } },
  });
  const { move = [], rotate = [] } = animations.play!.bones!.ball!;
  expect(move.length).toBeLessThan(12);
  const [x, y] = [makeChannel('x', move, (key) => key.x), makeChannel('y', move, (key) => key.y)];
  const turn = makeChannel('turn', rotate, (key) => key.by);
  for (let t = 0; t <= 1; t += 0.05) {
    const wanted = swings(t);
    expect(Math.abs(valueAt(x, 2 * t) - wanted.x)).toBeLessThan(8);
    expect(Math.abs(valueAt(y, 2 * t) - wanted.y)).toBeLessThan(8);
    expect(Math.abs(valueAt(turn, 2 * t) - wanted.turn)).toBeLessThan(4);
  }
});

test('the slam of an octopus tentacle sends an event when it hits the ground, and one when it is harmless again', () =>
  expect(readSkeleton('skel_boss_octopus_tentacle').animations.clap!.events).toEqual([
    { at: 0.5333, name: 'pai' },
    { at: 0.7333, name: 'back' },
  ]));

test('the spider boss has skins in three colours', () =>
  expect(Object.keys(readSkeleton('skel_boss_spider').skins)).toEqual(expect.arrayContaining(['1', '2', '3'])));
