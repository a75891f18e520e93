/** Brings the popups; each opens by its name. */
import { definePrefab, register } from '../engine';
import { buildModal, buildShare, modalPictures, sharePictures } from './dialogs';
import { PanelModal } from './PanelModal';
import { PanelShare } from './PanelShare';

export function registerPanels(): void {
  register('PanelModal', PanelModal);
  register('PanelShare', PanelShare);
  definePrefab(PanelModal.prefabPath, [modalPictures.need], buildModal);
  definePrefab(PanelShare.prefabPath, [sharePictures.need], buildShare);
}
