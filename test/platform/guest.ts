/** Runs the game with a simulated mini-game host, which calls back later. */
import { afterEach, beforeEach, expect, vi } from 'vitest';
import { SimulatedHost } from '../../sandbox/shared/host';
import { Enum_Channel, Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import type { Engine } from '../../src/engine';
import { GSDK } from '../../src/platform/GSDK';
import { startHeadlessGame } from '../support/run';

interface Guest {
  engine: Engine;
  wx: SimulatedHost;
  /** Runs the game for some seconds, and lets the host call back. */
  runSeconds(time: number): Promise<void>;
  /** Everything that was written to the console. */
  printed(): string;
}

/** Tests put this word into ids, login codes and stored values that must not be written to the console. */
const SECRET = /secret/;

/** Call this once in a test file. The returned object gets a new game and a new host for each test. */
export function simulateHosts(...hosts: ('wx' | 'qq')[]): Guest {
  const guest = {} as Guest;
  const { environment, channel } = GConfig;
  const written = { ...settings.host };

  guest.runSeconds = async (time) => {
    for (let i = Math.ceil(time * 10); i > 0; i--) {
      await new Promise((done) => setTimeout(done));
      for (let tick = 0; tick < 6; tick++) guest.engine.step(1 / 60);
    }
  };
  const levels = ['error', 'warn', 'log'] as const;
  guest.printed = () => levels.flatMap((level) => vi.mocked(console[level]).mock.calls.flat()).join('\n');

  beforeEach(() => {
    guest.engine = startHeadlessGame();
    guest.wx = new SimulatedHost();
    const phone = { screenWidth: 360, screenHeight: 640, platform: 'android', version: '8.0.0' };
    guest.wx.system = { ...phone, SDKVersion: '2.30.0' };
    guest.wx.publish(...hosts);
    Object.assign(GConfig, { environment: Enum_EnvironmentType.Publish, channel: Enum_Channel.WeiXin });
    settings.log = true;
    for (const level of levels) vi.spyOn(console, level).mockImplementation(() => {});
  });
  afterEach(() => {
    const printed = guest.printed();
    vi.restoreAllMocks();
    guest.wx.withdraw(...hosts);
    Object.assign(GConfig, { environment, channel });
    Object.assign(settings.host, written);
    Object.assign(GSDK, { gameSdk: null, isAdverReady: false });
    expect(printed).not.toMatch(SECRET);
  });
  return guest;
}
