/** The game collection: a full-screen page with two tabs, popular games and games by kind. Sections outside the window
 *  are invisible, and their games are not logged as seen. */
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
import { type Made, makeFactory } from './makeFactory';
import { addGround, addList, addSmallButton, promoUI, visible } from './ui';

interface Options extends Made {
  /** If true, the icons are made over several frames. */
  loadFrame?: boolean;
  /** Called with 1 when the page opens, and with 0 when it closes or can't be filled. */
  stateCall?: (state: number) => void;
  closeAfterCall?: ((widget: number) => void) | null;
}

const WIDTH = 720;
const TOP = 100;
const BOTTOM = 110;

interface Tag {
  readonly view: ScrollView;
  /** Section -> whether it is inside the window; undefined until that was checked. */
  readonly sections: Map<PageSection, boolean | undefined>;
  built: boolean;
  /** Whether the page was closed since this tab last showed. */
  reopens: boolean;
}

export class QuilloGameCollectionPage extends Component {
  private readonly height = (visible().height * WIDTH) / visible().width;
  readonly ground = addGround(this.node, 'ground', 'paper');
  readonly tags: Readonly<Record<string, Tag>> = {
    [Game_Collection_Type.Hot_Page]: this.addTag(true),
    [Game_Collection_Type.Game_Classify_Page]: this.addTag(false),
  };
  readonly title = promoUI.add(this.node, 'games', { y: this.height / 2 - 50 });
  readonly cross = addSmallButton(
    this.node,
    'cross',
    { x: -271, y: this.height / 2 - 50 },
    this.onClickCloseGameCollectionPage,
    this,
  );
  readonly toggles = addNode(this.node, 'tags', { y: (BOTTOM - this.height) / 2 }).getOrAdd(Toggles);
  private options: Options = {};
  private current: number = Game_Collection_Type.Hot_Page;

  constructor() {
    super();
    for (const [key, x, sign] of [
      ['1', -136, 'tagHot'],
      ['2', 136, 'tagKinds'],
    ] as const)
      promoUI.add(promoUI.add(this.toggles.node, sign, { x }, key), 'tagOn', { y: -40 }, 'on');
    this.toggles.checked = '1';
  }
  private addTag(active: boolean): Tag {
    const at = { width: WIDTH, height: this.height - TOP - BOTTOM, y: (BOTTOM - TOP) / 2 };
    const view = addList(this.node, 'column', { ...at, padding: { top: 20, bottom: 15 }, gap: { y: 20 } });
    view.node.active = active;
    return { view, sections: new Map(), built: false, reopens: false };
  }

  DIY(options: Options): void {
    this.options = options;
  }

  override start(): void {
    this.options.stateCall?.(1);
    setLook(this.node, { scale: visible().width / WIDTH });
    this.toggles.onChange((key) => this.onClickTagBtn(Number(key)), this);
    for (const tag of Object.values(this.tags)) tag.view.onScroll(() => this.look(tag), this);
    this.initHotPage();
  }

  // --- Filling the tabs with games

  private initHotPage(): void {
    const tag = this.tags[Game_Collection_Type.Hot_Page]!;
    if (tag.built) return;
    const data = QuilloGameCollectionData;
    const fill = () => {
      if (!this.isValid || tag.built) return;
      tag.built = true;
      const banners = data.hotPageFixData[Hot_Page_FixData_Type.Top_Banner] ?? [];
      QuilloCreateCollectionAreaBanner(tag.view.content, '合集banner', banners, (section) => this.add(tag, section));
      this.addAreas(tag, data.hotPageData);
    };
    data
      .initHotPageData()
      .then(fill)
      .catch((fault) => {
        error('创建热门标签页面合集区域块失败', fault);
        if (!this.isValid) return;
        this.options.stateCall?.(0);
        this.node.destroy();
      });
  }
  private initGameClassiyPage(): void {
    const tag = this.tags[Game_Collection_Type.Game_Classify_Page]!;
    if (tag.built) return;
    const fill = () => {
      if (!this.isValid || tag.built) return;
      tag.built = true;
      this.addAreas(tag, QuilloGameCollectionData.gameClassifyPageData);
    };
    QuilloGameCollectionData.initGameClassifyPageData()
      .then(fill)
      .catch((fault) => error('创建分类标签页面合集区域块失败', fault));
  }

  private addAreas(tag: Tag, sections: typeof QuilloGameCollectionData.hotPageData): void {
    const { loadFrame = false } = this.options;
    for (const { typeName, contentBos } of sections) {
      const games = QuilloGameCollectionData.getSliceArray(contentBos);
      QuilloCreateCollectionAreaNormal(tag.view.content, typeName, games, loadFrame, (section) =>
        this.add(tag, section),
      );
    }
  }

  private add(tag: Tag, section: PageSection): void {
    tag.sections.set(section, undefined);
    // in the next tick, when the sections have their positions
    this.after(0, () => this.look(tag));
  }

  // --- Showing only what is in the window

  private isIn({ view }: Tag, { node }: PageSection): boolean {
    const [window, box] = [view.node.worldBox(), node.worldBox()];
    return box.y <= window.y + window.height && box.y + box.height >= window.y;
  }
  private look(tag: Tag): void {
    // the sections of the other tab are hidden
    if (!tag.view.node.active) return;
    for (const [section, was] of tag.sections) {
      const isIn = this.isIn(tag, section);
      if (isIn === was) continue;
      tag.sections.set(section, isIn);
      section.node.opacity = isIn ? 255 : 0;
      section.seen?.(isIn);
    }
  }

  onClickTagBtn(type: number): void {
    const [hot, other] = [Game_Collection_Type.Hot_Page, type].map((key) => this.tags[key]!);
    this.current = type;
    for (const tag of Object.values(this.tags)) tag.view.node.active = tag === other;
    for (const section of hot!.sections.keys()) section.onTop?.(other === hot);
    if (other === hot) this.initHotPage();
    else this.initGameClassiyPage();
    this.look(other!);
    this.checkReopen();
  }
  private checkReopen(): void {
    const tag = this.tags[this.current]!;
    if (!tag.reopens) return;
    tag.reopens = false;
    for (const [section, isIn] of tag.sections) if (isIn) section.opened?.();
  }

  // --- Opening and closing the page

  showGameCollectionPage(): void {
    if (this.node.active) return;
    this.options.stateCall?.(1);
    this.node.active = true;
    this.checkReopen();
  }
  onClickCloseGameCollectionPage(): void {
    this.options.stateCall?.(0);
    this.options.closeAfterCall?.(QUILLO_UI_ID.Quillo_GameCollection);
    for (const tag of Object.values(this.tags)) {
      tag.reopens = true;
      for (const section of tag.sections.keys()) section.closed?.();
    }
    this.node.active = false;
  }
}

const create = makeFactory({
  name: 'Quillo_GameCollection_Page',
  prefab: 'Quillo_GameCollection_Page',
  type: QuilloGameCollectionPage,
  again: (page) => page.showGameCollectionPage(),
});
/** `_canvas` is ignored: the page always fills the view. */
export const QuilloCreateCollectionPage = (parent: Node, _canvas: Node, options: Options): void =>
  create(parent, options);
