import { AtlasImages } from '../common/widgets/parts';

export const friendUI = new AtlasImages('images/friend/package_panelFriend', [
  'bg',
  'friend_title',
  'friend_font',
  'friend_btn',
  'icon_ad',
  'icon_share',
  'gold',
  'add',
  'equal',
  'edge',
  'friend',
  'big',
  'arrow',
]);

export const overUI = new AtlasImages('images/gameUI/package_over', [
  'icon10',
  'gg2',
  'over1',
  'rays',
  'fail',
  'power',
  'f4',
  'lvBg',
  'boss',
  'bg1',
  'bg2',
  'bg1_lost',
  'bg2_lost',
  'f1',
  'f2',
  'gold1',
  'gold2',
  'goldlight2',
  'b_get',
  'b_get0',
  'b_get3',
  'b_free3',
  'b_get10',
  'light0',
  'times3',
  'times10',
]);

export const newUI = new AtlasImages('images/gameUI/package_new', ['t2']);
