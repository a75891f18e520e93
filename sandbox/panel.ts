/** `?panel=PanelShop`: a popup, by the name of its class. These popups have options:
 *
 *      PanelOver           the result of a stage: stage=5  win=1  gold=1234  knives=3 (spare knives)  rings=2  power=5
 *                          (stamina)  ten=1 (a ten-times enemy was killed)  goldstage=1  pack=31 (offers this pack)
 *                          stored=9 (the player had already reached stage 9)
 *      PanelRevive         first=1 (the player's first revive)  pack=31
 *      PanelFriend         merge=1 (the player has the two other allies)  taken=1 (not the first time, which is free)
 *      PanelLoginReward    week=2  day=7  claimed=1
 *      PanelOffline        offline=400 (gold that piled up while the player was away)
 *      PanelShop           packs=3 (0 to 3 gift packs)  soldout=1  store=refuses (or silent: it never replies)
 *      PanelAddProgram     entered=1 (the game was opened from the player's favourites)
 *      PanelNew            weapon=7               PanelGift        pack=31
 *      PanelDiamondEx      diamonds=120           PanelInvite      friends=12
 *      PanelYearGift       claimed=1              PanelUpdate      text=News
 *
 *  `args=250*1` replaces the arguments that `defaultArguments` has for a popup. */
import type { CEntityWorld } from '../src/battle/world/CEntityWorld';
import { Enum_AdShareType, Enum_Gb } from '../src/common/CommonEnum';
import { GValue } from '../src/common/GValue';
import { GConfig } from '../src/config/GConfig';
import { type Component, classNamed, engine } from '../src/engine';
import { onBtnCheat } from '../src/home/buttons';
import type { PanelBase } from '../src/panel/PanelBase';
import { TData } from '../src/save/TData';
import { GFunc } from '../src/services/GFunc';
import { openBattle } from './shared/battle';
import { addExchangeOffers, simulateInvitedFriends } from './shared/diamonds';
import { openGame } from './shared/game';
import { connectShop } from './shared/shop';

let options: URLSearchParams;
const numberOption = (name: string, defaultValue = 0) => Number(options.get(name) ?? defaultValue);
/** Whether the page shows `PanelCheat`. Then the tutorial must not run, since it would block touches on that popup. */
let isCheat = false;

/** Opens these popups over a battle; all others open on the home screen. */
const openOverBattle: Record<string, (world: CEntityWorld) => void> = {
  PanelOver(world) {
    const { gameUI, player, addEntitySys, levelData } = world;
    gameUI.addGoldCount(numberOption('gold', 1234));
    if (numberOption('ten')) gameUI.playTenTimesAct({ x: GValue.ViewCenter.x, y: GValue.ViewCenter.y + 200 });
    if (numberOption('goldstage')) levelData.gold = 1;

    for (const knife of addEntitySys.AddKnife(numberOption('knives'))) {
      world.addKnife(knife);
      player.followPlayerOut.knivesCmp.addKnife(knife.node);
    }

    GConfig.addGbData(Enum_Gb.StagePower, String(numberOption('power')));
    world.after(1.2, () => world.addPanelOver(numberOption('win') === 1));
  },
  PanelRevive(world) {
    world.addPanelRevive(
      () => world.addPanelOver(false),
      () => {},
    );
  },
  PanelNew(world) {
    GFunc.createPrefabByName('PanelNew', world.gameUINode, (panel) =>
      panel?.create(numberOption('weapon', 1) as 1, GValue.ViewCenter, () => world.addPanelOver(true)),
    );
  },
  PanelFriend() {
    GFunc.createPrefabByName('PanelFriend', GValue.PanelParent, (panel) =>
      panel?.init(
        GConfig.getFriendData(1)!,
        Enum_AdShareType.Ad,
        () => {},
        () => {},
      ),
    );
  },
};

