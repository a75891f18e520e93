/** Friends on a mini-game host: gifts of stamina, and a ranking, which a separate script draws on a canvas. */
import { Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import { canvasFrame, type Node, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { type Host, inNextTick, neverThrowing, type OpenDataContext } from './host';

/** The host counts gifts of stamina under this key. */
const GIFTS = '1';

const fieldOf = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[name] : undefined;

const staminaPerGift = () => GConfig.getIntegerParameter(Enum_Gb.RankPower) || 1;

function giveStamina(amount: number, tip: string, logText: string): void {
  GValue.HomeUI?.reducePowerAction(amount, { minus: false });
  const save = true;
  TData.setPower(TData.getPower() + amount, save);
  GValue.HomeUI?.refreshPower();
  const digits = [...String(amount)].map((digit) => `n_1_${digit}`);
  GFunc.showFloatTipsForArr('', GValue.Atlas_HomeUI, [tip, ...digits, 'tip_font_stamina']);
  KVTools.log(logText);
}

export class Friends {
  private context: OpenDataContext | null = null;
  private view: Node | null = null;
  private image: ReturnType<typeof canvasFrame> | null = null;

  constructor(
    private readonly host: Host,
    private readonly rankHeight: number,
  ) {}

  /** Tells the host the player's stage, for the ranking of friends. */
  setUserCloudStorage(): void {
    this.host.setUserCloudStorage?.({ kv_list: [{ key: 'stage', value: String(TData.getStage()) }] });
  }

  private prepareCanvas(width: number, height: number): void {
    this.context ??= this.host.getOpenDataContext?.() ?? null;
    const canvas = this.context?.canvas;
    if (!canvas || (canvas.width === width && this.image)) return;
    if (canvas.width !== width) Object.assign(canvas, { width, height });
    this.image = canvasFrame(canvas);
  }

  postMessage(type: string, more: object): void {
    // a proxy for this call only: `this.context` is the real one, because the proxy of a canvas can't be drawn
    if (this.context) neverThrowing(this.context).postMessage({ type, ...more });
  }

  prepareRank(view: Node): void {
    this.view = view;
    this.prepareCanvas(624, this.rankHeight);
  }
  /** `direction` is 0 for the left button of the ranking, 1 for the right one. */
  turnPage(direction: number): void {
    this.prepareCanvas(624, this.rankHeight);
    this.postMessage('Paging', { page: direction });
  }
  createNext(view: Node, galaxy: number, tier: number): void {
    this.view = view;
    this.prepareCanvas(200, 88);
    this.postMessage('next', { galaxy: String(galaxy), tier: String(tier) });
  }

  /** Shows what the canvas contains now. */
  refresh(): void {
    const { view, image } = this;
    if (!view?.isValid || !image) return;
    image.redraw();
    const sprite = view.getOrAdd(Sprite);
    if (sprite.frame !== image.frame) sprite.frame = image.frame;
  }

  /** Gets the player's id from one of the game's programs on the host's servers. */
  askOpenId(known: (id: string) => void): void {
    const { cloud } = this.host;
    cloud?.init();
    cloud?.callFunction({
      name: 'getOpenId',
      success: ({ result }) => {
        const id = fieldOf(result, 'openid');
        if (typeof id === 'string' && id !== '') inNextTick(() => known(id));
      },
    });
  }

  /** From now on, the player also gets stamina for each gift of stamina to a friend. */
  startRewardingSentGifts(): void {
    this.host.offInteractiveStorageModified?.();
    this.host.onInteractiveStorageModified?.((key) => {
      if (Number(key) !== Number(GIFTS)) return;
      inNextTick(() => giveStamina(staminaPerGift(), 'tip_font_giftPower', '赠送好友获得体力奖励'));
    });
  }

  /** Adds the stamina of new gifts. The number of all gifts so far is encrypted: the host's servers decrypt it. */
  checkRecieveGift(): void {
    KVTools.log('检查被赠送的体力');
    const { host } = this;
    const { cloud } = host;
    if (!cloud) return;

    cloud.init();
    const payNewGifts = ({ result }: { readonly result?: unknown }) => {
      KVTools.log('cloud checkRecieveGift');
      const list = fieldOf(fieldOf(result, 'data'), 'kv_list');
      const storedNumber = Array.isArray(list) ? fieldOf(list[0], 'value') : undefined;
      const allGifts = Number.parseInt(String(storedNumber), 10);

      inNextTick(() => {
        const paidGifts = TData.getRankRecieveRecordTime();
        const hasNewGifts = allGifts > paidGifts;
        if (!hasNewGifts) return;

        KVTools.log('获得好友赠送体力奖励, 当前次数: ', allGifts, '已记录次数: ', paidGifts);
        TData.setRankRecieveRecordTime(allGifts);
        giveStamina(staminaPerGift() * (allGifts - paidGifts), 'tip_font_recievePower', '获得好友赠送体力');
      });
    };

    host.getUserInteractiveStorage?.({
      keyList: [GIFTS],
      success: ({ cloudID }) => {
        if (!cloudID) return;
        const data = { userInteractive: cloud.CloudID(cloudID) };
        cloud.callFunction({ name: 'getUserInteractiveStorage', data, success: payNewGifts });
      },
    });
  }
}
