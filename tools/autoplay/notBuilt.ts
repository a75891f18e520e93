/** Bosses that a stage should bring and the game does not have yet. With the last one this file goes. */
import { bosses } from '../../src/battle/boss/bosses';
import { bossKinds } from '../../src/battle/boss/kinds';
import { BossType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';

/** Kinds of bosses that its rows name. */
function missingKinds(stage: number): BossType[] {
  const kinds = GConfig.getLevelData(stage)?.bossList ?? [];
  return (kinds as BossType[]).filter((type) => type > BossType.Knife && !bosses[type]);
}
const bossName = (type: BossType) => Object.entries(BossType).find(([, one]) => one === type)?.[0];
export const missingBosses = (stage: number) => missingKinds(stage).map((type) => `the boss ${bossName(type)}`);

/** Whether an error only says that one of those bosses is not there, or a file that nothing else needs. */
export function tellsOfMissing(stage: number, text: string): boolean {
  if (missingKinds(stage).length === 0) return false;
  if (text.startsWith('not built yet: boss ')) return true;
  const path = /^cannot load \w+ "([^"]+)"/.exec(text)?.[1];
  const owners = bossKinds.filter(({ needs }) =>
    needs.some((file) => path === ('atlas' in file ? file.atlas : `skel/${file.skeleton}/${file.skeleton}`)),
  );
  return owners.length > 0 && owners.every(({ type }) => !bosses[type]);
}
