/** Fingers and mouse on the page's canvas, handed on in view units. */
import type { Engine } from '../types';

export function watchPointers(canvas: HTMLCanvasElement, engine: Engine): void {
  const down = new Set<number>();
  const tell = (phase: 'start' | 'move' | 'end' | 'cancel', event: PointerEvent) => {
    const box = canvas.getBoundingClientRect();
    const { width, height } = engine.view;
    const x = ((event.clientX - box.left) / box.width) * width;
    const y = (1 - (event.clientY - box.top) / box.height) * height;
    engine.touch(phase, event.pointerId, x, y);
  };
  const on = (name: string, fn: (event: PointerEvent) => void) => addEventListener(name, fn as EventListener);
  on('pointerdown', (event) => {
    if (event.target !== canvas || event.button !== 0) return;
    down.add(event.pointerId);
    canvas.setPointerCapture(event.pointerId);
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
  addEventListener('blur', () => {
    for (const id of down) engine.touch('cancel', id, 0, 0);
    down.clear();
  });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
  // Without it some phones answer a long touch with a magnifier and two quick ones with a zoom.
  canvas.addEventListener('touchstart', (event) => event.preventDefault(), { passive: false });
}
