/** What phones do of themselves while somebody plays. */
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

describe('the hero follows', () => {
  let page: Page;
  let device: CDPSession;
  beforeAll(async () => {
    page = await site.open('sandbox.html?hero=1');
    device = await page.context().newCDPSession(page);
    await page.waitForFunction('globalThis.GValue?.EntityWorld?.m_gameStart', null, PATIENCE);
  });

  /** `places` from the left: those of all fingers that are down, or the two ends of a drag. */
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
    ['the second one', false, [['down', 100], ['down', 100, 300], ['move', 100, 330], ['lift']]],
    ['a finger beside a pen', true, [['down', 100], ['pen', 200, 200], ['move', 130], ['lift']]],
    ['a finger under which the window changes', false, [['down', 100], ['resize', 810, 1010], ['move', 130], ['lift']]],
    [
      'a finger after one whose lift was lost',
      true,
      [['down', 100], ['lose a lift'], ['lift'], ['down', 200], ['move', 230], ['lift']],
    ],
    ['a finger beside the picture', true, [['resize', 810, 1010], ['down', 20], ['move', 50], ['lift']]],
    ['a thumb that shivers there', false, [['resize', 810, 1010], ['down', 20], ['move', 24], ['lift']]],
    [
      'a finger, while a thumb beside the picture holds the device',
      true,
      [['resize', 810, 1010], ['down', 20], ['down', 20, 300], ['move', 20, 330], ['lift']],
    ],
  ])('%s: %s', async (_what, follows, steps) => {
    await acts.resize();
    const place = () => page.evaluate(() => GValue.EntityWorld.player.node.x);
    const before = await place();
    for (const [act, ...places] of steps) await acts[act](...places);
    await page.waitForTimeout(200);
    expect((await place()) !== before).toBe(follows);
  });

  test('a tap beside the picture wakes the battle, but no thumb that has held the device there', async () => {
    await acts.resize(810, 1010);
    await page.waitForFunction('!GValue.PlayerTouching', null, PATIENCE);
    await acts.down(20);
    await page.waitForTimeout(1100);
    await acts.lift();
    await page.waitForTimeout(200);
    expect(await page.evaluate(() => GValue.PlayerTouching)).toBe(false);
    // on a slow machine one may last too long, or its effect be over before the page answers
    const tap = async () => {
      await page.touchscreen.tap(20, 500);
      return page.evaluate(() => GValue.PlayerTouching);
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

test('only a second step back in a row leaves the game', async () => {
  const page = await site.open();
  /** Tells whether the page has stayed as it was. */
  const goBack = async () => {
    await page.locator('canvas').waitFor(PATIENCE);
    await page.evaluate(() => Object.assign(globalThis, { isSame: true }));
    await page.goBack();
    return page.evaluate(() => 'isSame' in globalThis);
  };
  const tap = () => page.touchscreen.tap(195, 300);
  /** Taps, and waits until the browser has registered the history entry that the tap adds: a reload or a step back would
   *  miss the entry before that. */
  const tapToAddEntry = async () => {
    await Promise.all([page.waitForEvent('framenavigated', PATIENCE), tap()]);
  };
  await page.locator('canvas').waitFor(PATIENCE);
  const countEntries = () => page.evaluate(() => history.length);
  const before = await countEntries();
  // without a recent tap browsers would skip the entry, so the game adds none
  await page.evaluate(() =>
    Object.defineProperty(navigator, 'userActivation', { value: { isActive: false }, configurable: true }),
  );
  await tap();
  expect(await countEntries()).toBe(before);
  await page.evaluate(() => Reflect.deleteProperty(navigator, 'userActivation'));
  await tapToAddEntry();
  await tap();
  expect(await goBack()).toBe(true);
  await tapToAddEntry();
  await page.reload();
  expect(await goBack()).toBe(true);
  await tapToAddEntry();
  expect(await goBack()).toBe(true);
  expect(await goBack()).toBe(false);
});

test("in another page's frame the history is that page's", async () => {
  const page = await site.open('licenses.txt');
  await page.setContent('<iframe src="./" style="position: fixed; inset: 0; width: 100%; height: 100%">');
  await page.frameLocator('iframe').locator('canvas').waitFor(PATIENCE);
  const countEntries = () => page.evaluate(() => history.length);
  const before = await countEntries();
  await page.touchscreen.tap(195, 300);
  expect(await countEntries()).toBe(before);
});
