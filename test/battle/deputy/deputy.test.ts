/*
 * Tests the second weapon at three levels: the holder that follows the hero, the attacks of single
 * weapons, and the blades. `openStage` builds a stage with a hero whose holder already has a
 * weapon. A change of weapon takes place in two parts, since the old blades go at once and the new
 * ones come a little later, so many tests step the stage between a request and its check. The
 * table `weaponClasses` and the fields of `GValue` are shared by all tests, and a test that
 * changes them puts them back.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { packSuitWithFlash, unfoldSuit } from '../../../src/battle/deputy/blade/suit';
import { EntityDWKnife } from '../../../src/battle/deputy/EntityDWKnife';
import type { EntityPlayerDeputyFollow } from '../../../src/battle/deputy/EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../../../src/battle/deputy/PlayerDWNormalBase';
import { weaponClasses } from '../../../src/battle/deputy/weapons';
import { GValue } from '../../../src/common/GValue';
import { DWType, HeroState } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { Node } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { GFunc } from '../../../src/services/GFunc';
import { addLevel } from '../../support/battle';
import { stepUntil } from '../../support/engine';
import { frameTime, openStage, round, type Stage } from '../hero/stage';
import { addKnifeAndFireRows, addUpgradeRow, openDuel } from './weapons';

beforeEach(addKnifeAndFireRows);

/**
 * An id that has no class in `weaponClasses`. One test below enters a class of its own under it
 * for a while.
 */
const NO_WEAPON = 99;

const holderOf = ({ hero }: Stage) => hero.followPlayerIn!;
/**
 * Positions are rounded, so tiny errors at the end of an animation do not matter; the rotation is
 * compared exactly.
 */
const places = (nodes: readonly Node[]) => nodes.map((node) => ({ ...round(node), rotation: node.rotation }));

