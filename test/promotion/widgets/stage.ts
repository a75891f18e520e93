/** For tests of the promotion's widgets: starts the promotion with invented games, in a view of 720 × 1280. */
import { gameListsResponse } from '../../../sandbox/shared/games';
import { Button, engine, Node } from '../../../src/engine';
import { item, type Promotion, passTime, startPromotion } from '../support';

export const LOCATION = {
  main: 1,
  drawer: 2,
  strip: 3,
  guess: 4,
  moreGames: 5,
  banner: 6,
  offline: 7,
  wall: 10,
  fullScreen: 11,
  collection: 13,
} as const;

export interface Stage extends Promotion {
  readonly host: Node;
  seconds(count: number): Promise<void>;
  /** Returns the games that were logged as seen in one widget, in the order of the logs. */
  seen(location: number): string[];
  find(name: string): Node;
  click(name: string): void;
}

/** Each list from the gateway contains `count` games: g1, g2 and so on. */
export async function startWithGames(count: number, settings: object = {}): Promise<Stage> {
  const reply = gameListsResponse(settings);
  for (const list of reply.info.recommendListBos)
    list.contentBos = Array.from({ length: count }, (_, i) =>
      item(`g${i + 1}`, { title: `Game ${i + 1}`, weight: 99 - i }),
    );
  const promotion = await startPromotion({ reply });
  const host = Object.assign(new Node('host'), { x: 360, y: 640 });
  engine.scenes.root.add(host);
  const find = (name: string) => {
    let found: Node | undefined;
    host.forEachInSubtree((node) => {
      if (node.name === name) found ??= node;
    });
    if (!found) throw new Error(`no node ${name}`);
    return found;
  };
  return {
    ...promotion,
    host,
    find,
    seconds: (count) => passTime(promotion, count),
    seen: (location) =>
      promotion.logs
        .filter(({ logType, locationIndex }) => logType === 'exposure' && locationIndex === location)
        .flatMap(({ jumpAppid }) => String(jumpAppid).split(',')),
    click: (name) => find(name).get(Button)!.onTouch('end'),
  };
}
