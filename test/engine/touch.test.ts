/*
 * Checks which node gets a touch, when a button is clicked, and how scroll views and page views
 * follow a finger. The helpers build nodes whose listeners write into the shared `heard`, and
 * `finger` and `tap` send touches and advance the engine by a tick for each phase. The expected
 * lists therefore show both which node was reached and in which order. A new engine with a view of
 * 720 by 1280 is made before each test. Positions are the centres of nodes, and y points up.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import {
  Button,
  engine,
  Mask,
  Node,
  PageView,
  ScrollView,
  type Touch,
  TouchBlocker,
  type TouchEvents,
} from '../../src/engine';
import { createHeadlessEngine } from '../support/engine';

const TICK = 1 / 60;
let heard: string[];

/** Adds a node in front of all nodes that its parent has already. */
function box(name: string, x: number, y: number, width = 100, height = 100, parent = engine.scenes.root): Node {
  const node = new Node(name);
  Object.assign(node, { x, y, width, height });
  parent.add(node);
  return node;
}
function listen(node: Node): Node {
  // `slice(5)` cuts off `touch`, so `touchStart` on the node `low` is logged as `low Start`.
  for (const event of ['touchStart', 'touchMove', 'touchEnd', 'touchCancel'] as const)
    node.events<TouchEvents>().on(event, () => heard.push(`${node.name} ${event.slice(5)}`), node);
  return node;
}
/**
 * The logging listener is added first, so a click is noted before a listener that a test adds
 * later can hide or destroy the node.
 */
function button(node: Node): Button {
  const made = node.getOrAdd(Button);
  made.onClick(() => heard.push(`${node.name} click`), node);
  return made;
}
/**
 * The tick after each phase gives it a frame of its own. A `tap` thus takes two ticks, which
 * matters in the tests that measure the time between taps.
 */
function finger(phase: 'start' | 'move' | 'end' | 'cancel', x: number, y: number, id = 0): void {
  engine.touch(phase, id, x, y);
  engine.step(TICK);
}
function tap(x: number, y: number): void {
  finger('start', x, y);
  finger('end', x, y);
}

beforeEach(() => {
  heard = [];
  createHeadlessEngine({ windowSize: { x: 720, y: 1280 } });
});

describe('finding the node for a touch', () => {
  it('the topmost node that listens gets the touch, even if it is invisible', () => {
    button(box('below', 100, 100));
    const shield = box('shield', 100, 100);
    tap(100, 100);
    shield.opacity = 0;
    // Without a listener or blocker the shield let the first tap through. Now it stops the second,
    // although its opacity is 0; only an inactive shield lets touches pass again.
    shield.getOrAdd(TouchBlocker);
    tap(100, 100);
    shield.active = false;
    tap(100, 100);
    expect(heard).toEqual(['below click', 'below click']);
  });

  it('a disabled button lets touches through to the node behind it', () => {
    listen(box('below', 100, 100));
    const top = button(box('top', 100, 100));
    tap(100, 100);
    top.enabled = false;
    tap(100, 100);
    expect(heard).toEqual(['top click', 'below Start', 'below End']);
  });

  it('a touch outside the view goes to the node that covers the nearest edge', () => {
    listen(box('below', 360, 640, 2000, 2000));
    const cover = listen(box('cover', 360, 640, 720, 1280));
    // The nearest point in the view is (0, 640), which `cover` contains, so `cover` gets the start
    // even though `below` reaches out to x = -640. The finger is lifted outside `cover`, hence
    // `Cancel`. For the last tap `below` contains the point itself and gets an `End`.
    tap(-100, 640);
    tap(360, 1400);
    cover.active = false;
    tap(800, -50);
    const cancelled = ['cover Start', 'cover Cancel'];
    expect(heard).toEqual([...cancelled, ...cancelled, 'below Start', 'below End']);
  });

  it('the order `z`, rotated nodes and masks are taken into account', () => {
    const low = listen(box('low', 100, 100));
    listen(box('high', 100, 100));
    low.z = 1;
    tap(100, 100);
    const bar = listen(box('bar', 400, 400, 200, 20));
    bar.rotation = 90;
    // Turned by 90, the bar covers x from 390 to 410 and y from 300 to 500. This tap hits it, and
    // the next one misses, though it would hit the bar if it weren't turned.
    tap(400, 490);
    tap(490, 400);
    const window = box('window', 600, 100, 50, 50);
    window.getOrAdd(Mask);
    listen(box('inside', 0, 0, 200, 200, window));
    // The point lies within `inside`, which reaches up to y = 200, but above the mask, which ends
    // at 125, so nobody hears it.
    tap(600, 160);
    expect(heard).toEqual(['low Start', 'low End', 'bar Start', 'bar End']);
  });
});

