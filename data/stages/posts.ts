/** Posts: positions at which enemies stand, or rounds that they walk, while the view stands still, lanes on which they
 *  cross the view, and points beside the view where they start. All positions are fractions of the view. */
import { EnemyAttr } from '../../src/common/Types';
import type { Cells } from '../rows';
import { type FlightName, flights } from './flights';
import { type FormationPost, formationSkillId } from './formations';

type Position = readonly [x: number, y: number];
interface Post {
  /** The enemy comes from `from`, outside the view, and goes to `to`. If `to` is outside, too, it is removed there. */
  from: Position;
  to: Position;
  /** For an enemy that walks a round, which begins and ends at `to`: the other points of the round. */
  round?: readonly Position[];
}

/** Five positions side by side in the upper half of the view. */
const row = [0.22, 0.36, 0.5, 0.64, 0.78].map((x): Post => ({ from: [x, 1.1], to: [x, 0.72] }));
/** Corners of a rectangle round the middle of the view; four enemies walk from corner to corner. */
const square: readonly Position[] = [
  [0.24, 0.74],
  [0.76, 0.74],
  [0.76, 0.26],
  [0.24, 0.26],
];
const corners = square.map((to, i): Post => {
  const round = [1, 2, 3].map((next) => square[(i + next) % 4]!);
  return { from: [to[0] < 0.5 ? -0.15 : 1.15, to[1]], to, round };
});
/** For guards that walk to and fro, one above the other. */
const lines = [0.8, 0.62, 0.3].map((y, i): Post => {
  const [near, far] = i % 2 === 0 ? [0.24, 0.76] : [0.76, 0.24];
  return { from: [near < 0.5 ? -0.15 : 1.15, y], to: [near, y], round: [[far, y]] };
});

/** Positions near the upper edge: the hero must go up to reach enemies there with the knives. */
const back = [0.3, 0.7].map((x): Post => ({ from: [x, 1.1], to: [x, 0.85] }));
/** Lanes on which enemies called comets cross the view. All go downwards, because a comet brakes once it has passed the
 *  hero, who is usually in the lower half. */
const lanes: readonly Post[] = [
  { from: [-0.08, 0.7], to: [1.08, 0.55] },
  { from: [1.08, 0.4], to: [-0.08, 0.25] },
  { from: [0.3, 1.05], to: [0.7, -0.05] },
  { from: [-0.08, 0.45], to: [1.08, 0.3] },
  { from: [1.08, 0.75], to: [-0.08, 0.6] },
  { from: [0.7, 1.05], to: [0.3, -0.05] },
];

/** Lanes straight down, side by side. */
const falls = [0.1, 0.3, 0.5, 0.7, 0.9].map((x): Post => ({ from: [x, 1.05], to: [x, -0.05] }));

const lanesAndFalls = [lanes, falls].flat();

/** Points one above the other, just outside the view. From there, an enemy moves like others of its kind. */
const startsAt = (x: number) =>
  [0.35, 0.45, 0.55, 0.65].map((y): Post => {
    const start: Position = [x, y];
    return { from: start, to: start };
  });
const startsOnLeft = startsAt(-0.05);
const startsOnRight = startsAt(1.05);
const starts = [startsOnLeft, startsOnRight].flat();

const posts = [row, corners, lines, back, lanesAndFalls, starts].flat();
const numbersOf = (group: readonly Post[]) => group.map((post) => posts.indexOf(post));
export const postNumbers = {
  row: numbersOf(row),
  corners: numbersOf(corners),
  lines: numbersOf(lines),
  back: numbersOf(back),
  lanes: numbersOf(lanes),
  falls: numbersOf(falls),
  startsOnLeft: numbersOf(startsOnLeft),
  startsOnRight: numbersOf(startsOnRight),
};

const pathCell = (...positions: Position[]) => positions.map((position) => position.join('*')).join('#');
const skills = posts.map(({ from, to, round }, i): Cells[] => {
  const leavesAtEnd = lanesAndFalls.includes(posts[i]!);
  if (leavesAtEnd) return [{ id: 1400 + i, fun: EnemyAttr.TrackOnce, ver: pathCell(from, to) }];

  const enter = { id: 1100 + i, fun: EnemyAttr.Enter, ver: pathCell(from, to) };
  if (!round) return [enter];
  return [enter, { id: 1200 + i, fun: EnemyAttr.Track, ver: pathCell(to, ...round) }];
});
export const postSkills: readonly Cells[] = skills.flat();
/** An index in `posts`, the name of a path on which purses fly in gold stages, or a path of a formation. */
export type PostName = number | FlightName | FormationPost;

/** Whether an enemy with this post only starts there, and then moves like others of its kind. */
export const isStart = (post: PostName) => typeof post === 'number' && starts.includes(posts[post]!);

export function postSkillIds(post: PostName) {
  if (typeof post === 'number') return skills[post]!.map(({ id }) => id);
  return [formationSkillId(post) ?? flights[post as FlightName][0]];
}
