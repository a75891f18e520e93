/** The home screen with the real popups, and a phone whose videos end when the test says so. */
import { vi } from 'vitest';
import { engine, type Node } from '../../src/engine';
import type { PanelBase } from '../../src/panel/PanelBase';
import { registerPanels } from '../../src/panel/register';

// before the stand-ins that the home tests bring
registerPanels();
export const { openHome, textOf } = await import('../home/fixture');

export const stored = () => JSON.parse(engine.storage.get('LastData') ?? '{}');

/** The open popup of that class, wherever it lies. */
export const popup = <T extends PanelBase>(type: new () => T): T | undefined =>
  engine.scenes.root.getAllInSubtree(type).find((panel) => panel.isValid);

/** From now on a video ends when `end` is called. */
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

export const shows = (node: Node) => node.active && node.opacity > 0;
