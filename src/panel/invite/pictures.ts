/** The pictures of the invitation panel. */
import { Pictures } from '../../common/widgets/parts';

export const inviteUI = new Pictures('images/panel/invite/package_invite', {
  panel: [620, 900],
  row: [500, 92],
  head: [72, 72],
  getted: [110, 72],
  claim: [128, 62],
  invite: [330, 110],
  close: [92, 92],
});
