import { Component } from '../../engine';

/** A part of a pooled enemy. */
export class EnemyBaseComponent extends Component {
  /** Once per node, before anybody sees it: its components have not loaded yet. */
  preLoad(): void {}
}
