/** The pictures of the ally offer. */
import { Pictures } from '../common/widgets/parts';

export const friendUI = new Pictures('images/friend/package_panelFriend', {
  bg: [120, 120],
  friend_title: [420, 90],
  friend_font: [480, 40],
  friend_btn: [320, 116],
  icon_ad: [60, 44],
  icon_share: [56, 56],
  gold: [72, 72],
  add: [44, 44],
  equal: [44, 44],
  edge: [104, 104],
  friend: [76, 76],
  big: [140, 140],
  arrow: [40, 40],
});
