/** After a won stage, all knives beyond the number that the hero started with turn into coins. */
import { hudImages } from '../battle/hud/pictures';
import { CEntityKnife } from '../battle/knife/CEntityKnife';
import type { RingEvents } from '../battle/knife/events';
import { actInFrames } from '../common/beats';
import { Enum_Audio } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addNode } from '../common/widgets/parts';
import { act, type Node, type Vec2 } from '../engine';
import { GAudio } from '../services/GAudio';
import type { PanelOver } from './PanelOver';

const { fadeTo, moveTo, scaleTo } = actInFrames;

/** Removes `count` random knives from the main ring, and those at the same positions of the edge and side rings. */
export function turnKnivesIntoCoins(panel: PanelOver, count: number): void {
  GAudio.playSound(Enum_Audio.overWGold);
  const target = panel.node.toLocal(panel.goldIcon.toWorld());
  const { followPlayerOut, followPlayerEdge, followPlayerSide } = GValue.EntityWorld.player;

  for (let i = 0; i < count; i++) {
    const at = KVTools.random_int(0, followPlayerOut.knivesCmp.knives.length - 1);
    for (const ring of [followPlayerOut, followPlayerEdge, followPlayerSide]) {
      const [knife] = ring?.knivesCmp.knives.splice(at, 1) ?? [];
      if (!ring || !knife) continue;

      const leaveRing = () => {
        ring.node.events<RingEvents>().emit('reduceKnife', knife);
        knife.get(CEntityKnife)!.removeSelf();
      };
      flyCoin(panel.node, knife.toWorld(), target, () => knife.run(fadeTo(3, 0), leaveRing));
    }
  }
}

function flyCoin(root: Node, world: Vec2, target: Vec2, turned: () => void): void {
  const start = root.toLocal(world);
  const coin = addNode(root, 'coin', { ...start, z: 11 });
  hudImages.stretch(coin, 'gold', { width: 32, height: 32 }).run(act.forever(scaleTo(3, -1, 1), scaleTo(3, 1, 1)));

  coin.run(
    scaleTo(KVTools.random_int(2, 4), 1.2),
    turned,
    scaleTo(KVTools.random_int(2, 4), 1),
    moveTo(5, start.x + 16, start.y - 40),
    moveTo(8, target.x, target.y),
    act.destroySelf,
  );
}
