/** Rewards for videos and shares: what each reward point offers, playing videos, deciding whether a share counts. */
import { Enum_ADShare, Enum_AdShareType, Enum_Channel } from '../common/CommonEnum';
import { idFromLink } from '../common/cells';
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

/** Seconds until a video without a reported end counts as missed. A hidden page counts at most one of them. */
const MAX_VIDEO_SECONDS = 120;

const { adCountChange, getAdShareData, getAdTotalCount, getShareData, shareCountChange } = rewardPoints;

const ORANGE = { r: 255, g: 153, b: 1 };
const showShareTip = (text: string) => GFunc.showFloatTips(text, null, null, null, ORANGE, 34);

/** The latest share, unless `shareBackGame` has already accepted it. */
let pendingShare: { point: number; done: Done; failed: Done } | null = null;
/** Reward point -> number of its shares that were rejected at random since the last `clearShareProbCount`. */
const shareAttempts: Dictionary<number> = {};

const VideoStep = { Requested: 2, Missed: 3, Finished: 4, Rewarded: 5 } as const;
const ShareAction = { Sent: 1, Opened: 2 } as const;

type Video = { point: number; watched: Done; missed: Done };
/** The video whose end the game is waiting for. Meanwhile a new request replaces its point and callbacks. */
let runningVideo: Video | null = null;

/** Tells the shell that a button was pressed: videos cover all buttons, so a video that has appeared must be over. */
const endVideoOnPress = () => shellAds()?.hearPress?.();

/** Calls `watched` or `missed`. If a shell reports a reward late, `end` runs twice: first `missed`, then `watched`. */
function playVideo(video: Video): void {
  runningVideo = video;
  engine.onPress(endVideoOnPress, ADShareMgr); // the listener stays; later calls don't add it again
  let secondsLeft = MAX_VIDEO_SECONDS;
  let isPaid = false;

  const timer = engine.clock.every(1000, () => {
    secondsLeft--;
    if (secondsLeft <= 0) end(false);
  });
  const end = (wasWatched: boolean) => {
    timer.stop();
    if (runningVideo === video) runningVideo = null;
    if (isPaid) return;

    const { point, watched, missed } = video;
    video.missed = null; // a second `end(false)` doesn't call it again
    if (!wasWatched) {
      missed?.();
      GSDK.send_bi_adVideo(point, VideoStep.Missed);
      return;
    }

    isPaid = true;
    if (watched) {
      watched();
      GSDK.send_bi_adVideo(point, VideoStep.Rewarded);
      adCountChange(point, 1);
    }

    GSDK.sendVideoFinish(point);
    GSDK.send_bi_adVideo(point, VideoStep.Finished);
    GSDK.sendAdverCount(getAdTotalCount());
  };

  GSDK.showAdver(video.point, end);
}

