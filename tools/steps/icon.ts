/** The icon that the page names. */
import { withImports } from './imports';
import type { Step } from './index';

export const icon: Step = {
  name: 'icon',
  sources: ['tools/steps/icon.ts', 'art/kit/pack.ts', ...withImports('art/icon.ts')],
  async run(folder) {
    const { draw } = await import('../../art/kit/pack');
    const picture = await import('../../art/icon');
    await draw(picture.icon(), 1).png({ palette: true }).toFile(`${folder}/icon.png`);
  },
};
