/** Sends encrypted messages and plain forms to the login server. Failed requests are not repeated, and responses that
 *  can't be read are ignored. */
import { settings } from '../../common/settings';
import { GConfig } from '../../config/GConfig';
import { engine } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { GNetDown } from './GNetDown';
import { type Message, objectOrNull } from './messages';

const MESSAGE_MS = 5000;
const FORM_MS = 10_000;
const NO_ADDRESS = 'no address of the login server';

/** Calls `done` only if the response has status 200, and `parse` can read it. */
function post(
  url: string,
  body: string,
  timeoutMs: number,
  parse: (text: string) => unknown,
  done: (value: unknown) => void,
) {
  const handle = (status: number, text: string) => {
    if (status !== 200) return;
    let value: unknown;
    try {
      value = parse(text);
    } catch {
      return;
    }
    done(value);
  };

  engine.request({ method: 'POST', url, body, timeoutMs }, handle, () => console.error('send_data--timeout'));
}

export const GNet = {
  sendData<M extends Message>(message: M): void {
    const text = JSON.stringify({ ...message, openId: TData.getUserID() });
    try {
      this.sendMsg(GFunc.encode(text));
    } catch (error) {
      // for example, `encode` fails if this build has no key for encryption
      console.error(error instanceof Error ? error.message : error);
    }
  },

  sendMsg(body: string): void {
    if (!GConfig.Url_Login) {
      console.error(NO_ADDRESS);
      return;
    }

    const parse = (text: string) => JSON.parse(GFunc.decode(text));
    post(GConfig.Url_Login, body, MESSAGE_MS, parse, (value) => {
      const response = objectOrNull(value);
      if (response) GNetDown.deal(response);
    });
  },

  sendMsgTR(
    endpoint: string,
    form: Readonly<Record<string, string | number>>,
    onResponse: (answer: unknown) => void,
  ): void {
    if (!settings.loginForms) {
      console.error(NO_ADDRESS);
      return;
    }

    const body = new URLSearchParams(Object.entries(form).map(([key, value]) => [key, String(value)])).toString();
    post(`${settings.loginForms}/${endpoint}`, body, FORM_MS, JSON.parse, onResponse);
  },

  sendMsg_Login(form: { code: string; version: string; inviteid: number }): void {
    this.sendMsgTR('login.action', form, GNetDown.deal_msg_login);
  },
  sendMsg_UpdateUserData(form: { openid: string; udata: string }): void {
    this.sendMsgTR('update.action', form, () => {});
  },
  sendMsg_InviteList(form: { openid: string; invitetype: number }): void {
    this.sendMsgTR('getinvitelist.action', form, GNetDown.dealInviteListMsg);
  },
  /** Calls `onDone` only if the server confirms the reward. */
  sendMsg_InviteReward(form: { openid: string; inviteopenid: string; invitetype: number }, onDone: () => void): void {
    this.sendMsgTR('invite.action', form, (answer) => {
      const ret = objectOrNull(answer)?.ret;
      if (ret !== undefined && Number.parseInt(String(ret), 10) === 0) onDone();
    });
  },
};
