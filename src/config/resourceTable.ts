/** Paths that must never change, relative to `resources/` and without extension. Only `test/art/names.test.ts` reads
 *  them, to check that the files exist; prefabs and a few others have none. New files need no entry. */
import type { AssetRef } from '../engine';

const inFolder = (folder: string, names: string) =>
  names
    .trim()
    .split(/\s+/)
    .map((name) => folder + name);

const prefabs = inFolder(
  'prefab/',
  `
    Panel/Modal/PanelLoading Panel/Modal/PanelModal Panel/Modal/PanelShare battle/block/Block battle/cage/Cage
    battle/deputyWeapon/dwKnife battle/deputyWeapon/iceGland battle/deputyWeapon/sawWheel battle/effect/EnemyEffect
    battle/effect/KnifeRivalEffect battle/effect/effect001 battle/enemy/DieBlock battle/enemy/Enemy
    battle/enemy/EnemyFollow battle/hero/Hero battle/hero/heroDeputyFollow battle/hero/heroMainFollow
    battle/knife/knife battle/map/Map battle/prop/prop battle/wall/Wall battle/wall/Wall1 battle/wall/Wall2
    battle/wall/WallC battle/wall/WallD battle/wall/WallS common/PfFrameAnim common/PfNum common/PfTip ui/ArmSubUI
    ui/GameUI ui/GuideUI ui/Home/HomeRight ui/HomeUI ui/ItemProperty ui/LoginReward/LoginDay ui/MainMapUI
    ui/Panel/PanelExport ui/Panel/PanelPrivacy ui/Panel/PanelRank ui/Panel/PanelYearGift ui/PanelAddProgram
    ui/PanelCheat ui/PanelFriend ui/PanelGold ui/PanelLevelGuide ui/PanelLoginReward ui/PanelNew ui/PanelOffline
    ui/PanelOver ui/PanelPassStage ui/PanelPower ui/PanelRevive ui/PanelSetting ui/PropertyUI ui/Shop/PanelGift
    ui/Shop/PanelShop ui/Shop/ShopGift ui/Shop/ShopGiftShow ui/Shop/ShopItem ui/StageUI
    ui/Panel/DiamondEx/PanelDiamondEx ui/Panel/Invite/PanelInvite ui/PanelScore ui/Panel/PanelUpdate
  `,
);

const atlases = [
  ...inFolder(
    'images/',
    `
    MainMapUI/package_mainmapui StageUI/package_stageui addprogram/package_addprogram boss/package_boss
    boss/package_snake bossFlower/package_flower bossOctopus/package_octopus bossSiamese/package_siamese
    exportUI/package_exportui friend/package_panelFriend game/package_enemy game/package_game game/package_shadow
    game/package_wall1 game/package_wall2 game/package_wall3 game/package_wall4 game/package_wall5 game/package_wall6
    gameUI/package_gameui gameUI/package_new gameUI/package_over guideUI/package_guideui homeUI/package_homeui loading/package_loading
    loginReward/package_loginreward offline/package_offline panel/diamondEx/package_diamondex
    panel/invite/package_invite panel/modal/package_panel panel/modal/package_share panel/rank/package_rank
    privacy/package_privacy propertyUI/package_armsubui propertyUI/package_propertyui setting/package_setting
    shop/package_shop shop/package_shopgift shop/package_shopgiftshow yearGift/package_yearGift
    `,
  ),
  // images of the fire boss
  'test/package_test',
];

