/** A scroll view that always stops at a whole page. */
import { Listeners } from '../node/events';
import { Node } from '../node/Node';
import { ScrollView } from './ScrollView';
import { Stroke } from './Stroke';

const TURN_SECONDS = 0.3;
/** Units per second. A faster swipe turns the page, however short it is. */
const FLICK = 400;
const DOT = 10;

export class PageView extends ScrollView {
  override axis: 'x' | 'y' = 'x';
  override bounceSeconds = 0.3;
  private readonly pages: Node[] = [];
  private ownPage = 0;
  private row: Node | null = null;
  private readonly turns = new Listeners<[number]>('a page turn');

  get page(): number {
    return this.ownPage;
  }
  set page(page: number) {
    this.scrollTo(this.placeOf(page), this.node.isActive ? TURN_SECONDS : 0);
    this.turnTo(page);
  }

  /** Whether the view has a row of dots at its lower edge, one for each page. */
  get dots(): boolean {
    return this.row !== null;
  }
  set dots(dots: boolean) {
    if (dots === this.dots) return;
    this.row?.destroy();
    this.row = dots ? new Node('dots') : null;
    if (this.row) this.node.add(this.row, 1);
    this.showDots();
  }

  addPage(page: Node): void {
    const { content, length } = this;
    const sideways = this.axis === 'x';
    content.anchorX = sideways ? 0 : 0.5;
    content.anchorY = sideways ? 0.5 : 1;
    const middle = length * (this.pages.length + 0.5);
    page.x = sideways ? middle : 0;
    page.y = sideways ? 0 : -middle;
    this.pages.push(page);
    content.add(page);
    content[sideways ? 'width' : 'height'] = length * this.pages.length;
    this.showDots();
  }

  onPage(fn: (page: number) => void, owner: object): void {
    this.turns.add(fn, owner);
  }

  protected override released(speed: number): void {
    const here = this.offset[this.axis] / this.length;
    const page = Math.abs(speed) < FLICK ? Math.round(here) : speed > 0 ? Math.ceil(here) : Math.floor(here);
    // A swipe turns one page at most.
    const near = Math.min(this.ownPage + 1, Math.max(this.ownPage - 1, page));
    const next = Math.min(this.pages.length - 1, Math.max(0, near));
    this.glide(next * this.length, TURN_SECONDS);
    this.turnTo(next);
  }

  private get length(): number {
    return this.axis === 'x' ? this.node.width : this.node.height;
  }

  private placeOf(page: number): { x: number; y: number } {
    return { x: page * this.length, y: page * this.length };
  }

  private turnTo(page: number): void {
    const next = Math.min(Math.max(0, this.pages.length - 1), Math.max(0, page));
    if (next === this.ownPage) return;
    this.ownPage = next;
    this.showDots();
    this.turns.emit(next);
  }

  private showDots(): void {
    const { row, pages, node } = this;
    if (!row) return;
    row.destroyChildren();
    row.y = -node.anchorY * node.height + 1.5 * DOT;
    row.x = (0.5 - node.anchorX) * node.width;
    for (let i = 0; i < pages.length; i++) {
      const dot = new Node(`dot${i}`);
      dot.x = (i - (pages.length - 1) / 2) * 2 * DOT;
      dot.opacity = i === this.ownPage ? 255 : 100;
      const stroke = dot.getOrAdd(Stroke);
      stroke.width = DOT;
      stroke.points = [{ x: 0, y: 0 }];
      row.add(dot);
    }
  }
}