function fillRecord(): void {
  const rings = numberOption('rings', 1);
  const earlierOffers = numberOption('taken');
  const hasOtherAllies = numberOption('merge');
  const stage = numberOption('stage', 5);
  const claimed = numberOption('claimed', isCheat ? 1 : 0);

  if (claimed) TData.setTodayYearGift();
  Object.assign(TData.LastData, {
    // without a login today, the login reward would count as not claimed
    loginTime: Date.now(),
    stage: numberOption('stored', stage),
    passStage: stage - 1,
    gold: 500,
    diamond: numberOption('diamonds', 120),
    userId: 'player',
    firstRevive: numberOption('first') ? 0 : 1,
    edgeKnife: rings > 1 ? 1 : 0,
    sideKnife: rings > 2 ? 1 : 0,
    friend: hasOtherAllies,
    friend3: hasOtherAllies,
    friendHelpCount: earlierOffers,
    friendMergeCount: earlierOffers,
    loginRewardWeek: numberOption('week', 1),
    loginRewardDay: numberOption('day', 1),
    isLoginRewardCollected: claimed,
    addProgram_enter: numberOption('entered'),
    offlineGold: numberOption('offline', 400),
    hasGiftGold: 1,
    hasGiftPower: 1,
    list_sub: [1],
    cur_sub: 1,
  });
}

const defaultArguments: Record<string, readonly unknown[]> = {
  PanelGold: [250, Enum_AdShareType.Ad],
  PanelPower: [30, Enum_AdShareType.Ad],
  PanelOffline: [400, 2, Enum_AdShareType.Ad],
  PanelYearGift: [20, 1080],
  PanelModal: ['Hint', 'There seems to be a problem with the network connection, please try again'],
  PanelShare: ['This stage could not be loaded.'],
};

export default async function open(address: URLSearchParams): Promise<void> {
  options = address;
  const name = options.get('panel') || 'PanelOver';
  isCheat = name === 'PanelCheat';
  const needsShop = options.has('pack') || name === 'PanelShop' || name === 'PanelGift';

  const openPopup = openOverBattle[name];
  if (openPopup) {
    const world = await openBattle(options, numberOption('stage', 5), fillRecord);
    if (needsShop) await connectShop(options);
    // in stage 1, the card that explains the controls would cover this popup
    GValue.GuideUI.popup_panelLevelGuide = (closed) => closed();
    world.after(1, () => openPopup(world));
    return;
  }

  await openGame(options, () => {
    fillRecord();
    // lets a step of the tutorial start, so that the home screen opens no popup by itself
    if (!isCheat) TData.LastData.list_guide = [];
  });
  if (needsShop) await connectShop(options);
  if (name === 'PanelDiamondEx') addExchangeOffers();
  if (name === 'PanelUpdate') GConfig.addGbData(Enum_Gb.UpdateTxt, options.get('text') ?? '');

  if (isCheat) onBtnCheat(GValue.HomeUI!);
  else openOverHomeScreen(name);
}

function openOverHomeScreen(name: string): void {
  const path = (classNamed(name) as { prefabPath?: string } | null)?.prefabPath ?? `prefab/ui/${name}`;
  engine.assets.load('prefab', path, (error, prefab) => {
    if (!prefab) throw new Error(error?.message);
    const node = prefab.instantiate();
    GValue.PanelParent.add(node);
    const panel = node.get(name) as PanelBase & Partial<Record<'init' | 'create', (...args: unknown[]) => void>>;

    const args: unknown[] = options.get('args')?.split('*').map(Number) ?? [...(defaultArguments[name] ?? [])];
    if (name === 'PanelDiamondEx') args.push(GValue.HomeUI?.node_gold);
    if (name === 'PanelInvite') args.push(simulateInvitedFriends(numberOption('friends', 3)));
    if (name === 'PanelGift') args.push(GConfig.getShopGoodsData(numberOption('pack', 31)));

    const setUp = panel.init ?? panel.create;
    setUp?.call(panel as Component, ...args);
    panel.onEnter();
  });
}
