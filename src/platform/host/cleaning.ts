/** Deletes the files that a host keeps in the game's folder `res`. Files that can't be deleted are skipped. */
import { KVTools } from '../../common/KVTools';
import type { FileManager, Host } from './host';

/** Calls `done` once, even if the host gives no access to its files. */
export function clearStorage(host: Host, done: () => void): void {
  const files = host.getFileSystemManager?.();
  if (files?.readdir && host.env) deleteContents(files, `${host.env.USER_DATA_PATH}/res`, done);
  else done();
}

function deleteContents(files: FileManager, folder: string, done: () => void): void {
  const deleteEntries = ({ files: names = [] }: { readonly files?: readonly string[] }) => {
    let remaining = names.length;
    if (remaining === 0) return done();

    const onHandled = () => {
      remaining--;
      if (remaining === 0) done();
    };
    for (const name of names) deleteEntry(files, `${folder}/${name}`, onHandled);
  };
  const fail = () => {
    KVTools.warn(`fail to readdir:${folder}`);
    done();
  };

  files.readdir?.({ dirPath: folder, success: deleteEntries, fail }); // `readdir` exists: `clearStorage` has checked
}

function deleteEntry(files: FileManager, path: string, handled: () => void): void {
  const success = ({ stats }: { readonly stats: { isFile(): boolean } }) => {
    if (stats.isFile()) return files.unlink({ filePath: path, complete: handled });
    deleteContents(files, path, () => {
      files.unlink({ filePath: path });
      handled();
    });
  };
  files.stat({ path, fail: handled, success });
}
