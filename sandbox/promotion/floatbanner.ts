/** `?promotion=floatbanner`: the narrow drawer, whose games can scroll by themselves. `right=1`: at the right edge. */
import { Quillo } from '../../src/promotion/Quillo';
import { openDrawer } from '../shared/drawer';

export default (options: URLSearchParams): Promise<void> => openDrawer(options, Quillo.createQuillo_FloatBanner);
