/** For tests of popups: the home screen with the real popups, and videos that end when the test says so. */
import { vi } from 'vitest';
import { engine, type Node } from '../../src/engine';
import type { PanelBase } from '../../src/panel/PanelBase';
import { registerPanels } from '../../src/panel/register';

// must come first: otherwise the fixture of the home tests registers stand-ins for the popups
registerPanels();
export const { openHome, textOf } = await import('../home/fixture');

export const stored = () => JSON.parse(engine.storage.get('LastData') ?? '{}');

/** The open popup of this class, anywhere on the screen. */
export const popup = <T extends PanelBase>(type: new () => T): T | undefined =>
  engine.scenes.root.getAllInSubtree(type).find((panel) => panel.isValid);

/** Connects a stand-in for the app, whose videos end when `end` is called. */
export function startShell() {
  let answer = (_earned: boolean) => {};
  const shell = {
    isRewardedAdReady: () => true,
    showRewardedAd: vi.fn((done: (earned: boolean) => void) => {
      answer = done;
    }),
    showInterstitial: vi.fn(),
    showBanner: vi.fn(),
    hideBanner: vi.fn(),
  };
  vi.stubGlobal('adManager', shell);
  return { ...shell, end: (earned: boolean) => answer(earned) };
}

export const isShown = (node: Node) => node.active && node.opacity > 0;
