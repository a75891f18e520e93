/** Animations: the clips that move a prefab's sprites. */
import { mkdir, writeFile } from 'node:fs/promises';
import { clips } from '../../art/skeletons/clips';
import type { Step } from './index';

export const animations: Step = {
  name: 'animations',
  sources: ['tools/steps/skeletons.ts', 'art/skeletons/clips.ts'],
  async run(folder) {
    await mkdir(`${folder}/animation`, { recursive: true });
    for (const [name, clip] of Object.entries(clips))
      await writeFile(`${folder}/animation/${name}.json`, JSON.stringify(clip));
  },
};
