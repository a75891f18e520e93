/** Fingers and mouse on the page's canvas, handed on in view units. */
import type { Engine } from '../types';

/** Pixels that a finger beside the picture moves before it counts: a thumb may hold the device there. */
const REST = 8;
/** Milliseconds after which one that has not moved there is no tap any more. */
const TAP = 1000;

/** Keys by which browsers scroll a page. */
const SCROLL_KEYS = [' ', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'PageUp', 'PageDown', 'Home', 'End'];

interface Pointer {
  press: PointerEvent;
  /** Whether the game has heard of it. */
  isTold: boolean;
}

export function watchPointers(canvas: HTMLCanvasElement, engine: Engine): void {
  /** Those that are down: fingers, pen and mouse. */
  const down = new Map<number, Pointer>();
  /** The picture's place when a finger last went down. It moves before the page hears that the window has changed. */
  let box: DOMRect;
  const tell = (phase: 'start' | 'move' | 'end' | 'cancel', event: PointerEvent) => {
    const { width, height } = engine.view;
    const x = ((event.clientX - box.left) / box.width) * width;
    const y = (1 - (event.clientY - box.top) / box.height) * height;
    engine.touch(phase, event.pointerId, x, y);
  };
  const begin = (pointer: Pointer) => {
    if (!pointer.isTold) tell('start', pointer.press);
    pointer.isTold = true;
  };
  /** All of them, or those of a kind. */
  const letGo = (kind?: string) => {
    for (const [id, { press }] of down) {
      if (kind && press.pointerType !== kind) continue;
      down.delete(id);
      engine.touch('cancel', id, 0, 0);
    }
  };
  /** Fingers may play beside the picture, but what else lies on the page has its own use for them. */
  const ground: readonly unknown[] = [canvas, document.body, document.documentElement];
  const on = (name: string, fn: (event: PointerEvent) => void) => addEventListener(name, fn as EventListener);
  on('pointerdown', (event) => {
    if (!ground.includes(event.target) || event.button !== 0) return;
    // The first of its kind on the glass: phones may keep the lift of an older one to themselves.
    if (event.isPrimary) letGo(event.pointerType);
    const pointer = { press: event, isTold: false };
    down.set(event.pointerId, pointer);
    canvas.setPointerCapture(event.pointerId);
    box = canvas.getBoundingClientRect();
    // A text field that was being filled in is done.
    (document.activeElement as HTMLElement | null)?.blur();
    if (event.target === canvas || event.pointerType !== 'touch') begin(pointer);
  });
  on('pointermove', (event) => {
    const pointer = down.get(event.pointerId);
    if (!pointer) return;
    const { clientX, clientY } = pointer.press;
    if (!pointer.isTold && Math.hypot(event.clientX - clientX, event.clientY - clientY) < REST) return;
    begin(pointer);
    tell('move', event);
  });
  on('pointerup', (event) => {
    const pointer = down.get(event.pointerId);
    if (!pointer) return;
    down.delete(event.pointerId);
    if (!pointer.isTold && event.timeStamp - pointer.press.timeStamp > TAP) return;
    begin(pointer);
    tell('end', event);
  });
  on('pointercancel', (event) => {
    if (down.delete(event.pointerId)) tell('cancel', event);
  });
  for (const name of ['blur', 'resize']) addEventListener(name, () => letGo());
  // Some phones answer a long touch with a menu or a magnifier, and two quick ones with a zoom.
  for (const name of ['contextmenu', 'touchstart'])
    addEventListener(name, (event) => ground.includes(event.target) && event.preventDefault(), { passive: false });
  // If the game is in a portal's frame, Firefox scrolls the portal's page with these keys. Text fields, buttons and
  // shortcuts still need them.
  addEventListener('keydown', (event) => {
    const { key, target, altKey, ctrlKey, metaKey } = event;
    const isShortcut = altKey || ctrlKey || metaKey;
    if (SCROLL_KEYS.includes(key) && ground.includes(target) && !isShortcut) event.preventDefault();
  });
}
