/** Fingers and mouse on the page's canvas, handed on in view units. */
import type { Engine } from '../types';

export function watchPointers(canvas: HTMLCanvasElement, engine: Engine): void {
  /** The pointers that are down, each with its kind: finger, pen or mouse. */
  const down = new Map<number, string>();
  /** The picture's place when a finger last went down. It moves before the page hears that the window has changed. */
  let box: DOMRect;
  const tell = (phase: 'start' | 'move' | 'end' | 'cancel', event: PointerEvent) => {
    const { width, height } = engine.view;
    const x = ((event.clientX - box.left) / box.width) * width;
    const y = (1 - (event.clientY - box.top) / box.height) * height;
    engine.touch(phase, event.pointerId, x, y);
  };
  /** All of them, or those of a kind. */
  const letGo = (kind?: string) => {
    for (const [id, its] of down) {
      if (kind && its !== kind) continue;
      down.delete(id);
      engine.touch('cancel', id, 0, 0);
    }
  };
  /** Thumbs may rest beside the picture, but what else lies on the page has its own use for them. */
  const ground: readonly unknown[] = [canvas, document.body, document.documentElement];
  const on = (name: string, fn: (event: PointerEvent) => void) => addEventListener(name, fn as EventListener);
  on('pointerdown', (event) => {
    if (!ground.includes(event.target) || event.button !== 0) return;
    // The first of its kind on the glass: phones may keep the lift of an older one to themselves.
    if (event.isPrimary) letGo(event.pointerType);
    down.set(event.pointerId, event.pointerType);
    canvas.setPointerCapture(event.pointerId);
    box = canvas.getBoundingClientRect();
    // A text field that was being filled in is done.
    (document.activeElement as HTMLElement | null)?.blur();
    tell('start', event);
  });
  on('pointermove', (event) => {
    if (down.has(event.pointerId)) tell('move', event);
  });
  on('pointerup', (event) => {
    if (down.delete(event.pointerId)) tell('end', event);
  });
  on('pointercancel', (event) => {
    if (down.delete(event.pointerId)) tell('cancel', event);
  });
  for (const name of ['blur', 'resize']) addEventListener(name, () => letGo());
  // Some phones answer a long touch with a menu or a magnifier, and two quick ones with a zoom.
  for (const name of ['contextmenu', 'touchstart'])
    addEventListener(name, (event) => ground.includes(event.target) && event.preventDefault(), { passive: false });
}
