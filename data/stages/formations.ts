/** Paths of enemies that cross the view in formation, while the view moves. They disappear at the end of the path. The
 *  patterns in `patterns.ts` say which enemies fly on which path. */
import { EnemyAttr } from '../../src/common/Types';
import type { Cells } from '../rows';
import type { Heading } from './course';

/** Points of a path while the view moves up, as fractions of the view's width and height. The path begins at the upper
 *  edge. If the view has another heading, the path is turned, so that it begins at the edge ahead. */
type Points = readonly (readonly [across: number, ahead: number])[];

const laneAt = (across: number): Points => [
  [across, 1.05],
  [across, -0.05],
];
const mirror = (points: Points): Points => points.map(([across, ahead]) => [1 - across, ahead]);

const zigzag: Points = [
  [0.2, 1.05],
  [0.8, 0.8],
  [0.2, 0.55],
  [0.8, 0.3],
  [0.2, -0.05],
];
const hook: Points = [
  [0.2, 1.05],
  [0.2, 0.65],
  [1.05, 0.65],
];
const paths = {
  lane1: laneAt(0.22),
  lane2: laneAt(0.36),
  lane3: laneAt(0.5),
  lane4: laneAt(0.64),
  lane5: laneAt(0.78),
  zigzag,
  mirroredZigzag: mirror(zigzag),
  hook,
  mirroredHook: mirror(hook),
} as const satisfies Record<string, Points>;
export type PathName = keyof typeof paths;
const pathNames = Object.keys(paths) as PathName[];

/** While the view moves right or left, enemies need longer to cross it. So they also fly ahead, or the view would leave
 *  them behind. */
const hookAhead: Points = [
  [0.2, 1.05],
  [0.2, 0.65],
  [1.05, 1.05],
];
const sidewaysPaths: Readonly<Record<PathName, Points>> = {
  ...paths,
  hook: hookAhead,
  mirroredHook: mirror(hookAhead),
};

/** No stage has a formation while the view moves down. */
export type FormationHeading = Exclude<Heading, 'down'>;
const headings: readonly FormationHeading[] = ['up', 'right', 'left'];
/** The heading of the view, and a path that is turned for it. */
export type FormationPost = `${FormationHeading} ${PathName}`;

function turn([across, ahead]: Points[number], heading: FormationHeading): readonly [x: number, y: number] {
  if (heading === 'up') return [across, ahead];
  return heading === 'right' ? [ahead, across] : [1 - ahead, across];
}

const roundToHundredths = (share: number) => Math.round(share * 100) / 100;
function pathCell(path: PathName, heading: FormationHeading): string {
  const points = (heading === 'up' ? paths : sidewaysPaths)[path];
  return points.map((point) => turn(point, heading).map(roundToHundredths).join('*')).join('#');
}

const rows = headings.flatMap((heading) =>
  pathNames.map((path) => [`${heading} ${path}`, pathCell(path, heading)] as [FormationPost, string]),
);
const FIRST_ID = 14_739;
const skillIds = Object.fromEntries(rows.map(([post], i) => [post, FIRST_ID + i])) as Record<FormationPost, number>;
/** Returns the id of the skill, or undefined if this is no post of a formation. */
export const formationSkillId = (post: string | number): number | undefined => skillIds[post as FormationPost];

export const formationSkills: readonly Cells[] = rows.map(([post, ver]) => ({
  id: skillIds[post],
  fun: EnemyAttr.TrackOnce,
  ver,
}));
