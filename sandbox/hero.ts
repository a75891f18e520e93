/** `?hero=1`: the hero alone, to be dragged about; buttons do what a battle does to the hero. `knives=13`: 13 knives on
 *  the main ring (at least 6). `edge=1`, `side=1`: with the edge ring, the side ring. `weapon=6`: second weapon 6. */
import { CEntityKnife } from '../src/battle/knife/CEntityKnife';
import { CKnifeInit } from '../src/battle/knife/CKnifeInit';
import type { KnifeEvents } from '../src/battle/knife/events';
import { ringKinds } from '../src/battle/knife/rings';
import { PropType } from '../src/common/Types';
import { TData } from '../src/save/TData';
import { equipWeapon, openArena } from './shared/arena';
import { addButtons } from './shared/buttons';

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openArena(options, () => {
    equipWeapon(options);
    if (options.get('edge')) TData.addEdgeKnife();
    if (options.get('side')) TData.addSideKnife();
  });
  const { player: hero, addEntitySys: spawner } = world;
  const mainRing = hero.followPlayerOut.knivesCmp;

  const addKnifeToEachRing = () => {
    for (const { kind, holder } of hero.rings) {
      if (!holder) continue;
      for (const knife of spawner.AddKnife(1, kind.team, kind.type)) {
        world.addKnife(knife);
        knife.node.getOrAdd(CKnifeInit).init(hero, kind.type);
      }
    }
  };
  const removeKnifeFromEachRing = () => {
    for (const { holder } of hero.rings) {
      const knife = holder?.knivesCmp.knives.at(-1);
      if (!knife) continue;
      holder?.knivesCmp.reduceKnife(knife);
      knife.get(CEntityKnife)?.removeSelf();
    }
  };
  const dropKnife = () => {
    const { x, y } = hero.getPositionForMap();
    for (const knife of spawner.addDropKnife(1, { x, y: y + 200 }, { x: Math.random() - 0.5, y: 1 })) {
      knife.changeSkin(hero.knifeImage);
      world.addKnife(knife);
    }
  };

  const knifeCount = Number(options.get('knives'));
  for (let count = mainRing.knives.length; count < knifeCount; count++) addKnifeToEachRing();

  const [mainKind] = ringKinds;
  // a thrown knife has the negative number of the team that threw it
  const throwKnife = () => mainRing.knives.at(-1)?.events<KnifeEvents>().emit('throwKnife', -mainKind!.team);
  addButtons({
    'add a knife': addKnifeToEachRing,
    'remove a knife': removeKnifeFromEachRing,
    'strong state': () => hero.stateCom.onProp(PropType.Strong),
    'drop a knife': dropKnife,
    'throw a knife': throwKnife,
    kill: () => {
      hero.invincible = false;
      hero.die();
    },
    'fly in': () => hero.playerEnterGameAct(),
    'fly out': () => hero.playOutMapAct(),
  });
}
