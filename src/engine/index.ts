/** The engine's public surface: game code imports from here and from nowhere below. */
import { Component } from './node/Component';
import type { Clip } from './types';

export { Collider } from './collision/Collider';
export { createEngine, engine } from './engine';
export { Component } from './node/Component';
export { Node } from './node/Node';
export { NodePool } from './node/pool';
export { definePrefab } from './node/prefabs';
export { classOf, register } from './node/registry';
export { defineScene } from './node/scenes';
export { cutFrame } from './resources/atlas';
export { act } from './time/actions';
export type * from './types';
export { Button } from './view/Button';
export { Edges } from './view/Edges';
export { EditBox } from './view/EditBox';
export { Label } from './view/Label';
export { Layout } from './view/Layout';
export { Mask } from './view/Mask';
export { PageView } from './view/PageView';
export { ScrollView } from './view/ScrollView';
export { Sprite } from './view/Sprite';
export { Stroke } from './view/Stroke';
export { Skeleton } from './view/skeleton/Skeleton';
export { Toggles } from './view/Toggles';
export { TouchBlocker } from './view/TouchBlocker';

// Still to come: each of these gives way to the export of the real thing.
export declare class ClipPlayer extends Component {
  clips: readonly Clip[];
  play(clip?: string): void;
  stop(): void;
  onFinished(fn: (clip: string) => void, owner: object): void;
}
