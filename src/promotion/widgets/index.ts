/** Functions that create widgets and icons of the promotion. `Quillo` gets them from here. */
import { QuilloCreateBox } from './Box';
import { QuilloCreateCollectionPage } from './CollectionPage';
import { QuilloCreateFloat, QuilloCreateFloatBanner, QuilloCreateFloatBtn } from './Drawer';
import { QuilloCreateFullScreen, QuilloCreateFullScreen2, QuilloCreateFullScreen3 } from './FullScreen';
import { QuilloCreateGameBanner } from './GameBanner';
import { QuilloCreateGuess } from './Guess';
import { QuilloCreateInviteFriendPlayGame } from './InviteFriend';
import { QuilloCreateMain } from './Main';
import { QuilloCreateMatrix } from './Matrix';
import { QuilloCreateMoreGame, QuilloCreateMoreGameBtn } from './MoreGame';
import { QuilloCreateMultipleMain } from './MultipleMain';
import { QuilloCreateIcons } from './makeCells';
import { QuilloCreateOffline } from './Offline';
import { QuilloCreateScreenPage } from './ScreenPage';
import { QuilloCreateSmallMatrixWall } from './SmallMatrixWall';

export const factories = {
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
  QuilloCreateOffline,
  QuilloCreateInviteFriendPlayGame,
  QuilloCreateFullScreen,
  QuilloCreateFullScreen2,
  QuilloCreateFullScreen3,
};
