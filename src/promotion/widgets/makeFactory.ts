/** How a widget comes onto the screen: its prefab is loaded, told its options and hung below the parent. */
import { error } from '../../common/log';
import type { NodeLook } from '../../common/widgets/parts';
import { type Class, type Component, engine, type Node } from '../../engine';
import { defineWidget } from './ui';

interface Widget extends Component {
  /** Gets the options that the widget was made with. */
  DIY(options: never): void;
}
type Options<W extends Widget> = Parameters<W['DIY']>[0];
export interface Made {
  /** Hears of the node once it hangs below its parent. */
  callback?: (node: Node) => void;
}

interface Plan<W> {
  /** Of the factory, for its faults. */
  name: string;
  prefab: string;
  type: Class<W>;
  /** Of its root. */
  look?: NodeLook;
  /** It is told its options only when it hangs below its parent. */
  late?: boolean;
  /** There is never more than one below a parent: the next call comes here. */
  again?: (widget: W) => void;
  /** Last before the callback. */
  ready?: (widget: W, parent: Node) => void;
}

/** With the function on its parent a host opens the widget, also anew. */
export const openedByHost = (widget: { openWithAnim(): void }, parent: Node): void =>
  void Object.assign(parent, { openQuilloMoreGame: () => widget.openWithAnim() });

/** Also defines the widget's prefab. */
export function makeFactory<W extends Widget>({
  name,
  prefab,
  type,
  look,
  late = false,
  again,
  ready,
}: Plan<W>): (parent: Node, options?: Options<W>) => void {
  defineWidget(prefab, type, look);
  return (parent, options = {} as Options<W>) => {
    const stands = () => {
      const old = again && parent.child(prefab)?.get(type);
      if (old) again(old);
      return !!old;
    };
    if (stands()) return;
    engine.assets.load('prefab', `quillo/prefabs/${prefab}`, (fault, made) => {
      if (!parent.isValid) return;
      try {
        // a call just before this one may have made it
        if (stands()) return;
        if (!made) throw fault;
        const node = made.instantiate();
        const widget = node.get(type)!;
        if (!late) widget.DIY(options);
        parent.add(node);
        if (late) widget.DIY(options);
        ready?.(widget, parent);
        (options as Made).callback?.(node);
      } catch (fault) {
        error(`${name} 生成错误`, parent, options, fault);
      }
    });
  };
}
