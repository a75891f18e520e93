/** Makes functions that create a widget from its prefab, with options, below a parent node. */
import { error } from '../../common/log';
import type { NodeLook } from '../../common/widgets/parts';
import { type Class, type Component, engine, type Node } from '../../engine';
import { defineWidget } from './ui';

interface Widget extends Component {
  /** Called once, with the options for the new widget. */
  DIY(options: never): void;
}
type Options<W extends Widget> = Parameters<W['DIY']>[0];
export interface WidgetOptions {
  /** Called with the widget's node when it has been added below its parent. */
  callback?: (node: Node) => void;
}

interface FactoryOptions<W> {
  /** Name for error messages. */
  name: string;
  prefab: string;
  type: Class<W>;
  look?: NodeLook;
  /** Whether `DIY` is called after the widget was added below its parent, not before. */
  addBeforeDIY?: boolean;
  /** Called in place of making a second such widget below a parent. Without `onExisting`, a parent can get several. */
  onExisting?: (widget: W) => void;
  /** Called when the new widget has its options and its parent. */
  onAdded?: (widget: W, parent: Node) => void;
}

/** Adds a function to the parent node, with which our game can open the widget. */
export const addOpenFunction = (widget: { openWithAnim(): void }, parent: Node): void =>
  void Object.assign(parent, { openQuilloMoreGame: () => widget.openWithAnim() });

/** Returns a function that creates the widget. Also defines the widget's prefab. */
export function makeFactory<W extends Widget>({
  name,
  prefab,
  type,
  look,
  addBeforeDIY = false,
  onExisting,
  onAdded,
}: FactoryOptions<W>): (parent: Node, options?: Options<W>) => void {
  defineWidget(prefab, type, look);
  return (parent, options = {} as Options<W>) => {
    const useExisting = () => {
      const existing = onExisting && parent.child(prefab)?.get(type);
      if (existing) onExisting(existing);
      return !!existing;
    };
    if (useExisting()) return;

    engine.assets.load('prefab', `quillo/prefabs/${prefab}`, (fault, loadedPrefab) => {
      if (!parent.isValid) return;
      try {
        // another call may have made the widget while the prefab was loading
        if (useExisting()) return;
        if (!loadedPrefab) throw fault;

        const node = loadedPrefab.instantiate();
        const widget = node.get(type)!;
        if (!addBeforeDIY) widget.DIY(options);
        parent.add(node);
        if (addBeforeDIY) widget.DIY(options);
        onAdded?.(widget, parent);
        (options as WidgetOptions).callback?.(node);
      } catch (fault) {
        error(`${name} 生成错误`, parent, options, fault);
      }
    });
  };
}
