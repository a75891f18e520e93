/** Scenes: whole node trees, of which one is shown at a time. The tree is built when its scene opens. */
import { callSafely, logFailure, logWarning } from '../log';
import type { Loader } from '../resources/loader';
import type { AssetRef, LoadError } from '../types';
import { lifecycle } from './life';
import { Node } from './Node';

interface Definition {
  needs: readonly AssetRef[];
  build: () => Node;
}

const scenes = new Map<string, Definition>();

export function defineScene(name: string, needs: readonly AssetRef[], build: () => Node): void {
  scenes.set(name, { needs, build });
}

export class Scenes {
  private wanted: string | null = null;
  /** Name of the scene whose assets `loadAssets` has requested last; null when they are loaded or have failed. */
  private loading: string | null = null;
  private readonly keptNodes = new Set<Node>();

  /** `onLeave` is called just before a scene opens. */
  constructor(
    private readonly loader: Loader,
    private readonly onLeave: () => void,
  ) {
    this.open(new Node('scene'));
  }

  get root(): Node {
    return lifecycle.root!;
  }

  preload(
    name: string,
    progress: (done: number, total: number) => void,
    done: (error: LoadError | null) => void,
  ): void {
    const scene = scenes.get(name);
    if (!scene) logWarning(`there is no scene "${name}"`);
    this.loader.loadAll(scene?.needs ?? [], progress, (error) =>
      done(scene ? error : { message: `there is no scene "${name}"`, final: true }),
    );
  }

  /** Lets this scene open after the ticks of a frame, once its assets are loaded. */
  load(name: string): void {
    if (scenes.has(name)) this.wanted = name;
    else logWarning(`there is no scene "${name}"`);
  }

  /** When the scene changes, the node isn't destroyed but moves to the new scene, in front of nodes with the same z. */
  keep(node: Node): void {
    this.keptNodes.add(node);
  }
  unkeep(node: Node): void {
    this.keptNodes.delete(node);
  }

  /** Called after the ticks of each frame: opens the wanted scene or, while its assets are missing, loads these. */
  openWantedScene(): void {
    const name = this.wanted;
    if (name === null || this.loading === name) return;

    const { needs, build } = scenes.get(name)!;
    const lacksAssets = needs.some(({ kind, path }) => this.loader.getLoaded(kind, path) === null);
    if (lacksAssets) {
      this.loadAssets(name, needs); // when they are loaded, a later frame can open the scene
      return;
    }

    this.wanted = null;
    let next: Node;
    try {
      next = build();
    } catch (error) {
      logFailure(`building the scene "${name}"`, error);
      return;
    }
    this.open(next);
  }

  private loadAssets(name: string, needs: readonly AssetRef[]): void {
    this.loading = name;
    const done = (error: LoadError | null) => {
      if (this.loading !== name) return;
      this.loading = null;
      if (!error) return;
      logWarning(`scene "${name}" could not be loaded: ${error.message}`);
      if (this.wanted === name) this.wanted = null;
    };
    this.loader.loadAll(needs, () => {}, done);
  }

  private open(next: Node): void {
    callSafely('leaving a scene', this.onLeave);
    const old = lifecycle.root;
    lifecycle.root = next;
    next.openAsRoot([...this.keptNodes].filter((node) => node.isValid && node.parent));

    // The old scene's last hooks are called before the first hooks of the new scene.
    old?.destroy();
    lifecycle.finishDestroying();
    next.activateTree();
  }
}
