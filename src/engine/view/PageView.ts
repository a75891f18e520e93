/** A scroll view with pages, which are turned by swiping. */
import { Listeners } from '../node/events';
import { Node } from '../node/Node';
import { ScrollView } from './ScrollView';
import { Stroke } from './Stroke';

const TURN_SECONDS = 0.3;
/** Units per second. From this speed on, a swipe needn't be half a page long to turn the page. */
const FAST_SWIPE = 400;
const DOT_SIZE = 10;

export class PageView extends ScrollView {
  override axis: 'x' | 'y' = 'x';
  override bounceSeconds = 0.3;
  private readonly pages: Node[] = [];
  private currentPage = 0;
  private dotRow: Node | null = null;
  private readonly pageListeners = new Listeners<[number]>('a page turn');

  get page(): number {
    return this.currentPage;
  }
  set page(page: number) {
    this.scrollTo(this.offsetOfPage(page), this.node.isActive ? TURN_SECONDS : 0);
    this.setCurrentPage(page);
  }

  /** Whether the view has a row of dots at its lower edge, one for each page. */
  get dots(): boolean {
    return this.dotRow !== null;
  }
  set dots(dots: boolean) {
    if (dots === this.dots) return;
    this.dotRow?.destroy();
    this.dotRow = dots ? new Node('dots') : null;
    if (this.dotRow) this.node.add(this.dotRow, { z: 1 }); // in front of the pages
    this.recreateDots();
  }

  addPage(page: Node): void {
    const { content, pageLength } = this;
    const isHorizontal = this.axis === 'x';
    content.anchorX = isHorizontal ? 0 : 0.5;
    content.anchorY = isHorizontal ? 0.5 : 1; // so the first page stays in place when the content grows

    const pageMiddle = pageLength * (this.pages.length + 0.5);
    page.x = isHorizontal ? pageMiddle : 0;
    page.y = isHorizontal ? 0 : -pageMiddle;
    this.pages.push(page);
    content.add(page);

    content[isHorizontal ? 'width' : 'height'] = pageLength * this.pages.length;
    this.recreateDots();
  }

  onPageTurn(fn: (page: number) => void, owner: object): void {
    this.pageListeners.add(fn, owner);
  }

  protected override onRelease(speed: number): void {
    const position = this.offset[this.axis] / this.pageLength;
    let page = Math.round(position);
    if (Math.abs(speed) >= FAST_SWIPE) page = speed > 0 ? Math.ceil(position) : Math.floor(position);

    // A swipe turns one page at most.
    const near = Math.min(this.currentPage + 1, Math.max(this.currentPage - 1, page));
    const next = Math.min(this.pages.length - 1, Math.max(0, near));
    this.easeTo(next * this.pageLength, TURN_SECONDS);
    this.setCurrentPage(next);
  }

  private get pageLength(): number {
    return this.axis === 'x' ? this.node.width : this.node.height;
  }

  /** A scroll view uses only the coordinate of its own axis. */
  private offsetOfPage(page: number): { x: number; y: number } {
    return { x: page * this.pageLength, y: page * this.pageLength };
  }

  private setCurrentPage(page: number): void {
    const next = Math.min(Math.max(0, this.pages.length - 1), Math.max(0, page));
    if (next === this.currentPage) return;
    this.currentPage = next;
    this.recreateDots();
    this.pageListeners.emit(next);
  }

  private recreateDots(): void {
    const { dotRow, pages, node } = this;
    if (!dotRow) return;
    dotRow.destroyChildren();
    dotRow.y = -node.anchorY * node.height + 1.5 * DOT_SIZE;
    dotRow.x = (0.5 - node.anchorX) * node.width;

    const distance = 2 * DOT_SIZE;
    const middle = (pages.length - 1) / 2;
    for (let i = 0; i < pages.length; i++) {
      const dot = new Node(`dot${i}`);
      dot.x = (i - middle) * distance;
      dot.opacity = i === this.currentPage ? 255 : 100;
      const stroke = dot.getOrAdd(Stroke);
      stroke.width = DOT_SIZE;
      stroke.points = [{ x: 0, y: 0 }];
      dotRow.add(dot);
    }
  }
}
