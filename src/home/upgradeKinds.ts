/** What differs between the four kinds of upgrades, such as their tables, images and sounds. */
import { Enum_Audio, Enum_GuideStep, Enum_PropertyId } from '../common/CommonEnum';
import type { NodeLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { E_GuideId } from '../config/records/guide';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import type { HomeUI } from './HomeUI';

const { ArmsMain, ArmsSub, GoldKill, GoldOffline } = Enum_PropertyId;

export interface UpgradeKind {
  /** The saved level, its value, and the price of the next level. `weapon` matters only for second weapons. */
  levelValueAndCost(weapon: number): readonly [lv: number, value: number, cost: number] | undefined;
  nextLevel(weapon: number, level: number): object | undefined;
  saveLevel(weapon: number, level: number): void;
  reportLevel?(weapon: number, level: number): void;
  /** The tutorial step that points at the buy button, and the step that the player reaches with a purchase. */
  guide?: { id: E_GuideId; step: Enum_GuideStep };
  sound: string;
  playEffect(home: HomeUI): void;
  /** Images of the title and of the icon to the left of it. */
  title: 'font_attack' | 'font_goldkill' | 'font_goldoffline';
  icon?: 'icon_goldkill' | 'icon_goldoffline';
  /** Positions of the two halves of the row: the buy button, and the title with the value. */
  buttonPosition: NodeLook;
  textPosition: NodeLook;
}

const goldUpgrade = {
  sound: Enum_Audio.lvup_gold,
  playEffect: (home: HomeUI) => home.effect_gold_lvup(),
  buttonPosition: { y: 0 },
  textPosition: { x: -45, y: 0 },
} as const;

export const upgradeKinds: Readonly<Record<number, UpgradeKind>> = {
  [ArmsMain]: {
    levelValueAndCost() {
      const row = GConfig.getPropertyData_Main();
      return row && [row.lv, row.atk, row.gd];
    },
    nextLevel: (_weapon, level) => GConfig.getPropertyArmsMainData(level + 1),
    saveLevel: (_weapon, level) => TData.setPropertyLv(ArmsMain, level),
    reportLevel: (_weapon, level) => GSDK.sendMainLvup(level),
    guide: { id: E_GuideId.ClickBtnLvupMain, step: Enum_GuideStep.MainUp },
    sound: Enum_Audio.lvup_arms,
    playEffect: (home) => home.effect_main_lvup(),
    title: 'font_attack',
    buttonPosition: { y: 0 },
    textPosition: { x: -45, y: 0 },
  },
  [ArmsSub]: {
    levelValueAndCost(weapon) {
      const row = GConfig.getPropertyData_Sub(weapon);
      return row && [row.lv, row.atk, row.gd];
    },
    nextLevel: (weapon, level) => GConfig.getPropertyArmsSubData(weapon, level + 1),
    saveLevel: (weapon, level) => TData.setPropertyLv_Sub(weapon, level),
    reportLevel: (weapon, level) => GSDK.sendSubLvup(weapon, level),
    guide: { id: E_GuideId.ClickBtnLvupSub, step: Enum_GuideStep.SubUp },
    sound: Enum_Audio.lvup_arms,
    playEffect: (home) => home.effect_sub_lvup(),
    title: 'font_attack',
    buttonPosition: { x: 350, y: 240 },
    textPosition: { x: 20, y: 240 },
  },
  [GoldKill]: {
    ...goldUpgrade,
    levelValueAndCost() {
      const row = GConfig.getPropertyData_GoldKill();
      return row && [row.lv, row.val, row.gd];
    },
    nextLevel: (_weapon, level) => GConfig.getPropertyGoldKillData(level + 1),
    saveLevel: (_weapon, level) => TData.setPropertyLv(GoldKill, level),
    title: 'font_goldkill',
    icon: 'icon_goldkill',
  },
  [GoldOffline]: {
    ...goldUpgrade,
    levelValueAndCost() {
      const row = GConfig.getPropertyData_GoldOffline();
      return row && [row.lv, row.out, row.gd];
    },
    nextLevel: (_weapon, level) => GConfig.getPropertyGoldOfflineData(level + 1),
    saveLevel: (_weapon, level) => TData.setPropertyLv(GoldOffline, level),
    title: 'font_goldoffline',
    icon: 'icon_goldoffline',
  },
};
