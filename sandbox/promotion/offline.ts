/** `?promotion=offline`: the popup for players who come back after some time, with the list "more games". */
import { QuilloData } from '../../src/promotion/QuilloData';
import { QuilloCreateOffline, type QuilloUI_Offline } from '../../src/promotion/widgets/Offline';
import { openPromotionPage } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openPromotionPage(options);
  QuilloData.offlineBannerDatas = QuilloData.moreDatas;
  QuilloCreateOffline(host, {
    callback: (node) => {
      const popup = node.components.find((component) => 'openWithAnim' in component) as QuilloUI_Offline;
      popup.after(0.5, () => popup.openWithAnim());
    },
  });
}
