/** The prefabs of the promotion's widgets. They come with its own file, not with the game. */
import { definePrefab, type Node } from '../../engine';
import { buildBox } from './Box';
import { buildCollectionPage } from './CollectionPage';
import { buildFullScreenIcon, buildIcon, buildStripIcon } from './cells';
import { buildFloat, buildFloatBanner, buildFloatBtn } from './Drawer';
import { buildFullScreen, buildFullScreen2, buildFullScreen3 } from './FullScreen';
import { buildGameBanner } from './GameBanner';
import { buildGuess } from './Guess';
import { buildInviteFriend } from './InviteFriend';
import { buildMain } from './Main';
import { buildMatrix } from './Matrix';
import { buildMoreGame, buildMoreGameBtn } from './MoreGame';
import { buildOffline } from './Offline';
import { buildScreenPage } from './ScreenPage';
import { buildSmallMatrixWall } from './SmallMatrixWall';
import { promoUI } from './ui';

const prefabs: Readonly<Record<string, () => Node>> = {
  Quillo_Icon: buildIcon,
  Quillo_FullScreenIcon: buildFullScreenIcon,
  Quillo_StripIcon: buildStripIcon,
  QuilloUI_ScreenPage: buildScreenPage,
  QuilloUI_Box: buildBox,
  Quillo_GameCollection_Page: buildCollectionPage,
  QuilloUI_Main: buildMain,
  QuilloUI_Float: buildFloat,
  QuilloUI_FloatBanner: buildFloatBanner,
  Quillo_FloatBtn: buildFloatBtn,
  QuilloUI_MoreGame: buildMoreGame,
  Quillo_MoreGameBtn: buildMoreGameBtn,
  QuilloUI_Matrix: buildMatrix,
  QuilloUI_Guess: buildGuess,
  QuilloUI_GameBanner: buildGameBanner,
  QuilloUI_SmallMatrixWall: buildSmallMatrixWall,
  QuilloUI_Offline: buildOffline,
  Quillo_InviteFriendPlayGame: buildInviteFriend,
  QuilloUI_FullScreen: buildFullScreen,
  QuilloUI_FullScreen2: buildFullScreen2,
  QuilloUI_FullScreen3: buildFullScreen3,
};

export function registerWidgets(): void {
  for (const [name, build] of Object.entries(prefabs)) definePrefab(`quillo/prefabs/${name}`, [promoUI.need], build);
}