describe('a finger whose node was destroyed', () => {
  it.each<[string, number, () => unknown, string[]]>([
    ['enters a node that listens to touchEnter', 15, () => {}, ['Enter', 'Move', 'End']],
    ['belongs to no node until it has moved 15 units', 14, () => {}, []],
    ['presses no button over which it moves', 15, () => button(box('button', 360, 640)), []],
  ])('a finger whose node was destroyed %s', (_what, way, cover, told) => {
    const field = listen(box('field', 360, 640, 720, 1280));
    field.events<TouchEvents>().on('touchEnter', () => heard.push('field Enter'), field);
    cover();
    const gone = box('gone', 360, 640);
    gone.getOrAdd(TouchBlocker);
    finger('start', 360, 600);
    finger('move', 360, 640);
    gone.destroy();
    // The way is measured from where the finger was when its node vanished, not from the start of
    // the touch: with 14 units it is 54 from its start and still belongs to no node.
    finger('move', 360, 640 + way);
    finger('end', 360, 640 + way);
    expect(heard).toEqual(told.map((event) => `field ${event}`));
  });
});

describe('a second tap within half a second', () => {
  const hide = (node: Node): void => {
    node.active = false;
  };
  const stay = (): void => {};
  /** Distance and delay of the second tap, and the buttons that should be clicked by the two taps. */
  interface Second {
    way?: number;
    ticks?: number;
    heard: string[];
  }
  it.each<[what: string, react: (first: Node) => void, second: Second]>([
    ['misses the button behind a closed popup', hide, { way: 50, heard: ['first'] }],
    ['misses the button behind a destroyed one', (node) => node.destroy(), { heard: ['first'] }],
    [
      'misses the button behind one that has moved away',
      (node) => Object.assign(node, { y: 600 }),
      { heard: ['first'] },
    ],
    [
      'misses the button behind one that was disabled',
      (node) => Object.assign(node.get(Button)!, { enabled: false }),
      { heard: ['first'] },
    ],
    [
      'misses a button that the first tap has added',
      () => {
        button(box('card', 100, 100));
      },
      { heard: ['first'] },
    ],
    ['clicks the same button again', stay, { heard: ['first', 'first'] }],
    [
      'clicks the same button again after it has moved',
      (node) => Object.assign(node, { x: 160 }),
      { way: 50, heard: ['first', 'first'] },
    ],
    ['clicks another button if the first one stays', stay, { way: 55, heard: ['first', 'below'] }],
    ['clicks another button more than 60 units away', hide, { way: 65, heard: ['first', 'below'] }],
    ['clicks another button after half a second', hide, { ticks: 30, heard: ['first', 'below'] }],
  ])('a quick second tap %s', (_what, react, { way = 0, ticks = 10, heard: expected }) => {
    // `below` fills the whole view, so a tap that misses the other buttons and isn't held back
    // clicks it. A list with only `first` therefore means that the second tap was swallowed.
    button(box('below', 360, 640, 720, 1280));
    const first = box('first', 100, 100);
    button(first).onClick(() => react(first), first);
    tap(100, 100);
    for (let i = 0; i < ticks; i++) engine.step(TICK);
    tap(100 + way, 100);
    expect(heard).toEqual(expected.map((name) => `${name} click`));
  });

  it("a second tap doesn't reach what a hidden button had covered, nor does a third one, even after a tap elsewhere", () => {
    button(box('below', 360, 640, 720, 1280));
    const first = box('first', 100, 100);
    button(first).onClick(() => hide(first), first);
    // The taps at 110 and 90 are within 60 units of the first one and within half a second of it,
    // so they are swallowed. The tap at 500 clicks `below`, but must not end the protection of the
    // place around 100.
    for (const x of [100, 110, 500, 90]) tap(x, 100);
    expect(heard).toEqual(['first click', 'below click']);
  });

  it('a second tap clicks a button if the first tap hit only a touch blocker, or scrolled', () => {
    button(box('below', 360, 640, 720, 1280));
    const shield = box('shield', 100, 100);
    shield.getOrAdd(TouchBlocker);
    tap(100, 100);
    shield.active = false;
    tap(100, 100);
    const view = box('list', 360, 640, 200, 300).getOrAdd(ScrollView);
    view.content.height = 1000;
    const item = box('item', 0, 400, 200, 100, view.content);
    button(item);
    finger('start', 360, 740);
    // The finger moves 20 units, so the list scrolls instead of clicking `item`. No button was
    // clicked, so the tap after hiding the list must reach `below` at once.
    finger('move', 360, 760);
    finger('end', 360, 760);
    hide(view.node);
    tap(360, 740);
    expect(heard).toEqual(['below click', 'below click']);
  });

  it('a second touch can drag or scroll a node that the first tap has uncovered', () => {
    const [first, list] = [box('first', 100, 100), box('list', 100, 100, 200, 300)];
    first.z = 1;
    listen(box('dragged', 500, 100));
    const other = box('other', 500, 100);
    for (const node of [first, other]) button(node).onClick(() => hide(node), node);
    const view = list.getOrAdd(ScrollView);
    // Without inertia the offset is exactly the 20 units that the finger has moved.
    view.inertia = false;
    view.content.height = 1000;
    button(box('item', 0, 350, 200, 200, view.content));
    for (const x of [100, 500]) {
      tap(x, 100);
      // This touch begins right after the tap has hidden the button on top. Only clicks are held
      // back, so the list scrolls and `dragged` gets its events, while `item` under the finger
      // isn't clicked.
      finger('start', x, 100);
      finger('move', x, 120);
      finger('end', x, 120);
    }
    expect(view.offset.y).toBe(20);
    expect(heard).toEqual(['first click', 'other click', 'dragged Start', 'dragged Move', 'dragged End']);
  });
});

