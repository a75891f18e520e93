/** Functions for the servers of a mini-game host. `cloud` gives them the player's id, and access to saved records of
 *  the player and friends. The packages in which the functions run on the servers are not part of this project. */

/** The gifts that a player has received and sent on one day, as the host stores them. */
interface Gifts {
  receiveRecords: { fromOpenid: string; time: number }[];
  sendCount: number;
}
interface StoredEntry {
  readonly key: string;
  readonly value: string;
}
export interface Cloud {
  /** Id of the player whose game calls the cloud function. */
  readonly openid: string;
  getFriendUserStorage(
    keys: readonly string[],
  ): Promise<readonly { openid: string; kv_list: readonly StoredEntry[] }[]>;
  setFriendUserStorage(openid: string, entries: readonly StoredEntry[]): Promise<{ errcode: number }>;
}

/** A player whose `sendCount` is above this can't send any more gifts today. */
const MOST_GIFTS = 20;

/** Key of the record with a player's gifts of that day, like "Sat Dec 19 2026". */
const dayKey = (now: Date) => now.toDateString();

export const getOpenId = (event: unknown, { openid }: Pick<Cloud, 'openid'>) => ({ event, openid });

/** Returns data to the game that only the host can decrypt. The host does that before it calls this function. */
export const getUserInteractiveStorage = (
  event: { readonly userInteractive: { readonly data: unknown } },
  { openid }: Pick<Cloud, 'openid'>,
) => ({ data: event.userInteractive.data, openid });

/** Records a gift of stamina to a friend. Resolves with `{"ret":true}` if that worked. */
export async function checkInteractiveData(input: string, cloud: Cloud, now = new Date()): Promise<string | undefined> {
  try {
    const { toUser } = parseJson<{ toUser: string }>(input, 'the request');
    return JSON.stringify({ ret: await sendGift(toUser, cloud, now) });
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    return undefined;
  }
}

async function sendGift(friendId: string, cloud: Cloud, now: Date): Promise<boolean> {
  // giver and friend would have the same record, and the second write would undo the first
  if (friendId === cloud.openid) return false;

  const key = dayKey(now);
  const players = await cloud.getFriendUserStorage([key]);
  const entriesOf = (openid: string) => players.find((player) => player.openid === openid)?.kv_list;
  const friendEntries = entriesOf(friendId);
  const giverEntries = entriesOf(cloud.openid);
  if (!friendEntries) return false;
  if (!giverEntries) throw new Error('the list lacks the giver');

  const friend = readGifts(friendEntries);
  const giver = readGifts(giverEntries);
  const hasGiven = friend.receiveRecords.some(({ fromOpenid }) => fromOpenid === cloud.openid);
  if (hasGiven || giver.sendCount > MOST_GIFTS) return false;

  friend.receiveRecords.push({ fromOpenid: cloud.openid, time: now.getTime() });
  giver.sendCount++;
  const results = [
    await cloud.setFriendUserStorage(friendId, [{ key, value: JSON.stringify(friend) }]),
    await cloud.setFriendUserStorage(cloud.openid, [{ key, value: JSON.stringify(giver) }]),
  ];
  const isWritten = results.every(({ errcode }) => errcode === 0);
  if (!isWritten) console.error('fail');
  return isWritten;
}

function readGifts(entries: readonly StoredEntry[]): Gifts {
  const text = entries.at(-1)?.value;
  return text ? parseJson(text, 'the record of the day') : { receiveRecords: [], sendCount: 0 };
}

/** If the text is no JSON, the error doesn't quote it, because players' ids must not get into the log. */
function parseJson<T>(text: string, name: string): T {
  try {
    return JSON.parse(text);
  } catch {
    throw new Error(`${name} is no JSON`);
  }
}
