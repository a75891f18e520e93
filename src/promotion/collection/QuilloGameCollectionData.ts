/** Downloads the lists for the game collection: a page with popular games, and a page with games by kind. */
import { error, log } from '../../common/log';
import { _url } from '../core/download';
import { gamesForPlayer, readGames } from '../core/lists';
import type { RecommendItem } from '../core/records';
import { state } from '../core/state';
import { asList, asNumber, asObject } from '../core/values';
import { requestNetWorkJson } from '../QuilloNetWorkUtil';

/** The two pages. The requests for their lists contain these numbers as `dataType`. */
export const Game_Collection_Type = { Hot_Page: 1, Game_Classify_Page: 2 } as const;
/** The list of this type on the page `Hot_Page` fills the banner at the top. */
export const Hot_Page_FixData_Type = { Top_Banner: '1' } as const;

/** A group of games on a page, with its title `typeName`. */
export interface Section {
  readonly type: number;
  readonly typeName: string;
  readonly sequence: number;
  readonly contentBos: RecommendItem[];
}

const MAX_GAMES_PER_SECTION = 8;

async function requestCollectionData(test: boolean, dataType: number): Promise<Section[]> {
  const { appid, channelId, resVersion: version } = state;
  const body = { appid, channelId, languageType: 1, version, dataType };
  const reply = await requestNetWorkJson('POST', _url(test), body);
  log('game collection', dataType, reply);
  return sortCollectionData(reply);
}

/** Reads the groups of games from a response of the gateway, and sorts the groups. */
function sortCollectionData(reply: unknown): Section[] {
  const { info } = asObject(reply);
  if (!info) throw new Error('the response of the gateway has no "info"');

  const sections = asList(asObject(info).recommendListBos).map((entry): Section => {
    const { type, typeName, sequence, contentBos } = asObject(entry);
    return {
      type: asNumber(type) ?? 0,
      typeName: `${typeName ?? ''}`,
      sequence: asNumber(sequence) ?? 0,
      contentBos: gamesForPlayer(readGames(contentBos)),
    };
  });
  return sections.sort((a, b) => b.sequence - a.sequence);
}

const logAndReject = (text: string) => (fault: unknown) => {
  error(text, fault);
  return Promise.reject();
};

export class GameCollectionData {
  testServer = false;
  readonly hotPageFixData: Record<string, RecommendItem[]> = { [Hot_Page_FixData_Type.Top_Banner]: [] };
  readonly hotPageData: Section[] = [];
  gameClassifyPageData: Section[] = [];
  private hotPage: Promise<void> | null = null;
  private classifyPage: Promise<void> | null = null;

  /** Sends only one request: if that brings no lists, the collection can't open until the web page is reloaded. */
  initHotPageData(): Promise<void> {
    this.hotPage ??= requestCollectionData(this.testServer, Game_Collection_Type.Hot_Page)
      .then((sections) => {
        if (sections.length === 0) throw new Error('热门游戏标签页没有配置数据');
        const { Top_Banner } = Hot_Page_FixData_Type;
        for (const section of sections) {
          const isBanner = String(section.type) === Top_Banner;
          if (isBanner) this.hotPageFixData[Top_Banner] = section.contentBos;
          else this.hotPageData.push(section);
        }
      })
      .catch(logAndReject('热门游戏标签标签-合集数据请求失败：'));
    return this.hotPage;
  }

  /** If the request brings no lists, the next call sends a new one. */
  initGameClassifyPageData(): Promise<void> {
    this.classifyPage ??= requestCollectionData(this.testServer, Game_Collection_Type.Game_Classify_Page)
      .then((sections) => {
        if (sections.length === 0) throw new Error('分类标签页没有配置数据');
        this.gameClassifyPageData = sections;
      })
      .catch((fault) => {
        this.classifyPage = null;
        return logAndReject('游戏分类标签-合集数据请求失败：')(fault);
      });
    return this.classifyPage;
  }

  getSliceArray<T>(list: readonly T[]): readonly T[] {
    return list.slice(0, MAX_GAMES_PER_SECTION);
  }
}

export const QuilloGameCollectionData = new GameCollectionData();
