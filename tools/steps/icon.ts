/** Pictures for outside the game: the icon that the page names, the logo that it shows until the game draws its own, what
 *  lies beside it in a wide window, and what goes with a shared message. */
import { withImports } from './imports';
import type { Step } from './index';

export const icon: Step = {
  name: 'icon',
  sources: [
    'tools/steps/icon.ts',
    'art/kit/pack.ts',
    ...withImports('art/icon.ts'),
    ...withImports('art/message.ts'),
    ...withImports('art/sides.ts'),
  ],
  async run(folder) {
    const { rasterize } = await import('../../art/kit/pack');
    const picture = await import('../../art/icon');
    await rasterize(picture.icon(), 1).png({ palette: true }).toFile(`${folder}/icon.png`);
    const { message } = await import('../../art/message');
    await rasterize(message(), 1).png({ palette: true }).toFile(`${folder}/share.png`);
    const { sides } = await import('../../art/sides');
    await rasterize(sides(), 1).webp({ quality: 60, alphaQuality: 60, effort: 6 }).toFile(`${folder}/sides.webp`);
    const { frames } = await import('../../art/screens/home');
    await rasterize(frames().node_logo!, 1.25).webp({ quality: 80 }).toFile(`${folder}/logo.webp`);
  },
};
