/** Creates `Main` widgets with one game each. If there are more games than widgets, a timer changes the games. */
import { engine, type Node, type Timer } from '../../engine';
import { QuilloData } from '../QuilloData';
import { type MainOptions, QuilloCreateMain, QuilloUI_Main } from './Main';

const STAY_MS = 5000;

class MultipleMain {
  private isSwitchMain = false;
  /** The nodes that got a widget. */
  private nodes: readonly Node[] = [];
  private changeIconInterval: Timer | null = null;

  /** Adds `Main` widgets with one game each. If there are more games, `setMainInterval` changes the games regularly. */
  createMultipleMain(nodes: readonly Node[], optionsList: readonly MainOptions[] = [], cancelType?: number): void {
    const [count, hasMoreGames] = QuilloData.getMainNum(nodes);
    if (count === 0) return;
    this.isSwitchMain = hasMoreGames;
    this.nodes = nodes.slice(0, count);

    for (const [i, node] of this.nodes.entries()) {
      const options = { ...optionsList[i], cancelType, isCreateMultipleMain: true, mainIconIndex: i };
      QuilloCreateMain(node, options);
    }
    this.setMainInterval();
  }

  setMainInterval(): void {
    this.clearMainInterval();
    if (this.isSwitchMain) this.changeIconInterval = engine.clock.every(STAY_MS, () => this.showRandomGames());
  }
  clearMainInterval(): void {
    this.changeIconInterval?.stop();
  }

  /** Also stops the timer if one of the nodes has lost its parent. */
  private showRandomGames(): void {
    const gameIndexes = QuilloData.getGamesIndex(QuilloData.mainRecDatas.length, this.nodes.length);
    for (const [i, gameIndex] of gameIndexes.entries()) {
      const node = this.nodes[i]!;
      if (!node.parent) this.clearMainInterval();
      if (node.isValid) node.child('QuilloUI_Main')?.get(QuilloUI_Main)?.updateMultipleMain(gameIndex);
    }
  }
}

export function QuilloCreateMultipleMain(
  nodes: readonly Node[],
  optionsList?: readonly MainOptions[],
  cancelType?: number,
): MultipleMain {
  const controller = new MultipleMain();
  QuilloData.quilloDataReqComplete?.then(
    () => controller.createMultipleMain(nodes, optionsList, cancelType),
    () => {},
  );
  return controller;
}
