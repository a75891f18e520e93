/** Opening the cards of the home screen. None opens twice at once, and none once a stage was started. */
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { engine, type Node } from '../engine';
import type { PanelBase } from '../panel/PanelBase';
import { GFunc } from '../services/GFunc';

const inFlight = new Set<string>();
const hasLeft = () => GValue.IsInGame || GValue.EntityWorld.m_gameClick;

/** Cards that come with the home screen: they load while it shows, so that a tap opens them at once. */
const held = ['PanelGold', 'PanelPower', 'PanelOffline', 'PanelPassStage', 'PanelAddProgram'] as const;
type Held = (typeof held)[number];

export function loadHeldCards(): void {
  for (const name of held) engine.assets.load('prefab', `prefab/ui/${name}`, () => {});
}

/** `failed` is told when it does not open. */
export function openHeld(name: Held, setUp: (card: never) => void, failed?: () => void): void {
  const path = `prefab/ui/${name}`;
  const open = () => {
    const node = engine.assets.loaded('prefab', path)?.instantiate();
    if (node) GValue.PanelParent.add(node);
    const card = node?.get(name) as PanelBase | null | undefined;
    if (!card) {
      node?.destroy();
      KVTools.error(`there is no ${name} to open`);
      return failed?.();
    }
    setUp(card as never);
    card.onEnter();
  };
  if (inFlight.has(name) || GValue.PanelParent.child(name)) return;
  if (engine.assets.loaded('prefab', path)) {
    open();
    return;
  }
  inFlight.add(name);
  const parent = GValue.PanelParent;
  engine.assets.load('prefab', path, () => {
    inFlight.delete(name);
    if (parent.isValid && !hasLeft()) open();
  });
}

export function openByName(name: string, parent: Node, setUp: (card: never) => void, failed?: () => void): void {
  GFunc.createPrefabByName(name, parent, (opened) => {
    const card = opened as PanelBase | null;
    if (!card) return failed?.();
    if (hasLeft()) card.onExit();
    else setUp(card as never);
  });
}
