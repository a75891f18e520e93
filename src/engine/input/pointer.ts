/** Passes touches by finger, pen or mouse to the engine, in view units. */
import type { Engine } from '../types';

/** A finger beside the canvas may just hold the phone: it counts only if it taps, or moves this many pixels. */
const MIN_MOVE = 8;
/** Milliseconds after which a finger that rests beside the canvas no longer counts as a tap. */
const MAX_TAP_MS = 1000;

const SCROLL_KEYS = [' ', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'PageUp', 'PageDown', 'Home', 'End'];

interface Pointer {
  press: PointerEvent;
  /** Whether the engine has got the `start` event of this pointer. */
  hasStarted: boolean;
}

export function watchPointers(canvas: HTMLCanvasElement, engine: Engine): void {
  const pressedById = new Map<number, Pointer>();
  /** The canvas's box in the window. It is read at each press, as it can change before the page gets `resize`. */
  let canvasBox: DOMRect;

  const sendTouch = (phase: 'start' | 'move' | 'end' | 'cancel', event: PointerEvent) => {
    const { width, height } = engine.view;
    const x = ((event.clientX - canvasBox.left) / canvasBox.width) * width;
    const y = (1 - (event.clientY - canvasBox.top) / canvasBox.height) * height;
    engine.touch(phase, event.pointerId, x, y);
  };
  const sendStartOnce = (pointer: Pointer) => {
    if (!pointer.hasStarted) sendTouch('start', pointer.press);
    pointer.hasStarted = true;
  };
  /** Cancels all pressed pointers, or only those of one kind ('touch', 'pen' or 'mouse'). */
  const cancelPointers = (kind?: string) => {
    for (const [id, { press }] of pressedById) {
      if (kind && press.pointerType !== kind) continue;
      pressedById.delete(id);
      engine.touch('cancel', id, 0, 0);
    }
  };

  /** Elements on which touches belong to the game. Other elements, such as text fields, handle their own touches. */
  const gameElements: readonly unknown[] = [canvas, document.body, document.documentElement];
  const on = (name: string, fn: (event: PointerEvent) => void) => addEventListener(name, fn as EventListener);

  on('pointerdown', (event) => {
    const isMainButton = event.button === 0;
    if (!gameElements.includes(event.target) || !isMainButton) return;

    // `isPrimary`: no other pointer of this kind is down, even if the phone didn't report that the last one was lifted.
    if (event.isPrimary) cancelPointers(event.pointerType);

    const pointer = { press: event, hasStarted: false };
    pressedById.set(event.pointerId, pointer);
    canvas.setPointerCapture(event.pointerId);
    canvasBox = canvas.getBoundingClientRect();

    // A touch on the game ends the typing in a text field.
    (document.activeElement as HTMLElement | null)?.blur();

    // A finger beside the canvas may belong to the hand that holds the phone: `pointermove` or `pointerup` decides.
    const isBesideCanvas = event.target !== canvas;
    const mayOnlyHoldPhone = isBesideCanvas && event.pointerType === 'touch';
    if (!mayOnlyHoldPhone) sendStartOnce(pointer);
  });
  on('pointermove', (event) => {
    const pointer = pressedById.get(event.pointerId);
    if (!pointer) return;
    const { clientX, clientY } = pointer.press;
    const distance = Math.hypot(event.clientX - clientX, event.clientY - clientY);
    if (!pointer.hasStarted && distance < MIN_MOVE) return;
    sendStartOnce(pointer);
    sendTouch('move', event);
  });
  on('pointerup', (event) => {
    const pointer = pressedById.get(event.pointerId);
    if (!pointer) return;
    pressedById.delete(event.pointerId);
    const duration = event.timeStamp - pointer.press.timeStamp;
    if (!pointer.hasStarted && duration > MAX_TAP_MS) return;
    sendStartOnce(pointer);
    sendTouch('end', event);
  });
  on('pointercancel', (event) => {
    if (pressedById.delete(event.pointerId)) sendTouch('cancel', event);
  });
  for (const name of ['blur', 'resize']) addEventListener(name, () => cancelPointers());

  // Some phones open a menu or a magnifier after a long touch, and zoom in after a double tap.
  const preventDefault = (event: Event) => gameElements.includes(event.target) && event.preventDefault();
  for (const name of ['contextmenu', 'touchstart']) addEventListener(name, preventDefault, { passive: false });

  // With these keys, Firefox would scroll the page around the game's frame. Text fields and shortcuts still get them.
  addEventListener('keydown', (event) => {
    const { key, target, altKey, ctrlKey, metaKey } = event;
    const isShortcut = altKey || ctrlKey || metaKey;
    if (SCROLL_KEYS.includes(key) && gameElements.includes(target) && !isShortcut) event.preventDefault();
  });
}
