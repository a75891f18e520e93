import { Component } from '../../engine';
import type { CEntityKnife } from './CEntityKnife';
import type { SkinEvents } from './events';

export class CKnifeSkinCtrl extends Component {
  private knife!: CEntityKnife;

  init(knife: CEntityKnife): void {
    this.knife = knife;
    this.node.events<SkinEvents>().on('changeSkin', this.changeSkin, this);
  }

  changeSkin(frame: string): void {
    this.knife.changeSkin(frame);
  }
}
