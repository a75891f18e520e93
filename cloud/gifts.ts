/** The game's programs on the servers of its mini-game host. Each is a plain function that is handed what the host's cloud
 *  offers; the packages around them belong to the host. */

/** The day's gifts of one player, as they stand in storage. */
interface Gifts {
  receiveRecords: { fromOpenid: string; time: number }[];
  sendCount: number;
}
interface Entry {
  readonly key: string;
  readonly value: string;
}
export interface Cloud {
  /** Who called. */
  readonly openid: string;
  getFriendUserStorage(keys: readonly string[]): Promise<readonly { openid: string; kv_list: readonly Entry[] }[]>;
  setFriendUserStorage(openid: string, entries: readonly Entry[]): Promise<{ errcode: number }>;
}

/** A giver whose count is above this gives no more today. */
const MOST = 20;

/** "Sat Dec 19 2026": each day has records of its own. */
const today = (now: Date) => now.toDateString();

export const getOpenId = (event: unknown, { openid }: Pick<Cloud, 'openid'>) => ({ event, openid });

/** The host has opened the sealed value on the way here. */
export const getUserInteractiveStorage = (
  event: { readonly userInteractive: { readonly data: unknown } },
  { openid }: Pick<Cloud, 'openid'>,
) => ({ data: event.userInteractive.data, openid });

/** Whether a player may give a friend stamina now; if so, it is written down for both. Nothing when that cannot be told. */
export async function checkInteractiveData(input: string, cloud: Cloud, now = new Date()): Promise<string | undefined> {
  try {
    return JSON.stringify({ ret: await give(parsed<{ toUser: string }>(input, 'the request').toUser, cloud, now) });
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    return undefined;
  }
}

async function give(friendId: string, cloud: Cloud, now: Date): Promise<boolean> {
  // both records would be one, and the second write would wipe out the receipt
  if (friendId === cloud.openid) return false;
  const key = today(now);
  const players = await cloud.getFriendUserStorage([key]);
  const entriesOf = (openid: string) => players.find((player) => player.openid === openid)?.kv_list;
  const [friendEntries, giverEntries] = [entriesOf(friendId), entriesOf(cloud.openid)];
  if (!friendEntries) return false;
  if (!giverEntries) throw new Error('the list lacks the giver');
  const [friend, giver] = [read(friendEntries), read(giverEntries)];
  const hasGiven = friend.receiveRecords.some(({ fromOpenid }) => fromOpenid === cloud.openid);
  if (hasGiven || giver.sendCount > MOST) return false;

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

function read(entries: readonly Entry[]): Gifts {
  const text = entries.at(-1)?.value;
  return text ? parsed(text, 'the record of the day') : { receiveRecords: [], sendCount: 0 };
}

/** A fault names what cannot be read, never what stands there: that would write players' ids to the log. */
function parsed<T>(text: string, name: string): T {
  try {
    return JSON.parse(text);
  } catch {
    throw new Error(`${name} is no JSON`);
  }
}
