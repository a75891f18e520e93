/** Shows lists of promoted games, all records that are sent to the log server, and the platform's banner. When the host
 *  opens a game, a page stands in for that game; its button leads back. */
import { createEngine, memoryStorage } from '../../src/engine';
import { QuilloGameCollectionData, type Section } from '../../src/promotion/collection/QuilloGameCollectionData';
import { Quillo } from '../../src/promotion/Quillo';
import { BI_PAGE_TYPE, QuilloData, type RecommendItem } from '../../src/promotion/QuilloData';
import type { SimulatedBanner, SimulatedHost } from '../shared/host';
import { simulateHostAndServers, startPromotion } from '../shared/promotion';
import './core.css';

/**
 * The keys become headings on the page. The numbers select the games in `getDatasByBIType` and are
 * also sent along when a game is seen or clicked.
 */
const locations: Readonly<Record<string, number>> = {
  'Main push': BI_PAGE_TYPE.MAIN,
  Drawer: BI_PAGE_TYPE.FLOAT,
  'Strip at the edge': BI_PAGE_TYPE.MATRIX,
  'More games': BI_PAGE_TYPE.MORE,
  'Image banner': BI_PAGE_TYPE.GAME,
  'Box page': BI_PAGE_TYPE.BUY_Screen,
  'Full screen': BI_PAGE_TYPE.FULL_MATRIX_SCRENN,
};

/**
 * `open` sets this before it places banners or shows lists; the functions that read it must not
 * run earlier.
 */
let wx: SimulatedHost;

function addElement(parent: HTMLElement, kind: string, text = '', name = 'div'): HTMLElement {
  const element = document.createElement(name);
  element.className = kind;
  element.textContent = text;
  parent.append(element);
  return element;
}

const page = addElement(document.body, 'core');
const head = addElement(page, 'head', 'asks the gateway …');
const lists = addElement(page, 'lists');
const records = addElement(page, 'records');
addElement(records, 'title', 'Posted');
const spaceForBanner = addElement(page, 'edge');

/**
 * Puts the newest record directly below the title, so the order is newest first. The title is
 * added when the module loads, which is why `firstElementChild` can't be null here.
 */
function showRecord({ logType, ...rest }: Record<string, unknown>): void {
  const record = document.createElement('p');
  addElement(record, '', String(logType), 'b');
  record.append(
    ` ${Object.entries(rest)
      .map(([name, value]) => `${name} ${JSON.stringify(value)}`)
      .join(', ')}`,
  );
  records.firstElementChild!.after(record);
}

/**
 * Sends one exposure record per button, when it first scrolls into view within `lists`. Without
 * `unobserve`, scrolling away and back would send it again.
 */
const logWhenVisible = new IntersectionObserver(
  (entries) => {
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) continue;
      logWhenVisible.unobserve(target);
      const { item, location } = games.get(target)!;
      QuilloData.sendExposureLog(item, location);
    }
  },
  { root: lists },
);
const games = new Map<Element, { item: RecommendItem; location: number }>();

function showList(title: string, location: number, items: readonly RecommendItem[]): void {
  addElement(lists, 'title', `${title} · ${items.length}`);
  const row = addElement(lists, 'row');
  for (const item of items) {
    const game = addElement(row, 'game', item.title, 'button');
    // The observer's callback looks the button up here without a check, so the entry must exist
    // before `observe`.
    games.set(game, { item, location });
    logWhenVisible.observe(game);

    // A reply without an argument counts as success; only an explicit `false` shows the refusal.
    const onReply = (hasOpened = true) => (hasOpened ? showOpenedGame(item) : showRefusal());
    game.onclick = () => {
      // Set on the click and not while the list is built: if the same item stands in several
      // lists, it carries the location of the button that was clicked.
      item.locationIndex = location;
      QuilloData.startOtherGame(item, onReply);
    };
  }
}

