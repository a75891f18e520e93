/** Tests the engine's images, actions, layouts, lists, masks and texts. */
import { addNode, setLook } from '../../src/common/widgets/parts';
import {
  act,
  Button,
  type Color,
  createEngine,
  type Frame,
  Label,
  Layout,
  Mask,
  type Node,
  PageView,
  ScrollView,
  Sprite,
  Stroke,
} from '../../src/engine';
import { INK, paintBox, paintImage } from '../shared/draw';

const ink: Color = { r: 43, g: 27, b: 63 };
const cream: Color = { r: 255, g: 246, b: 228 };
const gold: Color = { r: 255, g: 200, b: 58 };
/**
 * The order of the keys matters: `open` takes the finished images by position, so a new image
 * needs the same place in both lists.
 */
const images = {
  ground: paintImage('ground', 64, 64, (pen) => {
    pen.fillStyle = '#5a4f86';
    pen.fillRect(0, 0, 64, 64);
    pen.fillStyle = '#63588f';
    // Two lighter squares on the diagonal make a chessboard of 32-unit cells, whose pattern
    // continues without a seam when the picture is tiled.
    pen.fillRect(0, 0, 32, 32);
    pen.fillRect(32, 32, 32, 32);
  }),
  panel: paintImage(
    'panel',
    90,
    90,
    (pen) => paintBox(pen, { width: 90, height: 90, corner: 24, colour: '#fff6e4' }),
    30,
  ),
  button: paintImage(
    'button',
    90,
    70,
    (pen) => paintBox(pen, { width: 90, height: 70, corner: 22, colour: '#ff8b3d' }),
    28,
  ),
  coin: paintImage('coin', 52, 52, (pen) => {
    paintBox(pen, { width: 52, height: 52, corner: 26, colour: '#ffc83a' });
    pen.fillStyle = '#fffbe2';
    pen.fillRect(20, 12, 6, 18);
  }),
  arrow: paintImage('arrow', 60, 60, (pen) => {
    pen.beginPath();
    pen.moveTo(30, 4);
    pen.lineTo(56, 56);
    pen.lineTo(30, 42);
    pen.lineTo(4, 56);
    pen.closePath();
    // White, because `showActions` and `showMask` give nodes with this picture a colour of their
    // own.
    pen.fillStyle = '#ffffff';
    pen.fill();
    pen.lineWidth = 5;
    pen.lineJoin = 'round';
    pen.strokeStyle = INK;
    pen.stroke();
  }),
  light: paintImage('light', 40, 160, (pen) => {
    // The last two hex digits are the alpha: b0 is 176 of 255, about 0.69, so what lies below
    // still shines through.
    pen.fillStyle = '#ffffffb0';
    pen.fillRect(0, 0, 40, 160);
  }),
};

const put = (parent: Node, name: string, x = 0, y = 0): Node => addNode(parent, name, { x, y });

function addImage(parent: Node, frame: Frame, x = 0, y = 0): Node {
  const node = put(parent, frame.name, x, y);
  node.getOrAdd(Sprite).frame = frame;
  return node;
}

/**
 * Hands the node back, so that it can wrap `addImage` in one expression. Callers that leave out
 * the mode get 'sliced'; only the ground is tiled.
 */
function resize(node: Node, width: number, height: number, drawMode: 'sliced' | 'tiled' = 'sliced'): Node {
  node.getOrAdd(Sprite).drawMode = drawMode;
  return setLook(node, { width, height });
}

/**
 * The font decides the whole style: 'Baloo 2' is dark without an outline, while another font is
 * cream with a dark outline of a tenth of its size, 4.8 for size 48. It returns the label and not
 * the node, so callers set `overflow` or `align` directly and reach the size through `label.node`.
 */
function addText(parent: Node, text: Label['text'], size: number, x = 0, y = 0, font = 'Baloo 2'): Label {
  const node = put(parent, 'text', x, y);
  node.color = font === 'Baloo 2' ? ink : cream;
  const label = node.getOrAdd(Label);
  label.font = font;
  label.fontSize = size;
  label.text = text;
  if (font !== 'Baloo 2') label.outline = { width: size * 0.1, color: ink };
  return label;
}

