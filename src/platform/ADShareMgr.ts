/** Places where a rewarded video or a share earns something: what each offers, the video, the share and its judgement. */
import { Enum_ADShare, Enum_AdShareType, Enum_Channel } from '../common/CommonEnum';
import { wholeId } from '../common/cells';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import type { Dictionary } from '../config/records/table';
import { engine } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { GSDK } from './GSDK';
import * as rewardPoints from './rewardPoints';
import { shellAds } from './shellAds';

type Done = (() => void) | null | undefined;

/** Seconds after which a video that has told nothing is given up; a hidden page adds one at most. */
const PATIENCE = 120;

const { adCountChange, getAdShareData, getAdTotalCount, getShareData, shareCountChange } = rewardPoints;

const ORANGE = { r: 255, g: 153, b: 1 };
const showShared = (text: string) => GFunc.showFloatTips(text, null, null, null, ORANGE, 34);

/** The share that the player has left the game for; a new one takes its place. */
let pending: { point: number; done: Done; failed: Done } | null = null;
/** Judged shares of each point since its last success. */
const attempts: Dictionary<number> = {};

type Video = { point: number; watched: Done; missed: Done };
/** The one that the shell has not ended yet. It is asked for no second one: whoever asks meanwhile takes this one over. */
let open: Video | null = null;

/** A press gets through no video: one that never told its end does so now. */
const hearPress = () => shellAds()?.hearPress?.();

/** "Missed" is told once at most, and a reward paid once, also after that: some shells tell it last. A video counts for the
 *  day only when somebody is paid for it, and after that. */
function play(video: Video): void {
  open = video;
  engine.onPress(hearPress, ADShareMgr);
  let patience = PATIENCE;
  let paid = false;
  const timer = engine.clock.every(1000, () => --patience > 0 || end(false));
  const end = (toTheEnd: boolean) => {
    timer.stop();
    if (open === video) open = null;
    if (paid) return;
    const { point, watched, missed } = video;
    video.missed = null;
    if (!toTheEnd) {
      missed?.();
      GSDK.send_bi_adVideo(point, 3);
      return;
    }
    paid = true;
    if (watched) {
      watched();
      GSDK.send_bi_adVideo(point, 5);
      adCountChange(point, 1);
    }
    GSDK.sendVideoFinish(point);
    GSDK.send_bi_adVideo(point, 4);
    GSDK.sendAdverCount(getAdTotalCount());
  };
  GSDK.showAdver(video.point, end);
}

export const ADShareMgr = {
  ...rewardPoints,

  /** Phone time in ms at which the last share began; the platform sets 0 once it was judged. */
  ShareShowTime: 0,

  /** What the point offers now. A platform without a loaded video offers a share in its place. */
  getActualAdShare(point: number): Enum_AdShareType {
    if (!GValue.AdShareSwitch) return Enum_AdShareType.None;
    const offer = rewardPoints.getAdShare(point);
    if (GConfig.isDevelop || offer !== Enum_AdShareType.Ad || GSDK.isAdverReady) return offer;
    if (!rewardPoints.isShareAllowed()) return offer;
    GSDK.preLoadAdver(point);
    return rewardPoints.hasShareLeft(point) ? Enum_AdShareType.Share : offer;
  },
  preLoadAdver: (point: number): void => GSDK.preLoadAdver(point),

  /** Always a video: the offer only decides whether the button shows, and with which icon. `shared` is never called;
   *  without a loaded video only `failed` is. */
  adShare(_offer: Enum_AdShareType, point: number, _shared: Done, watched: Done, missed?: Done, failed?: Done) {
    const ads = shellAds();
    if (!ads || open || ads.isRewardedAdReady()) return this.createAdver(point, watched, missed);
    GFunc.showFloatTips('Video loading, please try again later');
    failed?.();
  },

  createAdver(point: number, watched: Done, missed?: Done): void {
    GSDK.send_bi_adVideo(point, 2);
    const asked = { point, watched, missed };
    if (open) Object.assign(open, asked);
    else play(asked);
  },

  /** In development a share counts at once, and nothing is shared. */
  shareGame(point: number, done?: Done, failed?: Done) {
    if (point === Enum_ADShare.AS_Menu) return done?.();
    if (GConfig.isDevelop) {
      shareCountChange(point, 1);
      showShared('分享成功!');
      return done?.();
    }
    const share = getShareData(point);
    if (!share) return KVTools.error(`分享数据找不到:${point}`);
    const query = GConfig.channel === Enum_Channel.WeiXin ? `shareID=${point}&imageId=${share.id}` : '';
    this.ShareShowTime = KVTools.getPhoneTimestamp();
    pending = { point, done, failed };
    GSDK.on_share(share.title, share.imageUrl, query, () => {});
    GSDK.sendShareOut(point, share.id);
    GSDK.send_bi_shareOut(point);
    GSDK.send_bi_action(1, share.id);
  },

  clearShareProbCount(point: number): void {
    attempts[point] = 0;
  },

  /** The player is back from a share: too early it has failed, else chance decides. */
  shareBackGame() {
    if (!pending || pending.point === Enum_ADShare.AS_Invite) return;
    const { point, done, failed } = pending;
    const reason = ['分享失败', '换个群试试吧', '换个好友试试吧'][KVTools.random_int(0, 2)]!;
    const fail = () => GFunc.showModal('', reason, () => this.shareGame(point, done, failed), failed ?? undefined);
    const away = Math.floor((KVTools.getPhoneTimestamp() - this.ShareShowTime) / 1000);
    if (!rewardPoints.isLongEnough(away)) return fail();
    const attempt = (attempts[point] ?? 0) + 1;
    attempts[point] = attempt;
    if (KVTools.random_int(0, 99) >= rewardPoints.shareChance(attempt)) return fail();
    this.clearShareProbCount(point);
    pending = null;
    if (done) {
      done();
      shareCountChange(point, 1);
    }
    const thanks = getAdShareData(point)?.suc;
    if (thanks) showShared(thanks);
  },

  /** The game was opened from a friend's share: who invited, and which share it was. */
  onShareIn(): void {
    const query = GSDK.getShareQuery();
    // its values may name players
    KVTools.warn(`share-query = ${Object.keys(query ?? {})}`);
    const player = TData.getUserID();
    if (GConfig.isDevelop || !query || player === '') return;
    if (query.inviteUser === player) {
      KVTools.warn('自己邀请自己');
      GSDK.setShareQuery(null);
      return;
    }
    const invite = wholeId(query.inviteid);
    if (invite !== null) {
      GValue.inviteId = invite;
      KVTools.warn('invite id = ', 'known');
    }
    const [point, image] = [wholeId(query.shareID), wholeId(query.imageId)];
    if (point === null || image === null) return;
    const tag = TData.isNewPlayer ? '01' : '00';
    KVTools.warn('分享进入', point, image, tag);
    GSDK.sendShareIn(point, image, tag);
    GSDK.send_bi_shareIn(point);
    GSDK.send_bi_action(2, image);
  },
};
