/** The knives of one of the hero's rings, in the order of their slots. */
import { Enum_Audio } from '../../common/CommonEnum';
import { Component, type Node } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { addPicture } from '../world/picture';
import { CEntityKnife } from './CEntityKnife';
import type { KnifeEvents, RingEvents, SkinEvents } from './events';
import type { RingType } from './rings';

/** Ring radius for which the picture of the strong aura is drawn. */
const AURA_RADIUS = 130;

export class CPlayerKnivesComponent extends Component {
  type: RingType = 1;
  player!: CEntityPlayer;
  /** The knife at place i of n holds slot i. */
  readonly knives: Node[] = [];
  /** The list has changed since the ring was last laid out. */
  isDirty = false;
  strongNode: Node | null = null;
  startGame = false;

  init(player: CEntityPlayer, type: RingType = 1): void {
    this.player = player;
    this.type = type;
    const events = this.node.events<RingEvents>();
    events.on('startGame', this.onStartGame, this);
    events.on('enterStrong', this.enterStrong, this);
    events.on('addKnife', this.addKnife, this);
    events.on('reduceKnife', this.reduceKnife, this);
    events.on('resetDirty', this.resetDirty, this);
  }

  private onStartGame(): void {
    this.startGame = true;
  }

  override update(): void {
    for (const knife of this.knives) knife.events<KnifeEvents>().emit('startChangeToAttack');
  }

  addKnife(knife: Node): void {
    if (!this.knives.includes(knife)) {
      this.knives.push(knife);
      knife.events<KnifeEvents>().emit('updateOwner', this);
      this.changeSkin(knife);
      this.isDirty = true;
    }
    this.fitAura();
  }

  reduceKnife(knife: Node): void {
    const index = this.knives.indexOf(knife);
    if (index >= 0) this.knives.splice(index, 1);
    this.isDirty = true;
    this.fitAura();
  }

  /** Tells each knife its slot; gives the number of knives. */
  emitAllKnivesCountChange(): number {
    const { knives } = this;
    knives.forEach((knife, index) => {
      knife.events<KnifeEvents>().emit('updateCount', [index, knives.length]);
    });
    return knives.length;
  }

  resetDirty(): void {
    this.isDirty = false;
  }

  emitAllKnivesChangeSkin(): void {
    for (const knife of this.knives) this.changeSkin(knife);
  }

  private changeSkin(knife: Node): void {
    knife.get(CEntityKnife)?.skinNode.events<SkinEvents>().emit('changeSkin', this.player.knifeImage);
  }

  /** The aura of the strong hero, with its sound. */
  enterStrong(on: 0 | 1): void {
    if (!on || this.strongNode) GAudio.stopSoundByName(Enum_Audio.strong);
    if (!on) {
      this.strongNode?.destroy();
      this.strongNode = null;
      return;
    }
    if (!this.strongNode) {
      this.strongNode = addPicture(this.node, 'strong', 1);
      this.fitAura();
    }
    GAudio.playSound(Enum_Audio.strong);
  }

  /** The hero learns the ring's new radius only in its next tick: until then the aura shows the one before. */
  private fitAura(): void {
    if (!this.strongNode) return;
    const scale = this.player.ring(this.type).radius / AURA_RADIUS;
    this.strongNode.scaleX = scale;
    this.strongNode.scaleY = scale;
  }
}
