/** The widgets that show promoted games: their factories, by name. A widget is one entry here. */
import { error } from '../../common/log';
import type { Node } from '../../engine';
import type { RecommendItem } from '../core/records';
import { QuilloCreateBox } from './Box';
import { QuilloCreateCollectionPage } from './CollectionPage';
import { QuilloCreateFloat, QuilloCreateFloatBanner, QuilloCreateFloatBtn } from './Drawer';
import { QuilloCreateFullScreen, QuilloCreateFullScreen2, QuilloCreateFullScreen3 } from './FullScreen';
import { QuilloCreateGameBanner } from './GameBanner';
import { QuilloCreateGuess } from './Guess';
import { QuilloCreateMain } from './Main';
import { QuilloCreateMatrix } from './Matrix';
import { QuilloCreateMoreGame, QuilloCreateMoreGameBtn } from './MoreGame';
import { QuilloCreateMultipleMain } from './MultipleMain';
import { QuilloCreateIcons } from './makeCells';
import { QuilloCreateScreenPage } from './ScreenPage';
import { QuilloCreateSmallMatrixWall } from './SmallMatrixWall';

/** Written as methods, so that each factory may name the options that it knows. */
interface Factory {
  make(parent: Node, options: object): void;
}
type Make = Factory['make'];

export interface Factories {
  QuilloCreateMain: Make;
  QuilloCreateFloatBtn: Make;
  QuilloCreateFloat: Make;
  QuilloCreateFloatBanner: Make;
  QuilloCreateMoreGameBtn: Make;
  QuilloCreateMoreGame: Make;
  QuilloCreateGuess: Make;
  QuilloCreateMatrix: Make;
  QuilloCreateGameBanner: Make;
  QuilloCreateSmallMatrixWall: Make;
  QuilloCreateFullScreen: Make;
  QuilloCreateFullScreen2: Make;
  QuilloCreateFullScreen3: Make;
  QuilloCreateBox: Make;
  /** Also the landing page before a jump: it calls `gamePageComplete` once, whatever happens. */
  QuilloCreateScreenPage: Make;
  /** Waits for the lists itself, and answers what the game steers the icons with. */
  QuilloCreateMultipleMain(parents: readonly Node[], options: readonly object[], cancelType?: number): object;
  QuilloCreateIcons(location: number, options: object, done?: (icons: Node[]) => void): void;
  QuilloCreateCollectionPage(parent: Node, canvas: Node, options: object): void;
}

export const factories: Partial<Factories> = {
  QuilloCreateIcons,
  QuilloCreateScreenPage,
  QuilloCreateBox,
  QuilloCreateCollectionPage,
  QuilloCreateMain,
  QuilloCreateMultipleMain,
  QuilloCreateFloatBtn,
  QuilloCreateFloat,
  QuilloCreateFloatBanner,
  QuilloCreateMoreGameBtn,
  QuilloCreateMoreGame,
  QuilloCreateMatrix,
  QuilloCreateGuess,
  QuilloCreateGameBanner,
  QuilloCreateSmallMatrixWall,
  QuilloCreateFullScreen,
  QuilloCreateFullScreen2,
  QuilloCreateFullScreen3,
};

const missed = new Set<string>();

/** The factory of that name. One that is not there is named once. */
export function factory<K extends keyof Factories>(name: K): Partial<Factories>[K] {
  if (!factories[name] && !missed.has(name)) {
    missed.add(name);
    error('no widget', name);
  }
  return factories[name];
}

/** What the landing page before a jump is opened with. */
export interface GamePageOptions {
  readonly pageType: 2;
  readonly gamePageData: RecommendItem;
  readonly gamePageComplete: (shown?: number) => void;
  /** Hears 1 when the page shows, and 0 when it closes. */
  readonly gamePageUiState: ((state: number) => void) | null;
}
