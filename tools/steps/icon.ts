/** Pictures for outside the game: the icon that the page names, the logo that it shows until the game draws its own, and
 *  what goes with a shared message. */
import { withImports } from './imports';
import type { Step } from './index';

export const icon: Step = {
  name: 'icon',
  sources: ['tools/steps/icon.ts', 'art/kit/pack.ts', ...withImports('art/icon.ts'), ...withImports('art/message.ts')],
  async run(folder) {
    const { draw } = await import('../../art/kit/pack');
    const picture = await import('../../art/icon');
    await draw(picture.icon(), 1).png({ palette: true }).toFile(`${folder}/icon.png`);
    const { message } = await import('../../art/message');
    await draw(message(), 1).png({ palette: true }).toFile(`${folder}/share.png`);
    const { frames } = await import('../../art/screens/home');
    await draw(frames().node_logo!, 1.25).webp({ quality: 80 }).toFile(`${folder}/logo.webp`);
  },
};
