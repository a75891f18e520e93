/** Images of invented games, for widgets that show promoted games: icons, tall images, animated icons, banners, and a
 *  large image for the page that shows only one game. */
import { creatures, enemyBody, enemyFace } from '../battle/creatures';
import { heroHead } from '../battle/hero';
import { knife } from '../battle/knives';
import { prop } from '../battle/props';
import { type Art, clipped, filled, place, repeat, seededRandom } from '../kit/draw';
import { type Frame, frame, numberedFrames } from '../kit/frames';
import { box, ellipse } from '../kit/outline';
import { darker, lighter, palette } from '../kit/palette';
import { text } from '../kit/type';
import { rays } from '../screens/parts';

const backgroundColors = [
  palette.coral,
  palette.sky,
  palette.leaf,
  palette.gold,
  palette.violet,
  palette.teal,
  palette.pink,
  palette.orange,
];
const colorOf = (i: number) => backgroundColors[i % backgroundColors.length]!;
const skins = Object.keys(creatures);
const creature = (i: number, scale = 1): Art => {
  const skin = skins[(i * 5) % skins.length]!;
  return place(0, 0, enemyBody(skin) + enemyFace(skin), { scale });
};

function background(width: number, height: number, i: number, turn = 0): Art {
  const color = colorOf(i);
  const reach = Math.max(width, height);
  return (
    filled(box(-width / 2, -height / 2, width, height), darker(color, 0.35)) +
    filled(ellipse(0, 0, reach * 0.56), color) +
    filled(ellipse(0, 0, reach * 0.4), lighter(color, 0.25)) +
    (i % 3 === 0 ? place(0, 0, rays(reach * 0.8, 9, lighter(color, 0.6), 0.35), { turn }) : '') +
    (i % 3 === 1 ? repeat(7, (k) => bubble(width, height, i * 9 + k)) : '')
  );
}
const bubble = (width: number, height: number, seed: number): Art => {
  const random = seededRandom(seed);
  return filled(
    ellipse((random() - 0.5) * width, (random() - 0.5) * height, 6 + 16 * random()),
    '#ffffff',
    'opacity=".25"',
  );
};
function figure(i: number): Art {
  if (i % 6 === 3) return place(0, 0, knife(1 + (i % 30)), { scale: 2.4, turn: -40 });
  if (i % 6 === 5) return place(0, 0, prop(1 + (i % 4)), { scale: 1.25 });
  return i % 8 === 4 ? place(0, 6, heroHead(i % 10), { scale: 1.5 }) : creature(i, 1.15);
}

const icon = (i: number): Frame => frame(200, 200, background(200, 200, i) + figure(i));

/** A tall image, with a plain strip at the bottom on which the game writes the name. */
function card(i: number): Frame {
  const [width, height] = [270, 324];
  const strip = filled(box(-width / 2, 96, width, 66), darker(colorOf(i), 0.7));
  const image = background(width, height, i) + place(0, -30, figure(i), { scale: 1.1 }) + strip;
  return frame(width, height, clipped(box(-width / 2, -height / 2, width, height, 0.15 * width), image));
}

/** An animated icon: 16 images of 120 x 120 units in four rows, in which a figure hops twice. */
const animatedIconSheet = (i: number): Frame =>
  frame(
    480,
    480,
    repeat(16, (k) => {
      const up = Math.abs(Math.sin((Math.PI * k) / 8));
      const image = background(120, 120, i, (k * 40) / 16) + place(0, 12 - 22 * up, creature(i, 0.62 + 0.05 * up));
      const [x, y] = [-180 + 120 * (k % 4), -180 + 120 * Math.floor(k / 4)];
      return `<svg x="${x - 60}" y="${y - 60}" width="120" height="120" viewBox="-60 -60 120 120">${image}</svg>`;
    }),
  );

const banner = (i: number, words: string): Frame =>
  frame(
    740,
    246,
    background(740, 246, i) +
      place(-250, 10, figure(i)) +
      text(words, { x: 90, size: 58 }) +
      place(300, 60, creature(i + 2, 0.7)),
  );

/** An image that fills the screen. Some screens cut off its edges, so nothing important lies there. */
const landing = (): Frame =>
  frame(
    640,
    1136,
    background(640, 1136, 4) +
      place(0, 60, rays(420, 13), {}) +
      place(0, 60, creature(7, 3)) +
      text('MUSHROOM INN', { y: -340, size: 60 }) +
      place(-160, 300, creature(3)) +
      place(160, 310, creature(9, 1.2)),
  );

/** Key: the name of the image file, without its ending. */
export const promotionImages = (): Record<string, Frame> => ({
  ...numberedFrames('icon', 1, 24, (number) => icon(number - 1)),
  ...numberedFrames('card', 1, 7, (number) => card(number - 1)),
  sheet1: animatedIconSheet(1),
  sheet2: animatedIconSheet(6),
  banner1: banner(0, 'ANT PARADE'),
  banner2: banner(2, 'MUSHROOM INN'),
  banner3: banner(5, 'OWL POST'),
  landing: landing(),
});
