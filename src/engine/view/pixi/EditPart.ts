/** Shows an `EditBox` as an HTML input field over the canvas, so that the phone's keyboard works as usual. */
import type { EditBox } from '../EditBox';
import { MatrixContainer } from './boxes';

const fields = new Set<EditPart>();

export class EditPart {
  /** Stays empty, as the canvas shows nothing of the field. */
  readonly view = new MatrixContainer();
  private readonly field = document.createElement('input');

  constructor(readonly component: EditBox) {
    const { field } = this;
    field.style.cssText = `position: absolute; box-sizing: border-box; border: 0; border-radius: 0.3em; padding: 0 0.4em;
      font-family: Baloo, sans-serif; font-weight: bold; background: Field; color: FieldText; user-select: text`;
    field.addEventListener('input', () => {
      component.text = field.value;
    });
  }

  draw(): void {
    const { field, component } = this;
    fields.add(this);
    if (field.value !== component.text) field.value = component.text;
  }

  destroy(): void {
    fields.delete(this);
    this.field.remove();
    this.view.destroy();
  }

  /** Shows the input field where the node is in the window, or removes the field if the node is inactive. */
  updateField(canvas: HTMLCanvasElement, viewHeight: number): void {
    const { field } = this;
    const { node, placeholder, maxLength } = this.component;
    if (!node.isActive) {
      fields.delete(this); // `draw` adds it again when the node is active again
      field.remove();
      return;
    }

    if (!field.isConnected) document.body.append(field);
    field.placeholder = placeholder;
    if (maxLength > 0) field.maxLength = maxLength;

    const canvasBox = canvas.getBoundingClientRect();
    const pixelsPerUnit = canvasBox.height / viewHeight;
    const { x, y, width, height } = node.worldBox();
    field.style.left = `${canvasBox.left + x * pixelsPerUnit}px`;
    field.style.top = `${canvasBox.bottom - (y + height) * pixelsPerUnit}px`;
    field.style.width = `${width * pixelsPerUnit}px`;
    field.style.height = `${height * pixelsPerUnit}px`;
    field.style.fontSize = `${height * pixelsPerUnit * 0.5}px`;
  }
}

export function updateInputFields(canvas: HTMLCanvasElement, viewHeight: number): void {
  for (const field of fields) field.updateField(canvas, viewHeight);
}
