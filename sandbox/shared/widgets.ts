/** An empty screen for the promotion's widgets, with made-up games. When WeChat is asked to open an app, a text says
 *  which. Options besides those in `promotion.ts`: `names=0` hides the names of games in some widgets. `pictures=slow`:
 *  the games' images are 3 s late. `pictures=none`: they never load. `pictures=broken`: they fail. `pictures=https`:
 *  they come from `pictures.example`, which the browser tests simulate. */
import { engine, type Label, type Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { NAME_HIDE_KEY, QuilloData } from '../../src/promotion/QuilloData';
import { addNodeAt, addText, openPage } from './page';
import { simulateHostAndServers, startPromotion } from './promotion';

const SLOW_IMAGE_MS = 3000;
let message: Label;

function changeImageLoading(kind: string): void {
  const { loadImage } = engine.assets;
  engine.assets.loadImage = (url, done) => {
    if (kind === 'slow') setTimeout(() => loadImage.call(engine.assets, url, done), SLOW_IMAGE_MS);
    if (kind === 'broken') loadImage.call(engine.assets, `${url}.lost`, done);
    if (kind === 'https') loadImage.call(engine.assets, `https://pictures.example/${url}`, done);
  };
}

/** Returns a node in the centre of the view when the lists of games have loaded or failed. */
export async function openPromotionPage(options: URLSearchParams): Promise<Node> {
  await openPage();
  const { width, height } = engine.view;
  const wx = simulateHostAndServers(options, (record) => console.log('posted', JSON.stringify(record)));
  const pictures = options.get('pictures');
  if (pictures) changeImageLoading(pictures);
  startPromotion(options);

  QuilloData.jumpCancleCallback = (widget) => {
    message.text = `The host did not open the game, widget ${widget}.`;
  };
  const host = addNodeAt('host', width / 2, height / 2);
  message = addText('', width / 2, 40);
  // with an outline, the white text can be read on the cream background of some widgets
  message.outline = { width: 4, color: { r: 43, g: 26, b: 61 } };
  engine.scenes.root.add(message.node, { z: 1000 });

  const { navigateToMiniProgram } = wx.offer;
  wx.offer.navigateToMiniProgram = (jump) => {
    message.text = `opens ${jump.appId}`;
    navigateToMiniProgram?.(jump);
  };

  await QuilloData.quilloDataReqComplete;
  if (options.get('names') === '0') for (const key of Object.values(NAME_HIDE_KEY)) Quillo.setGameNameHide(key, true);
  return host;
}