describe('the holder of the second weapon', () => {
  it('multiplies the blades’ attack while the booster or the hero’s strong state lasts', () => {
    const stage = openStage({ weapon: DWType.Knife });
    const holder = holderOf(stage);
    holder.startGame();
    const seen = [holder.knifeCurAtk];
    const strong = (on: boolean) => stage.hero.updateState(on ? HeroState.StrongIII : HeroState.Normal);
    const boost = (on: boolean) => stage.hero.enterDWStrong(on);
    // The order switches each of the two states on and off both alone and while the other one
    // lasts. The booster doubles the attack and the strong state multiplies it by 1.5, so both
    // together give 300. The values must return to exactly 100, without a factor that is left
    // over.
    for (const change of [
      () => boost(true),
      () => strong(true),
      () => boost(false),
      () => strong(false),
      () => strong(true),
      () => boost(true),
      () => strong(false),
      () => boost(false),
    ]) {
      change();
      seen.push(stage.hero.dWAtk);
    }
    expect(seen).toEqual([100, 200, 300, 150, 100, 150, 300, 200, 100]);
  });

  it('changes the weapon after about 0.1 s; of several requests the last one counts', () => {
    const stage = openStage({ weapon: DWType.Knife });
    const holder = holderOf(stage);
    const old = holder.getKnives()[0]!;
    holder.setWeapon(DWType.Fire);
    // The old blades are gone right after the request, before any step.
    expect([holder.getKnives().length, old.isValid]).toEqual([0, false]);
    stage.step(5);
    expect(holder.getKnives().length).toBe(0);
    // These requests come 5 steps after the first one, and the blades are there 2 steps later. So
    // a new request replaces the weapon that is waited for, but does not start the waiting time
    // again.
    holder.setWeapon(DWType.Knife);
    holder.setWeapon(DWType.Fire);
    stage.step(2);
    // The second number counts the blades that really hang below the holder. It would be 12 or
    // more if several requests had each built a ring.
    expect([holder.getKnives().length, holder.node.getAllInSubtree(EntityDWKnife).length]).toEqual([6, 6]);
    expect(holder.node.getAllInSubtree(PlayerDWNormalBase).length).toBe(0);
    expect(holder.dwCom).toBeInstanceOf(weaponClasses[DWType.Fire]);
    stage.step(60);
    expect(holder.getKnives().length).toBe(6);

    const blades = holder.getKnives();
    // Asking for the weapon that is already there must change nothing: the same array and the
    // speed of 7 prove that it was not built again.
    holder.setRotateSpeed(7);
    holder.setWeapon(DWType.Fire);
    expect([holder.getKnives() === blades, holder.dwCom!.rtSpeed]).toEqual([true, 7]);
  });

  it.each([[0], [NO_WEAPON]])('has no blades, and throws no error, if there is no weapon with the id %i', (weapon) => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    const stage = openStage({ weapon });
    const holder = holderOf(stage);
    // The id 0 means that there is no weapon, and is accepted silently. An unknown id is reported
    // once.
    expect(error.mock.calls.filter(([text]) => String(text).includes('second weapon')).length).toBe(weapon ? 1 : 0);
    error.mockRestore();
    // These calls have no check of their own; they must simply not throw while there is no weapon
    // to pass them on to.
    holder.resetData();
    holder.updateGameLogic(1);
    holder.enterDWStrong(true);
    holder.enterStrong(1);
    holder.excuteFunction('playUIAnim', true);
    holder.die();
    holder.revive();
    holder.gameOver();
    expect([holder.getKnives(), holder.getCurState(), holder.getEffectAtk()]).toEqual([[], -1, 0]);
  });

  it('follows the hero, also between home screen and battle, and is hidden while the hero is dead', () => {
    const stage = openStage({ weapon: DWType.Knife });
    const holder = holderOf(stage);
    const together = () => {
      stage.step();
      // Compares world positions, because the hero changes its parent below, and local positions
      // would not be comparable.
      expect(round(holder.node.toWorld())).toEqual(round(stage.hero.node.toWorld()));
    };
    together();

    GFunc.changePlayerParentToUI(stage.world.homeUINode);
    stage.hero.node.x += 50;
    together();
    GFunc.changePlayerParentToMap();
    together();

    // The shadow is checked by itself, since its own `active` has to change along with the
    // holder's.
    const { shadow } = holder.getKnives()[0]!.get(EntityDWKnife)!;
    holder.die();
    expect([holder.node.active, shadow!.active]).toEqual([false, false]);
    holder.revive();
    expect([holder.node.active, shadow!.active, holder.node.scaleX]).toEqual([true, true, 0.7]);
    // After a revival the holder grows from 0.7 to its full size within 4 animation frames.
    stage.seconds(4 * frameTime);
    expect(holder.node.scaleX).toBe(1);
  });

  it('has a turning blade ring in previews, where there is no hero', () => {
    openStage({ weapon: DWType.Fire });
    const show = GFunc.createPlayerShow(GConfig.getPropertyData_Main()!);
    // Is looked up by the name of its class; the import at the top is just a type and does not
    // exist at run time.
    const holder = show.children[0]!.get('EntityPlayerDeputyFollow') as EntityPlayerDeputyFollow;
    expect([holder.getKnives().length, holder.dwCom!.rtSpeed]).toEqual([6, -320]);
  });

  it.each([
    ['the running stage', 7, 700],
    ['the saved stage, if no stage runs', undefined, 800],
  ])('gives a weapon on trial the upgrade level that is set by %s', (_name, subTryLv, atk) => {
    addUpgradeRow(DWType.Knife, { lv: 7, atk: 700 });
    addUpgradeRow(DWType.Knife, { lv: 8, atk: 800 });
    addLevel({ level: 1, subTryLv: 8 });
    const stage = openStage({ weapon: DWType.Knife });
    // With `undefined` the stage has no data, so the level must come from the row of the saved
    // stage, which says 8. Otherwise the 7 of the running stage wins over that 8.
    stage.world.levelData = (subTryLv && { subTryLv }) as typeof stage.world.levelData;
    // Marks the weapon as being on trial while `startGame` reads it. It is global, so it is set
    // back to 0 at once.
    GValue.ArmsSub_TryFinish = DWType.Knife;
    holderOf(stage).startGame();
    GValue.ArmsSub_TryFinish = 0;
    expect(stage.hero.dWAtk).toBe(atk);
  });

  it('also removes a weapon’s nodes from other layers when the weapon changes', () => {
    class Layer extends PlayerDWNormalBase {
      override init(...args: Parameters<PlayerDWNormalBase['init']>): void {
        super.init(...args);
        // The bomb lies outside the holder's subtree and would survive the removal of the holder's
        // nodes. `takeOwnership` is what ties it to the weapon.
        GValue.EntityWorld.addEntitySys.itemNode.add(this.takeOwnership(new Node('bomb')));
      }
      override initKnives(): void {}
    }
    // Has to be entered before the stage opens, because the holder looks for its weapon there.
    weaponClasses[NO_WEAPON] = Layer;
    const stage = openStage({ weapon: NO_WEAPON });
    const bomb = () => stage.world.addEntitySys.itemNode.child('bomb');
    expect(bomb()).not.toBeNull();

    holderOf(stage).setWeapon(DWType.Fire);
    expect(bomb()).toBeNull();
    delete weaponClasses[NO_WEAPON];
  });
});

