/** What passes between the game and the login server as enciphered messages. */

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

export interface Message {
  readonly msgId: number;
  /** The player; filled in when it is sent. */
  readonly openId: string;
}
/** The order of the members is that of the text. */
const message = <T extends object>(msgId: number, own: T): Message & T => ({ msgId, openId: '', ...own });

export const UserInfoData = { nickName: '', avatarUrl: '', gender: 0, country: '', province: '', city: '' };

// --- All that can be told to the server, as it is when nothing is known. So far the game only logs in

export const LoginMsg = message(Enum_Net_MsgId.Login_U, { code: '', version: 0 });
export const FormMsg = message(Enum_Net_MsgId.Form_U, {});
export const InfoMsg = message(Enum_Net_MsgId.UserInfo_U, UserInfoData);
export const RankMsg = message(Enum_Net_MsgId.Rank_U, {});
export const ScoreMsg = message(Enum_Net_MsgId.Score_U, { tier: 1, galaxy: 1 });
export const AdShareMsg = message(Enum_Net_MsgId.ADShare_U, {
  type: 1,
  adCount: '',
  adTime: 0,
  shareCount: '',
  shareTime: 0,
});

/** An answer, read from a text that anybody may have written: a JSON object, or nothing. */
export type Answer = Readonly<Record<string, unknown>>;
export const asObject = (value: unknown): Answer | null =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Answer) : null;
