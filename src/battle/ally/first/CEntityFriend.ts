/** The first ally: a ring of knives that roams the view. While it is there, the hero cuts deeper and earns more. */
import { GValue } from '../../../common/GValue';
import type { ConfigFriendData } from '../../../config/records/upgrades';
import type { Vec2 } from '../../../engine';
import { along } from '../../enemy/headings';
import { Direction } from '../../map/path';
import type { AllyRow } from '../allies';
import { CEntityAlly } from '../CEntityAlly';
import { KnifeRing } from '../KnifeRing';

/** How far into the view it comes to fight, and to merge. */
const DEPTH = { fight: 200, merge: 500 };

export class CEntityFriend extends CEntityAlly {
  data!: ConfigFriendData;
  protected readonly look = {
    body: 'f1',
    shadow: 'fs1',
    tail: 'ft1',
    white: 'friend_white',
    leaves: 10,
    trails: 15,
  };

  override init(row: AllyRow, merge: boolean): void {
    this.data = row as ConfigFriendData;
    const { edge, heading } = entrance(GValue.EntityWorld.player.inDirTag);
    this.create(heading, new KnifeRing(this.data, 'fk1', 'fks1'));
    const place = this.node.parent!.toLocal(edge);
    this.flyIn(along(place, heading, merge ? DEPTH.merge : DEPTH.fight), heading);
  }
}

/** It comes from where the hero came: the middle of that edge of the view, and the way in. */
function entrance(side: number): { edge: Vec2; heading: Vec2 } {
  const { width, height } = GValue.Size_View;
  const [x, y] = [width / 2, height / 2];
  if (side === Direction.Up) return { edge: { x, y: 0 }, heading: { x: 0, y: 1 } };
  if (side === Direction.Down) return { edge: { x, y: height }, heading: { x: 0, y: -1 } };
  if (side === Direction.Left) return { edge: { x: width, y }, heading: { x: -1, y: 0 } };
  return { edge: { x: 0, y }, heading: { x: 1, y: 0 } };
}
