/**
 * All atlases of the game: where they are in `resources/`, and which module in `art/` draws them.
 *
 * Similar images are drawn by one module, such as knives by `battle/knives.ts`. Most of its functions return SVG, with
 * the help of `kit/`: `palette` has colours, `outline` paths of shapes, `light` shading, `type` words, and `draw`
 * fills, places and repeats shapes. To add a look, see first whether the module has a table of looks.
 *
 * The module of an atlas collects such drawings under the names that the game asks for:
 *
 *     export const density = 1.5; // pixels per unit
 *     export const frames = (): Frames => ({ gold: frame(60, 60, coin()), ...digitFrames('n_1_', 68) });
 *
 * Don't change the size of a frame: the game computes positions from it. To add an atlas, write its module and list it
 * here. `npm run resources` builds it, and builds it again if the module or its imports have changed. To look at an
 * atlas, run `npx tsx tools/sheet.ts package_game`, for example: it draws all frames of that atlas side by side.
 *
 * Jointed figures are written in `skeletons/`, as functions of time; `/sandbox.html?show=figures` plays all of them.
 */
export const atlases: Readonly<Record<string, string>> = {
  'images/bg/shield': 'battle/shield',
  'images/game/package_game': 'battle/game',
  'images/game/package_enemy': 'battle/enemy',
  'images/game/package_shadow': 'battle/shadows',
  'images/game/package_wall1': 'battle/walls',
  'images/game/package_wall2': 'battle/walls',
  'images/game/package_wall3': 'battle/walls',
  'images/game/package_wall4': 'battle/walls',
  'images/game/package_wall5': 'battle/wall5',
  'images/game/package_wall6': 'battle/walls',
  'images/loading/package_loading': 'screens/loading',
  'images/panel/modal/package_panel': 'screens/modal',
  'images/panel/modal/package_share': 'screens/share',
  'images/gameUI/package_gameui': 'screens/hud',
  'images/gameUI/package_over': 'screens/over',
  'images/gameUI/package_new': 'screens/newWeapon',
  'images/guideUI/package_guideui': 'screens/guide',
  'images/friend/package_panelFriend': 'screens/friend',
  'images/homeUI/package_homeui': 'screens/home',
  'images/StageUI/package_stageui': 'screens/strip',
  'images/offline/package_offline': 'screens/gifts',
  'images/setting/package_setting': 'screens/settings',
  'images/yearGift/package_yearGift': 'screens/season',
  'images/loginReward/package_loginreward': 'screens/calendar',
  'images/addprogram/package_addprogram': 'screens/favourites',
  'test/package_test': 'battle/fire',
  'images/boss/package_boss': 'battle/electric',
  'images/boss/package_snake': 'battle/snake',
  'images/panel/diamondEx/package_diamondex': 'screens/exchange',
  'images/panel/invite/package_invite': 'screens/invite',
  'images/bossFlower/package_flower': 'battle/flower',
  'images/bossSiamese/package_siamese': 'battle/siamese',
  'images/bossOctopus/package_octopus': 'battle/octopus',
  'images/panel/rank/package_rank': 'screens/rank',
  'images/privacy/package_privacy': 'screens/privacy',
  'images/exportUI/package_exportui': 'screens/export',
  'images/shop/package_shop': 'screens/shop',
  'images/shop/package_shopgift': 'screens/giftOffer',
  'images/shop/package_shopgiftshow': 'screens/giftCard',
  'images/MainMapUI/package_mainmapui': 'screens/map',
  'images/propertyUI/package_propertyui': 'screens/upgrades',
  'images/propertyUI/package_armsubui': 'screens/tree',
  'quillo/textures/AutoAtlas': 'promotion/widgets',
  'skel/package_figures': 'skeletons/figures',
  'skel/package_flowerHeads': 'skeletons/flowerPictures',
  'skel/package_guide': 'skeletons/guidePictures',
  'skel/package_ice': 'skeletons/icePictures',
  'skel/package_light': 'skeletons/light',
  'skel/package_octopusArms': 'skeletons/octopusPictures',
  'skel/package_bird': 'skeletons/birdPictures',
  'skel/package_scorpion': 'skeletons/scorpionPictures',
  'skel/package_siameseEggs': 'skeletons/siamesePictures',
  'skel/package_spider': 'skeletons/spiderPictures',
};
