/** What passes between the game and the login server as enciphered messages. */
import { GConfig } from '../../config/GConfig';

/** `_U` goes to the server, `_D` comes from it. */
export const Enum_Net_MsgId = {
  Error_D: 1000,
  Login_U: 1100,
  Login_D: 1101,
  UserInfo_U: 1102,
  UserInfo_D: 1103,
  Form_U: 1104,
  Form_D: 1105,
  Rank_U: 1206,
  Rank_D: 1207,
  Score_U: 1208,
  Score_D: 1209,
  ADShare_U: 1210,
  ADShare_D: 1211,
} as const;

/** The order of the members is that of the text. */
export interface Message {
  readonly msgId: number;
  /** The player; filled in when it is sent. */
  readonly openId: string;
}
export const loginMsg = (code: string): Message & { code: string; version: number } => ({
  msgId: Enum_Net_MsgId.Login_U,
  openId: '',
  code,
  version: GConfig.VersionCode,
});

/** An answer, read from a text that anybody may have written: a JSON object, or nothing. */
export type Answer = Readonly<Record<string, unknown>>;
export const asObject = (value: unknown): Answer | null =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Answer) : null;
