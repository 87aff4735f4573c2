// Downloads of a mini-game. Each is tried again at once, many times, and rejects with its address in the end.
import { type DownloadProgress, miniGameHost } from '../../engine/host';
import { Logger } from '../../framework/logger';

const TRIES = 30;

export type OnProgress = (progress: DownloadProgress) => void;

async function insist(url: string, attempt: () => Promise<string | undefined>): Promise<string> {
  for (let left = TRIES; left > 0; left--) {
    const answer = await attempt().catch(error => Logger.warn(url, error));
    if (answer) return answer;
    Logger.log('download', url, 'fail, retry cnt', left);
  }
  throw new Error(`Download file failed: ${url}`);
}

/** Gives the complete path of the file: `target`, or without one a temporary file. */
export function download(url: string, target?: string, onProgress?: OnProgress): Promise<string> {
  return insist(url, async () => {
    const { statusCode, tempFilePath } = await miniGameHost().downloadFile(url, target, onProgress);
    return statusCode < 400 ? (target ?? tempFilePath) : undefined;
  });
}

/** Gives a text; an empty one counts as a failure. */
export function xhrLoad(url: string): Promise<string> {
  return insist(url, async () => {
    const { status, data } = await miniGameHost().request(url);
    return status < 400 ? data : undefined;
  });
}
