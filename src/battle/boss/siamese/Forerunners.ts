/** The bosses that a siamese boss sends before itself, wave after wave. The last boss of a wave to die determines how
 *  long the next wave, or the siamese boss, waits. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { BossType } from '../../../common/Types';
import { GConfig } from '../../../config/GConfig';
import type { Vec2 } from '../../../engine';
import type { BossCallback, BossRow } from '../kinds';

interface Told {
  /** Called when the first forerunner has entered, so that its wave can begin to fight. Later waves begin by themselves. */
  ready: BossCallback;
  /** Called where a forerunner has died. */
  fell(world: Vec2): void;
  /** Runs `then` after so many seconds, unless the siamese boss has been removed by then. */
  after(seconds: number, then: () => void): void;
  over(): void;
}

export class Forerunners {
  private readonly waves: string[];
  private alive = 0;
  private came = false;

  /** Each wave is a text "kind,row*kind,row…". */
  constructor(
    waves: readonly string[],
    private readonly told: Told,
  ) {
    this.waves = waves.filter((wave) => wave !== '');
  }

  next(): void {
    const wave = this.waves.shift();
    if (wave === undefined) {
      this.told.over();
      return;
    }
    const held = !this.came;
    // a boss may be ready as soon as it is created, but it is reported only once the whole wave has been created
    const entries: (() => void)[] = [];
    let sending = true;
    const enter = (entered: () => void) => void (sending ? entries.push(entered) : entered());
    for (const pair of wave.split('*')) {
      const [kind = 0, id = 0] = KVTools.stringToNumber(pair, ',');
      this.send(kind as BossType, id, held, enter);
    }
    sending = false;
    for (const entered of entries) entered();
    if (this.alive === 0) this.next();
  }

  private send(kind: BossType, id: number, held: boolean, enter: (entered: () => void) => void): void {
    const { addEntitySys, _bossArr } = GValue.EntityWorld;
    const isFirst = !this.came;
    const ready: BossCallback = (boss) => {
      if (!boss) return;
      enter(() => {
        if (isFirst) this.told.ready(boss);
        else if (!held) boss.setBossBegin(true);
      });
    };
    const boss = addEntitySys.addBoss(kind, id, ready, (made) => {
      if (made) _bossArr.push([made.node, GConfig.getConfigBossData(kind, id) as BossRow, made]);
    });
    if (!boss) return;
    this.came = true;
    this.alive++;
    boss.setDieCall?.((world, delay) => {
      this.told.fell(world);
      if (--this.alive === 0) this.told.after(delay, () => this.next());
    });
  }
}
