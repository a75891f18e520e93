/** Deletes the game's files that a host has stored, folder by folder. Whatever fails counts as done. */
import { KVTools } from '../../common/KVTools';
import type { FileManager, Host } from './host';

/** `done` comes once, when nothing is left to wait for, or when the host's files can't be worked with at all. */
export function clearStorage(host: Host, done: () => void): void {
  let files: FileManager | undefined;
  try {
    files = host.getFileSystemManager?.();
  } catch (fault) {
    KVTools.warn('no file manager', fault);
  }
  if (files?.readdir && host.env) cleanFolder(files, `${host.env.USER_DATA_PATH}/res`, done);
  else done();
}

function cleanFolder(files: FileManager, folder: string, done: () => void): void {
  const clean = ({ files: names = [] }: { readonly files?: readonly string[] }) => {
    let left = names.length;
    if (left === 0) return done();
    const handled = () => {
      if (--left === 0) done();
    };
    for (const name of names) cleanEntry(files, `${folder}/${name}`, handled);
  };
  const fail = () => {
    KVTools.warn(`fail to readdir:${folder}`);
    done();
  };
  asked(() => files.readdir!({ dirPath: folder, success: clean, fail }), fail);
}

function cleanEntry(files: FileManager, path: string, handled: () => void): void {
  const remove = () => asked(() => files.unlink({ filePath: path, complete: handled }), handled);
  const success = ({ stats }: { readonly stats: { isFile(): boolean } }) => {
    if (stats.isFile()) return remove();
    cleanFolder(files, path, () => {
      asked(
        () => files.unlink({ filePath: path }),
        () => {},
      );
      handled();
    });
  };
  asked(() => files.stat({ path, fail: handled, success }), handled);
}

/** A host that throws instead of answering has failed. */
function asked(question: () => void, failed: () => void): void {
  try {
    question();
  } catch (fault) {
    KVTools.warn('files', fault);
    failed();
  }
}
