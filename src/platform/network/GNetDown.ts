/** Handles responses of the login server. */
import { GValue } from '../../common/GValue';
import { InviteData } from '../../config/records/upgrades';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { Enum_Net_MsgId, objectOrNull, type ServerResponse } from './messages';

/** The next `finishLogin` calls this. If several logins are pending, only the last callback is kept. */
let onLogin: (() => void) | null = null;
export function setLoginCallback(callback: (() => void) | null): void {
  onLogin = callback;
}

function finishLogin(id: unknown): void {
  if (typeof id === 'string' && id !== '') TData.saveUserID(id);
  const callback = onLogin;
  onLogin = null;
  callback?.();
}

export const GNetDown = {
  deal(answer: ServerResponse): void {
    if (answer.msgId === Enum_Net_MsgId.Error_D) this.f_deal_error(answer);
    else this.f_deal_msg(answer.msgId, answer);
  },

  f_deal_msg(msgId: unknown, answer: ServerResponse): void {
    if (msgId === Enum_Net_MsgId.Login_D) finishLogin(answer.openId);
  },
  f_deal_error({ errorMsg }: ServerResponse): void {
    if (typeof errorMsg === 'string' && errorMsg !== '') GFunc.showFloatTips(errorMsg);
  },

  deal_msg_login(answer: unknown): void {
    const login = objectOrNull(answer);
    if (login) finishLogin(login.openid);
  },

  /** Shows the list of invited friends, but only on the home screen. */
  dealInviteListMsg(list: unknown): void {
    if (!Array.isArray(list)) return;
    const friends = list.flatMap((entry) => {
      const row = objectOrNull(entry);
      if (!row) return [];
      const friend = new InviteData();
      friend.loadData(row);
      return friend;
    });

    GFunc.createPrefabByName('PanelInvite', GValue.PanelParent, (panel) => {
      const isInStage = GValue.EntityWorld?.m_gameClick;
      if (isInStage) panel?.onExit();
      else panel?.create(friends);
    });
  },
};