export default async function open(): Promise<void> {
  const { view, scenes } = createEngine({ groups: ['default'], pairs: [] });
  // `Promise.all` keeps the order of its input, and `Object.values` follows the order of the keys,
  // so each name here gets its own picture.
  const [ground, panel, button, coin, arrow, light] = await Promise.all(Object.values(images));
  // Besides narrowing the types, this leaves the scene without a page if a picture is missing.
  if (!ground || !panel || !button || !coin || !arrow || !light) return;

  const page = put(scenes.root, 'page', view.width / 2, view.height / 2);
  // The page shrinks on views narrower than 720 and never grows: a width of 360 gives 0.5, a width
  // of 1000 gives 1. All positions below therefore count from the middle of a page 720 units wide.
  page.scaleX = page.scaleY = Math.min(1, view.width / 720);
  resize(addImage(page, ground), 1000, 1700, 'tiled');
  addText(page, 'Everything in view', 56, 0, 570, 'Lilita One');

  showActions(resize(addImage(page, panel, -180, 420), 320, 200), arrow, coin);
  showLayout(resize(addImage(page, panel, 180, 420), 320, 200), button, coin);
  showFills(resize(addImage(page, panel, -180, 200), 320, 200), panel, button, coin);
  showList(resize(addImage(page, panel, 180, 90), 320, 420), button);
  showMask(resize(addImage(page, panel, -180, -20), 320, 200), arrow, light);
  // Three functions share this box: the texts fill its upper part, the line its lower left and the
  // pages its lower right.
  const textBox = resize(addImage(page, panel, 0, -360), 680, 440);
  showTexts(textBox);
  showLine(textBox);
  showPages(textBox, scenes.root, button);
}

function showActions(box: Node, arrow: Frame, coin: Frame): void {
  addText(box, 'Nodes and actions', 24, 0, 70);
  const walker = addImage(box, arrow, -90, -20);
  // The two moves cancel out and the two turns add up to 360 degrees, so each round starts where
  // the last one did and the arrow doesn't drift.
  walker.run(
    act.forever(
      act.easeOut(2, act.moveBy(0.6, 180, 0)),
      act.rotateBy(0.3, 180),
      act.moveBy(0.6, -180, 0),
      act.rotateBy(0.3, 180),
    ),
  );

  const still = addImage(box, arrow, 0, -20);
  still.color = { r: 94, g: 203, b: 90 };
  // The coin is a child of the green arrow, but the fading runs on the coin alone.
  const faded = addImage(still, coin, 30, 30);
  faded.run(act.forever(act.fadeTo(0.5, 40), act.fadeTo(0.5, 255)));
}

function showLayout(box: Node, button: Frame, coin: Frame): void {
  addText(box, 'A row keeps its gaps', 24, 0, 70);
  const row = resize(addImage(box, button, 0, -20), 100, 76);
  const layout = row.getOrAdd(Layout);
  layout.gap = { x: 10, y: 0 };
  // Four coins of 52 with three gaps and this padding need 4 * 52 + 3 * 10 + 2 * 16 = 270 units,
  // and three coins need 208; both are more than the 100 that the row starts with.
  layout.padding = { left: 16, right: 16, top: 0, bottom: 0 };

  const coins = [0, 1, 2, 3].map(() => addImage(row, coin));
  const blink = (active: boolean) => act.sequence(act.wait(0.8), () => (coins[1]!.active = active));
  // The row runs the blinking and not the coin, so the loop doesn't depend on a node that is
  // inactive half of the time.
  row.run(act.forever(blink(false), blink(true)));
}

function showFills(box: Node, panel: Frame, button: Frame, coin: Frame): void {
  addText(box, 'Filled', 24, 0, 70);
  const barBackground = resize(addImage(box, button, 0, 15), 270, 50);
  barBackground.color = ink;
  const bar = addImage(box, panel, 0, 15);
  bar.color = gold;
  const clock = addImage(box, button, -70, -50);
  const partOfCoin = addImage(box, coin, 60, -50);
  partOfCoin.scaleX = partOfCoin.scaleY = 1.2;

  for (const node of [bar, clock, partOfCoin]) node.getOrAdd(Sprite).drawMode = 'filled';
  bar.getOrAdd(Sprite).sizeMode = 'fixed';
  // Smaller than the background of 270 by 50, which leaves a dark rim of 6 units at the sides and
  // 10 above and below.
  bar.width = 258;
  bar.height = 30;
  Object.assign(clock.getOrAdd(Sprite).fill, { kind: 'radial', start: 0.25 });
  // This range stays as it is, since `grow` changes only the bar and the clock. Its sign is the
  // opposite of theirs, and its size is five eighths.
  Object.assign(partOfCoin.getOrAdd(Sprite).fill, { kind: 'radial', start: 0.25, range: -0.625 });

  let share = 0;
  const grow = () => {
    // The remainder keeps the share below 1, so the fill starts again from nearly nothing after
    // about 200 steps.
    share = (share + 0.005) % 1;
    bar.getOrAdd(Sprite).fill.range = share;
    clock.getOrAdd(Sprite).fill.range = share;
  };
  // `grow` takes no time, so the wait is what gives each round of the endless loop a length.
  box.run(act.forever(grow, act.wait(1 / 60)));
}

