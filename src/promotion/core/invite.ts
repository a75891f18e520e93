/** Picks the games to which a player can be invited: the player's progress must meet the conditions of the game. */
import { log } from '../../common/log';
import { host } from '../../platform/host/host';
import type { RecommendItem } from './records';
import { state } from './state';
import { asList, asNumber, asObject, parseJson, type Values } from './values';

type Done = (games: RecommendItem[]) => void;

export const InviteGameFilter = {
  /** If true, the player may be invited to every game in the list, so the player's progress is not read again. */
  inviteGameAllInLine: false,

  quilloInviteGameFilterDatas(done: Done) {
    const games = state.friendInviteGameDatas;
    if (this.inviteGameAllInLine) return done(games);
    this.getWechatSaveData('QL_USER_DATA', (progress) => {
      if (!progress) return done([]);
      const passed = this.getInviteGameDataAnalyse(asObject(progress));
      done(passed);
      // if there are no games, the lists may not have been downloaded yet
      this.inviteGameAllInLine = games.length > 0 && passed.length === games.length;
    });
  },

  getInviteGameDataAnalyse(progress: Values): RecommendItem[] {
    const games = state.friendInviteGameDatas;
    if (games.length === 0) {
      log('未配置优选游戏，请检查下行');
      return [];
    }
    const passed = games.filter(({ goodCondition }) => this.inviteGameDataFilterCondition(progress, goodCondition));
    log('games for friends:', passed.length);
    return passed;
  },

  /** Whether the text has conditions, and the progress meets all of them. A progress of 0 meets no condition. */
  inviteGameDataFilterCondition(progress: Values, text?: string): boolean {
    const conditions = asList(parseJson(text)).map(asObject);
    const isMet = ({ type, num }: Values) => {
      const reached = asNumber(progress[`${type}`]) ?? 0;
      return reached !== 0 && reached >= (asNumber(num) ?? Number.POSITIVE_INFINITY);
    };
    return conditions.length > 0 && conditions.every(isMet);
  },

  /** `done` gets the stored progress: {} if it can't be read, undefined if WeChat offers no storage. */
  getWechatSaveData(key: string, done: (progress: unknown) => void) {
    const wx = host('wx');
    if (!wx?.getStorage) return done(undefined);
    wx.getStorage({
      key,
      success({ data }) {
        log(key, 'read');
        done(data);
      },
      fail() {
        log('读取优选游戏存档失败');
        done({});
      },
    });
  },
};

export const getQuilloInviteGameFilterDatas = (done: Done): void => InviteGameFilter.quilloInviteGameFilterDatas(done);
