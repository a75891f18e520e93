import type { Atlas } from '../../src/engine';

/** An atlas of which every named picture (or without names, any) has the same size. */
export function atlasOf(width: number, height: number, names?: readonly string[]): Atlas {
  return {
    smooth: true,
    frame: (name) =>
      !names || names.includes(name) ? { name, width, height, rawWidth: width, rawHeight: height } : null,
  };
}

/** Reads made-up atlas files: path -> picture names with their sizes. All else is missing. */
export function files(atlases: Record<string, Record<string, readonly [width: number, height: number]>>) {
  return (path: string): Uint8Array | null => {
    const pictures = atlases[path.slice('resources/'.length, -'.json'.length)];
    if (!pictures) return null;
    const frames = Object.entries(pictures).map(([name, [w, h]]) => [name, { frame: { x: 0, y: 0, w, h } }]);
    return new TextEncoder().encode(JSON.stringify({ frames: Object.fromEntries(frames), meta: { image: 'a.webp' } }));
  };
}
