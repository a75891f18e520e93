/** `?stage=12`: plays stage 12 from its start. `strong=1`: nothing hurts the hero, and one hit of a knife kills. `allies=2*3`:
 *  with allies 2 and 3. `allies=1&merge=1`: allies merge again and again. `boxes=1`: with the colliders, the path, and the
 *  points at which enemies come. */
import { GValue } from '../src/common/GValue';
import { addLabel, addNode } from '../src/common/widgets/parts';
import { GConfig } from '../src/config/GConfig';
import { type Color, Component, type Node, Stroke, type Vec2 } from '../src/engine';
import { addAllies, mergeAgain } from './shared/allies';
import { openGame, protect } from './shared/game';

const white = { r: 255, g: 255, b: 255 };
const orange = { r: 255, g: 160, b: 40 };
const red = { r: 255, g: 80, b: 80 };

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openGame(options);
  const stage = Number(options.get('stage') || 1);
  const { mapMgr } = world;

  if (options.get('boxes')) {
    const enter = mapMgr.playEnterAct.bind(mapMgr);
    mapMgr.playEnterAct = () => {
      enter();
      drawWay(mapMgr.mapTop, stage);
    };
  }
  if (options.get('strong')) protect(world, 1e6);
  const allies = options.get('allies');
  if (allies) {
    const begin = world.node.getOrAdd(Guests);
    begin.join = () => (options.get('merge') ? mergeAgain(world) : addAllies(world, allies));
  }
  const home = GValue.HomeUI!;
  // a touch on the home screen would start the stage that the player has reached
  home.shield('leave', true);
  home.after(0.1, () => home.startGame(stage));
}

/** Calls `join` when the battle begins. */
class Guests extends Component {
  join: (() => void) | null = null;
  override update(): void {
    if (!GValue.EntityWorld.m_gameStart) return;
    this.join?.();
    this.join = null;
  }
}

/** Draws the path (white), and the points at which enemies (orange) and the boss (red) come. */
function drawWay(layer: Node, stage: number): void {
  const map = GConfig.MapDict[stage]!;
  const draw = (points: readonly Vec2[], color: Color, text = '') => {
    const node = addNode(layer, 'way', { z: 9999 });
    Object.assign(node.getOrAdd(Stroke), { points, width: 6, color });
    const [{ x, y }] = points as [Vec2];
    addLabel(node, 'name', text, 28, { x, y: y + 40 });
  };
  draw(map.vL, white);
  const mark = ({ x, y }: Vec2, color: Color, text: string) =>
    draw(
      [-1, 1].map((side) => ({ x: x + 60 * side, y })),
      color,
      text,
    );
  for (const point of map.cL) mark(point, orange, `spawner ${point.oId}`);
  for (const point of map.pL) mark(point, orange, `wave ${point.oId.join(' ')}`);
  if (map.boss) mark(map.boss, red, `boss ${map.boss.oId}`);
}
