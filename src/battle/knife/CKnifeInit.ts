/** Puts a new knife on one of the hero's rings. */
import { Component } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { RingType } from './rings';

export class CKnifeInit extends Component {
  init(_player: CEntityPlayer, _type: RingType): void {}
}
