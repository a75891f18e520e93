/** The screens of the game, one at a time: each is a tree of its own, built when it is shown. */
import { guard, logFailure, logMisuse } from '../log';
import type { Loader } from '../resources/loader';
import type { AssetRef, LoadError } from '../types';
import { life } from './life';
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
  /** The wanted scene whose needs are being loaded. */
  private loading: string | null = null;
  private readonly kept = new Set<Node>();

  /** `left`: the old scene is about to go. */
  constructor(
    private readonly loader: Loader,
    private readonly left: () => void,
  ) {
    this.open(new Node('scene'));
  }

  get root(): Node {
    return life.root!;
  }

  preload(
    name: string,
    progress: (done: number, total: number) => void,
    done: (error: LoadError | null) => void,
  ): void {
    const scene = scenes.get(name);
    if (!scene) logMisuse(`there is no scene "${name}"`);
    this.loader.loadAll(scene?.needs ?? [], progress, (error) =>
      done(scene ? error : { message: `there is no scene "${name}"`, final: true }),
    );
  }

  /** The change comes after the running tick, or when the scene's needs are there. */
  load(name: string): void {
    if (scenes.has(name)) this.wanted = name;
    else logMisuse(`there is no scene "${name}"`);
  }

  /** The node survives the next scenes, in front of them. */
  keep(node: Node): void {
    this.kept.add(node);
  }
  unkeep(node: Node): void {
    this.kept.delete(node);
  }

  /** After a tick: changes to the wanted scene when it can. */
  change(): void {
    const name = this.wanted;
    if (name === null || this.loading === name) return;
    const { needs, build } = scenes.get(name)!;
    if (needs.some(({ kind, path }) => this.loader.loaded(kind, path) === null)) {
      this.loading = name;
      this.loader.loadAll(
        needs,
        () => {},
        (error) => {
          if (this.loading !== name) return;
          this.loading = null;
          if (!error) return;
          logMisuse(`scene "${name}" could not be loaded: ${error.message}`);
          if (this.wanted === name) this.wanted = null;
        },
      );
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

  private open(next: Node): void {
    guard('leaving a scene', this.left);
    const old = life.root;
    life.root = next;
    next.openAsRoot([...this.kept].filter((node) => node.isValid && node.parent));
    old?.destroy();
    life.buryDoomed();
    next.wakeBelow();
  }
}