export const ADShareMgr = {
  ...rewardPoints,

  /** Phone time in ms at which the last share began. The adapter for QQ sets 0 when the player is back. */
  ShareShowTime: 0,

  /** What the reward point offers now. If no mini-game platform has loaded a video, a share may be offered instead. */
  getActualAdShare(point: number): Enum_AdShareType {
    if (!GValue.AdShareSwitch) return Enum_AdShareType.None;
    const offer = rewardPoints.getAdShare(point);
    if (GConfig.isDevelop || offer !== Enum_AdShareType.Ad || GSDK.isAdverReady) return offer;
    if (!rewardPoints.isShareAllowed()) return offer;
    GSDK.preLoadAdver(point);
    return rewardPoints.hasShareLeft(point) ? Enum_AdShareType.Share : offer;
  },
  preLoadAdver: (point: number): void => GSDK.preLoadAdver(point),

  /** Requests a video, whatever was offered. If a shell has none ready or running, shows a tip and calls `failed`. */
  adShare(_offer: Enum_AdShareType, point: number, _shared: Done, watched: Done, missed?: Done, failed?: Done) {
    const ads = shellAds();
    const lacksVideo = ads && !runningVideo && !ads.isRewardedAdReady();
    if (!lacksVideo) return this.createAdver(point, watched, missed);

    GFunc.showFloatTips('Video loading, please try again later');
    failed?.();
  },

  createAdver(point: number, watched: Done, missed?: Done): void {
    GSDK.send_bi_adVideo(point, VideoStep.Requested);
    const video = { point, watched, missed };
    if (runningVideo) Object.assign(runningVideo, video);
    else playVideo(video);
  },

  /** Calls `done` at once, without sharing, for `AS_Menu` (which has no share button) and in development. Otherwise
   *  only `shareBackGame` calls `done`, and only on QQ. */
  shareGame(point: number, done?: Done, failed?: Done) {
    if (point === Enum_ADShare.AS_Menu) return done?.();

    if (GConfig.isDevelop) {
      shareCountChange(point, 1);
      showShareTip('分享成功!');
      return done?.();
    }

    const share = getShareData(point);
    if (!share) return KVTools.error(`分享数据找不到:${point}`);
    const query = GConfig.channel === Enum_Channel.WeiXin ? `shareID=${point}&imageId=${share.id}` : '';

    this.ShareShowTime = KVTools.getPhoneTimestamp();
    pendingShare = { point, done, failed };
    const ignoreReport = () => {};
    GSDK.on_share(share.title, share.imageUrl, query, ignoreReport);

    GSDK.sendShareOut(point, share.id);
    GSDK.send_bi_shareOut(point);
    GSDK.send_bi_action(ShareAction.Sent, share.id);
  },

  clearShareProbCount(point: number): void {
    shareAttempts[point] = 0;
  },

  /** Decides whether a share counts; called by the adapter for QQ. Invitations pay only after a friend has accepted. */
  shareBackGame() {
    if (!pendingShare || pendingShare.point === Enum_ADShare.AS_Invite) return;
    const { point, done, failed } = pendingShare;

    const failureText = ['分享失败', '换个群试试吧', '换个好友试试吧'][KVTools.random_int(0, 2)]!;
    const shareAgain = () => this.shareGame(point, done, failed);
    const offerRetry = () => GFunc.showModal('', failureText, shareAgain, failed ?? undefined);

    const secondsAway = Math.floor((KVTools.getPhoneTimestamp() - this.ShareShowTime) / 1000);
    if (!rewardPoints.isShareLongEnough(secondsAway)) return offerRetry();

    const attempt = (shareAttempts[point] ?? 0) + 1;
    shareAttempts[point] = attempt;
    const isLucky = KVTools.random_int(0, 99) < rewardPoints.shareChanceInPercent(attempt);
    if (!isLucky) return offerRetry();

    this.clearShareProbCount(point); // sets `shareAttempts[point]` to 0
    pendingShare = null; // a share that doesn't count stays here, until the next share replaces it
    if (done) {
      done();
      shareCountChange(point, 1);
    }

    const thanks = getAdShareData(point)?.suc;
    if (thanks) showShareTip(thanks);
  },

  /** Stores the inviter's id and reports the share in the opened link if the player has an id and isn't the inviter. */
  onShareIn(): void {
    const query = GSDK.getShareQuery();
    // keys only, because some of the values identify players
    KVTools.warn(`share-query = ${Object.keys(query ?? {})}`);
    const playerId = TData.getUserID();
    if (GConfig.isDevelop || !query || playerId === '') return;

    // both name the inviter: `inviteUser` is a player id as in saved records, `inviteid` a number for the login server
    const isOwnInvitation = query.inviteUser === playerId;
    if (isOwnInvitation) {
      KVTools.warn('自己邀请自己');
      GSDK.setShareQuery(null);
      return;
    }

    const inviterNumber = idFromLink(query.inviteid);
    if (inviterNumber !== null) {
      GValue.inviteId = inviterNumber;
      KVTools.warn('invite id = ', 'known');
    }

    const [point, image] = [idFromLink(query.shareID), idFromLink(query.imageId)];
    if (point === null || image === null) return;

    const newPlayerTag = TData.isNewPlayer ? '01' : '00';
    KVTools.warn('分享进入', point, image, newPlayerTag);
    GSDK.sendShareIn(point, image, newPlayerTag);
    GSDK.send_bi_shareIn(point);
    GSDK.send_bi_action(ShareAction.Opened, image);
  },
};
