import { AtlasImages } from '../../common/widgets/parts';

export const inviteUI = new AtlasImages('images/panel/invite/package_invite', [
  'panel',
  'row',
  'head',
  'getted',
  'claim',
  'invite',
  'close',
]);
