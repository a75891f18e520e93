/** Places where a rewarded video earns something. */
import { type Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';

export const ADShareMgr = {
  /** What the reward point offers now. */
  getActualAdShare(_point: Enum_ADShare): Enum_AdShareType {
    return Enum_AdShareType.Ad;
  },
  preLoadAdver(_point: number): void {},
};
