/** Contact between player and developer through the host: subscribe messages, customer service, club, feedback. */
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import type { Device } from './device';
import type { Host, HostButton } from './host';

/** Screen size for which the position of the club button was chosen. */
const DESIGN_SIZE = { width: 720, height: 1280 };

export class Service {
  private clubButton: HostButton | null = null;
  private feedBackBtn: HostButton | null = null;

  constructor(
    private readonly host: Host,
    private readonly device: Device,
  ) {}

  /** Asks whether the game may send messages to the player. On success, informs the service that sends them. */
  requestSubscribeMessage(slot: number, playerId: string): void {
    KVTools.log('start requestSubscribeMessage');
    if (!playerId) return;

    const { subscribe: server, subscribeGame: gameId, templates } = settings.host;
    const template = templates[slot - 1];
    if (!template || !server || !gameId) {
      KVTools.log('no subscribe messages');
      return;
    }

    const url = `${server}/mv-ms-pay/subscribe/receivemsg`;
    const data = { gameId, templateIds: [template], uid: playerId };
    this.host.requestSubscribeMessage?.({
      tmplIds: [template],
      success: () => {
        KVTools.log('subscribeData:', gameId, slot);
        this.host.request?.({ url, method: 'POST', data });
      },
    });
  }

  openCustomerServices(title: string): void {
    const { servicePicture } = settings.host;
    if (!title || !servicePicture) {
      KVTools.log('no service card');
      return;
    }

    this.host.openCustomerServiceConversation?.({
      showMessageCard: true,
      sendMessageTitle: title,
      sendMessageImg: servicePicture,
    });
  }

  setGameClubShow(on: boolean): void {
    this.clubButton ??= this.createClubButton();
    if (on) this.clubButton?.show();
    else this.clubButton?.hide();
  }
  private createClubButton(): HostButton | null {
    if (!this.device.hasAtLeastVersion('2.0.3')) return null;
    const { screenWidth: width, screenHeight: height } = this.device.system;
    const size = 0.0614 * width;
    const [left, top] = [(670 / DESIGN_SIZE.width) * width - size / 2, (285 / DESIGN_SIZE.height) * height - size];
    const style = { left, top, width: size, height: size };
    return this.host.createGameClubButton?.({ icon: 'green', style }) ?? null;
  }

  showFeedBackBtn(on: boolean): void {
    this.feedBackBtn ??= this.createFeedBackBtn();
    if (on) this.feedBackBtn?.show();
    else this.feedBackBtn?.hide();
  }
  private createFeedBackBtn(): HostButton | null {
    const image = settings.host.feedbackPicture;
    if (!image) {
      KVTools.log('no feedback button');
      return null;
    }

    const { scale, system } = this.device;
    // keep the crossed scales: the width uses the vertical scale, and the height the horizontal one
    const style = {
      left: system.screenWidth / 2 + 60 * scale.x,
      top: system.screenHeight / 2 + 80 * scale.y,
      width: 80 * scale.y,
      height: 80 * scale.x,
      textAlign: 'center',
    };

    KVTools.warn('反馈--', JSON.stringify(style));
    const button = this.host.createFeedbackButton?.({ type: 'image', image, style }) ?? null;
    if (!button) KVTools.error('feedBackBtn err');
    return button;
  }
}
