/** Passes touches and mouse clicks on the page to the engine, in view units. */
import type { Engine } from '../types';

/** Pixels that a finger beside the canvas must move before the game gets it: a thumb may hold the phone there. */
const REST = 8;
/** Maximum duration of a tap beside the canvas in milliseconds; a longer touch without movement is ignored. */
const TAP = 1000;

/** Keys with which browsers scroll a page. */
const SCROLL_KEYS = [' ', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'PageUp', 'PageDown', 'Home', 'End'];

interface Pointer {
  press: PointerEvent;
  /** Whether the game has got the `start` event of this pointer. */
  isTold: boolean;
}

export function watchPointers(canvas: HTMLCanvasElement, engine: Engine): void {
  /** Fingers, pen and mouse buttons that are pressed now, by pointer id. */
  const down = new Map<number, Pointer>();
  /** The canvas's position on the page. It is read at each press, as it can change before the page gets `resize`. */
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
  /** Cancels all pressed pointers, or only those of one kind ('touch', 'pen' or 'mouse'). */
  const letGo = (kind?: string) => {
    for (const [id, { press }] of down) {
      if (kind && press.pointerType !== kind) continue;
      down.delete(id);
      engine.touch('cancel', id, 0, 0);
    }
  };
  /** Elements on which touches belong to the game. Other elements, such as text fields, handle their own touches. */
  const ground: readonly unknown[] = [canvas, document.body, document.documentElement];
  const on = (name: string, fn: (event: PointerEvent) => void) => addEventListener(name, fn as EventListener);
  on('pointerdown', (event) => {
    if (!ground.includes(event.target) || event.button !== 0) return;
    // A primary finger is the only one that is down, but some phones don't report that an earlier one was lifted.
    if (event.isPrimary) letGo(event.pointerType);
    const pointer = { press: event, isTold: false };
    down.set(event.pointerId, pointer);
    canvas.setPointerCapture(event.pointerId);
    box = canvas.getBoundingClientRect();
    // A touch outside a text field ends the typing there.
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
  // Some phones open a menu or a magnifier after a long touch, and zoom in after a double tap.
  for (const name of ['contextmenu', 'touchstart'])
    addEventListener(name, (event) => ground.includes(event.target) && event.preventDefault(), { passive: false });
  // With these keys, Firefox would scroll the page around the game's frame. Text fields and shortcuts still get them.
  addEventListener('keydown', (event) => {
    const { key, target, altKey, ctrlKey, metaKey } = event;
    const isShortcut = altKey || ctrlKey || metaKey;
    if (SCROLL_KEYS.includes(key) && ground.includes(target) && !isShortcut) event.preventDefault();
  });
}
