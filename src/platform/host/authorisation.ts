/** Gets the player's name and image from the host. The player must have allowed this in the host's settings, or tap a
 *  button that the host shows over the game. */
import type { Device } from './device';
import { type AuthorisationResult, type Box, type Host, type HostButton, inNextTick, type UserInfo } from './host';

/** An invisible button of the host, which asks for the player's name when it is tapped. */
class TapButton {
  private button: HostButton<AuthorisationResult> | null = null;
  private onTap: ((result: AuthorisationResult) => void) | null = null;

  /** Creates the button if necessary, and shows it. An existing button keeps its `box` and `color`. */
  show(host: Host, box: Box, color: string, tapped: (result: AuthorisationResult) => void): void {
    const look = { backgroundColor: '#00000000', color, fontSize: 20, textAlign: 'center', lineHeight: box.height };
    this.button ??= host.createUserInfoButton?.({ type: 'text', text: '', style: { ...box, ...look } }) ?? null;

    const { button } = this;
    if (!button) return;

    if (this.onTap) button.offTap?.(this.onTap);
    this.onTap = (result) => inNextTick(() => tapped(result));
    button.show();
    button.onTap?.(this.onTap);
  }
  hide(): void {
    this.button?.hide();
  }
}

export class UserAccess {
  /** Whether the host has given the game the player's data, such as the name. */
  granted = false;
  private readonly fullScreenButton = new TapButton();
  private readonly smallButton = new TapButton();

  constructor(
    private readonly host: Host,
    private readonly device: Device,
    private readonly storeInfo: (info: UserInfo) => void,
  ) {}

  private grantAndStoreInfo(info: UserInfo = {}): void {
    this.granted = true;
    this.storeInfo(info);
  }

  /** Calls `allowed` if the host gives the player's name without asking the player, otherwise `notAllowed`. */
  fetchNameIfAllowed(allowed: () => void, notAllowed: () => void): void {
    const fail = () => inNextTick(notAllowed);
    const onUserInfo = ({ userInfo }: { readonly userInfo?: UserInfo }) => {
      if (!userInfo) return fail();
      inNextTick(() => {
        this.grantAndStoreInfo(userInfo);
        allowed();
      });
    };

    const { host } = this;
    const onSettings = ({ authSetting }: { readonly authSetting?: Readonly<Record<string, boolean>> }) => {
      if (authSetting?.['scope.userInfo'] && host.getUserInfo) host.getUserInfo({ success: onUserInfo, fail });
      else fail();
    };

    if (host.getSetting) host.getSetting({ success: onSettings, fail });
    else fail();
  }

  /** Shows an invisible button over the whole screen. When it is tapped, the host asks for the player's name. */
  showFullScreenButton(done: () => void, failed?: () => void): void {
    const { screenWidth: width, screenHeight: height } = this.device.system;
    const textColor = '#ffffff';
    this.fullScreenButton.show(
      this.host,
      { left: 0, top: 0, width, height },
      textColor,
      ({ encryptedData, userInfo }) => {
        this.fullScreenButton.hide();
        const hasRefused = !encryptedData;
        if (hasRefused) return failed?.();
        this.grantAndStoreInfo(userInfo);
        done();
      },
    );
  }

  /** Shows a small invisible button near the left edge until the player taps it and agrees. */
  showSmallButton(): void {
    const { scale, system } = this.device;
    const [left, top] = [13 * scale.x, system.screenHeight / 2 + 4 * scale.y];
    const box = { left, top, width: 72 * scale.y, height: 72 * scale.x };
    this.smallButton.show(this.host, box, '#000000', ({ encryptedData, userInfo }) => {
      const hasRefused = !encryptedData;
      if (hasRefused) return;
      this.grantAndStoreInfo(userInfo);
      this.smallButton.hide();
    });
  }
}
