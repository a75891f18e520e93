/** The game collection: a full-screen page with two tabs, popular games and games by kind. Sections out of view are
 *  hidden. Games are logged as seen only while their section is in view. */
import { error } from '../../common/log';
import { addNode, setLook } from '../../common/widgets/parts';
import { Component, type Node, type ScrollView, Toggles } from '../../engine';
import {
  Game_Collection_Type,
  Hot_Page_FixData_Type,
  QuilloGameCollectionData,
} from '../collection/QuilloGameCollectionData';
import { QUILLO_UI_ID } from '../QuilloData';
import {
  type PageSection,
  QuilloCreateCollectionAreaBanner,
  QuilloCreateCollectionAreaNormal,
} from './collectionSections';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addBlockingBackground, addList, addSmallButton, promoUI, UI_STATE, viewSize } from './ui';

interface Options extends WidgetOptions {
  /** If true, making the icons may take several frames. */
  loadFrame?: boolean;
  /** Called with 1 when the page opens, and with 0 when it closes. */
  stateCall?: (state: number) => void;
  closeAfterCall?: ((widget: number) => void) | null;
}

const WIDTH = 720;
const HEADER_HEIGHT = 100;
const FOOTER_HEIGHT = 110;

interface Tab {
  readonly view: ScrollView;
  /** Section -> whether at least a part of it is inside the window; undefined until that was checked. */
  readonly sections: Map<PageSection, boolean | undefined>;
  isFilled: boolean;
  /** Whether the page was closed since this tab last showed. */
  wasClosed: boolean;
}

export class QuilloGameCollectionPage extends Component {
  private readonly height = (viewSize().height * WIDTH) / viewSize().width;
  readonly background = addBlockingBackground(this.node, 'ground', 'paper');
  readonly tabs: Readonly<Record<string, Tab>> = {
    [Game_Collection_Type.Hot_Page]: this.addTab({ active: true }),
    [Game_Collection_Type.Game_Classify_Page]: this.addTab(),
  };
  readonly title = promoUI.add(this.node, 'games', { y: this.height / 2 - 50 });
  readonly cross = addSmallButton(
    this.node,
    'cross',
    { x: -271, y: this.height / 2 - 50 },
    this.onClickCloseGameCollectionPage,
    this,
  );
  readonly toggles = addNode(this.node, 'tags', { y: (FOOTER_HEIGHT - this.height) / 2 }).getOrAdd(Toggles);
  private options: Options = {};
  private current: number = Game_Collection_Type.Hot_Page;

  constructor() {
    super();
    this.addTabButton(Game_Collection_Type.Hot_Page, -136, 'tagHot');
    this.addTabButton(Game_Collection_Type.Game_Classify_Page, 136, 'tagKinds');
    this.toggles.checked = `${Game_Collection_Type.Hot_Page}`;
  }
  private addTabButton(type: number, x: number, image: 'tagHot' | 'tagKinds'): void {
    const button = promoUI.add(this.toggles.node, image, { x }, `${type}`);
    promoUI.add(button, 'tagOn', { y: -40 }, 'on');
  }
  private addTab({ active = false } = {}): Tab {
    const view = addList(this.node, 'column', {
      width: WIDTH,
      height: this.height - HEADER_HEIGHT - FOOTER_HEIGHT,
      y: (FOOTER_HEIGHT - HEADER_HEIGHT) / 2,
      padding: { top: 20, bottom: 15 },
      gap: { y: 20 },
    });
    view.node.active = active;
    return { view, sections: new Map(), isFilled: false, wasClosed: false };
  }

  DIY(options: Options): void {
    this.options = options;
  }

  override start(): void {
    this.options.stateCall?.(UI_STATE.Open);
    setLook(this.node, { scale: viewSize().width / WIDTH });
    this.toggles.onChange((key) => this.onClickTagBtn(Number(key)), this);
    for (const tab of Object.values(this.tabs)) tab.view.onScroll(() => this.updateSectionVisibility(tab), this);
    this.initHotPage();
  }

