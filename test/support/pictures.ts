import type { Atlas } from '../../src/engine';

/** An atlas of which every named picture (or without names, any) has the same size. */
export function atlasOf(width: number, height: number, names?: readonly string[]): Atlas {
  return {
    smooth: true,
    frame: (name) =>
      !names || names.includes(name) ? { name, width, height, rawWidth: width, rawHeight: height } : null,
  };
}

/** Content of an atlas file: picture names with their sizes. */
export const atlasFile = (pictures: Record<string, readonly [width: number, height: number]>) => ({
  frames: Object.fromEntries(Object.entries(pictures).map(([name, [w, h]]) => [name, { frame: { x: 0, y: 0, w, h } }])),
  meta: { image: 'a.webp' },
});
