/** Sends reports to the developer's server, and receives the time, reward offers, shares and parameters from it. */
import type { Enum_GuideStep, Enum_Loading, Enum_ReportErr } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { settings } from '../common/settings';
import { GConfig } from '../config/GConfig';
import { addParameterIfUsable, isId, isOfferRow } from '../config/parameters';
import type { Row } from '../config/records/table';
import { ADShareData, ShareData } from '../config/records/upgrades';
import { TData } from '../save/TData';
import { addAdShareData, addShareData, initParam as readShareParameters } from './rewardPoints';
import { post } from './server';

/** The server expects the fields in this order. */
interface ReportRecord {
  gameId: number;
  /** Id of the player; "" if it is not known. */
  userId: string;
  registerTime: number;
  reportId: string;
  level: number;
  cid: string;
}

/** A report that doesn't arrive is lost. */
function sendReport(...id: (string | number)[]): void {
  const record: ReportRecord = {
    gameId: settings.game,
    userId: TData.getUserID(),
    registerTime: TData.getRegisterTime(),
    reportId: id.join('-'),
    level: TData.getStage(),
    cid: settings.channelId,
  };
  post('/report', record, () => {});
}

type ServerResponse = Readonly<Record<string, unknown>>;

function parseResponse(text: string | null): ServerResponse | null {
  try {
    const response: unknown = JSON.parse(text ?? '');
    return typeof response === 'object' && !Array.isArray(response) ? (response as ServerResponse | null) : null;
  } catch {
    return null;
  }
}

/** The usable rows of a list from the server. All others are logged. */
function usableRows(list: unknown, isUsable: (row: Row) => boolean): Row[] {
  if (!Array.isArray(list)) return [];
  return list.filter((row) => {
    const usable = isUsable(row ?? {});
    if (!usable) KVTools.error('remote row refused:', JSON.stringify(row));
    return usable;
  });
}

let appliesParametersAtOnce = true;
let latestResponse: ServerResponse | null = null;

export const LMReport = {
  /** Requests the server's time and parameters. If `apply` is false, the parameters wait for a call of `dealParam`. */
  initParam(apply = true, succeeded?: () => void, failed?: () => void) {
    appliesParametersAtOnce = apply; // also for earlier requests that are still pending
    post('/manager/getConfig', { app: 'tolvane' }, (text) => {
      const response = parseResponse(text);
      if (!response) return failed?.(); // the request has failed, or the response is no JSON object

      const { curServerTime } = response;
      const time = typeof curServerTime === 'string' ? Number(curServerTime) : curServerTime;
      if (typeof time === 'number' && Number.isFinite(time) && time > 0) TData.timeStamp = time;

      // called first: it may add stamina for the time away, which is calculated with the old parameters
      succeeded?.();
      latestResponse = response;
      if (appliesParametersAtOnce) this.dealParam();
    });
  },

  /** Applies the valid rows of the latest response: offers of reward points, contents of shares, global parameters. */
  dealParam(): void {
    const keyOfThisVersion = `trade_${GConfig.Version_Num}`;
    const parameters = latestResponse?.[keyOfThisVersion] as ServerResponse | null | undefined;
    if (!parameters) return;

    for (const row of usableRows(parameters.advershare, isOfferRow)) {
      const offer = new ADShareData();
      offer.loadData(row);
      addAdShareData(offer);
    }

    for (const row of usableRows(parameters.share, ({ id }) => isId(id))) {
      const share = new ShareData();
      share.loadData(row);
      addShareData(share);
    }

    if (!Array.isArray(parameters.global)) return;
    for (const row of parameters.global) addParameterIfUsable(row ?? {});

    // both read the parameters that were just added
    readShareParameters();
    GValue.initCommonValue(GConfig);
  },

  sendLogin: () => sendReport('01'),
  sendOnline: () => sendReport('02'),
  sendLoading: (step: Enum_Loading) => sendReport('04-00', step),
  sendGuide: (step: Enum_GuideStep) => sendReport('04-01', step),
  sendShareOut: (point: number, row: number) => sendReport('05-00', point, row),
  sendShareIn(point: number, image: number, tag: string): void {
    KVTools.warn(`分享进--${point}`, image, tag);
    sendReport('05-01', point, image, tag);
  },
  sendVideoShow: (point: number) => sendReport('06-00', point),
  sendVideoFinish: (point: number) => sendReport('06-02', point),
  sendDieInfo: (stage: number, deaths: number) => sendReport('20', stage, deaths),
  sendStageFail: (stage: number) => sendReport('21', stage),
  sendWeaponLev: (stage: number, main: number, weapon: number, level: number) =>
    sendReport('22', stage, main, weapon, level),
  sendAdverCount: (total: number) => sendReport('23', total),
  sendSaveDataErr: (key: string) => sendReport('9999', key),
  sendGameErr(id: Enum_ReportErr): void {
    KVTools.log(`游戏错误--${id}`);
    sendReport('9998', id);
  },
};