const skeletons = [
  ...inFolder(
    'images/',
    `
    loginReward/skel_btn_checkin loginReward/skel_character loginReward/skel_friend loginReward/skel_friend_three
    loginReward/skel_knife loginReward/skel_knife_three skel/skel_colorbar skel/skel_guide_slide skel/skel_pass_bomb
    skel/skel_player_die skel/skel_player_revive
    `,
  ),
  ...inFolder(
    'skel/',
    `
    skel_boss_bird skel_boss_fire_die skel_boss_fire_effect skel_boss_flower skel_boss_flower_die
    skel_boss_flower_leaf skel_boss_flower_limb skel_boss_flower_seed skel_boss_flower_vine skel_boss_ice
    skel_boss_octopus skel_boss_octopus_body skel_boss_octopus_tentacle skel_boss_scorpion skel_boss_spider
    skel_btn_shine skel_changesub_1 skel_changesub_2 skel_changesub_3 skel_changesub_4 skel_changesub_5
    skel_changesub_6 skel_changesub_7 skel_changesub_8 skel_changesub_9 skel_changesub_9_0 skel_dw_drop skel_dw_ele
    skel_dw_ice skel_dw_mecha skel_dw_mecha_fick skel_dw_mecha_smoke skel_dw_saw skel_dw_tentacles_bomb skel_dw_wing
    skel_effect_rushsmoke skel_effect_spray skel_electr_ball skel_electr_die skel_electr_die_smoke
    skel_electr_eye_shine skel_electr_line skel_electr_shine skel_electr_smoke skel_fire_line skel_fire_line2
    skel_friend2_charge skel_friend2_hit skel_friend2_icon skel_friend3_charge skel_friend3_icon skel_friend4_charge
    skel_friend_mergeffect skel_friend_mergeline skel_gift_gold skel_gift_shine skel_gold_lvup skel_gold_up
    skel_goldlv_rim skel_gun_shine skel_holy_crack skel_holy_light skel_holy_stone skel_holy_wing skel_ice_air
    skel_ice_stab skel_ice_xuli skel_levelguide skel_loading skel_loading2 skel_main_lvup skel_main_lvup_circle
    skel_main_lvup_shine skel_newhero skel_prop_slow skel_scorpion_shine skel_siamese_claw skel_siamese_die
    skel_siamese_egg skel_siamese_merge skel_siamese_smoke skel_snake_head_shine skel_snake_hit_shine skel_sub_6
    skel_sub_lock skel_sub_lvup skel_sub_lvup_effect skel_sub_lvup_knife
    `,
  ).map((path) => path + path.slice('skel'.length)),
];

const sounds = inFolder(
  'audio/',
  `
    bgm bgm_boss bgm_gold bgm_main bossBirdGun bossBirdIn bossBirdLaser bossBirdSpurt BossDropKnife bossElectrDie
    bossElectrGun bossElectrIn bossElectrLaunch bossFireAttack bossFireBomb bossFireCharge bossFireDie bossFireFoot
    bossFireIn bossFireStep bossFlowerBite bossFlowerDie bossFlowerIn bossFlowerLeaf bossFlowerMonster bossFlowerSeed
    bossFlowerWield bossIceBellow bossIceDie bossIceIn bossIceShake bossOctopusClap bossOctopusIn bossOctopusLaser
    bossScorpionBomb bossScorpionChange bossScorpionCharge bossScorpionDie bossScorpionIn bossScorpionSpurting
    bossScorpionSpurtReady bossSiameseClaw bossSiameseDie bossSiameseEgg bossSiameseLine bossSiameseMerge
    bossSiameseRotate bossSiameseSplit bossSpiderDie bossSpiderIn change_sub_1 change_sub_2 change_sub_3 change_sub_4
    change_sub_5 change_sub_6 change_sub_7 change_sub_8 change_sub_9 dwMechaOff dwMechaOn eDie ele fly_gold
    friend_merge goldLess holy hurt iceGlandHide iceGlandShow laserAtk lvup_arms lvup_gold lvup_open_close newDW
    overFailed overGoldChange overLevelChange overSuccess overWGold pick_knife playerFly playerFly_1 revive rival_1
    rival_2 rival_3 rival_4 rival_5 rival_6 rival_7 rival_8 SawWheel snake_1 snake_2 stoneBomb strong TentaclesAtk
    tenTimes warning WingOpen change_sub_10
  `,
);

const clips = inFolder('animation/', 'DB cross die hurt1 hurtLight idle kfEffect');

const tables = [
  ...inFolder(
    'config/',
    `
    boss_merge global_advershare_share_guide_merge level main moster pause push rescue shop showupspot sign skill sub
    suc
    `,
  ),
  ...Array.from({ length: 449 }, (_map, i) => `map/map_${i + 1}`),
  'map/map_test',
];

const refs = (kind: AssetRef['kind'], paths: readonly string[]) => paths.map((path) => ({ kind, path }));

export const resourceTable: readonly AssetRef[] = [
  ...refs('prefab', prefabs),
  ...refs('atlas', atlases),
  ...refs('frame', ['images/bg/shield', 'images/game/effect001']),
  ...refs('skeleton', skeletons),
  ...refs('sound', sounds),
  ...refs('clip', clips),
  ...refs('json', tables),
];
