/*
 * Writes animation clips and figures as JSON files in a single step, so an edit to any of their
 * modules builds all of them again. Clips go below `animation/`, while a figure's key is already
 * its whole path and `skeletonFile` converts it first.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { withImports } from './imports';
import type { Step } from './index';

export const animations: Step = {
  name: 'animations',
  sources: [
    'tools/steps/skeletons.ts',
    ...withImports('art/skeletons/clips.ts'),
    ...withImports('art/skeletons/index.ts'),
  ],
  async run(folder) {
    const { clips } = await import('../../art/skeletons/clips');
    const { figures } = await import('../../art/skeletons');
    const { skeletonFile } = await import('../../art/skeletons/figure');
    // Creates the parent folder each time, since the step's folder starts empty.
    const write = async (path: string, content: object) => {
      await mkdir(dirname(`${folder}/${path}`), { recursive: true });
      await writeFile(`${folder}/${path}.json`, JSON.stringify(content));
    };
    for (const [name, clip] of Object.entries(clips)) await write(`animation/${name}`, clip);
    for (const [path, figure] of Object.entries(figures)) await write(path, skeletonFile(figure));
  },
};
