/** Draws images for outside the game: the page's icon; logo, ground and hero while the game loads; the background beside
 *  the game in a wide window; and the image of the messages that players share. */
import { imagePackages, withImports } from './imports';
import type { Step } from './index';

export const icon: Step = {
  name: 'icon',
  sources: [
    'tools/steps/icon.ts',
    'art/kit/pixels.ts',
    ...imagePackages,
    ...withImports('art/icon.ts'),
    ...withImports('art/message.ts'),
    ...withImports('art/sides.ts'),
    ...withImports('art/screens/loading.ts'),
  ],
  async run(folder) {
    const { rasterize } = await import('../../art/kit/pixels');
    const iconModule = await import('../../art/icon');
    await rasterize(iconModule.icon(), 1).png({ palette: true }).toFile(`${folder}/icon.png`);
    const { message } = await import('../../art/message');
    await rasterize(message(), 1).png({ palette: true }).toFile(`${folder}/share.png`);
    const { sides } = await import('../../art/sides');
    await rasterize(sides(), 1).webp({ quality: 60, alphaQuality: 60, effort: 6 }).toFile(`${folder}/sides.webp`);
    const home = await import('../../art/screens/home');
    await rasterize(home.frames().node_logo!, 1.25).webp({ quality: 80 }).toFile(`${folder}/logo.webp`);
    const { bg: ground, hero } = (await import('../../art/screens/loading')).frames();
    await rasterize(ground!, 1).webp({ quality: 80 }).toFile(`${folder}/ground.webp`);
    await rasterize(hero!, 1.25).webp({ quality: 80 }).toFile(`${folder}/hero.webp`);
  },
};
