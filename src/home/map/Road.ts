/** The scrolling road of the stage map: lands, paths, stones and borders. Each part is created when it first comes near
 *  the view, and hidden while it is farther away. */
import { KVTools } from '../../common/KVTools';
import { addNode, setLook } from '../../common/widgets/parts';
import { type Node, ScrollView, Sprite, type Vec2 } from '../../engine';
import { mapUI } from './pictures';

/** Each piece of land is this much wider than its image, so that no gaps show. */
const OVERLAP = 2;
/** How far the image of a part may reach beyond its `from` and `to`. */
const MARGIN = 90;

interface RoadPart {
  from: number;
  to: number;
  build(): Node;
  node?: Node;
}

export class Road {
  /** Root of the road. Its origin is at the map's upper edge, so the map shrinks upward when the player closes it. */
  readonly node: Node;
  readonly floor: Node;
  readonly stages: Node;
  /** Parent of the paths and stones. */
  readonly stones: Node;
  readonly edgeUp: Node;
  readonly edgeDown: Node;
  readonly scrollView: ScrollView;
  readonly width: number;
  private readonly parts: RoadPart[] = [];

  /** `lands` names all lands with the number of pieces between their shores: "land*pieces#land*pieces#…" */
  constructor(
    parent: Node,
    private readonly view: { width: number; height: number },
    lands: string,
  ) {
    const top = view.height / 2;
    this.node = addNode(parent, 'node_parent', { y: top });

    const window = addNode(this.node, 'node_scroll', { ...view, anchorX: 0, x: -view.width / 2, y: -top });
    this.scrollView = window.getOrAdd(ScrollView);
    this.scrollView.axis = 'x';
    const content = setLook(this.scrollView.content, { anchorX: 0, height: view.height });
    // The origin of `floor` and `stages` is at the upper edge of the map, so that the map unrolls downward
    this.floor = addNode(content, 'node_floor', { y: top });
    this.width = this.layLands(addNode(this.floor, 'lands', { y: -top }), lands);
    content.width = this.width;
    this.stages = addNode(content, 'node_stages', { y: top });
    this.stones = addNode(this.stages, 'stones', { y: -top });

    this.edgeUp = addNode(content, 'node_edge_up', { y: top });
    this.edgeDown = addNode(content, 'node_edge_down', { y: -top, scaleY: -1 });
    this.layEdges();

    this.scrollView.onScroll(this.updateVisibleParts, this);
  }

  /** Registers a part of the road between `from` and `to`, which `build` creates when it first comes near the view. */
  registerPart(from: number, to: number, build: () => Node): void {
    this.parts.push({ from, to, build });
  }

  /** Scrolls the position to the middle, as far as the ends of the road allow. */
  centreOn({ x }: Vec2): void {
    this.scrollView.scrollTo({ x: x - this.view.width / 2, y: 0 });
    this.updateVisibleParts();
  }

  updateVisibleParts(): void {
    const left = this.scrollView.offset.x;
    const right = left + this.view.width;
    for (const part of this.parts) {
      const isSeen = part.to + MARGIN > left && part.from - MARGIN < right;
      if (isSeen) part.node ??= part.build();
      if (part.node) part.node.active = isSeen;
    }
  }

  /** Registers the images of all lands, from left to right. Returns the width of all lands without the first and the
   *  last shore. Each land begins with a left shore, which covers a part of the right shore of the land before it. */
  private layLands(holder: Node, lands: string): number {
    let roadEnd = 0;
    let rightShoreWidth = 0;

    /** Registers an image that ends or begins at `roadEnd`, and returns its width. Doesn't move `roadEnd`. */
    const registerPiece = (frame: string, position: 'endsAtRoadEnd' | 'beginsAtRoadEnd') => {
      const image = mapUI.atlas?.frame(frame);
      if (!image) return 0;

      const { width, height } = image;
      const anchorX = position === 'endsAtRoadEnd' ? 1 : 0;
      const look = { x: roadEnd, anchorX, width: width + OVERLAP, height, z: this.parts.length };
      const createPiece = () => {
        const piece = addNode(holder, frame, look);
        Object.assign(piece.getOrAdd(Sprite), { sizeMode: 'fixed', frame: image });
        return piece;
      };
      const left = roadEnd - anchorX * width;
      const rightOrBeyond = roadEnd + width; // too far right for a left shore, so it is hidden a little late
      this.registerPart(left, rightOrBeyond, createPiece);
      return width;
    };

    for (const land of lands.split('#')) {
      const [kind, middlePieces = 0] = KVTools.stringToNumber(land, '*');
      registerPiece(`mm_bg_${kind}_l`, 'endsAtRoadEnd');
      for (let i = 0; i < middlePieces; i++) roadEnd += registerPiece(`mm_bg_${kind}_c`, 'beginsAtRoadEnd');
      rightShoreWidth = registerPiece(`mm_bg_${kind}_r`, 'beginsAtRoadEnd');
      roadEnd += rightShoreWidth;
    }
    return roadEnd - rightShoreWidth; // the first shore is to the left of 0
  }

  private layEdges(): void {
    const width = mapUI.atlas?.frame('mm_map_edge')?.width ?? 0;
    for (const row of [this.edgeUp, this.edgeDown])
      for (let x = 0; width > 0 && x <= this.width; x += width)
        this.registerPart(x, x + width, () => mapUI.add(row, 'mm_map_edge', { x, anchorX: 0, anchorY: 1 }));
  }
}
