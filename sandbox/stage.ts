/** `?stage=12`: starts stage 12. `strong=1`: nothing hurts the hero, whose knives have an attack of a million.
 *  `allies=2*3`: with allies 2 and 3. `allies=1&merge=1`: allies merge again and again. `boxes=1`: with the colliders,
 *  the path, and the points of streams, waves and the boss. */
import { GValue } from '../src/common/GValue';
import { addLabel, addNode } from '../src/common/widgets/parts';
import { GConfig } from '../src/config/GConfig';
import { type Color, Component, type Node, Stroke, type Vec2 } from '../src/engine';
import { addAllies, keepMerging } from './shared/allies';
import { openGame, protectHero } from './shared/game';

const DEADLY_ATTACK = 1e6;
const white = { r: 255, g: 255, b: 255 };
const orange = { r: 255, g: 160, b: 40 };
const red = { r: 255, g: 80, b: 80 };

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openGame(options);
  const stage = Number(options.get('stage') || 1);
  const { mapMgr } = world;

  if (options.get('boxes')) {
    const playEnterAct = mapMgr.playEnterAct.bind(mapMgr);
    mapMgr.playEnterAct = () => {
      playEnterAct();
      drawPathAndPoints(mapMgr.mapTop, stage);
    };
  }
  if (options.get('strong')) protectHero(world, DEADLY_ATTACK);

  const allies = options.get('allies');
  if (allies) {
    const { callbacks } = world.node.getOrAdd(BattleStart);
    callbacks.push(() => (options.get('merge') ? keepMerging(world) : addAllies(world, allies)));
  }

  const home = GValue.HomeUI!;
  // a touch on the home screen could start the stage that the player has reached
  home.blockTouches('leave', true);
  home.after(0.1, () => home.startGame(stage));
}

class BattleStart extends Component {
  readonly callbacks: (() => void)[] = [];
  override update(): void {
    if (!GValue.EntityWorld.m_gameStart) return;
    for (const callback of this.callbacks.splice(0)) callback();
  }
}

function drawPathAndPoints(layer: Node, stage: number): void {
  const { vL: path, cL: streams, pL: waves, boss } = GConfig.MapDict[stage]!;
  const drawLine = (points: readonly Vec2[], color: Color, text = '') => {
    const node = addNode(layer, 'path', { z: 9999 });
    Object.assign(node.getOrAdd(Stroke), { points, width: 6, color });
    const [{ x, y }] = points as [Vec2];
    addLabel(node, 'name', text, 28, { x, y: y + 40 });
  };
  const markPoint = ({ x, y }: Vec2, color: Color, text: string) => {
    const [left, right] = [
      { x: x - 60, y },
      { x: x + 60, y },
    ];
    drawLine([left, right], color, text);
  };

  drawLine(path, white);
  for (const point of streams) markPoint(point, orange, `spawner ${point.oId}`);
  for (const point of waves) markPoint(point, orange, `wave ${point.oId.join(' ')}`);
  if (boss) markPoint(boss, red, `boss ${boss.oId}`);
}
