/** Tests how the game handles fingers, mice, pens and arrow keys, and the browser's back button. */
import type { CDPSession, Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { GValue as Values } from '../src/common/GValue';
import { openSite, type Site } from './support';

declare const GValue: typeof Values;

const PATIENCE = { timeout: 50_000 };

let site: Site;
beforeAll(async () => {
  site = await openSite();
});
afterAll(() => site?.close());

describe('dragging', () => {
  let page: Page;
  let device: CDPSession;
  beforeAll(async () => {
    page = await site.open('sandbox.html?hero=1');
    device = await page.context().newCDPSession(page);
    await page.waitForFunction('globalThis.GValue?.EntityWorld?.m_gameStart', null, PATIENCE);
  });

  /** `places`: distances from the left edge of the page, one for each finger on the screen. */
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', places: number[]) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((x, id) => ({ x, y: 500, id })) });
  const drag = async (pointerType: 'mouse' | 'pen', [from, to]: number[]) => {
    const send = (type: 'mousePressed' | 'mouseMoved' | 'mouseReleased', x: number) =>
      device.send('Input.dispatchMouseEvent', { type, x, y: 500, button: 'left', clickCount: 1, pointerType });
    await send('mousePressed', from!);
    await send('mouseMoved', to!);
    await send('mouseReleased', to!);
  };
  const acts = {
    down: (...places: number[]) => touch('touchStart', places),
    move: (...places: number[]) => touch('touchMove', places),
    lift: () => touch('touchEnd', []),
    mouse: (...ends: number[]) => drag('mouse', ends),
    pen: (...ends: number[]) => drag('pen', ends),
    'lose a lift': () =>
      page.evaluate(() =>
        addEventListener('pointerup', (event) => event.stopImmediatePropagation(), { capture: true, once: true }),
      ),
    resize: (width = 390, height = 844) => page.setViewportSize({ width, height }),
  };

  test.each<[string, boolean, [keyof typeof acts, ...number[]][]]>([
    ['a mouse', true, [['mouse', 200, 230]]],
    ['a pen', true, [['pen', 200, 230]]],
    ['the first of two fingers', true, [['down', 100], ['down', 100, 300], ['move', 130, 300], ['lift']]],
    ['the second of two fingers', false, [['down', 100], ['down', 100, 300], ['move', 100, 330], ['lift']]],
    ['a finger beside a pen', true, [['down', 100], ['pen', 200, 200], ['move', 130], ['lift']]],
    ['a finger from before a window change', false, [['down', 100], ['resize', 810, 1010], ['move', 130], ['lift']]],
    [
      'a finger after one whose lift was lost',
      true,
      [['down', 100], ['lose a lift'], ['lift'], ['down', 200], ['move', 230], ['lift']],
    ],
    ['a finger beside the game in a wide window', true, [['resize', 810, 1010], ['down', 20], ['move', 50], ['lift']]],
    ['a thumb that trembles beside the game', false, [['resize', 810, 1010], ['down', 20], ['move', 24], ['lift']]],
    [
      'a finger while a thumb rests beside the game',
      true,
      [['resize', 810, 1010], ['down', 20], ['down', 20, 300], ['move', 20, 330], ['lift']],
    ],
  ])('the hero follows %s: %s', async (_what, follows, steps) => {
    await acts.resize();
    const heroX = () => page.evaluate(() => GValue.EntityWorld.player.node.x);
    const before = await heroX();
    for (const [act, ...places] of steps) await acts[act](...places);
    await page.waitForTimeout(200);
    expect((await heroX()) !== before).toBe(follows);
  });

  test('a tap beside the game ends slow motion, but lifting a thumb that has rested there does not', async () => {
    await acts.resize(810, 1010);
    const besideGame = 20;
    const isFullSpeed = () => page.evaluate(() => GValue.PlayerTouching);
    await page.waitForFunction('!GValue.PlayerTouching', null, PATIENCE);
    await acts.down(besideGame);
    await page.waitForTimeout(1100);
    await acts.lift();
    await page.waitForTimeout(200);
    expect(await isFullSpeed()).toBe(false);

    // several taps, since on a slow machine a tap may last too long, or its effect may end before the page reports it
    const tap = async () => {
      await page.touchscreen.tap(besideGame, 500);
      return isFullSpeed();
    };
    await expect.poll(tap, PATIENCE).toBe(true);
  });

  test('the arrow keys do not scroll the page around the game, but work in text fields and shortcuts', async () => {
    const prevented = await page.evaluate(() => {
      const field = document.createElement('input');
      document.body.append(field);
      const isPrevented = (target: HTMLElement, options = {}) => {
        const press = { key: 'ArrowDown', bubbles: true, cancelable: true, ...options };
        return !target.dispatchEvent(new KeyboardEvent('keydown', press));
      };
      const results = [isPrevented(document.body), isPrevented(field), isPrevented(document.body, { ctrlKey: true })];
      field.remove();
      return results;
    });
    expect(prevented).toEqual([true, false, false]);
  });
});

test('after a tap the back button leaves the game only if it is pressed twice in a row', async () => {
  const page = await site.open();
  /** Goes back in the browser's history. Returns whether the page has stayed open, without a reload. */
  const goBack = async () => {
    await page.locator('canvas').waitFor(PATIENCE);
    await page.evaluate(() => Object.assign(globalThis, { isSame: true }));
    await page.goBack();
    return page.evaluate(() => 'isSame' in globalThis);
  };
  const tap = () => page.touchscreen.tap(195, 300);
  /** Taps, and waits until the browser has added the history entry; otherwise a reload or step back comes too early. */
  const tapForEntry = async () => {
    await Promise.all([page.waitForEvent('framenavigated', PATIENCE), tap()]);
  };
  await page.locator('canvas').waitFor(PATIENCE);
  const entries = () => page.evaluate(() => history.length);
  const before = await entries();

  // without a real touch the game adds no history entry, since browsers would skip it
  await page.evaluate(() =>
    Object.defineProperty(navigator, 'userActivation', { value: { isActive: false }, configurable: true }),
  );
  await tap();
  expect(await entries()).toBe(before);
  await page.evaluate(() => Reflect.deleteProperty(navigator, 'userActivation'));

  await tapForEntry();
  await tap();
  expect(await goBack()).toBe(true);

  await tapForEntry();
  await page.reload();
  expect(await goBack()).toBe(true);

  await tapForEntry();
  expect(await goBack()).toBe(true);
  expect(await goBack()).toBe(false);
});

test("in a frame the game adds nothing to the browser's history", async () => {
  const page = await site.open('licenses.txt');
  await page.setContent('<iframe src="./" style="position: fixed; inset: 0; width: 100%; height: 100%">');
  await page.frameLocator('iframe').locator('canvas').waitFor(PATIENCE);
  const entries = () => page.evaluate(() => history.length);
  const before = await entries();
  await page.touchscreen.tap(195, 300);
  expect(await entries()).toBe(before);
});
