/** Nothing here runs: the compiler checks that a popup refuses swapped arguments. */
import type { Gold, Stamina } from '../../src/common/amounts';
import type { Node } from '../../src/engine';
import { openHeld } from '../../src/home/popups';
import { GFunc } from '../../src/services/GFunc';
import type { Popups } from '../../src/services/popupTypes';

export function swapped(
  home: Popups,
  parent: Node,
  gold: Gold,
  stamina: Stamina,
  stage: number,
  closed: () => void,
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
  openHeld('PanelGold', (card) => card.init(1, stage));
}
