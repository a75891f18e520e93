import { Atlas, Frame, Pixels } from '../../src/engine/resources/atlas';

export const makeFrame = (name: string, width: number, height: number): Frame =>
  new Frame(name, new Pixels(name, width, height), { x: 0, y: 0, width, height }, 1);

/** An atlas whose images come from the function `frame`. */
export const makeAtlas = (frame: Atlas['frame']): Atlas =>
  Object.assign(new Atlas(makeAtlasFile({}), { rest: new Pixels('', 0, 0) }), { frame });

/** An atlas in which all images have the same size. Without `names`, it has an image for every name. */
export const makeUniformAtlas = (width: number, height: number, names?: readonly string[]): Atlas =>
  makeAtlas((name) => (!names || names.includes(name) ? makeFrame(name, width, height) : null));

/** Content of an atlas file with images of the given names and sizes. */
export const makeAtlasFile = (pictures: Record<string, readonly [width: number, height: number]>) => ({
  frames: Object.fromEntries(Object.entries(pictures).map(([name, [w, h]]) => [name, { frame: { x: 0, y: 0, w, h } }])),
  meta: { image: 'a.webp' },
});
