/** The first ally: a knife ring that roams the view, and increases the hero's damage and gold. */
import { GValue } from '../../../common/GValue';
import type { ConfigFriendData } from '../../../config/records/upgrades';
import { CEntityAlly } from '../CEntityAlly';

/** How far inside the view the ally's entry ends if the ally comes to fight, or to merge. */
const DEPTH = { fight: 200, merge: 500 };

export class CEntityFriend extends CEntityAlly<ConfigFriendData> {
  protected readonly look = {
    body: 'f1',
    shadow: 'fs1',
    white: 'friend_white',
    knives: 'fk1',
    framesUntilLeaving: 10,
    framesUntilTrail: 15,
  };

  protected override comeIn(merge: boolean): void {
    this.flyIn(GValue.EntityWorld.player.inDirTag, merge ? DEPTH.merge : DEPTH.fight);
  }
}
