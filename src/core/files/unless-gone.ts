import { GoneFile } from './gone-file';

/** Of a file that was deleted or changed the browser only says that the connection broke, or that it is empty. */
export async function isGone(file: Blob): Promise<boolean> {
  const reader = file.stream().getReader();
  try {
    await reader.read();
    return false;
  } catch {
    return true;
  } finally {
    reader.cancel().catch(() => {});
  }
}

/** The same upload, which says so when it fails for that. */
export function unlessGone<Rest extends unknown[], Reply>(
  upload: (file: Blob, ...rest: Rest) => Promise<Reply>,
): typeof upload {
  return async (file, ...rest) => {
    try {
      return await upload(file, ...rest);
    } catch (error) {
      throw (await isGone(file)) ? new GoneFile() : error;
    }
  };
}
