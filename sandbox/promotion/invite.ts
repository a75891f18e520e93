/** `?promotion=invite`: a popup that proposes a game which friends play. A real host can show these friends in it. */
import { QuilloData } from '../../src/promotion/QuilloData';
import { QuilloCreateInviteFriendPlayGame } from '../../src/promotion/widgets/InviteFriend';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  QuilloData.getQuilloInviteGameFilterDatas = (done) => done(QuilloData.moreDatas);
  QuilloCreateInviteFriendPlayGame(host);
}
