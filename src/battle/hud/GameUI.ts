/** The HUD during a stage: stage number, progress bar, props in effect, announcements and gold. */
import { actInFrames, playTimeline } from '../../common/beats';
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { PropType } from '../../common/Types';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNode, addNumber, showNumberResizingParent } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { act, Component, type Label, type Node, type Skeleton, Sprite, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { goHome } from '../world/goHome';
import { announceBoss, announceWave } from './banners';
import { BossCard } from './bossCard';
import { Coins } from './coins';
import { wholeGold } from './gold';
import { hudImages } from './pictures';
import { Stones } from './stones';

/** Distances of the HUD's rows from the upper edge of the screen, and what is added to them if `Has_TopBar` is set. */
const ROW_DISTANCES = { level: 70, bar: 140, gold: 190 };
const STATUS_BAR = 44;
/** Layout of the timer rings of props: three in a row, because a fourth would cover the gold. */
const RING_LAYOUT = { size: 52, perRow: 3, x: 62, y: 80 };

export class GameUI extends Component {
  // --- Fields, most of them set by prefab.ts, and the layout of the HUD
  gameNode!: Node;
  topNode!: Node;
  backNode!: Node;
  progNode!: Node;
  proNode!: Node;
  proSpr!: Sprite;
  curPro!: Node;
  goldNode!: Node;
  goldIcon!: Node;
  goldNum!: Node;
  blackNode!: Node;
  curLevNum!: Node;
  propNode!: Node;
  /** A timer ring for each kind of prop. The visible ones are arranged in the order of this map. */
  rings!: ReadonlyMap<PropType, Node>;
  enemyNode!: Node;
  enemyBg!: Node;
  enemyFont!: Node;
  enemyFontShadow!: Node;
  enemyIconWarn!: readonly Node[];
  bossNode!: Node;
  /** The card that explains a boss. Some bosses are shown on it, between its dark overlay and its text. */
  bossTipNode!: Node;
  bossTips!: Label;
  fingerNode!: Node;
  skel_finger!: Skeleton;
  tenTimesNode!: Node;
  effectNode!: Node;

  /** Gold that the counter has received, with fractions. */
  goldCount = 0;
  killCount = 0;
  /** The icon "x10", if a killed enemy left a chance of ten times the gold. After a win, the result screen takes it. */
  tenTimesIcon: Node | null = null;
  /** False while the icon "x10" flies to its position. `winIfOver` waits for it. */
  tenTimesOver = true;

  /** The digits on the node `goldNum`. */
  private _goldNum: PfNum | null = null;
  private readonly progressBarMarks: Node[] = [];
  private readonly coins = new Coins(this);
  private readonly bossCard = new BossCard(this);
  private stones!: Stones;

  override onLoad(): void {
    this.backNode.active = GConfig.isCheat;
    this.backNode.opacity = GConfig.cheatShow ? 255 : 1;
    this.stones = new Stones(this.effectNode);
    KVTools.loadSkel('images/skel/skel_guide_slide', this.skel_finger, () => this.slideFinger());
  }

  override start(): void {
    // may scale the HUD, so this comes before the positions, which depend on the scale
    GFunc.adjustScreen(this.node);

    const statusBarHeight = GValue.Has_TopBar ? STATUS_BAR : 0;
    const top = (0.5 * GValue.Size_View.height) / this.node.scaleY - statusBarHeight;
    this.topNode.y = top;
    this.levelRow.y = top - ROW_DISTANCES.level;
    this.tenTimesNode.y = top - ROW_DISTANCES.level;
    this.progNode.y = top - ROW_DISTANCES.bar;
    this.goldNode.y = top - ROW_DISTANCES.gold;
    this.propNode.y = top - ROW_DISTANCES.gold;

    this._goldNum = addNumber(this.goldNum, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 2, scale: 0.5 });
    this.refreshGoldNumDisplay();

    const stageNumber = addNumber(this.curLevNum, Enum_Num.Level, { atlas: hudImages.atlas, spacing: 2 });
    showNumberResizingParent(stageNumber, `${GValue.EntityWorld.curLevel}`);
  }
  private get levelRow(): Node {
    return this.curLevNum.parent!;
  }

  // --- Start of a stage: black cover, fade-in of the HUD, finger guide

  /** Fades in a black cover, behind which the map is built. Called before `start`. */
  playGameStartAct(covered?: () => void): void {
    for (const node of [this.topNode, this.progNode, this.goldNode]) node.active = false;
    playTimeline(this, [
      [0, this.blackNode, { active: true, opacity: 0 }, actInFrames.fadeTo(5, 255)],
      [0, this.levelRow, { active: true, opacity: 0 }, actInFrames.fadeTo(7, 255)],
      [5, () => covered?.()],
    ]);
  }
  playBlackHideAct(): void {
    this.blackNode.run(actInFrames.fadeTo(6, 0), act.set({ active: false }));
  }
  playProgressShowAct(): void {
    playTimeline(
      this,
      [this.progNode, this.goldNode, this.topNode].map((node) => [
        0,
        node,
        { active: true, opacity: 0 },
        actInFrames.fadeTo(5, 255),
      ]),
    );
  }
  showFingerGuide(): void {
    this.fingerNode.active = true;
    this.slideFinger();
  }
  hideFingerGuide(): void {
    this.fingerNode.active = false;
  }
  private slideFinger(): void {
    if (this.fingerNode.active) this.skel_finger.loop('play');
  }

  // --- Progress bar

  /** Adds marks to the progress bar. `x`: how far the map scrolls to a mark; `y`: 0 for a wave, 1 for the boss. */
  startGame(markers: readonly Vec2[]): void {
    const { totalDistance } = GValue.EntityWorld.mapMgr;
    for (const { x, y: kind } of markers)
      this.progressBarMarks.push(hudImages.add(this.proNode, `pause${kind}`, { x: this.xOnBar(x / totalDistance) }));
  }
  refreshDisPro(share: number): void {
    this.proSpr.fill.range = share;
    this.curPro.x = this.xOnBar(share);
  }
  private xOnBar(share: number): number {
    const { x, width } = this.proSpr.node;
    return x + width * (share - 0.5);
  }
  /** Shows mark number `count` (from 1) on the progress bar as finished. The bar may have fewer marks. */
  pauseEnemyFinish(count: number): void {
    const mark = this.progressBarMarks[count - 1];
    if (mark) this.progressBarMarks.push(hudImages.add(mark, 'pFinish'));
  }

  // --- Timer rings of the props in effect

  /** `share`: how much of its time a prop has left (1: all). At 0 or less, its timer ring disappears. */
  refreshPropProgress(kind: PropType, share: number): void {
    const ring = this.rings.get(kind);
    if (!ring) return;

    ring.child('pro')!.get(Sprite)!.fill.range = share;
    const isRunning = share > 0;
    if (ring.active === isRunning) return;

    ring.active = isRunning;
    this.arrangeTimerRings();
  }
  private arrangeTimerRings(): void {
    const visibleRings = [...this.rings.values()].filter((ring) => ring.active);
    visibleRings.forEach((ring, i) => {
      const column = i % RING_LAYOUT.perRow;
      const row = Math.floor(i / RING_LAYOUT.perRow);
      ring.x = RING_LAYOUT.size / 2 + RING_LAYOUT.x * column;
      ring.y = -RING_LAYOUT.y * row;
    });
  }

  // --- Announcements, boss card and falling stones

  showEnemyCome(spawn?: () => void): void {
    announceWave(this, spawn);
  }
  showBossCome(spawn?: () => void): void {
    announceBoss(this, spawn);
  }
  showBossTips(text: string, closed?: () => void): void {
    this.bossCard.show(text, closed);
  }
  onBtnTip(): void {
    this.bossCard.closeIfComplete();
  }
  showStoneDrop(): void {
    this.stones.drop(this.node.scaleY);
  }

  // --- Gold counter, flying coins, number of killed enemies, and the icon "x10"

  /** Gold on the counter, with fractions, plus the gold of coins that still fly to the counter. */
  get earnedGold(): number {
    return this.goldCount + this.coins.goldInAir;
  }
  addGoldCount(gold: number): void {
    this.goldCount += gold;
    this.refreshGoldNumDisplay();
  }
  refreshGoldNumDisplay(): void {
    if (this._goldNum) showNumberResizingParent(this._goldNum, GFunc.getNumString(wholeGold(this.goldCount)));
  }
  playGoldFlyEffect(coins: number, gold: number, world: Vec2, scale = 0.9): void {
    this.coins.flyFromPoint(coins, gold, world, scale);
  }
  playGoldEnemyGoldFlyAct(coins: number, gold: number, world: Vec2): void {
    this.coins.flyFromGoldEnemy(coins, gold, world);
  }
  playGoldEnemyDie(world: Vec2, gold: number): void {
    this.coins.flyFromBoss(world, gold);
  }
  addKillCount(): void {
    this.killCount++;
  }

  /** An icon "x10" flies from a dead enemy to its position beside the stage number. */
  playTenTimesAct(world: Vec2): void {
    this.tenTimesOver = false;

    const { x, y } = this.tenTimesNode.toLocal(world);
    const icon = addNode(this.tenTimesNode, 'tenTimesIcon', { x, y, scale: 0.85 });
    this.tenTimesIcon = icon;
    hudImages.add(icon, 'light1', {}, 'light').run(act.forever(act.rotateBy(1, 120)));
    hudImages.add(icon, 'ico10', {}, 'icon');

    icon.run(
      actInFrames.scaleTo(4, 2.5),
      actInFrames.scaleTo(6, 1),
      actInFrames.wait(7),
      actInFrames.moveTo(6, x + 54, y - 38),
      actInFrames.moveTo(9, 0, 0),
      () => {
        this.tenTimesOver = true;
      },
    );
  }

  // --- End of a stage

  /** Hides stage number, timer rings, progress bar and gold, to make room for the result. */
  playGameOverAction(keepTenTimes = true): void {
    this.levelRow.active = false;
    this.propNode.active = false;
    for (const node of [this.proNode, this.goldNode]) node.run(act.fadeTo(0.2, 0));
    if (!keepTenTimes) this.tenTimesNode.active = false;
  }
  /** Called by the button for developers. */
  onGameBack(): void {
    goHome();
  }
}
