import { Atlas, Frame, Pixels } from '../../src/engine/resources/atlas';

export const pictureOf = (name: string, width: number, height: number): Frame =>
  new Frame(name, new Pixels(name, width, height, null), { x: 0, y: 0, width, height }, 1);

/** An atlas that finds its pictures by itself. */
export const atlasFrom = (frame: Atlas['frame']): Atlas =>
  Object.assign(new Atlas(atlasFile({}), { rest: new Pixels('', 0, 0, null) }), { frame });

/** An atlas of which every named picture (or without names, any) has the same size. */
export const atlasOf = (width: number, height: number, names?: readonly string[]): Atlas =>
  atlasFrom((name) => (!names || names.includes(name) ? pictureOf(name, width, height) : null));

/** Content of an atlas file: picture names with their sizes. */
export const atlasFile = (pictures: Record<string, readonly [width: number, height: number]>) => ({
  frames: Object.fromEntries(Object.entries(pictures).map(([name, [w, h]]) => [name, { frame: { x: 0, y: 0, w, h } }])),
  meta: { image: 'a.webp' },
});
