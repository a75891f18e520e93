/** The first ally: a ring of knives that roams the view. While it is there, the hero cuts deeper and earns more. */
import { GValue } from '../../../common/GValue';
import type { ConfigFriendData } from '../../../config/records/upgrades';
import { CEntityAlly } from '../CEntityAlly';

/** How far into the view it comes to fight, and to merge. */
const DEPTH = { fight: 200, merge: 500 };

export class CEntityFriend extends CEntityAlly<ConfigFriendData> {
  protected readonly look = {
    body: 'f1',
    shadow: 'fs1',
    white: 'friend_white',
    knives: 'fk1',
    leaves: 10,
    trails: 15,
  };

  protected override comeIn(merge: boolean): void {
    this.flyIn(GValue.EntityWorld.player.inDirTag, merge ? DEPTH.merge : DEPTH.fight);
  }
}
