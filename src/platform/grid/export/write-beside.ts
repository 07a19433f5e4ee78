/**
 * Has a worker write a file, and ends it. A script that can't be fetched, or breaks, is an error; the
 * worker itself has to report promises that fail.
 */
export async function writeBeside(worker: Worker, content: unknown): Promise<Blob> {
  try {
    return await new Promise<Blob>((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<Blob>) => resolve(data));
      worker.addEventListener('error', (event) => {
        // The page would report it once more.
        event.preventDefault();
        // A script that can't be fetched has no message here. Of others, browsers say this.
        const { message = 'Importing a module script failed.' } = event;
        reject(new Error(message.replace(/^(Uncaught )?\w*Error: /, '')));
      });
      worker.postMessage(content);
    });
  } finally {
    worker.terminate();
  }
}
