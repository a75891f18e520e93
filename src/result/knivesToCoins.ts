/** After a won stage, knives turn into coins if the hero has more of them than at the start of the stage. */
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

/** Turns the knives in `slotCount` random slots into coins. Each slot has one knife on each of the hero's rings. */
export function turnKnivesIntoCoins(panel: PanelOver, slotCount: number): void {
  GAudio.playSound(Enum_Audio.overWGold);
  const target = panel.node.toLocal(panel.goldIcon.toWorld());
  const { followPlayerOut, followPlayerEdge, followPlayerSide } = GValue.EntityWorld.player;

  for (let i = 0; i < slotCount; i++) {
    const slot = KVTools.random_int(0, followPlayerOut.knivesCmp.knives.length - 1);
    for (const ring of [followPlayerOut, followPlayerEdge, followPlayerSide]) {
      // taken off the list now, so that no other coin replaces the same knife
      const knife = ring?.knivesCmp.knives.splice(slot, 1)[0];
      if (!ring || !knife) continue;

      const removeKnife = () => {
        ring.node.events<RingEvents>().emit('reduceKnife', knife); // the other knives close the gap
        knife.get(CEntityKnife)!.removeSelf();
      };
      const fadeAndRemoveKnife = () => knife.run(actInFrames.fadeTo(3, 0), removeKnife);
      flyCoinFromKnife(panel.node, knife.toWorld(), target, fadeAndRemoveKnife);
    }
  }
}

/** Lets a coin grow over a knife and fly to `target`. Calls `onGrown` when the coin has grown. */
function flyCoinFromKnife(root: Node, knifePosition: Vec2, target: Vec2, onGrown: () => void): void {
  const start = root.toLocal(knifePosition);
  const growFrames = KVTools.random_int(2, 4);
  const shrinkFrames = KVTools.random_int(2, 4);
  const coin = addNode(root, 'coin', { ...start, z: 11 });
  hudImages
    .addStretched(coin, 'gold', { width: 32, height: 32 })
    .run(act.forever(actInFrames.scaleTo(3, -1, 1), actInFrames.scaleTo(3, 1, 1)));

  coin.run(
    actInFrames.scaleTo(growFrames, 1.2),
    onGrown,
    actInFrames.scaleTo(shrinkFrames, 1),
    actInFrames.moveTo(5, start.x + 16, start.y - 40), // falls a little first
    actInFrames.moveTo(8, target.x, target.y),
    act.destroySelf,
  );
}