test.each([
  [DWType.Saw, '3*1*3*250*900*600'],
  [DWType.Tentacles, '400*1.5*50*3'],
  [DWType.Holy, '200*400*100*60*1*10'],
])('if the second weapon %i is removed while the hero charges up, it does not attack any more', (weapon, row) => {
  addUpgradeRow(weapon, { atk: 1, var: row });
  const battle = openDuel(weapon);
  const { player } = battle.world;
  battle.addEnemy(0, 500);
  // Replaces the animation, which would call back at its end. The test keeps the callback and
  // calls it by hand, after the weapon is gone.
  const charge = vi.spyOn(player, 'playDwXuliAnim').mockImplementation(() => {});
  stepUntil(() => charge.mock.calls.length > 0);

  player.followPlayerIn!.setWeapon(0);
  battle.step();
  // Is placed after the removal, so that just the sounds of the late callback count.
  const sound = vi.spyOn(GAudio, 'playSound').mockClear();
  charge.mock.calls[0]![0]!();
  expect(sound).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

describe('a blade of a second weapon', () => {
  const makeBlade = (weapon: DWType) => {
    const stage = openStage();
    const [blade] = stage.world.addEntitySys.addDWKnife(1, weapon);
    return { ...stage, blade: blade! };
  };
  const boxOf = ({ collision: { shape }, node_collision: { y, rotation } }: EntityDWKnife) => ({ shape, y, rotation });
  // The box has the same size for all four weapons in the table; only its offset along x differs.
  const box = (x: number) => ({ kind: 'box', offset: { x, y: 0 }, width: 74, height: 28 });

  it.each([
    [DWType.Knife, 0, 0, -70, 1],
    [DWType.Laser, 0, 50, 90, 1],
    [DWType.Wing, 38, 0, -90, 0.33],
    [DWType.Mecha, 0, 0, -90, 0.84],
  ])('has its collider where its image is (weapon %i)', (weapon, offset, y, rotation, scale) => {
    const { blade } = makeBlade(weapon);
    expect(boxOf(blade)).toEqual({ shape: box(offset), y, rotation });
    expect(blade.spr_knife.node.scaleX).toBe(scale);
  });

  it('has a single glow, which the booster shows and hides (weapon Knife)', () => {
    const { blade } = makeBlade(DWType.Knife);
    const glows = () => blade.spr_knife.node.children.map(({ name, opacity }) => [name, opacity]);
    // Switching off a glow that does not exist must not create one. Switching on twice must not
    // create two, and the last call hides the glow but keeps it for the next time.
    blade.enterDWStrong(false);
    expect(glows()).toEqual([]);
    for (const on of [true, true]) blade.enterDWStrong(on);
    expect(glows()).toEqual([['strong', 255]]);
    blade.enterDWStrong(false);
    expect(glows()).toEqual([['strong', 0]]);
  });

  it('unfolds six suit parts and packs them again (weapon Mecha)', () => {
    const { blade, world, step } = makeBlade(DWType.Mecha);
    world.addEntitySys.weaponNode.add(blade.node);
    const [bg, hand, skill, white] = ['bg', 'hand', 'skill', 'white'].map((name) => blade.node.child(name)!);
    const suit = skill!.children;
    expect(suit.map(({ name }) => name)).toEqual(['n1', 'n2', 'n3', 'n4', 'n5', 'n6']);
    // The pose at rest is noted first, because unfolding starts from another one and has to end
    // exactly here.
    const rest = places(suit);
    // Brings scale, background and collider out of their normal state, so that the checks below
    // prove that they are really set back.
    blade.node.scaleX = 0.6;
    bg!.scaleX = 1;
    blade.resizeCollider(100);
    unfoldSuit(blade.node);
    const opening = [blade.node.scaleX, skill!.opacity, suit[0]!.scaleX, suit[2]!.x, suit[4]!.x];
    expect(opening).toEqual([1, 255, 0, -15, -16]);
    // The animation is over after 11 steps, in both directions.
    step(11);
    expect(places(suit)).toEqual(rest);

    const packed = vi.fn();
    packSuitWithFlash(blade, packed);
    step(11);
    // Packing calls back once, hides the suit and the white flash, and gives the background its
    // 0.84 again, the scale that the table above expects for this weapon.
    expect([packed.mock.calls.length, skill!.opacity, white!.opacity, bg!.scaleX, hand!.y]).toEqual([
      1, 0, 0, 0.84, -40,
    ]);
    expect(boxOf(blade).shape).toEqual(box(0));
  });

  it('is destroyed together with its shadow, and does not return to its pool', () => {
    const { blade, world } = makeBlade(DWType.Fire);
    world.addEntitySys.weaponNode.add(blade.node);
    const { shadow } = blade;
    blade.removeSelf();
    expect([blade.isValid, shadow!.isValid]).toEqual([false, false]);
    // Six new blades of the same weapon are taken, and none may use the destroyed node, which a
    // pool would have handed out again.
    const next = world.addEntitySys.addDWKnife(6, DWType.Fire).map(({ node }) => node);
    expect(next).not.toContain(blade.node);
  });
});