const showSections = (title: string, sections: readonly Pick<Section, 'typeName' | 'contentBos'>[]) => {
  for (const { typeName, contentBos } of sections)
    showList(`${title}: ${typeName}`, BI_PAGE_TYPE.GAME_COLLECTION, contentBos);
};

const showRefusal = () => {
  head.textContent = 'The host did not open the game.';
};

/**
 * Shows the last call that the simulated host recorded, so it must run before the host records
 * another one. The back button removes this page first and then reports the return, with the
 * opened game's id as referrer.
 */
function showOpenedGame(item: RecommendItem): void {
  const { name, given } = wx.calls.at(-1)!;
  const other = addElement(document.body, 'other');
  addElement(other, 'name', item.title);
  addElement(other, 'given', `${name}\n${JSON.stringify(given, null, 2)}`);
  addElement(other, 'back', 'Back to Tolvane', 'button').onclick = () => {
    other.remove();
    const extraData = { boxAppid: 'tarnelNull', orgAppid: item.appid };
    wx.returnToGame({ scene: 1037, referrerInfo: { appId: item.appid, extraData } });
  };
}

/**
 * Keeps one element per banner, so that each frame moves the existing element instead of adding
 * another.
 */
const elements = new Map<SimulatedBanner, HTMLElement>();
function keepPlacingBanners(): void {
  for (const banner of wx.banners) {
    let element = elements.get(banner);
    if (!element) {
      element = addElement(document.body, 'banner', `banner ${wx.banners.indexOf(banner) + 1} of the platform`);
      elements.set(banner, element);
    }

    // Scales the real height to the requested width: width 300 with a real size of 600 × 200 gives
    // a height of 100. Until a real size is known, the factor is 1 and the height 0.
    const { left, top, width, realWidth = width, realHeight = 0 } = banner.style;
    const height = realHeight * (width / realWidth);
    element.hidden = !banner.shown;
    element.style.cssText = `left: ${left}px; top: ${top}px; width: ${width}px; height: ${height}px`;
    // Reserves the room from the banner's top to the window's lower edge: a window height of 800
    // and a top of 700 give 100px.
    if (banner.shown) spaceForBanner.style.height = `${innerHeight - top}px`;
  }
  requestAnimationFrame(keepPlacingBanners);
}

export default async function open(options: URLSearchParams): Promise<void> {
  createEngine({ groups: ['default'], pairs: [] }).storage = memoryStorage();
  wx = simulateHostAndServers(options, showRecord);
  startPromotion(options);
  const takesNoTurns = true;
  Quillo.createQuilloUI_WechatBanner('unit', null, undefined, takesNoTurns)?.showBanner();
  keepPlacingBanners();
  QuilloData.jumpCancleCallback = showRefusal;
  // A rejection ends the page with its text in the head. Fulfilment alone doesn't mean that games
  // arrived, so `_isDataLoaded` is checked afterwards.
  try {
    await QuilloData.quilloDataReqComplete;
  } catch (refused) {
    head.textContent = String(refused);
    return;
  }
  const { _userinfo, fromId, _isDataLoaded } = QuilloData;
  const player = `player ${_userinfo.uid.slice(0, 8)}, source ${fromId}`;
  head.textContent = _isDataLoaded ? player : `${player}: the gateway did not answer`;
  for (const [title, location] of Object.entries(locations))
    showList(title, location, QuilloData.getDatasByBIType(location));
  const data = QuilloGameCollectionData;
  // With `allSettled`, one failed request neither hides the other's sections nor stops the page.
  await Promise.allSettled([data.initHotPageData(), data.initGameClassifyPageData()]);
  // The fixed entry has no section of its own, so it is wrapped as one named "banner" and goes
  // first.
  showSections('Collection', [{ typeName: 'banner', contentBos: data.hotPageFixData[1]! }, ...data.hotPageData]);
  showSections('By kind', data.gameClassifyPageData);
}
