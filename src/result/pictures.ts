/** The pictures of the ally offer, of a new weapon and of the result. */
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

export const overUI = new Pictures('images/gameUI/package_over', {
  icon10: [60, 60],
  gg2: [420, 110],
  over1: [420, 110],
  fail: [420, 110],
  power: [60, 60],
  f4: [330, 60],
  lvBg: [60, 60],
  boss: [56, 56],
  bg1: [1200, 580],
  bg2: [1200, 8],
  bg1_lost: [1200, 580],
  bg2_lost: [1200, 8],
  f1: [130, 36],
  f2: [100, 28],
  gold1: [64, 64],
  gold2: [110, 90],
  goldlight2: [160, 160],
  b_get: [330, 120],
  b_get0: [330, 120],
  b_get3: [330, 120],
  b_free3: [330, 120],
  b_get10: [330, 120],
  light0: [60, 120],
  times3: [90, 80],
  times10: [110, 80],
});

export const newUI = new Pictures('images/gameUI/package_new', { t2: [490, 795] });
