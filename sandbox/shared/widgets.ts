/** An empty stage for the promotion's widgets, with made-up games. A tap says which game would open. Options beside those
 *  of `promotion.ts`: `names=0`; `pictures=slow` (3 s each), `none` (they never come), `broken`, or `https`, where the
 *  browser's tests answer for the server `pictures.example`. */
import { engine, type Label, type Node } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { NAME_HIDE_KEY, QuilloData } from '../../src/promotion/QuilloData';
import { openPage, put, write } from './page';
import { prepare, start } from './promotion';

const SLOW_MS = 3000;
let told: Label;

function changePictures(kind: string): void {
  const { loadImage } = engine.assets;
  engine.assets.loadImage = (url, done) => {
    if (kind === 'slow') setTimeout(() => loadImage.call(engine.assets, url, done), SLOW_MS);
    if (kind === 'broken') loadImage.call(engine.assets, `${url}.lost`, done);
    if (kind === 'https') loadImage.call(engine.assets, `https://pictures.example/${url}`, done);
  };
}

/** Answers a node in the middle of the view, once the lists are there. */
export async function openWidgets(options: URLSearchParams): Promise<Node> {
  await openPage();
  const { width, height } = engine.view;
  const wx = prepare(options, (record) => console.log('posted', JSON.stringify(record)));
  const pictures = options.get('pictures');
  if (pictures) changePictures(pictures);
  start(options);
  QuilloData.jumpCancleCallback = (widget) => {
    told.text = `The host did not open the game, widget ${widget}.`;
  };
  const host = put('host', width / 2, height / 2);
  told = write('', width / 2, 40);
  // some pages are cream
  told.outline = { width: 4, color: { r: 43, g: 26, b: 61 } };
  engine.scenes.root.add(told.node, 1000);
  const { navigateToMiniProgram } = wx.offer;
  wx.offer.navigateToMiniProgram = (jump) => {
    told.text = `opens ${jump.appId}`;
    navigateToMiniProgram?.(jump);
  };
  await QuilloData.quilloDataReqComplete;
  if (options.get('names') === '0') for (const key of Object.values(NAME_HIDE_KEY)) Quillo.setGameNameHide(key, true);
  return host;
}
