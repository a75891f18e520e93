/*
 * Makes one build step for each entry of `atlases`, so that an edit reruns only the atlases whose
 * sources contain the edited file. A step loads the packer and its drawings when it runs.
 */
import { atlases } from '../../art';
import type { AtlasPlan } from '../../art/kit/frames';
import { imagePackages, withImports } from './imports';
import type { Step } from './index';

export const art: Step[] = Object.entries(atlases).map(([path, module]) => ({
  name: path.split('/').at(-1)!,
  sources: ['tools/steps/art.ts', ...imagePackages, ...withImports(`art/${module}.ts`, withImports('art/kit/pack.ts'))],
  async run(folder) {
    const { packAtlas } = await import('../../art/kit/pack');
    const plan: AtlasPlan = await import(`../../art/${module}`);
    await packAtlas(`${folder}/${path}`, plan);
  },
}));
