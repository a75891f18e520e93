/** The freed captives of a rescue stage, who follow the hero in a column. */
import { addNode } from '../../common/widgets/parts';
import { act, Component, type Node, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { subtract } from '../motion/headings';

const GAP = 80;
const DELAY = 0.05; // seconds by which each position in the column moves later than the one ahead
const JOIN_SECONDS = 0.5;

export class RescueComponent extends Component {
  /** The positions in the column behind the hero, the nearest first. Freed captives become children of these nodes. */
  readonly nodeArr: Node[] = [];
  readonly rescueArr: Node[] = [];
  private player!: Node;
  /** The hero's position after the last tick; null until the battle begins. */
  private playerPos: Vec2 | null = null;

  init(player: Node, slots: number): void {
    this.player = player;
    for (let i = this.nodeArr.length; i < slots; i++) {
      this.nodeArr.push(addNode(player.parent!, `rescue${i}`, { opacity: 0 }));
    }
  }

  gameStart(): void {
    const { x, y } = this.player;
    this.playerPos = { x, y };
    this.nodeArr.forEach((slot, i) => {
      Object.assign(slot, { x, y: y - GAP * (i + 1), opacity: 255 });
    });
  }

  /** Gives a freed captive the next free position in the column behind the hero, or the last one if none is free. */
  addRescue(captive: Node): void {
    const slot = this.nodeArr[Math.min(this.rescueArr.length, this.nodeArr.length - 1)];
    if (!slot) return;
    GFunc.changeParent(captive, slot);
    this.rescueArr.push(captive);
    captive.run(act.moveTo(JOIN_SECONDS, 0, 0));
  }

  /** Repeats each move of the hero with all positions in the column, one after another. */
  override lateUpdate(): void {
    const { player: hero, playerPos: lastHeroPosition } = this;
    if (!lastHeroPosition) return;
    const moved = subtract(hero, lastHeroPosition);
    if (moved.x === 0 && moved.y === 0) return;

    this.playerPos = { x: hero.x, y: hero.y };
    this.nodeArr.forEach((slot, i) => {
      const delay = DELAY * (i + 1);
      this.after(delay, () => {
        slot.x += moved.x;
        slot.y += moved.y;
      });
    });
  }
}
