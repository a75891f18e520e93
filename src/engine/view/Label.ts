/** Text on a node, in one line or several. */
import { type Arranger, addArranger, queueLayout } from '../node/arrange';
import type { Color } from '../types';
import { Drawn } from './Drawn';
import { breakLines, type Line, shortenLine, type TextRun } from './text';

export interface Outline {
  width: number;
  color: Color;
}

export class Label extends Drawn implements Arranger {
  private ownText: string | readonly TextRun[] = '';
  private ownFont = 'Baloo';
  private ownFontSize = 40;
  private ownLineHeight = 0;
  private ownAlign: 'left' | 'center' | 'right' = 'center';
  private ownOverflow: 'grow' | 'wrap' | 'cut' = 'grow';
  private ownOutline: Outline | null = null;
  /** The limit with which the text was broken into `lines`; null: the text has changed since. */
  private widthLimitOfLines: number | null = null;
  lines: readonly Line[] = [];

  constructor() {
    super();
    addArranger(this.node, this);
  }

  /** A plain string, or runs: parts of the text that can be bold or have a colour of their own. */
  get text(): string | readonly TextRun[] {
    return this.ownText;
  }
  set text(text: string | readonly TextRun[]) {
    if (this.ownText === text) return;
    this.ownText = text;
    this.measureAgain();
  }

  get font(): string {
    return this.ownFont;
  }
  set font(font: string) {
    this.ownFont = font;
    this.measureAgain();
  }

  get fontSize(): number {
    return this.ownFontSize;
  }
  set fontSize(size: number) {
    if (this.ownFontSize === size) return;
    this.ownFontSize = size;
    this.measureAgain();
  }

  /** Distance from one line of text to the next; unless set, 1.25 times the font size. */
  get lineHeight(): number {
    return this.ownLineHeight || this.ownFontSize * 1.25;
  }
  set lineHeight(height: number) {
    this.ownLineHeight = height;
    this.measureAgain();
  }

  get align(): 'left' | 'center' | 'right' {
    return this.ownAlign;
  }
  set align(align: 'left' | 'center' | 'right') {
    this.ownAlign = align;
    this.requestRedraw();
  }

  /** `grow`: the node gets the text's size. `wrap`: text wraps at the node's width, and sets the node's height.
   *  `cut`: the node keeps its size, and lines that are too long end in an ellipsis. Width 0 sets no limit. */
  get overflow(): 'grow' | 'wrap' | 'cut' {
    return this.ownOverflow;
  }
  set overflow(overflow: 'grow' | 'wrap' | 'cut') {
    this.ownOverflow = overflow;
    this.measureAgain();
  }

  get outline(): Outline | null {
    return this.ownOutline;
  }
  set outline(outline: Outline | null) {
    this.ownOutline = outline;
    this.requestRedraw();
  }

  override describe(): string {
    return JSON.stringify(typeof this.ownText === 'string' ? this.ownText : this.ownText.map((r) => r.text).join(''));
  }

  /** If needed, breaks the text into lines again, and sets the node's size as `overflow` says. */
  arrange(): void {
    const { node, ownFont: font, ownFontSize: size, ownOverflow: overflow } = this;
    const maxWidth = overflow !== 'grow' && node.width > 0 ? node.width : Number.POSITIVE_INFINITY;
    // A new text or font has set `widthLimitOfLines` to null. The node's new size, set below, calls `arrange` again, but
    // leaves the limit as it is, so that call ends here.
    const isUpToDate = maxWidth === this.widthLimitOfLines;
    if (!this.isValid || isUpToDate) return;
    this.widthLimitOfLines = maxWidth;

    this.requestRedraw();

    const runs = typeof this.ownText === 'string' ? [{ text: this.ownText }] : this.ownText;
    if (overflow === 'cut') {
      this.lines = breakLines(runs, font, size).map((line) => shortenLine(line, font, size, maxWidth));
      return; // the node keeps its size
    }

    this.lines = breakLines(runs, font, size, maxWidth);
    node.height = this.lines.length * this.lineHeight;
    if (overflow === 'grow') node.width = Math.max(...this.lines.map((line) => line.width));
  }

  /** Has the text measured again, for example when the widths of the letters have been loaded. */
  measureAgain(): void {
    this.widthLimitOfLines = null;
    queueLayout(this);
  }
}
