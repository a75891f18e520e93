// The dev server's plugin for all that `data/`, `art/` and `sound/` produce: when a source changes, it builds what is
// stale and reloads the page. A fault shows on the page and in the terminal, and the server goes on.
import { spawn } from 'node:child_process';
import { setPriority } from 'node:os';
import { relative } from 'node:path';
import { root } from './install.mjs';

/** Milliseconds in which changes count as one. */
const TOGETHER = 50;

/** The path of a file from the project's folder, with `/` on every system. */
const pathFromRoot = (file) => relative(root, file).replaceAll('\\', '/');

/** Steps that are built one run after the other. */
class Lane {
  fault = '';
  /** Digests of its files, which another run may have built, too. */
  #made = '';
  #sources = [];
  #running = false;
  #again = false;

  constructor(choice) {
    this.choice = choice;
  }

  /** After a fault anything may have mended it. */
  reads(file) {
    return this.fault !== '' || this.#sources.some((source) => file === source || file.startsWith(`${source}/`));
  }

  /** Builds, and once more if something changes meanwhile. `changed` hears of each run with something new to see. */
  async build(changed) {
    this.#again = true;
    if (this.#running) return;
    this.#running = true;
    while (this.#again) {
      this.#again = false;
      const before = this.#made + this.fault;
      await this.#run();
      if (this.#made + this.fault !== before) changed();
    }
    this.#running = false;
  }

  /** For when the built files were deleted: the next run then reloads the page, even if it builds the same files again. */
  forget() {
    this.#made = '';
  }

  /** In a process of its own, which reads every module anew: new imports and new pictures count at once. */
  #run() {
    return new Promise((resolve) => {
      const child = spawn(process.execPath, ['--import', 'tsx', 'tools/resources.ts', this.choice], {
        cwd: root,
        stdio: ['ignore', 'inherit', 'pipe', 'ipc'],
      });
      // pictures may take all cores, but not from the page or the tables
      if (this.choice === '--slow' && child.pid) setPriority(child.pid, 10);
      let said = '';
      child.on('message', (message) => {
        if (message.sources) this.#sources = message.sources;
        if (message.made) this.#made = message.made;
      });
      child.stderr.on('data', (text) => {
        said += text;
        process.stderr.write(text);
      });
      child.on('error', (error) => {
        said += error.message;
      });
      child.on('close', (code) => {
        this.fault = code === 0 ? '' : said.trim() || `tools/resources.ts ended with ${code}`;
        resolve();
      });
    });
  }
}

export function liveResources() {
  // What is done in a moment does not wait for pictures and tunes.
  const lanes = [new Lane('--quick'), new Lane('--slow')];
  /** The newest server's connection to the pages. Vite starts a new server when its settings change, perhaps while a lane
   *  is running. */
  let pages;
  const reload = () => pages.send({ type: 'full-reload', path: '*' });

  // When `resources` is deleted just as Vite opens a file there, Vite doesn't catch the error, which would end the server.
  process.on('uncaughtException', (error) => {
    if (error.code !== 'ENOENT' || !pathFromRoot(error.path ?? '').startsWith('resources/')) throw error;
  });

  return {
    name: 'live-resources',
    // folders of running steps: Windows removes none that is watched
    config: () => ({ server: { watch: { ignored: ['**/resources/.*-*'] } } }),
    /** Reloads the page at each change of the code. Vite doesn't if it could never parse the file, such as a new file that
     *  was saved half-written. If Vite sends a reload, too, the page reloads only once. */
    hotUpdate: {
      order: 'post',
      handler({ file, modules }) {
        // Vite replaces style sheets without a reload
        const isHot = modules.some(({ isSelfAccepting }) => isSelfAccepting);
        if (this.environment.name === 'client' && /^(src|sandbox)\//.test(pathFromRoot(file)) && !isHot) reload();
      },
    },
    async configureServer({ watcher, ws }) {
      pages = ws;
      const tellFaults = () => {
        const message = lanes.map(({ fault }) => fault).join('\n');
        if (message.trim())
          ws.send({ type: 'error', err: { message: message.trim(), stack: '', plugin: 'resources' } });
      };
      // the page that comes back asks for the faults that are left
      ws.on('connection', tellFaults);

      const waiting = new Map();
      watcher.on('all', (event, path) => {
        const file = pathFromRoot(path);
        const areAllDeleted = event === 'unlinkDir' && file === 'resources';
        for (const lane of lanes) {
          if (areAllDeleted) lane.forget();
          else if (!lane.reads(file) || file.startsWith('resources/')) continue;
          clearTimeout(waiting.get(lane));
          waiting.set(
            lane,
            setTimeout(() => lane.build(reload), TOGETHER),
          );
        }
      });

      await Promise.all(lanes.map((lane) => lane.build(reload)));
    },
  };
}
