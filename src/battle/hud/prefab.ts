/** Creates the nodes of the HUD. Its root is in the middle of the screen. */
import { PropType } from '../../common/Types';
import { addLabel, addNode, CREAM } from '../../common/widgets/parts';
import { Button, Layout, type Node, Skeleton, Sprite } from '../../engine';
import { CARD_LAYOUT } from './bossCard';
import { GameUI } from './GameUI';
import { hudImages } from './pictures';

const hidden = { active: false };
/** Banners are wider than the widest view, which has 960 units, because one of them also moves sideways. */
const BANNER = { width: 1120 };
const BOSS_CARD_FONT_SIZE = 26;

function makeRow(node: Node, { gap, left = 0, right = 0 }: { gap: number; left?: number; right?: number }): Node {
  const row = node.getOrAdd(Layout);
  row.gap.x = gap;
  row.padding = { left, right, top: 0, bottom: 0 };
  return node;
}

function buildTop(root: Node, hud: GameUI): void {
  const game = addNode(root, 'game');
  hud.gameNode = game;

  hud.topNode = addNode(game, 'top', { x: -360, y: 640 });
  hud.backNode = hudImages.add(hud.topNode, 'b_back', { name: 'back', x: 37, y: -70 });
  hud.backNode.getOrAdd(Button).onClick(hud.onGameBack, hud);

  hud.progNode = addNode(game, 'pro', { y: 500 });
  const bar = addNode(hud.progNode, 'pro');
  hudImages.add(bar, 'proBg');
  hudImages.add(bar, 'pro0', { name: '0' });
  hud.proSpr = hudImages.add(bar, 'pro1', { name: '1' }).get(Sprite)!;
  hud.proSpr.drawMode = 'filled';
  hud.proSpr.fill.range = 0;
  hudImages.add(bar, 'pStart', { x: -240.87 });
  hud.curPro = hudImages.add(bar, 'pPro', { x: -231.5, z: 1 });
  hud.proNode = bar;

  const goldTray = hudImages.addStretched(game, 'tray', { y: 450, height: 46 }, 'gold', 'sliced');
  hud.goldNode = makeRow(goldTray, { gap: 8, left: 5, right: 14 });
  hud.goldIcon = hudImages.add(hud.goldNode, 'gold', { name: 'icon' });
  hud.goldNum = addNode(hud.goldNode, 'num');

  hud.blackNode = hudImages.addStretched(game, 'black', { ...hidden, width: 2000, height: 3000 });

  const level = makeRow(addNode(game, 'curLev', { y: 570 }), { gap: 12 });
  hudImages.add(level, 'fd', { name: 'f1' });
  hud.curLevNum = addNode(level, 'num');
  hudImages.add(level, 'fg', { name: 'f2' });

  hud.propNode = addNode(game, 'propNode', { x: -264, y: 450, anchorX: 0 });
  const addTimerRing = (name: string, kind: 1 | 2 | 3 | 4) => {
    const node = addNode(hud.propNode, name, { ...hidden, width: 52, height: 52 });
    hudImages.add(node, 'status0', { name: 'bg' });
    const time = hudImages.add(node, `status${Math.min(kind, 3)}`, { name: 'pro' }).get(Sprite)!;
    time.drawMode = 'filled';
    time.fill = { kind: 'radial', start: 0.25, range: 1, centre: { x: 0.5, y: 0.5 } };
    hudImages.add(node, `sp_${kind}`, { name: 'icon' });
    hudImages.add(node, `spf_${kind}`, { name: 'font', y: -34 });
    return node;
  };
  hud.rings = new Map([
    [PropType.Strong, addTimerRing('strong', 1)],
    [PropType.Slow, addTimerRing('slow', 2)],
    [PropType.Gold, addTimerRing('gold', 3)],
    [PropType.DWStrong, addTimerRing('dwStrong', 4)],
  ]);
}

function buildBanners(root: Node, hud: GameUI): void {
  const images = {
    waveBackground: 'bg0',
    waveText: 'f0',
    warning: 'icon1',
    bossBackground: 'bg3',
    bossText: 'f3',
  } as const;

  const wave = addNode(root, 'enemy', { ...hidden, y: 250 });
  hud.enemyNode = wave;
  hud.enemyBg = hudImages.addStretched(wave, images.waveBackground, BANNER);
  hud.enemyFont = hudImages.add(wave, images.waveText, { y: 5 });
  hud.enemyFontShadow = hudImages.add(wave, images.waveText, { name: 'f1', y: 5 });
  hud.enemyIconWarn = [-280, 280].map((x) => hudImages.add(wave, images.warning, { x, y: 5 }));

  const boss = addNode(root, 'boss', { ...hidden, y: 250 });
  hud.bossNode = boss;
  hudImages.addStretched(boss, images.bossBackground, BANNER, 'bg');
  hudImages.add(boss, images.bossText, { name: 'font', y: 5 });
}

/** `BossCard` finds the card's parts by the short names that they get here. */
function buildBossCard(root: Node, hud: GameUI): void {
  const card = addNode(root, 'bossTips', hidden);
  hud.bossTipNode = card;
  const darkOverlay = hudImages.addStretched(card, 'hei', { width: 2000, height: 2000, opacity: 100 }, 'layer');

  const tips = addNode(card, 'tips', { y: 100 });
  hudImages.add(tips, 'line4', { name: 'l', y: -10, anchorY: 1 });
  hudImages.add(tips, 'icon4', { name: 'p' });
  const paper = hudImages.addStretched(tips, 'bg4', { y: -106, width: CARD_LAYOUT.width }, 'k', 'sliced');
  hud.bossTips = addLabel(paper, 'f', '', BOSS_CARD_FONT_SIZE, { width: CARD_LAYOUT.text, color: CREAM });
  hud.bossTips.overflow = 'wrap';

  const blackBar = { width: 1000, height: 200 };
  hudImages.addStretched(card, 'black', { ...blackBar, y: 640 }, 'top');
  hudImages.addStretched(card, 'black', { ...blackBar, y: -640 }, 'bot');

  const tapHint = hudImages.add(card, 'dianji', { name: 'click', y: -200 });
  for (const button of [darkOverlay, tapHint]) button.getOrAdd(Button).onClick(hud.onBtnTip, hud);
}

export function buildHud(root: Node): void {
  const hud = root.getOrAdd(GameUI);
  buildTop(root, hud);
  buildBanners(root, hud);
  buildBossCard(root, hud);

  // the dark overlay lets touches through, because the player's first touch starts the battle
  hud.fingerNode = addNode(root, 'fingerGuide', hidden);
  hudImages.addStretched(hud.fingerNode, 'hei', { width: 2000, height: 2000, opacity: 100 }, 'layer');
  hud.skel_finger = addNode(hud.fingerNode, 'skel').getOrAdd(Skeleton);

  hud.tenTimesNode = addNode(root, 'tenTimes', { x: -210, y: 570 });
  hud.effectNode = addNode(root, 'effect');
}
