/** The encrypted messages between the game and the login server. */

/** Kinds of messages: those with `_U` are for the server, those with `_D` are for the game. */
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
  /** Id of the player, set when the message is sent. */
  readonly openId: string;
}
/** The text that is sent has the fields in this order. */
const makeMessage = <T extends object>(msgId: number, own: T): Message & T => ({ msgId, openId: '', ...own });

export const UserInfoData = { nickName: '', avatarUrl: '', gender: 0, country: '', province: '', city: '' };

// --- Messages to the server, with default values. The game's code uses only `LoginMsg`

export const LoginMsg = makeMessage(Enum_Net_MsgId.Login_U, { code: '', version: 0 });
export const FormMsg = makeMessage(Enum_Net_MsgId.Form_U, {});
export const InfoMsg = makeMessage(Enum_Net_MsgId.UserInfo_U, UserInfoData);
export const RankMsg = makeMessage(Enum_Net_MsgId.Rank_U, {});
export const ScoreMsg = makeMessage(Enum_Net_MsgId.Score_U, { tier: 1, galaxy: 1 });
export const AdShareMsg = makeMessage(Enum_Net_MsgId.ADShare_U, {
  type: 1,
  adCount: '',
  adTime: 0,
  shareCount: '',
  shareTime: 0,
});

export type ServerResponse = Readonly<Record<string, unknown>>;
export const objectOrNull = (value: unknown): ServerResponse | null =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as ServerResponse) : null;
