// A Vite plugin for the dev server: when a source of the resources is edited, like a table in `data/`, it builds them
// and reloads the page if they differ. Errors appear on the page and in the terminal; the server keeps running.
import { spawn } from 'node:child_process';
import { setPriority } from 'node:os';
import { relative } from 'node:path';
import { root } from './install.mjs';

/** A build is requested this many milliseconds after the last of several quick changes. */
const QUIET_TIME = 50;

const pathFromRoot = (file) => relative(root, file).replaceAll('\\', '/');

/** Builds the quick steps or the slow steps of tools/resources.ts; never twice at the same time. */
class Builder {
  error = '';
  /** Digests of the built files. Another process may have built some of them. */
  #digests = '';
  #sources = [];
  #isRunning = false;
  #mustRun = false;

  /** `flag`: --quick or --slow. */
  constructor(flag) {
    this.flag = flag;
  }

  /** Whether a change of the file may need a build. After a failed build every change may: it can repair the error. */
  isAffectedBy(file) {
    return this.error !== '' || this.#sources.some((source) => file === source || file.startsWith(`${source}/`));
  }

  /** Builds, and builds again if called meanwhile. Calls `changed` after a run that changes `#digests` or `error`. */
  async build(changed) {
    this.#mustRun = true;
    if (this.#isRunning) return;

    this.#isRunning = true;
    while (this.#mustRun) {
      this.#mustRun = false;
      const before = this.#digests + this.error;
      await this.#buildInNewProcess();
      if (this.#digests + this.error !== before) changed();
    }
    this.#isRunning = false;
  }

  /** Called when the built files were deleted, so that `changed` is called even if a build makes the same files. */
  forgetFiles() {
    this.#digests = '';
  }

  /** Builds in a new process, since this one would not load changed modules again. */
  #buildInNewProcess() {
    return new Promise((resolve) => {
      const child = spawn(process.execPath, ['--import', 'tsx', 'tools/resources.ts', this.flag], {
        cwd: root,
        stdio: ['ignore', 'inherit', 'pipe', 'ipc'],
      });
      // drawing images keeps all cores busy; its low priority leaves time for the dev server and the quick steps
      if (this.flag === '--slow' && child.pid) setPriority(child.pid, 10);

      child.on('message', (message) => {
        if (message.sources) this.#sources = message.sources;
        if (message.made) this.#digests = message.made;
      });
      let errorText = '';
      child.stderr.on('data', (text) => {
        errorText += text;
        process.stderr.write(text);
      });
      child.on('error', (error) => {
        errorText += error.message;
      });
      child.on('close', (code) => {
        this.error = code === 0 ? '' : errorText.trim() || `tools/resources.ts ended with exit code ${code}`;
        resolve();
      });
    });
  }
}

export function liveResources() {
  // Two builders, so that tables don't have to wait for images and music.
  const builders = [new Builder('--quick'), new Builder('--slow')];
  /** The connection to the open pages. When Vite's settings change, Vite starts a new server with a new connection,
   *  perhaps during a build. */
  let connection;
  const reload = () => connection.send({ type: 'full-reload', path: '*' });

  // If `resources` is deleted while Vite opens a file there, Vite doesn't catch the error, which would end the server.
  process.on('uncaughtException', (error) => {
    if (error.code !== 'ENOENT' || !pathFromRoot(error.path ?? '').startsWith('resources/')) throw error;
  });

  return {
    name: 'live-resources',
    // temporary folders of running steps: Windows can't delete a folder that is watched
    config: () => ({ server: { watch: { ignored: ['**/resources/.*-*'] } } }),
    /** Vite doesn't reload the page for a file that it could never parse, such as a new file that was saved unfinished:
     *  this hook does. If Vite requests a reload, too, the page reloads only once. */
    hotUpdate: {
      order: 'post',
      handler({ file, modules }) {
        // Vite replaces style sheets without a reload
        const isHot = modules.some(({ isSelfAccepting }) => isSelfAccepting);
        if (this.environment.name === 'client' && /^(src|sandbox)\//.test(pathFromRoot(file)) && !isHot) reload();
      },
    },
    async configureServer({ watcher, ws }) {
      connection = ws;
      const showErrors = () => {
        const message = builders.map(({ error }) => error).join('\n');
        if (message.trim())
          ws.send({ type: 'error', err: { message: message.trim(), stack: '', plugin: 'resources' } });
      };
      // a reloaded page connects again, and gets the remaining errors
      ws.on('connection', showErrors);

      const latestTimers = new Map();
      watcher.on('all', (event, path) => {
        const file = pathFromRoot(path);
        const areAllDeleted = event === 'unlinkDir' && file === 'resources';
        for (const builder of builders) {
          if (areAllDeleted) builder.forgetFiles();
          else if (!builder.isAffectedBy(file) || file.startsWith('resources/')) continue;

          clearTimeout(latestTimers.get(builder));
          const timer = setTimeout(() => builder.build(reload), QUIET_TIME);
          latestTimers.set(builder, timer);
        }
      });

      await Promise.all(builders.map((builder) => builder.build(reload)));
    },
  };
}
