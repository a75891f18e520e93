/** Makes cells. Each cell shows one game. */
import { error, warn } from '../../common/log';
import { type Class, type Component, engine, type Node, type Prefab } from '../../engine';
import { QuilloData, type RecommendItem } from '../QuilloData';
import { QuilloFrameLoading } from '../QuilloFrameLoading';
import { type Cell, type CellOptions, Quillo_FullScreenIcon, Quillo_Icon, Quillo_StripIcon } from './cells';

type OnCells = (cells: Node[]) => void;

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
const makeCellFactory =
  (name: string, prefab: string, type: Class<Cell>, { mayReverse = false } = {}) =>
  (location: number, options: CellOptions = {}, done?: OnCells): void =>
    engine.assets.load('prefab', `quillo/prefabs/${prefab}`, (fault, loadedPrefab) => {
      let cells: Node[] = [];
      try {
        if (!loadedPrefab) throw fault;
        if (QuilloData._isDataLoaded) {
          const games = QuilloData.getDatasByBIType(location);
          const isReversed = mayReverse && options.dataOrder === 2;
          const gamesInOrder = isReversed ? [...games].reverse() : games;
          cells = gamesInOrder.map((item) => makeCell(loadedPrefab, type, item, location, options));
        } else {
          warn('获得中心化数据失败,或中心化数据下行未完成 无法创建Icon');
        }
      } catch (fault) {
        error(`${name} 生成错误`, options, fault);
      }
      done?.(cells);
    });

export const QuilloCreateIcons = makeCellFactory('QuilloCreateIcon', 'Quillo_Icon', Quillo_Icon, {
  mayReverse: true,
});
export const QuilloCreateFullScreenIcons = makeCellFactory(
  'QuilloCreateIcon',
  'Quillo_FullScreenIcon',
  Quillo_FullScreenIcon,
);
export const QuilloCreateStripIcon = makeCellFactory('QuilloCreateStripIcon', 'Quillo_StripIcon', Quillo_StripIcon);

/** If making cells is spread over several frames, it pauses after about this many milliseconds. */
const BUDGET_MS = 12;

/** Adds a cell for each of `games` to a section of the game collection. With `spread` that may take several frames. */
export function QuilloCreateCollectionNormalIcon(
  spread: boolean,
  title: string,
  location: number,
  owner: Component,
  content: Node,
  games: readonly RecommendItem[],
  options: CellOptions & { callback?: () => void } = {},
): void {
  engine.assets.load('prefab', 'quillo/prefabs/Quillo_Icon', (fault, loadedPrefab) => {
    if (!content.isValid) return;
    if (loadedPrefab && games.length === 0) {
      warn(`${title}数据为空，请查看下行`);
      return;
    }

    function* addCells() {
      for (const item of games) yield content.add(makeCell(loadedPrefab!, Quillo_Icon, item, location, options));
    }
    const logFault = (fault: unknown) => error('游戏合集普通icon 生成错误', fault);

    try {
      if (!loadedPrefab) throw fault;
      if (spread) {
        QuilloFrameLoading.frameingLoad(owner, addCells(), BUDGET_MS).then(() => options.callback?.(), logFault);
        return;
      }
      // runs all steps of the generator, without a pause
      for (const _cell of addCells());
      options.callback?.();
    } catch (fault) {
      logFault(fault);
    }
  });
}