function showList(box: Node, button: Frame): void {
  addText(box, 'Drag the list', 24, 0, 182);
  const window = put(box, 'window', 0, -30);
  window.width = 260;
  window.height = 320;
  const list = window.getOrAdd(ScrollView);
  list.bounceSeconds = 0.4;
  list.content.width = 260;

  // The layout places the items, which is why they are added without a position. Twelve items of
  // 70 with gaps of 10 are 950 units long, far more than the window's 320, so there is something
  // to scroll.
  const column = list.content.getOrAdd(Layout);
  column.kind = 'column';
  column.gap = { x: 0, y: 10 };

  // A child of the box and not of the list's content, so it stays in place while the list moves.
  const message = addText(box, 'no click yet', 20, 0, 154);
  for (let i = 1; i <= 12; i++) {
    const item = resize(addImage(list.content, button), 250, 70);
    addText(item, `Item ${i}`, 30, 0, 0, 'Lilita One');
    const itemButton = item.getOrAdd(Button);
    itemButton.pressedScale = 0.92;
    // `let` gives each round its own `i`, so every item reports its own number.
    itemButton.onClick(() => {
      message.text = `clicked ${i}`;
    }, item);
  }
}

function showMask(box: Node, arrow: Frame, light: Frame): void {
  addText(box, 'Masked by a picture', 24, 0, 70);
  const star = addImage(box, arrow, 0, -25);
  star.scaleX = star.scaleY = 2;
  star.color = { r: 255, g: 95, b: 93 };

  const mask = star.getOrAdd(Mask);
  mask.kind = 'picture';
  mask.alphaThreshold = 0.5;

  // As a child of the star, the ray is cut to the arrow's shape. It also inherits the scale of 2,
  // so its 120 units are 240 in the box. The last move takes no time and puts the ray back to -60
  // for the next round.
  const ray = addImage(star, light, -60);
  ray.rotation = 20;
  ray.run(act.forever(act.moveBy(0.8, 120, 0), act.wait(0.4), act.moveBy(0, -120, 0)));
}

function showTexts(box: Node): void {
  addText(box, 'Lilita One 48', 48, -170, 170, 'Lilita One');
  addText(box, 'Baloo 2, 48', 48, 180, 170);

  const wrapped = addText(
    box,
    'A longer text breaks into lines as wide as its node and never in a word.',
    26,
    -170,
    70,
  );
  // Wrapping needs a width, since the node's width is where the lines break.
  wrapped.node.width = 290;
  wrapped.overflow = 'wrap';
  wrapped.align = 'left';

  addText(box, [{ text: 'runs ' }, { text: 'bold ', bold: true }, { text: 'gold', color: gold }], 34, 180, 100);
  // The line break gives two lines of different lengths; with a single line, the alignment would
  // hardly show.
  addText(box, '资源载入 100%\nsecond line', 30, 180, 30).align = 'right';

  const cut = addText(box, 'This title is far too long for its place', 26, -170, -30);
  // The place is 290 wide and 40 high, room for one line of size 26, so the title can't continue
  // on a second line.
  cut.overflow = 'cut';
  cut.node.width = 290;
  cut.node.height = 40;

  const small = addText(box, 'small text at 16 units stays sharp', 16, 180, -40);
  // At 1.5 the text is as large as 24 units, where blurred letters would be noticed. The waits
  // leave two seconds at each size for comparing.
  small.node.run(act.forever(act.wait(2), act.scaleTo(0.3, 1.5), act.wait(2), act.scaleTo(0.3, 1)));
}

function showLine(box: Node): void {
  const line = put(box, 'line', -170, -130).getOrAdd(Stroke);
  line.color = { r: 141, g: 99, b: 240 };
  line.width = 14;
  // Points with an odd index lie at 35 and the others at -35, so the line rises and falls like an
  // M and has three inner corners.
  line.points = [-140, -70, 0, 70, 140].map((x, i) => ({ x, y: i % 2 ? 35 : -35 }));
}

function showPages(box: Node, root: Node, button: Frame): void {
  const pages = put(box, 'pages', 180, -130);
  pages.width = 290;
  pages.height = 130;

  const pageView = pages.getOrAdd(PageView);
  for (const text of ['One', 'Two', 'Three']) {
    // `put` needs a parent, so each page starts under the root and goes to the page view once its
    // picture and text are in place.
    const page = put(root, text);
    resize(addImage(page, button), 280, 120);
    addText(page, text, 44, 0, 10, 'Lilita One');
    pageView.addPage(page);
  }
  pageView.dots = true;
}
