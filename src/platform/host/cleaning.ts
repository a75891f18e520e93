/** Deletes the game's files that a host has stored, folder by folder. Whatever fails counts as done. */
import { KVTools } from '../../common/KVTools';
import type { FileManager, Host } from './host';

/** `done` comes once, when nothing is left to wait for, or when the host's files can't be worked with at all. */
export function clearStorage(host: Host, done: () => void): void {
  const files = host.getFileSystemManager?.();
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
  files.readdir?.({ dirPath: folder, success: clean, fail });
}

function cleanEntry(files: FileManager, path: string, handled: () => void): void {
  const success = ({ stats }: { readonly stats: { isFile(): boolean } }) => {
    if (stats.isFile()) return files.unlink({ filePath: path, complete: handled });
    cleanFolder(files, path, () => {
      files.unlink({ filePath: path });
      handled();
    });
  };
  files.stat({ path, fail: handled, success });
}
