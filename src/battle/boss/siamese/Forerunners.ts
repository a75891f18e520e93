/** The bosses that a siamese boss sends before itself, wave after wave. How long the next wave, or the siamese boss,
 *  waits depends on which boss of the wave has died last. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { BossType } from '../../../common/Types';
import { GConfig } from '../../../config/GConfig';
import type { Vec2 } from '../../../engine';
import type { BossCallback, BossRow } from '../kinds';

interface ForerunnerEvents {
  /** Called when the first forerunner has entered or died. The world decides when the first wave begins to fight. */
  firstIsReady: BossCallback;
  died(deathPoint: Vec2): void;
  /** Runs `then` after these `seconds`, unless the siamese boss has been removed by then. */
  after(seconds: number, then: () => void): void;
  noneLeft(): void;
}

export class Forerunners {
  private readonly waves: string[];
  private aliveInWave = 0;
  private anySent = false;

  /** Each wave is a text "kind,row*kind,row…": kinds of bosses, and their table rows. */
  constructor(
    waves: readonly string[],
    private readonly events: ForerunnerEvents,
  ) {
    this.waves = waves.filter((wave) => wave !== '');
  }

  sendNextWave(): void {
    const wave = this.waves.shift();
    if (wave === undefined) {
      this.events.noneLeft();
      return;
    }

    // a boss that is ready may open the boss card: this must wait until all bosses of the wave have been created
    const heldReports: (() => void)[] = [];
    let isWaveCreated = false;
    const onceWaveIsCreated = (reportReady: () => void) => {
      if (isWaveCreated) reportReady();
      else heldReports.push(reportReady);
    };

    const isFirstWave = !this.anySent;
    for (const pair of wave.split('*')) {
      const [kind = 0, id = 0] = KVTools.stringToNumber(pair, ',');
      this.sendBoss(kind as BossType, id, isFirstWave, onceWaveIsCreated);
    }
    isWaveCreated = true;
    for (const reportReady of heldReports) reportReady();

    const nobodyCreated = this.aliveInWave === 0;
    if (nobodyCreated) this.sendNextWave();
  }

  private sendBoss(
    kind: BossType,
    id: number,
    isFirstWave: boolean,
    onceWaveIsCreated: (reportReady: () => void) => void,
  ): void {
    const { addEntitySys, _bossArr: bossesOfWorld } = GValue.EntityWorld;
    const isFirstBoss = !this.anySent;
    const onReady: BossCallback = (boss) => {
      if (!boss) return;
      onceWaveIsCreated(() => {
        // `firstIsReady` lets the world start all bosses of the first wave; those of later waves start here, one by one
        if (isFirstBoss) this.events.firstIsReady(boss);
        else if (!isFirstWave) boss.setBossBegin(true);
      });
    };

    const onCreated: BossCallback = (boss) => {
      if (boss) bossesOfWorld.push([boss.node, GConfig.getConfigBossData(kind, id) as BossRow, boss]);
    };
    const boss = addEntitySys.addBoss(kind, id, onReady, onCreated);
    if (!boss) return;

    this.anySent = true;
    this.aliveInWave++;
    boss.setDieCall?.((deathPoint, delay) => {
      this.events.died(deathPoint);
      this.aliveInWave--;
      if (this.aliveInWave === 0) this.events.after(delay, () => this.sendNextWave());
    });
  }
}
