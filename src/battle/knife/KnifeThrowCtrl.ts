/** The flight of a dropped or thrown knife: it slides, spins, bounces and slows down until it lands. */
import { Component, type Vec2 } from '../../engine';
import type { CEntityKnife } from './CEntityKnife';

export class KnifeThrowCtrl extends Component {
  init(_knife: CEntityKnife, _speed: number, _direction: Vec2, _checkWalls = true): void {}
  updateGameLogic(_dt: number): void {}
}
