/** Requests to the login server. All except the login are sent only if the player has an id. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import { TData } from '../../save/TData';
import { GSDK } from '../GSDK';
import { GNet } from './GNet';
import { setLoginCallback } from './GNetDown';
import { LoginMsg } from './messages';

export const GNetUp = {
  /** If the player has no id, `onReady` waits for a login, which needs a mini-game platform. */
  checkLogin(onReady: () => void): void {
    if (TData.getUserID()) onReady();
    else GSDK.initLogin((code) => this.sendLogin(code, onReady));
  },

  sendLogin(code: string, onLogin: (() => void) | null = null): void {
    setLoginCallback(onLogin);
    if (GConfig.isWx) {
      KVTools.warn('netup login = ');
      GNet.sendMsg_Login({ code, version: GConfig.Version_Num, inviteid: GValue.inviteId });
    } else GNet.sendData({ ...LoginMsg, code, version: GConfig.VersionCode });
  },

  sendUserData(): void {
    const openid = TData.getUserID();
    if (openid) GNet.sendMsg_UpdateUserData({ openid, udata: TData.getLastDataStr() });
  },
  sendInviteList(): void {
    const openid = TData.getUserID();
    if (openid) GNet.sendMsg_InviteList({ openid, invitetype: 0 });
  },
  /** Claims the reward for an invited friend. Calls `onDone` only if the server confirms it. */
  sendInviteReward(friendId: string, onDone: () => void): void {
    const openid = TData.getUserID();
    if (openid) GNet.sendMsg_InviteReward({ openid, inviteopenid: friendId, invitetype: 0 }, onDone);
  },
};
