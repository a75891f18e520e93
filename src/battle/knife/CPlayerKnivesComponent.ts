/** The knives of one of the hero's rings, with the image of the main weapon, and with an aura in the strong state. */
import { Enum_Audio } from '../../common/CommonEnum';
import { addImage } from '../../common/widgets/parts';
import type { Node } from '../../engine';
import { GAudio } from '../../services/GAudio';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { CEntityKnife } from './CEntityKnife';
import type { RingEvents, SkinEvents } from './events';
import { KnifeList } from './KnifeList';
import { RingType } from './rings';

/** Radius of the ring that fits the aura's image at scale 1. */
const AURA_RADIUS = 130;

export class CPlayerKnivesComponent extends KnifeList {
  type: RingType = RingType.main;
  player!: CEntityPlayer;
  strongNode: Node | null = null;

  init(player: CEntityPlayer, type: RingType = RingType.main): void {
    this.player = player;
    this.type = type;
    const events = this.node.events<RingEvents>();
    events.on('enterStrong', this.enterStrong, this);
    events.on('addKnife', this.addKnife, this);
    this.listenToRingEvents();
  }

  override addKnife(knife: Node): void {
    if (!this.knives.includes(knife)) this.showCurrentSkin(knife);
    super.addKnife(knife);
    this.fitAura();
  }

  override reduceKnife(knife: Node): void {
    super.reduceKnife(knife);
    this.fitAura();
  }

  emitAllKnivesChangeSkin(): void {
    for (const knife of this.knives) this.showCurrentSkin(knife);
  }

  private showCurrentSkin(knife: Node): void {
    knife.get(CEntityKnife)?.skinNode.events<SkinEvents>().emit('changeSkin', this.player.knifeImage);
  }

  /** Shows or removes the aura of the strong state, with its sound. */
  enterStrong(on: 0 | 1): void {
    const aura = this.strongNode;
    if (!on) {
      GAudio.stopSoundByName(Enum_Audio.strong);
      aura?.destroy();
      this.strongNode = null;
      return;
    }

    if (aura) {
      // the sound may still be playing, and starts again below
      GAudio.stopSoundByName(Enum_Audio.strong);
    } else {
      this.strongNode = addImage(this.node, 'strong', { z: 1 });
      this.fitAura();
    }
    GAudio.playSound(Enum_Audio.strong);
  }

  /** Gives the aura the ring's radius. If a knife has just joined or left, this is still the radius from before. */
  private fitAura(): void {
    if (!this.strongNode) return;
    const scale = this.player.ring(this.type).radius / AURA_RADIUS;
    this.strongNode.scaleX = scale;
    this.strongNode.scaleY = scale;
  }
}
