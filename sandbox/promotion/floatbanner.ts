/** `?promotion=floatbanner`: the narrow drawer with games. `right=1`: at the right edge of the screen. */
import { Quillo } from '../../src/promotion/Quillo';
import { openDrawerPage } from '../shared/drawer';

export default (options: URLSearchParams): Promise<void> => openDrawerPage(options, Quillo.createQuillo_FloatBanner);
