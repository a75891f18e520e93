/** Advertising for other games, with a simulated mini-game host. `shared/promotion.ts` explains options of all pages.
 *
 *      `?promotion=main`: a small frame that shows one game after the other
 *      `?promotion=multi`: up to three small frames with games; if there are more games, they change every 5 seconds
 *      `?promotion=banner`: wide images of games in turn; `vertical=1`: the next image comes from below
 *      `?promotion=guess`: a short row of small icons; `vertical=1`: a column, which `plain=1` shows without a title
 *      `?promotion=strip`: the strip of games at the lower edge of the screen
 *      `?promotion=wall`: a framed grid of games inside a screen; `vertical=0`: the wide grid for landscape screens
 *      `?promotion=float`: the wide drawer with games; `right=1`: at the right edge of the screen
 *      `?promotion=floatbanner`: the narrow drawer with games; `right=1`: at the right edge of the screen
 *      `?promotion=more`: the popup with many games, and the button that opens it; `vertical=0`: in landscape format
 *      `?promotion=full&type=1`, or 2 or 3: a full-screen page; after 3 s it can be closed, and any key opens it again
 *      `?promotion=collection`: the game collection, a page with two tabs
 *      `?promotion=landing`: the landing page, which shows a game for 1.5 seconds before that game opens
 *      `?promotion=invite`: a popup that proposes a game which friends play; a real host can show these friends in it
 *      `?promotion=offline`: the popup for players who come back after some time, with the list "more games"
 *      `?promotion=start`: the first page for players whom another app sends to an advertised game, through this game
 *      `?promotion=box`: the first screen of a box, an app that offers many games; `ad=1`: an ad has brought the player
 *      `?promotion=game`: the home screen as in WeChat, with one advertised game at a time and a button for more */
import { Enum_Channel, Enum_EnvironmentType } from '../src/common/CommonEnum';
import { GConfig } from '../src/config/GConfig';
import { engine, type Node } from '../src/engine';
import { Quillo } from '../src/promotion/Quillo';
import { QuilloData } from '../src/promotion/QuilloData';
import { QuilloCreateInviteFriendPlayGame } from '../src/promotion/widgets/InviteFriend';
import { stripMiddleFromBottom } from '../src/promotion/widgets/Matrix';
import { QuilloCreateOffline, type QuilloUI_Offline } from '../src/promotion/widgets/Offline';
import { TData } from '../src/save/TData';
import { openGame } from './shared/game';
import { addNodeAt } from './shared/page';
import { openPromotionPage, simulateHostAndServers } from './shared/promotion';

/** Adds a widget to a node in the centre of the view. */
type AddWidget = (host: Node, options: URLSearchParams) => void;

const widgets: Readonly<Record<string, AddWidget>> = {
  main: (host) => Quillo.createQuilloUI_Main(host, {}),

  multi(host) {
    QuilloData.mainRecAmount = 3;
    const places = [-180, 0, 180].map((x) => addNodeAt('place', x, 0, host));
    Quillo.createQuilloUI_MultipleMain(places, []);
  },

  banner(host, options) {
    const size = { width: 540, height: 180 };
    Quillo.createQuilloUI_GameBanner(host, { isOffSwitch: true, isVerticle: options.get('vertical') === '1', size });
  },

  guess(host, options) {
    const isVerticle = options.get('vertical') === '1';
    Quillo.createQuilloUI_Guess(host, { isVerticle, guessLikeUiType: Number(options.get('plain') ?? 0) });
  },

  strip(host) {
    host.y = stripMiddleFromBottom();
    Quillo.createQuilloUI_Matrix(host, { isOffSwitch: true });
  },

  wall: (host, options) => Quillo.createQuilloUI_SmallMatrixWall(host, { isVerticle: options.get('vertical') !== '0' }),

  float: drawer(Quillo.createQuilloUI_Float),
  floatbanner: drawer(Quillo.createQuillo_FloatBanner),

  more(host, options) {
    const isVerticle = options.get('vertical') !== '0';
    const callback = (btnNode: Node) => Quillo.createQuilloUI_MoreGame(host, { btnNode, isVerticle, isShowNow: true });
    Quillo.createQuillo_MoreGameBtn(host, { callback });
  },

  full(host, options) {
    const show = () => Quillo.createQuilloUI_FullScreenIcon(host, { screenType: Number(options.get('type') ?? 1) });
    show();
    addEventListener('keydown', show);
  },

  collection: (host) => Quillo.showQuilloGameCollectionPage(host, host),

  landing(host) {
    Quillo.registerCancelCallback(host);
    const item = QuilloData.moreDatas.find(({ newPush }) => newPush)!;
    item.locationIndex = 5;
    QuilloData.startOtherGame(item);
  },

  invite(host) {
    QuilloData.getQuilloInviteGameFilterDatas = (done) => done(QuilloData.moreDatas);
    QuilloCreateInviteFriendPlayGame(host);
  },

  offline(host) {
    QuilloData.offlineBannerDatas = QuilloData.moreDatas;
    QuilloCreateOffline(host, {
      callback: (node) => {
        const popup = node.components.find((component) => 'openWithAnim' in component) as QuilloUI_Offline;
        popup.after(0.5, () => popup.openWithAnim());
      },
    });
  },

  start(host) {
    const launch = { scene: 1037, query: {}, referrerInfo: { appId: 'other', extraData: { togame: 'game2' } } };
    Quillo.createQuilloUI_ScreenPage(host, { launch, customEnterGame: () => console.log('enters the game') });
  },

  box(host, options) {
    const { wx } = globalThis as { wx?: { setStorage(given: object): void; getLaunchOptionsSync(): object } };
    wx?.setStorage({ key: 'userType', data: '1' });
    if (wx && options.get('ad')) wx.getLaunchOptionsSync = () => ({ scene: 1, query: { adChannelId: '7' } });
    Quillo.createQuilloUI_Box(host);
  },
};

/** A drawer at the left or right edge of the screen, with its button. */
function drawer(create: (host: Node, options: object) => void): AddWidget {
  return (host, options) => {
    const isRight = options.get('right') === '1';
    host.x = isRight ? engine.view.width : 0;

    const onButtonCreated = (btnNode: Node) => create(host, { isRight, btnNode });
    Quillo.createQuillo_FloatBtn(host, { isRight, callback: onButtonCreated });
  };
}

async function openHomeScreen(options: URLSearchParams): Promise<void> {
  GConfig.channel = Enum_Channel.WeiXin;
  GConfig.environment = Enum_EnvironmentType.Publish;
  await openGame(options, () => {
    simulateHostAndServers(options);
    // hides the button for adding the game to the favourites, which would cover the hero
    TData.LastData.addProgram_hasGet = 1;
  });
}

export default async function open(options: URLSearchParams): Promise<void> {
  const name = options.get('promotion') || 'main';
  if (name === 'game') return openHomeScreen(options);

  const addWidget = widgets[name];
  if (!addWidget) throw new Error(`pages: ${Object.keys(widgets).join(' ')} game`);
  addWidget(await openPromotionPage(options), options);
}