describe('touchEnd and touchCancel', () => {
  it('a touch is cancelled if the finger is lifted outside the node, the browser cancels it, or the page is hidden', () => {
    const node = listen(box('node', 100, 100));
    button(node).pressedScale = 0.9;
    finger('start', 100, 100);
    finger('end', 300, 100);
    expect(node.scaleX, 'the button must get its usual size back').toBe(1);
    finger('start', 100, 100);
    finger('cancel', 100, 100);
    finger('start', 100, 100);
    engine.app.setHidden(true);
    // Hiding the page twice must cancel the touch once, and lifting the finger later must report
    // nothing more.
    engine.app.setHidden(true);
    engine.app.setHidden(false);
    finger('end', 100, 100);
    expect(heard).toEqual(['node Start', 'node Cancel', 'node Start', 'node Cancel', 'node Start', 'node Cancel']);
  });

  it('a touch is cancelled if its node becomes inactive; a destroyed node gets no event', () => {
    const node = listen(box('node', 100, 100));
    finger('start', 100, 100);
    node.active = false;
    // The touch is over once the node has been inactive. Making the node active again doesn't
    // revive it, so lifting the finger brings no `End`.
    finger('move', 110, 100);
    node.active = true;
    finger('end', 110, 100);
    finger('start', 100, 100);
    node.destroy();
    finger('end', 100, 100);
    expect(heard).toEqual(['node Start', 'node Cancel', 'node Start']);
  });

  it('each of two fingers on a node reports its own movement', () => {
    const ways: number[] = [];
    const node = box('node', 100, 100);
    const move = ({ id, moved }: Touch) => ways.push(id, moved.x);
    node.events<TouchEvents>().on('touchMove', move, node);
    finger('start', 100, 100, 1);
    finger('start', 120, 100, 2);
    finger('move', 150, 100, 1);
    finger('move', 400, 100, 2);
    finger('move', 153, 100, 1);
    // `moved` counts from the last event of the same finger: finger 1 goes from 100 to 150 and
    // then to 153, which gives 50 and 3. Finger 2 is still reported at 400, far outside the node.
    expect(ways).toEqual([1, 50, 2, 280, 1, 3]);
  });

  it('a button that shrinks while it is pressed is clicked, even if the finger is outside the smaller button', () => {
    const node = box('node', 100, 100);
    button(node).pressedScale = 0.5;
    // The node reaches from 50 to 150, but only from 75 to 125 while it is pressed. The finger at
    // 140 must count as inside, or a press near the edge could never click.
    finger('start', 140, 100);
    expect(node.scaleX).toBe(0.5);
    finger('end', 140, 100);
    expect([node.scaleX, ...heard]).toEqual([1, 'node click']);
  });
});

