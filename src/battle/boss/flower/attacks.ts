/** The attacks of the flower boss. `params` is the text that the table row gives an attack. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { stringToNumber } from '../../../common/cells';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { act, engine, type Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { rotateVector } from '../../motion/headings';
import { addWarning } from '../warning';
import { type Flying, vectorToward } from './Flying';
import type { Head } from './Head';
import { AIM_LINE_OPACITY, addHiddenAimLine, type SmallFlowerOwner } from './SmallFlower';
import type { Vine } from './Vine';

export interface Flower extends SmallFlowerOwner {
  readonly node: Node;
  readonly layerBehind: Node;
  readonly heads: readonly Head[];
  readonly vines: readonly Vine[];
  readonly flying: Flying;
  readonly seedSpeed: number;
  /** Half the width and half the height of the view. */
  readonly view_width: number;
  readonly view_height: number;
}
export type FlowerAttack = (flower: Flower, params: string) => void;

const readItems = (params: string) => params.split('&').map((item) => stringToNumber(item, '*'));
const livingHeads = ({ heads }: Flower) => heads.filter(({ isDead }) => !isDead);
const soundStep = (clip: string) => () => GAudio.playSound(clip);

/** Vines whip. `params`: "vine*degrees to turn*seconds until the next vine*speed&…". */
const wield: FlowerAttack = ({ vines, layerBehind }, params) => {
  let wait = 0;
  for (const [id, turn = 0, delay = 0, speed = 1] of readItems(params)) {
    vines.find((vine) => vine.id === id)?.whipAfter(wait, turn, speed, layerBehind);
    wait += delay;
  }
};

/** Heads shoot fans of leaves. `params`: "head*speed*degrees between leaves*count*seconds until the next head&…". */
const leaf: FlowerAttack = (flower, params) => {
  let wait = 0;
  for (const [index = 0, speed = 0, spread = 0, count = 0, delay = 0] of readItems(params)) {
    const head = flower.heads[index];
    if (!head || head.isDead) continue;

    const from = flower.node_warnP.toLocal(head.node.toWorld({ x: 0, y: -130 }));
    const aim = vectorToward(from, flower.heroPosition(), speed);
    const aimRotation = GFunc.get_rotate_by_xy(aim.x, aim.y);
    const angles = Array.from({ length: count }, (_, i) => (i - (count - 1) / 2) * spread);
    const warn = () => {
      for (const angle of angles) {
        const line = addHiddenAimLine(flower.node_warnP, from, 56);
        line.rotation = aimRotation + angle;
        line.run(act.fadeTo(0.3, AIM_LINE_OPACITY), act.wait(1.2), act.fadeTo(0.5, 0), act.destroySelf);
      }
    };
    const shoot = () => {
      for (const angle of angles) flower.shootLeaf(from, rotateVector(aim, angle), aimRotation - angle, 0.8);
    };

    head.node.run(
      act.wait(wait),
      () => head.play('leaf'),
      act.wait(7 * frameTime),
      warn,
      act.wait(0.4),
      soundStep(Enum_Audio.bossFlowerLeaf),
      act.wait(0.3),
      shoot,
    );
    wait += delay;
  }
};

/** Heads spit seeds that grow into small flowers. `params`: "head*x*y&…", where 0*0 is the middle of the view, and 1*1
 *  its upper right corner. */
const split: FlowerAttack = (flower, params) => {
  const { node, heads, view_width: halfWidth, view_height: halfHeight, node_flowerP, flying, seedSpeed } = flower;
  for (const head of livingHeads(flower)) head.play('seed');

  const spit = () => {
    for (const [index = 0, x = 0, y = 0] of readItems(params)) {
      const head = heads[index];
      if (!head || head.isDead) continue;
      const goal = { x: x * halfWidth, y: y * halfHeight };
      const from = node_flowerP.toLocal(head.node.toWorld({ x: 0, y: -250 }));
      flying.addSeed(from, vectorToward(from, goal, seedSpeed), goal);
    }
  };
  node.run(act.wait(22 * frameTime), soundStep(Enum_Audio.bossFlowerSeed), act.wait(14 * frameTime), spit);
};

/** Heads show their teeth, but do no damage. */
const bite: FlowerAttack = (flower) => {
  for (const [i, head] of flower.heads.entries()) {
    if (head.isDead) continue;
    const warn = () => {
      const times = { fadeIn: 0.3, hold: 0.6, fadeOut: 0.3 };
      const mark = addWarning(flower.node_warnP, GValue.Atlas_Flower!, 'warn_bite', times);
      const at = flower.node_warnP.toLocal(head.node.toWorld({ x: 0, y: -100 }));
      const markScale = 2 * flower.heads.at(-1)!.node.scaleX; // all marks are as large as that of the last head
      Object.assign(mark, at, { scaleX: markScale, scaleY: markScale });
      head.play('bite');
    };
    head.node.run(act.wait(0.4 * i), warn, act.wait(1), soundStep(Enum_Audio.bossFlowerBite));
  }
};

/** The flower brings in small enemies. `params`: "monster*count". */
const createMonster: FlowerAttack = (flower, params) => {
  const [id = 0, count = 0] = stringToNumber(params, '*');
  const { node, view_width: halfWidth } = flower;
  const { addEntitySys } = GValue.EntityWorld;
  for (const head of livingHeads(flower)) head.play('monster');

  for (let i = 0; i < count; i++) {
    const position: Vec2 = { x: 1.6 * (engine.random() - 0.5) * halfWidth, y: 200 * (engine.random() - 0.5) };
    const at = addEntitySys.enemyNode.toLocal(node.toWorld(position));
    const direction = vectorToward({ x: 0, y: 0 }, { x: 1.4 * (engine.random() - 0.5), y: engine.random() - 1 }, 1);
    node.run(act.wait(0.3), () => addEntitySys.addBossFireEnemys(id, direction, at));
  }

  node.run(act.wait(1), soundStep(Enum_Audio.bossFlowerMonster));
};

/** The attacks by their numbers in the table rows. */
export const flowerAttacks: Readonly<Record<number, FlowerAttack>> = {
  1: wield,
  2: leaf,
  3: split,
  4: bite,
  5: createMonster,
};
