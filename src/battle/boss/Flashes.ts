/** Can light up parts of a boss that are hit, and make dying parts blink. */
import type { PfNum } from '../../common/widgets/PfNum';
import type { Color, Node } from '../../engine';

interface Part {
  nodes: Node[];
  numbers: PfNum[];
  hit: boolean;
  blinking: boolean;
  paused: boolean;
}

export class Flashes {
  litColor: Color = { r: 236, g: 128, b: 37 };
  unlitColor: Color = { r: 255, g: 255, b: 255 };
  /** For large bosses, and for all dying ones: at most three flashes a second, because more could harm sensitive
   *  players. */
  isSlow = false;
  private readonly parts = new Map<number, Part>();
  private ticks = 0;

  private getOrAddPart(index: number): Part {
    const known = this.parts.get(index);
    if (known) return known;
    const part: Part = { nodes: [], numbers: [], hit: false, blinking: false, paused: false };
    this.parts.set(index, part);
    return part;
  }

  addNode(index: number, node: Node): void {
    this.getOrAddPart(index).nodes.push(node);
  }
  addNumber(index: number, number: PfNum): void {
    this.getOrAddPart(index).numbers.push(number);
  }

  hit(index: number): void {
    Object.assign(this.getOrAddPart(index), { hit: true, paused: false });
  }
  /** Until `stopBlinking` or `pause` is called, `tick` makes the part blink. */
  startBlinking(index: number): void {
    this.getOrAddPart(index).blinking = true;
  }
  stopBlinking(index: number): void {
    this.getOrAddPart(index).blinking = false;
  }
  /** Until `hit` is called, `tick` doesn't change the part's colour. */
  pause(index: number): void {
    Object.assign(this.getOrAddPart(index), { hit: false, blinking: false, paused: true });
  }

  /** Every second call (if `isSlow`: every fourth) lights up the parts that are blinking or just got a `hit`. The
   *  next call ends the light, unless `pause` was called for the part. Returns the indices of the lit parts. */
  tick(): ReadonlySet<number> {
    this.ticks++;
    const callsPerLight = this.isSlow ? 4 : 2;
    const canLightUp = this.ticks % callsPerLight === 0;
    const lit = new Set<number>();
    for (const [index, part] of this.parts) {
      if (part.paused) continue;

      const lightsUp = canLightUp && (part.hit || part.blinking);
      if (lightsUp) lit.add(index);

      // if `isSlow`, a hit waits until a call can light up the part; otherwise a hit between two lights is lost
      const keepsHit = this.isSlow && !canLightUp;
      if (!keepsHit) part.hit = false;

      this.tint(index, lightsUp ? this.litColor : this.unlitColor);
    }
    return lit;
  }

  tint(index: number, color: Color): void {
    const { nodes, numbers } = this.getOrAddPart(index);
    for (const node of nodes) if (node.isValid) node.color = color;
    for (const number of numbers) number.color = color;
  }
}
