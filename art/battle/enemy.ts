/** Enemies and what happens to them. They are shown at about half their size, so one pixel a unit is enough. */
import { type Frame, type Frames, frame } from '../kit/frames';
import { body, chin, creatures, face, goldEye, hotEye, isColoured, jaw, tail } from './creatures';
import { digits } from './digits';

export const density = 1;

/** Wider than the usual 180 for what sticks out. */
const sizes: Partial<Record<string, number>> = { 5: 230, 1001: 230, 11: 200, 101: 200, '10_1': 250 };

function skins(): Frames {
  const frames: Record<string, Frame> = {};
  for (const skin of Object.keys(creatures)) {
    const size = sizes[skin] ?? 180;
    if (isColoured(skin)) frames[`e_${skin}`] = frame(size, size, body(skin) + face(skin));
    else {
      frames[`e_${skin}`] = frame(size, size, body(skin));
      frames[`face_${skin}`] = frame(size, size, face(skin));
    }
  }
  return { ...frames, e_10_0: frames.e_10! };
}

export const frames = (): Frames => ({
  ...skins(),
  tail_2: frame(110, 150, tail()),
  e_5_0: frame(140, 130, chin()),
  e_5_1: frame(180, 130, jaw(false)),
  e_5_2: frame(180, 130, jaw(true)),
  eye_5: frame(52, 52, hotEye()),
  goldEye: frame(46, 52, goldEye()),
  ...digits('n_1_', 60),
});
