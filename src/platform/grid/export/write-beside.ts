/**
 * Has a worker write a file, and ends it. A script that can't be fetched, or breaks, is an error; the
 * worker itself has to report promises that fail.
 */
export async function writeBeside(worker: Worker, content: unknown): Promise<Blob> {
  try {
    return await new Promise<Blob>((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<Blob>) => resolve(data));
      worker.addEventListener('error', ({ message }) => reject(new Error(message)));
      worker.postMessage(content);
    });
  } finally {
    worker.terminate();
  }
}
