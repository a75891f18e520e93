/** `?promotion=game`: the home screen as in WeChat, with one advertised game at a time and a button for more. */
import { Enum_Channel, Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { GConfig } from '../../src/config/GConfig';
import { TData } from '../../src/save/TData';
import { openGame } from '../shared/game';
import { simulateHostAndServers } from '../shared/promotion';

export default async function open(options: URLSearchParams): Promise<void> {
  GConfig.channel = Enum_Channel.WeiXin;
  GConfig.environment = Enum_EnvironmentType.Publish;
  await openGame(options, () => {
    simulateHostAndServers(options, (record) => console.log('posted', JSON.stringify(record)));
    // hides the button for adding the game to the favourites, which would cover the hero
    TData.LastData.addProgram_hasGet = 1;
  });
}