  private initHotPage(): void {
    const tab = this.tabs[Game_Collection_Type.Hot_Page]!;
    if (tab.isFilled) return;

    const data = QuilloGameCollectionData;
    const fill = () => {
      if (!this.isValid || tab.isFilled) return;
      tab.isFilled = true;
      const banners = data.hotPageFixData[Hot_Page_FixData_Type.Top_Banner] ?? [];
      QuilloCreateCollectionAreaBanner(tab.view.content, '合集banner', banners, (section) =>
        this.registerSection(tab, section),
      );
      this.addIconSections(tab, data.hotPageData);
    };

    data
      .initHotPageData()
      .then(fill)
      .catch((fault) => {
        error('创建热门标签页面合集区域块失败', fault);
        if (!this.isValid) return;
        // `initHotPageData` would fail again, without a new request, so the whole page closes
        this.options.stateCall?.(UI_STATE.Closed);
        this.node.destroy();
      });
  }
  private initGameClassiyPage(): void {
    const tab = this.tabs[Game_Collection_Type.Game_Classify_Page]!;
    if (tab.isFilled) return;

    const fill = () => {
      if (!this.isValid || tab.isFilled) return;
      tab.isFilled = true;
      this.addIconSections(tab, QuilloGameCollectionData.gameClassifyPageData);
    };
    QuilloGameCollectionData.initGameClassifyPageData()
      .then(fill)
      .catch((fault) => error('创建分类标签页面合集区域块失败', fault)); // the next choice of this tab tries again
  }

  private addIconSections(tab: Tab, sections: typeof QuilloGameCollectionData.hotPageData): void {
    const { loadFrame = false } = this.options;
    for (const { typeName, contentBos } of sections) {
      const games = QuilloGameCollectionData.getSliceArray(contentBos);
      QuilloCreateCollectionAreaNormal(tab.view.content, typeName, games, loadFrame, (section) =>
        this.registerSection(tab, section),
      );
    }
  }

  private registerSection(tab: Tab, section: PageSection): void {
    tab.sections.set(section, undefined);
    // in the next tick, when the sections have their final positions
    this.after(0, () => this.updateSectionVisibility(tab));
  }

  private isInWindow({ view }: Tab, { node }: PageSection): boolean {
    const window = view.node.worldBox();
    const box = node.worldBox();
    return box.y <= window.y + window.height && box.y + box.height >= window.y;
  }
  private updateSectionVisibility(tab: Tab): void {
    // a tab that isn't chosen is hidden, with all of its sections
    if (!tab.view.node.active) return;

    for (const [section, wasInWindow] of tab.sections) {
      const isInWindow = this.isInWindow(tab, section);
      if (isInWindow === wasInWindow) continue;
      tab.sections.set(section, isInWindow);
      section.node.opacity = isInWindow ? 255 : 0;
      section.onVisible?.(isInWindow);
    }
  }

  onClickTagBtn(type: number): void {
    const hotTab = this.tabs[Game_Collection_Type.Hot_Page]!;
    const chosenTab = this.tabs[type]!;
    const isHotChosen = chosenTab === hotTab;

    this.current = type;
    for (const tab of Object.values(this.tabs)) tab.view.node.active = tab === chosenTab;
    for (const section of hotTab.sections.keys()) section.onTabChange?.(isHotChosen); // may start or stop slide shows

    if (isHotChosen) this.initHotPage();
    else this.initGameClassiyPage();
    this.updateSectionVisibility(chosenTab);
    this.checkReopen(); // if the page was closed since this tab last showed, calls `onOpen` of the sections in view
  }
  private checkReopen(): void {
    const tab = this.tabs[this.current]!;
    if (!tab.wasClosed) return;
    tab.wasClosed = false;
    for (const [section, isInWindow] of tab.sections) if (isInWindow) section.onOpen?.();
  }

  showGameCollectionPage(): void {
    if (this.node.active) return;
    this.options.stateCall?.(UI_STATE.Open);
    this.node.active = true;
    this.checkReopen();
  }
  onClickCloseGameCollectionPage(): void {
    this.options.stateCall?.(UI_STATE.Closed);
    this.options.closeAfterCall?.(QUILLO_UI_ID.Quillo_GameCollection);

    for (const tab of Object.values(this.tabs)) {
      tab.wasClosed = true;
      for (const section of tab.sections.keys()) section.onClose?.();
    }
    this.node.active = false;
  }
}

const createPage = makeFactory({
  name: 'Quillo_GameCollection_Page',
  prefab: 'Quillo_GameCollection_Page',
  type: QuilloGameCollectionPage,
  onExisting: (page) => page.showGameCollectionPage(),
});
/** `_canvas` is ignored: the page is always as large as the view. */
export const QuilloCreateCollectionPage = (parent: Node, _canvas: Node, options: Options): void =>
  createPage(parent, options);
