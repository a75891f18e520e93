/** Makes the cells of lists. Each cell shows one game. */
import { error, warn } from '../../common/log';
import { type Class, type Component, engine, type Node, type Prefab } from '../../engine';
import { QuilloData, type RecommendItem } from '../QuilloData';
import { QuilloFrameLoading } from '../QuilloFrameLoading';
import { type Cell, type CellOptions, Quillo_FullScreenIcon, Quillo_Icon, Quillo_StripIcon } from './cells';

type Cells = (cells: Node[]) => void;

function makeCell(
  prefab: Prefab,
  type: Class<Cell>,
  item: RecommendItem,
  location: number,
  options: CellOptions,
): Node {
  const node = prefab.instantiate();
  node.name = item.appid;
  options.quilloData = item;
  options.locationIndex = location;
  node.get(type)!.DIY(options);
  return node;
}

/** Returns a function that makes a cell for each game of a location. The cells have no parent yet. */
const makeCells =
  (name: string, prefab: string, type: Class<Cell>, turns = false) =>
  (location: number, options: CellOptions = {}, done?: Cells): void =>
    engine.assets.load('prefab', `quillo/prefabs/${prefab}`, (fault, made) => {
      let cells: Node[] = [];
      try {
        if (!made) throw fault;
        if (QuilloData._isDataLoaded) {
          const games = QuilloData.getDatasByBIType(location);
          const inOrder = turns && options.dataOrder === 2 ? [...games].reverse() : games;
          cells = inOrder.map((item) => makeCell(made, type, item, location, options));
        } else warn('获得中心化数据失败,或中心化数据下行未完成 无法创建Icon');
      } catch (fault) {
        error(`${name} 生成错误`, options, fault);
      }
      done?.(cells);
    });

export const QuilloCreateIcons = makeCells('QuilloCreateIcon', 'Quillo_Icon', Quillo_Icon, true);
export const QuilloCreateFullScreenIcons = makeCells(
  'QuilloCreateIcon',
  'Quillo_FullScreenIcon',
  Quillo_FullScreenIcon,
);
export const QuilloCreateStripIcon = makeCells('QuilloCreateStripIcon', 'Quillo_StripIcon', Quillo_StripIcon);

/** If cells are made over several frames: milliseconds for them in each frame. */
const BUDGET = 12;

/** Adds a cell for each of `games` to a section of the game collection. With `spread` that takes several frames. */
export function QuilloCreateCollectionNormalIcon(
  spread: boolean,
  section: string,
  location: number,
  owner: Component,
  content: Node,
  games: readonly RecommendItem[],
  options: CellOptions & { callback?: () => void } = {},
): void {
  engine.assets.load('prefab', 'quillo/prefabs/Quillo_Icon', (fault, made) => {
    if (!content.isValid) return;
    if (made && games.length === 0) {
      warn(`${section}数据为空，请查看下行`);
      return;
    }
    function* cells() {
      for (const item of games) yield content.add(makeCell(made!, Quillo_Icon, item, location, options));
    }
    const failed = (fault: unknown) => error('游戏合集普通icon 生成错误', fault);
    try {
      if (!made) throw fault;
      if (spread) {
        QuilloFrameLoading.frameingLoad(owner, cells(), BUDGET).then(() => options.callback?.(), failed);
        return;
      }
      for (const _cell of cells());
      options.callback?.();
    } catch (fault) {
      failed(fault);
    }
  });
}
