/** The lists of the game collection's two pages: one of what is hot, with a banner on top, and one by kinds of games. */
import { error, log } from '../../common/log';
import { _url } from '../core/download';
import { gamesForPlayer, readGames } from '../core/lists';
import type { RecommendItem } from '../core/records';
import { state } from '../core/state';
import { asList, asNumber, asObject } from '../core/values';
import { requestNetWorkJson } from '../QuilloNetWorkUtil';

/** Also the `dataType` under which the gateway knows the pages. */
export const Game_Collection_Type = { Hot_Page: 1, Game_Classify_Page: 2 } as const;
/** Fixed places of the hot page, by the type of the list that fills them. */
export const Hot_Page_FixData_Type = { Top_Banner: '1' } as const;

/** A section of games with its title. */
export interface Section {
  readonly type: number;
  readonly typeName: string;
  readonly sequence: number;
  readonly contentBos: RecommendItem[];
}

/** So many games of a section show. */
const SHOWN = 8;

async function requestCollectionData(test: boolean, dataType: number): Promise<Section[]> {
  const { appid, channelId, resVersion: version } = state;
  const body = { appid, channelId, languageType: 1, version, dataType };
  const reply = await requestNetWorkJson('POST', _url(test), body);
  log('game collection', dataType, reply);
  return sortCollectionData(reply);
}

/** The highest sequence first. */
function sortCollectionData(reply: unknown): Section[] {
  const { info } = asObject(reply);
  if (!info) throw new Error('no info');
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

/** Rejects with nothing: why, the log tells. */
const failed = (text: string) => (fault: unknown) => {
  error(text, fault);
  return Promise.reject();
};

export class GameCollectionData {
  /** The lists come from the test gateway. */
  testServer = false;
  readonly hotPageFixData: Record<string, RecommendItem[]> = { [Hot_Page_FixData_Type.Top_Banner]: [] };
  readonly hotPageData: Section[] = [];
  gameClassifyPageData: Section[] = [];
  private hotPage: Promise<void> | null = null;
  private classifyPage: Promise<void> | null = null;

  /** Asks once in a run: a page that failed stays closed. */
  initHotPageData(): Promise<void> {
    this.hotPage ??= requestCollectionData(this.testServer, Game_Collection_Type.Hot_Page)
      .then((sections) => {
        if (sections.length === 0) throw new Error('热门游戏标签页没有配置数据');
        for (const section of sections)
          if (section.type in this.hotPageFixData) this.hotPageFixData[section.type] = section.contentBos;
          else this.hotPageData.push(section);
      })
      .catch(failed('热门游戏标签标签-合集数据请求失败：'));
    return this.hotPage;
  }

  /** After a failure the next call asks again. */
  initGameClassifyPageData(): Promise<void> {
    this.classifyPage ??= requestCollectionData(this.testServer, Game_Collection_Type.Game_Classify_Page)
      .then((sections) => {
        if (sections.length === 0) throw new Error('分类标签页没有配置数据');
        this.gameClassifyPageData = sections;
      })
      .catch((fault) => {
        this.classifyPage = null;
        return failed('游戏分类标签-合集数据请求失败：')(fault);
      });
    return this.classifyPage;
  }

  getSliceArray<T>(list: readonly T[]): readonly T[] {
    return list.slice(0, SHOWN);
  }
}

/** One for the run. */
export const QuilloGameCollectionData = new GameCollectionData();
