/** This code never runs: the compiler checks that popups don't accept arguments that were mixed up. */
import type { Gold, Stamina } from '../../src/common/amounts';
import type { Accept, Content, Decline, Title } from '../../src/common/answers';
import type { ConfigFriendData } from '../../src/config/records/upgrades';
import type { Node } from '../../src/engine';
import { openPopup } from '../../src/home/popups';
import { GFunc } from '../../src/services/GFunc';
import type { Popups } from '../../src/services/popupTypes';

/**
 * Each directive demands a type error in the call right below it. If a changed signature accepts
 * the mixed-up order, the directive has nothing to suppress and the compiler reports the directive
 * itself. A call therefore has to stay directly under its directive. The parameters only supply
 * values of the distinct types, such as `Gold` and `Stamina`: `PanelOver` gets them in the wrong
 * order, and one call of `PanelModal` gets decline before accept.
 */
export function swapped(
  home: Popups,
  parent: Node,
  gold: Gold,
  stamina: Stamina,
  stage: number,
  closed: () => void,
  title: Title,
  content: Content,
  accept: Accept,
  decline: Decline,
  friend: ConfigFriendData,
): void {
  // @ts-expect-error
  home.PanelOver.create(true, stamina, gold);
  // @ts-expect-error
  home.PanelYearGift.create(gold, stamina);
  // @ts-expect-error
  home.PanelOffline.init(2, stage, 1);
  // @ts-expect-error
  home.PanelPower.init(1, stage);
  // @ts-expect-error
  GFunc.createPrefabByName('PanelRevive', parent, (card) => card?.create(closed, true));
  // @ts-expect-error
  home.PanelRevive.create(true, accept, decline);
  // @ts-expect-error
  home.PanelFriend.init(friend, 1, decline, accept);
  // @ts-expect-error
  home.PanelShare.create(content, decline, accept);
  // @ts-expect-error
  home.PanelModal.create(content, title);
  // @ts-expect-error
  home.PanelModal.create(title, content, decline, accept);
  // @ts-expect-error
  openPopup('PanelGold', (card) => card.init(1, stage));
}
