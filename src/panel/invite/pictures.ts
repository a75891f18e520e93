import { Pictures } from '../../common/widgets/parts';

export const inviteUI = new Pictures('images/panel/invite/package_invite', [
  'panel',
  'row',
  'head',
  'getted',
  'claim',
  'invite',
  'close',
]);
