/** `?promotion=invite`: the card that proposes a game which friends play. The host would draw them into its dark field. */
import { QuilloData } from '../../src/promotion/QuilloData';
import { QuilloCreateInviteFriendPlayGame } from '../../src/promotion/widgets/InviteFriend';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  QuilloData.getQuilloInviteGameFilterDatas = (done) => done(QuilloData.moreDatas);
  QuilloCreateInviteFriendPlayGame(host);
}
