/** `?promotion=float`: the wide drawer, with a shade; `right=1` at the right edge. */
import { Quillo } from '../../src/promotion/Quillo';
import { openDrawer } from '../shared/drawer';

export default (options: URLSearchParams): Promise<void> => openDrawer(options, Quillo.createQuilloUI_Float);
