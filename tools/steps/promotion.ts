/** Draws images of made-up games, to try the advertising for other games in the sandbox. */
import { withImports } from './imports';
import type { Step } from './index';

export const promotion: Step = {
  name: 'promotion',
  sources: ['tools/steps/promotion.ts', 'art/kit/pixels.ts', ...withImports('art/promotion/games.ts')],
  async run(folder) {
    const { mkdir } = await import('node:fs/promises');
    const { rasterize } = await import('../../art/kit/pixels');
    const { promotionImages } = await import('../../art/promotion/games');
    await mkdir(`${folder}/promotion`);
    for (const [name, picture] of Object.entries(promotionImages()))
      await rasterize(picture, 1)
        .png({ palette: true, colours: 32, dither: 0 })
        .toFile(`${folder}/promotion/${name}.png`);
  },
};
