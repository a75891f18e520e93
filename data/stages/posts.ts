/** Places where guards stand or walk their rounds while the map stands, in fractions of the view. */
import type { Cells } from '../rows';

type Place = readonly [x: number, y: number];
interface Post {
  /** Where it comes in, and where it goes. */
  from: Place;
  to: Place;
  /** The other corners of its round; it starts and ends at `to`. */
  round?: readonly Place[];
}

/** A row across, ahead of the hero. */
const row = [0.22, 0.36, 0.5, 0.64, 0.78].map((x): Post => ({ from: [x, 1.1], to: [x, 0.72] }));
/** Four corners of a square round the middle; each walks on to the next. */
const square: readonly Place[] = [
  [0.24, 0.74],
  [0.76, 0.74],
  [0.76, 0.26],
  [0.24, 0.26],
];
const corners = square.map((to, i): Post => {
  const round = [1, 2, 3].map((next) => square[(i + next) % 4]!);
  return { from: [to[0] < 0.5 ? -0.15 : 1.15, to[1]], to, round };
});
/** Sentries that walk to and fro, one above the other. */
const lines = [0.8, 0.62, 0.3].map((y, i): Post => {
  const [near, far] = i % 2 === 0 ? [0.24, 0.76] : [0.76, 0.24];
  return { from: [near < 0.5 ? -0.15 : 1.15, y], to: [near, y], round: [[far, y]] };
});

export const posts = [...row, ...corners, ...lines];
export const postNumbers = {
  row: row.map((_post, i) => i),
  corners: corners.map((_post, i) => row.length + i),
  lines: lines.map((_post, i) => row.length + corners.length + i),
};

const path = (...places: Place[]) => places.map((place) => place.join('*')).join('#');
/** Skill rows of a post: the way in, and the round if there is one. */
export const skillsOf = (post: number) => (posts[post]!.round ? [1100 + post, 1200 + post] : [1100 + post]);
export const postSkills: readonly Cells[] = posts.flatMap(({ from, to, round }, i) => [
  { id: 1100 + i, fun: 11, ver: path(from, to) },
  ...(round ? [{ id: 1200 + i, fun: 12, ver: path(to, ...round) }] : []),
]);
