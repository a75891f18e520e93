/** Gathers the functions of `services/func`, and some others, in one object for the other folders. */
import { decode, encode } from '../common/cipher';
import { getCurTime, getCurTimestamp } from '../common/clock';
import * as screen from '../common/screen';
import * as texts from '../common/texts';
import { preLoadMap } from '../config/files';
import * as battle from './func/battle';
import * as directions from './func/directions';
import * as goldFlight from './func/goldFlight';
import * as heroDisplay from './func/heroDisplay';
import * as loading from './func/loading';
import * as mainMap from './func/mainMap';
import * as offlineGold from './func/offlineGold';
import * as previews from './func/previews';
import * as purchase from './func/purchase';
import * as renewal from './func/renewal';
import * as rewards from './func/rewards';
import * as stamina from './func/stamina';
import * as touch from './func/touch';
import * as upgrades from './func/upgrades';
import * as popups from './popups';

export const GFunc = {
  getCurTime,
  getCurTimestamp,
  encode,
  decode,
  preLoadMap,
  ...screen,
  ...texts,
  ...loading,
  ...renewal,
  ...popups,
  ...directions,
  ...touch,
  ...stamina,
  ...offlineGold,
  ...upgrades,
  ...mainMap,
  ...goldFlight,
  ...rewards,
  ...purchase,
  ...heroDisplay,
  ...previews,
  ...battle,
};
