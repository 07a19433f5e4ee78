/*
 * Imitates the container's file plugin on top of a map from address to Blob. Code under test
 * resolves an address to the folder or a file entry, and gets a writer from the entry that puts
 * new Blobs into the map. Since the caller holds the same map, a test can both prepare files and
 * read what was written.
 */
import { containerReadyEvent } from '@platform/core/start/container';

type Done<T> = (result: T) => void;

/**
 * Gives the page the file system of an Android container, and returns its files by address. It ends
 * with `vi.restoreAllMocks()` and `vi.unstubAllGlobals()`.
 */
export function fakeContainerFiles(): Map<string, Blob> {
  const folder = 'file:///data/';
  const files = new Map<string, Blob>();
  const entryOf = (address: string) => ({
    toURL: () => address,
    file: (found: Done<Blob>) => found(files.get(address)!),
    remove(done: () => void) {
      files.delete(address);
      done();
    },
    createWriter: (found: Done<object>) => found(createWriter(address)),
  });
  const createWriter = (address: string) => {
    let position = 0;
    const content = () => files.get(address)!;
    return {
      get length() {
        return content().size;
      },
      seek: (place: number) => (position = place),
      // The end is reported through the onwriteend that the caller has set on the writer, and only
      // after an await, so code that sets it just after the call is still heard.
      async truncate(this: { onwriteend(): void }, length: number) {
        files.set(address, content().slice(0, length));
        await Promise.resolve();
        this.onwriteend();
      },
      async write(this: { onwriteend(): void }, added: Blob) {
        const end = position + added.size;
        // Overwrites in place, as a file does. With 10 bytes, position 4 and 3 added bytes, the
        // bytes 0 to 3 and 7 to 9 stay; at position 10 the file grows to 13.
        files.set(address, new Blob([content().slice(0, position), added, content().slice(end)]));
        await Promise.resolve();
        position = end;
        this.onwriteend();
      },
    };
  };
  const directory = {
    getFile(name: string, _options: object, found: Done<object>) {
      const address = folder + name;
      // Asking for a file creates it empty when it is absent and keeps its content otherwise,
      // whatever the options say.
      files.set(address, files.get(address) ?? new Blob());
      found(entryOf(address));
    },
  };
  vi.stubGlobal('cordova', { platformId: 'android', file: { externalDataDirectory: folder } });
  vi.stubGlobal('device', { platform: 'Android' });
  const resolve = (address: string, found: Done<object>, fail: Done<object>) => {
    if (address === folder) {
      found(directory);
    } else if (files.has(address)) {
      found(entryOf(address));
    } else {
      fail({ code: 1 });
    }
  };
  vi.stubGlobal('resolveLocalFileSystemURL', resolve);
  // The container repeats its event for late listeners.
  vi.spyOn(document, 'addEventListener').mockImplementation((name, listener) => {
    // Runs the listener at once. Listeners for other events are dropped, because the mock does not
    // pass them on.
    if (name === containerReadyEvent) {
      (listener as () => void)();
    }
  });
  return files;
}
