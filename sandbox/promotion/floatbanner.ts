/** `?promotion=floatbanner`: the narrow drawer with games. `right=1`: at the right edge of the screen. */
import { Quillo } from '../../src/promotion/Quillo';
import { openDrawer } from '../shared/drawer';

export default (options: URLSearchParams): Promise<void> => openDrawer(options, Quillo.createQuillo_FloatBanner);
