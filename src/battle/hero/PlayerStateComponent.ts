/** What props do to the hero: strong state and boost of the second weapon. Also shows the props' captions. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { HeroState, PropType } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import { type Action, act, Component } from '../../engine';
import type { EntityProp } from '../map/EntityProp';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

const CAPTION_HEIGHT = 70;

export class PlayerStateComponent extends Component {
  /** Either `Normal` or `StrongIII`, the strong state. */
  state: HeroState = HeroState.Normal;
  /** Whether a prop boosts the second weapon. */
  dwStrong = false;
  private player!: CEntityPlayer;

  init(player: CEntityPlayer): void {
    this.player = player;
    this.state = HeroState.Normal;
    this.node.events<HeroEvents>().on('prop', this.getProp, this);
  }

  private getProp(prop: EntityProp): void {
    const kind = prop.propId;
    GValue.EntityWorld.removeProp(prop);
    this.onProp(kind);
  }

  /** `seconds`: how long the prop works, unless it already has more time left; -1 for its usual duration. */
  onProp(kind: PropType, seconds = -1): void {
    if (kind === PropType.Strong) this.changeState(HeroState.StrongIII);
    else if (kind === PropType.DWStrong) this.setDWStrong(true);
    GValue.PropMgr.addProp(kind, seconds);
    this.showCaption(
      `prop_f_${kind}`,
      act.together(riseAndGrow({ frames: 8, y: 5, scale: 1.46 }), act.fadeTo(8 * frameTime, 0)),
    );
  }

  updateGameLogic(): void {
    const props = GValue.PropMgr;
    if (!props) return;
    if (this.state === HeroState.StrongIII && !props.hasProp(PropType.Strong)) this.changeState(HeroState.Normal);
    if (this.dwStrong && !props.hasProp(PropType.DWStrong)) this.setDWStrong(false);
  }

  private changeState(state: HeroState): void {
    this.state = state;
    this.node.events<HeroEvents>().emit('updateState', state);
  }

  setDWStrong(on: boolean): void {
    this.dwStrong = on;
    this.player.enterDWStrong(on);
  }

  playDWMechaInviciableFontAct(): void {
    this.showCaption(
      'invicible',
      act.sequence(
        act.together(riseAndGrow({ frames: 6, y: 5, scale: 1.46 }), act.fadeTo(6 * frameTime, 51)),
        act.fadeTo(4 * frameTime, 0),
      ),
    );
  }

  /** Shows a caption that jumps up and then disappears by the action `leave`, and a flash that spreads over it. */
  private showCaption(frame: string, leave: Action): void {
    const captionLayer = this.node.child('blast') ?? addNode(this.node, 'blast', { y: CAPTION_HEIGHT });
    const caption = addImage(captionLayer, frame, { scale: 0.94 });
    caption.run(riseAndGrow({ frames: 4, y: 3, scale: 1.2 }), leave, act.destroySelf);

    const flash = addImage(captionLayer, 'pa1_3');
    flash.run(act.together(act.scaleTo(10 * frameTime, 2.5, 0.36), act.fadeTo(10 * frameTime, 0)), act.destroySelf);
  }
}

const riseAndGrow = ({ frames, y, scale }: Record<'frames' | 'y' | 'scale', number>) =>
  act.together(act.moveTo(frames * frameTime, 0, y), act.scaleTo(frames * frameTime, scale));
