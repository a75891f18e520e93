/** Opens the home screen with the game's own tables. Popups are stand-ins, unless a test registers the real ones. */
import { vi } from 'vitest';
import { Enum_AdShareType, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { Component, classNamed, definePrefab, engine, type Node, registerComponent, Sprite } from '../../src/engine';
import type { HomeUI } from '../../src/home/HomeUI';
import { registerHome } from '../../src/home/register';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { LastData } from '../../src/save/record';
import { GFunc } from '../../src/services/GFunc';
import { type Battle, openWorld } from '../support/battle';
import { loadRealTables } from '../support/tables';

/** The time at which the tests of the home screen begin, in seconds since 1970. */
export const NOW = new Date(2024, 0, 1, 12).getTime() / 1000;

type Closed = (kind: number) => void;
export interface OpenedPopup {
  name: string;
  args: unknown[];
  /** Closes a popup that is listed in `kinds` as a player would. */
  close(): void;
}
let openedPopups: OpenedPopup[] = [];

const kinds = { PanelLoginReward: 2, PanelYearGift: 3, PanelPassStage: 4 } as const;
for (const name of [...Object.keys(kinds), 'PanelOffline', 'PanelGold', 'PanelPower', 'PanelSetting']) {
  // a test may have registered the real popup before
  if (classNamed(name)) continue;
  const recordOpening = function (this: Component, ...args: unknown[]) {
    const close = () => {
      (args.at(-1) as Closed | undefined)?.(kinds[name as keyof typeof kinds]);
      this.node.destroy();
    };
    openedPopups.push({ name, args, close });
  };
  const type = class extends Component {
    static prefabPath = `prefab/ui/${name}`;
    init = recordOpening;
    create = recordOpening;
    onEnter(): void {}
    onExit(): void {
      this.node.destroy();
    }
  };
  registerComponent(name, type);
  definePrefab(type.prefabPath, [], (node) => {
    node.getOrAdd(type);
  });
}

export interface Home extends Battle {
  home: HomeUI;
  openedPopups: OpenedPopup[];
  frames(count: number): void;
  /** Touches the middle of the node. With `held` the finger stays down. */
  tap(node: Node, options?: { held: boolean }): void;
}

/** The text that a number made of images shows, with "?" for each missing image. */
export function textOf(holder: Node): string {
  const names: Record<string, string> = { pt: '.', add: '+', sub: '-' };
  const row = holder.child('PfNum/num')!.children.filter((glyph) => glyph.opacity > 0);
  const letters = row.map((glyph) => glyph.get(Sprite)!.frame?.name.split('_')[2] ?? '?');
  return letters.map((letter) => names[letter] ?? letter).join('');
}

interface Setup {
  record?: Partial<LastData>;
  /** What the result screen has left in `GValue`. */
  result?: Partial<typeof GValue>;
  /** How every offer is paid: with a video or a share. With `None` there are no offers. */
  offer?: Enum_AdShareType;
  css?: { x: number; y: number };
}

export function openHome({ record = {}, result = {}, offer = Enum_AdShareType.Ad, ...setup }: Setup = {}): Home {
  registerHome();
  loadRealTables();
  openedPopups = [];
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockImplementation(() => offer);
  GFunc.getArmsMainChange();

  Object.assign(GValue, {
    GameOverGold: -1,
    GameOverTimes: false,
    GameOverTenTimes: false,
    ChangeStage: false,
    FirstGetSub: false,
    popupPassStage: false,
    IsInGame: false,
    ArmsSub_TryWill: 0,
    ArmsSub_TryFinish: 0,
    PowerTime: GConfig.getIntegerParameter(Enum_Gb.PowerRecoverTime),
    ...result,
  });

  const battle = openWorld({
    record: { gold: 0, power: 60, time_power: NOW, time_offlineGold: NOW, ...record },
    ...setup,
  });

  return {
    ...battle,
    home: GValue.HomeUI!,
    openedPopups,
    frames: (count) => battle.runSeconds(count * 0.0333),
    tap(node, { held } = { held: false }) {
      const { x, y, width, height } = node.worldBox();
      engine.touch('start', 1, x + width / 2, y + height / 2);
      if (!held) engine.touch('end', 1, x + width / 2, y + height / 2);
      battle.step();
    },
  };
}
