/** Checks that files, fonts, frames and animations that the game asks for by name exist. */
import { existsSync, readFileSync } from 'node:fs';
import { afterEach, describe, expect, it, test, vi } from 'vitest';
import { traitsOf } from '../../src/battle/deputy/traits';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import { shadowFrame } from '../../src/battle/spawn/enemies';
import { DWType, PropType } from '../../src/common/Types';
import { resourceTable } from '../../src/config/resourceTable';
import { hasOwnColor, skins } from '../../src/config/skins';
import { Label, Node } from '../../src/engine';
import { Atlas, type AtlasFile } from '../../src/engine/resources/atlas';
import { openWorld } from '../support/battle';
import { loadRealTables, readRealTable } from '../support/tables';

/** Files that the resource table lists, but that don't exist, because nothing shows them. */
const neverShown = `
  images/game/effect001
  animation/DB animation/hurt1 animation/hurtLight animation/idle
  skel_dw_drop skel_dw_ice
  skel_main_lvup
  skel_sub_lvup_effect skel_sub_lvup_knife
`
  .trim()
  .split(/\s+/)
  .map((name) => (name.startsWith('skel') ? `skel/${name}/${name}` : name));

test('every file in the resource table exists, except those that are never shown', () => {
  const files = resourceTable.filter(({ kind }) => kind !== 'prefab');
  const missing = files.filter(
    ({ kind, path }) => !existsSync(`resources/${path}.${kind === 'sound' ? 'mp3' : 'json'}`),
  );
  expect(missing.map(({ path }) => path).sort()).toEqual([...neverShown].sort());
});

const readTable = <T>(path: string): T => JSON.parse(Buffer.from(readRealTable(`resources/${path}.json`)!).toString());
const framesOf = (path: string) => {
  const { frames }: AtlasFile = JSON.parse(readFileSync(`resources/images/${path}.json`, 'utf8'));
  return frames;
};
test('tips have their background image', () => {
  expect(framesOf('homeUI/package_homeui')).toHaveProperty('tip_bg');
});

test('the font of labels exists, and no word of a font name begins with a digit: older Firefox refuses such names', () => {
  const fonts = Object.keys(JSON.parse(readFileSync('resources/fonts/widths.json', 'utf8')));
  expect(fonts).toContain(new Node().getOrAdd(Label).font);
  expect(fonts.filter((name) => /(^| )\d/.test(name))).toEqual([]);
});

const numbersUpTo = (count: number) => Array.from({ length: count }, (_, i) => i + 1);

describe('frames that data tables name', () => {
  const columnValues = (table: string, cell: string) => [
    ...new Set(readTable<Record<string, string>[]>(`config/${table}`).map((row) => row[cell]!)),
  ];
  const looks = columnValues('main', 'ima');
  const weapons = Object.values(DWType);
  const names: Record<string, string[]> = {
    'game/package_enemy': [...columnValues('moster', 'img'), ...Object.keys(skins)].flatMap((skin) =>
      // Skins with a colour of their own have the face in the same image.
      hasOwnColor(Number(skin)) ? [`e_${skin}`] : [`e_${skin}`, `face_${skin}`],
    ),
    'game/package_game': [
      ...looks.flatMap((look) => ['k', 'kd', 'kl', 'kld'].map((kind) => kind + look)),
      ...[0, ...weapons].flatMap((weapon) => [`h${weapon}`, `hs${weapon}`]),
      ...weapons.flatMap((weapon) => [
        `dw${weapon}`,
        ...(traitsOf(weapon).blades.boosted === 'frame' ? [`dws${weapon}`] : []),
      ]),
      ...Object.values(PropType).flatMap((prop) => [`prop${prop}`, `prop_f_${prop}`]),
    ],
    'propertyUI/package_armsubui': weapons.flatMap((weapon) => [`as_head_${weapon}`, `as_head_gray_${weapon}`]),
    'game/package_shadow': [
      ...Object.keys(skins).map((skin) => shadowFrame(Number(skin))),
      ...looks.map((look) => `sw_${look}`),
      ...[0, ...weapons].map((weapon) => `sh_${weapon}`),
      ...weapons.map((weapon) => `sdw_${weapon}`),
    ],
  };
  for (const place of columnValues('level', 'bId')) {
    const parts = [`bg${place}`, ...[1, 101, 201].map((part) => `w${place}_${part}`)];
    // The gold stages have only straight walls, and no blocks.
    const more = [
      ...[4, 5, 6].map((part) => `w${place}_${part}`),
      ...numbersUpTo(6).map((kind) => `b${place}_${kind}`),
    ];
    names[`game/package_wall${place}`] = place === '5' ? [...parts, '1'] : [...parts, ...more];
  }

  it.each(Object.entries(names))('atlas %s has every frame that the data tables name', (path, expected) => {
    const frames = framesOf(path);
    expect(expected.length).toBeGreaterThan(0);
    expect(expected.filter((name) => !frames[name])).toEqual([]);
  });
});

describe('frames and animations that a stage asks for', () => {
  /** Each second weapon fights in at least one of the tested stages. */
  const weaponIds = Object.keys(weaponClasses).map(Number);
  const RATE = 30;
  const read = (path: string) => readRealTable(path) ?? (existsSync(path) ? readFileSync(path) : null);
  afterEach(() => vi.restoreAllMocks());

  it.each([...numbersUpTo(weaponIds.length), 20, 30])(
    'stage %i asks for no frame or animation that is missing',
    (stage) => {
      const missing = new Set<string>();
      vi.spyOn(console, 'warn').mockImplementation((text: unknown) => {
        if (`${text}`.includes('has no')) missing.add(`${text}`);
      });
      const frame = Atlas.prototype.frame;
      vi.spyOn(Atlas.prototype, 'frame').mockImplementation(function (this: Atlas, name) {
        const found = frame.call(this, name);
        if (!found && !/^face_\d{3}/.test(name)) missing.add(`${this.images[0]!.path}: ${name}`);
        return found;
      });
      const battle = openWorld({ read, record: { cur_sub: weaponIds[stage % weaponIds.length]! } });
      loadRealTables();
      battle.start(stage);
      const { world } = battle;
      // at most one minute, with 30 ticks per second
      for (let i = 0; i < 60 * RATE && !world.m_gameOver; i++) {
        if (i % (10 * RATE) === 0) for (const prop of Object.values(PropType)) world.player.stateCom?.onProp(prop);
        Object.assign(world.player, { invincible: true, invincibleTime: 9, curAttack: 1e6 });
        battle.step(1, 1 / RATE);
      }
      expect([...missing]).toEqual([]);
    },
  );
});