describe('a scroll view', () => {
  let view: ScrollView;
  beforeEach(() => {
    view = box('view', 360, 640, 200, 300).getOrAdd(ScrollView);
    view.inertia = false;
    view.content.width = 200;
    view.content.height = 1000;
  });

  it('a scroll view shows the upper left corner of its content first, and stops at the ends', () => {
    // The view spans y from 490 to 790. The content's top is at -210 + 1000 = 790 too, so both
    // upper edges meet.
    expect(view.content.worldBox()).toEqual({ x: 260, y: -210, width: 200, height: 1000 });
    expect(view.maxOffset).toEqual({ x: 0, y: 700 });
    view.scrollTo({ x: 0, y: 5000 });
    expect(view.offset.y).toBe(700);
    // The largest offset is the content's height less the view's 300. When the content shrinks to
    // 500, the offset of 700 is cut to 200 without a tick, and the content's lower edge lies on
    // the view's at 490.
    view.content.height = 500;
    expect(view.offset.y).toBe(200);
    expect(view.content.worldBox().y).toBe(490);
  });

  it('scrollTo with a duration scrolls at constant speed', () => {
    view.scrollTo({ x: 0, y: 600 }, 0.2);
    // 0.2 s are 12 ticks, so 6 of them cover half of the 600 units.
    for (let i = 0; i < 6; i++) engine.step(TICK);
    expect(view.offset.y).toBeCloseTo(300);
    for (let i = 0; i < 6; i++) engine.step(TICK);
    expect(view.offset.y).toBe(600);
  });

  it('a scroll view takes the finger over from its content after 7 units in its direction', () => {
    const events: string[] = [];
    view.onScroll((event) => events.push(event), view);
    listen(box('item', 0, 400, 200, 100, view.content));
    finger('start', 360, 740);
    // This move is 20 units sideways but only 6 upwards, and a vertical view counts just the
    // latter, so `item` keeps the finger.
    finger('move', 380, 746);
    expect(heard).toEqual(['item Start', 'item Move']);
    finger('move', 360, 750);
    finger('move', 360, 800);
    // The 6 units before the takeover are not made up for: 4 from 746 to 750 and 50 from 750 to
    // 800 give 54.
    expect(view.offset.y).toBe(54);
    finger('end', 360, 800);
    expect(heard).toEqual(['item Start', 'item Move', 'item Cancel']);
    expect(events).toEqual(['began', 'scrolling', 'scrolling', 'touchUp']);
  });

  it('a scroll view can be scrolled with a second finger, and with the next one', () => {
    finger('start', 360, 640, 1);
    finger('start', 340, 640, 2);
    finger('end', 360, 640, 1);
    // Finger 1 has left without moving, so the whole offset comes from finger 2, which moves by
    // 60. The next finger adds its 10 to that instead of starting again from 0.
    finger('move', 340, 700, 2);
    finger('end', 340, 700, 2);
    expect(view.offset.y).toBe(60);
    finger('start', 360, 640, 3);
    finger('move', 360, 650, 3);
    expect(view.offset.y).toBe(70);
  });

  it('a scroll view glides on after a swipe, slows down, and springs back if it is beyond its end', () => {
    view.inertia = true;
    view.bounceSeconds = 0.5;
    finger('start', 360, 640);
    for (let y = 650; y <= 700; y += 10) finger('move', 360, y);
    finger('end', 360, 700);
    for (let i = 0; i < 30; i++) engine.step(TICK);
    // The finger itself has moved only 60 units, so the rest must come from gliding after its
    // release.
    expect(view.offset.y).toBeGreaterThan(100);
    view.scrollTo({ x: 0, y: 0 });
    finger('start', 360, 640);
    finger('move', 360, 540);
    expect(view.offset.y).toBeLessThan(-20);
    finger('end', 360, 540);
    // 120 ticks are two seconds, four times `bounceSeconds`, so the view must have come to rest at
    // exactly 0.
    for (let i = 0; i < 120; i++) engine.step(TICK);
    expect(view.offset.y).toBe(0);
  });

  it('a scroll view that was swiped beyond its start glides back, even if its content changes meanwhile', () => {
    view.inertia = true;
    view.bounceSeconds = 0.5;
    finger('start', 360, 780);
    for (let y = 770; y >= 580; y -= 10) finger('move', 360, y);
    finger('end', 360, 580);

    const offsets = [view.offset.y];
    for (let i = 0; i < 120; i++) {
      // The height changes in each tick, so the view has to work out its limits again and again
      // while it glides back. That must neither stop the movement nor make it jump: no tick may
      // move the view by 15 units or more.
      view.content.height = 1000 + (i % 2);
      engine.step(TICK);
      offsets.push(view.offset.y);
    }
    const steps = offsets.slice(1).map((offset, i) => Math.abs(offset - offsets[i]!));
    expect(offsets.at(-1)).toBe(0);
    expect(Math.max(...steps)).toBeLessThan(15);
  });

  it('a page view stops at whole pages', () => {
    const turned: number[] = [];
    const pages = box('pages', 360, 200, 300, 100).getOrAdd(PageView);
    pages.onPageTurn((page) => turned.push(page), pages);
    for (let i = 0; i < 3; i++) pages.addPage(new Node(`${i}`));
    finger('start', 400, 200);
    for (let x = 380; x >= 220; x -= 20) finger('move', x, 200);
    // Holding the finger still for half a second removes the speed of the swipe. What decides is
    // then the distance of 180, more than half of the page's 300, so the view settles on page 1 at
    // offset 300 and reports one turn.
    for (let i = 0; i < 30; i++) finger('move', 220, 200);
    finger('end', 220, 200);
    for (let i = 0; i < 30; i++) engine.step(TICK);
    expect([pages.page, pages.offset.x, ...turned]).toEqual([1, 300, 1]);
  });
});
