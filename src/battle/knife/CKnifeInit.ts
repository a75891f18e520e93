/** Puts a new knife on one of the hero's rings. */
import { KnifeState } from '../../common/Types';
import { Component } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { CEntityKnife } from './CEntityKnife';
import type { KnifeEvents, SkinEvents } from './events';
import { type RingType, ringKind } from './rings';

export class CKnifeInit extends Component {
  init(player: CEntityPlayer, type: RingType): void {
    const kind = ringKind(type);
    player[kind.addEvent](this.node);
    const knife = this.node.events<KnifeEvents>();
    knife.emit('changeKnifeAttackGroup', 'knife');
    knife.emit('changeTag', kind.team);
    knife.emit('updateState', KnifeState.Init);
    this.node.get(CEntityKnife)?.skinNode.events<SkinEvents>().emit('changeSkin', player.knifeImage);
  }
}
