/** Starts the engine for tests of the promotion, with stand-ins for the host, the gateway and the log server. */
import { readFileSync } from 'node:fs';
import { setImmediate } from 'node:timers/promises';
import { vi } from 'vitest';
import { gameListsResponse } from '../../sandbox/shared/games';
import { SimulatedHost } from '../../sandbox/shared/host';
import { settings } from '../../src/common/settings';
import type { Engine, HttpRequest } from '../../src/engine';
import { State } from '../../src/promotion/core/state';
import { QuilloData, type RecommendItem } from '../../src/promotion/QuilloData';
import { runSeconds, startHeadlessGame } from '../support/run';

export interface Promotion {
  readonly run: Engine;
  readonly wx: SimulatedHost;
  /** Bodies of all requests to the gateway, and of all logs. */
  readonly asked: Record<string, unknown>[];
  readonly logs: Record<string, unknown>[];
}

interface Given {
  stored?: Record<string, string>;
  /** The gateway's response; a number is a status without a body. */
  reply?: object | number;
  system?: 'Android' | 'iPhone';
}

export function preparePromotion({
  stored = {},
  reply = gameListsResponse(),
  system = 'Android',
}: Given = {}): Promotion {
  vi.stubGlobal('navigator', { userAgent: system });
  const asked: Promotion['asked'] = [];
  const logs: Promotion['logs'] = [];
  const answer = ({ url, body = '' }: HttpRequest) => {
    const record = JSON.parse(body) as Record<string, unknown>;
    if (url === 'https://log.example/recommend/') {
      logs.push(record);
      return { status: 200, text: '' };
    }
    if (url !== 'https://gateway.example/mv-ms-mini-recommend/recommend/show') return null;
    asked.push(record);
    return typeof reply === 'number' ? { status: reply, text: '' } : { status: 200, text: JSON.stringify(reply) };
  };
  const run = startHeadlessGame({
    stored,
    answer,
    read: (path) => (path.includes('quillo/') ? readFileSync(path) : null),
  });
  Object.assign(settings.promotion, { gateway: 'https://gateway.example', log: 'https://log.example', app: 'own' });
  Object.assign(QuilloData, new State());
  delete QuilloData.curBannerType;
  const wx = new SimulatedHost();
  vi.stubGlobal('wx', wx.offer);
  return { run, wx, asked, logs };
}

/** Waits for promises and for responses of the host, runs the game for `seconds`, and waits again. */
export async function passTime({ run }: Promotion, seconds = 1 / 60): Promise<void> {
  await setImmediate();
  runSeconds(run, seconds);
  await setImmediate();
}

export async function startPromotion(given?: Given): Promise<Promotion> {
  const promotion = preparePromotion(given);
  QuilloData.init('own', '1.00.04', 1002);
  await passTime(promotion);
  return promotion;
}

/** Makes a response of the gateway with a single list. */
export const replyWith = (type: number, contentBos: unknown, settings: object = {}) => ({
  info: { swith: 1, ...settings, recommendListBos: [{ type, contentBos }] },
});

/** Makes a promoted game. Unless `more` says otherwise, all players may see it. */
export const item = (appid: string, more: Partial<RecommendItem> = {}): RecommendItem => ({
  appid,
  hide: 1,
  gender: 0,
  ...more,
});

export const ids = (items: readonly RecommendItem[]) => items.map(({ appid }) => appid).join(' ');
