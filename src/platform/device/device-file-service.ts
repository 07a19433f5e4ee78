import { Injectable, inject } from '@angular/core';
import { OxDevicePlatform } from '@platform/core/enums/shell-enums';
import {
  containerGlobals,
  containerReadyEvent,
  isInContainer,
} from '@platform/core/start/container';
import { OxMobileDeviceInfoService } from './mobile-device-info-service';

/** The container's globals, as far as files need them. */
interface FilePlugin {
  platformId?: string;
  file?: { externalDataDirectory?: string; documentsDirectory?: string };
}

type OnError = (error: unknown) => void;

interface DirectoryEntry {
  getFile(
    name: string,
    options: { create: boolean },
    onSuccess: (file: FileEntry) => void,
    onError: OnError,
  ): void;
}

interface FileEntry {
  toURL(): string;
  createWriter(onSuccess: (writer: FileWriter) => void, onError: OnError): void;
  file(onSuccess: (file: Blob) => void, onError: OnError): void;
  remove(onSuccess: () => void, onError: OnError): void;
}

interface FileWriter {
  readonly length: number;
  onwriteend: () => void;
  onerror: OnError;
  seek(position: number): void;
  truncate(length: number): void;
  write(content: Blob): void;
}

type ResolveUrl = (
  url: string,
  onSuccess: (entry: DirectoryEntry & FileEntry) => void,
  onError: OnError,
) => void;

/** How long a browser may take to fetch a download from the page, in milliseconds. */
const downloadTime = 60_000;

/**
 * The files of a phone or tablet, in the application's own folder. In a browser saving is a download,
 * and only what the page itself holds, such as a picture of the camera, has an address. A failure of
 * the device has a `code` and no text.
 */
@Injectable({ providedIn: 'root' })
export class OxDeviceFileService {
  private readonly deviceInfo = inject(OxMobileDeviceInfoService);
  private lastWrite: Promise<unknown> = Promise.resolve();

  /** Whether there is such a folder: a browser has none, and the container can run in a browser. */
  get isAvailable(): boolean {
    return isInContainer() && this.plugin?.platformId !== 'browser';
  }

  private get plugin(): FilePlugin | undefined {
    return containerGlobals().cordova as FilePlugin | undefined;
  }

  /** Adds text at the end of a file, which is created when missing. */
  async append(fileName: string, text: string): Promise<void> {
    await this.write(fileName, async (writer) => {
      writer.seek(writer.length);
      await finish(writer, () => writer.write(new Blob([text], { type: 'text/plain' })));
    });
  }

  /**
   * Saves a file in place of an older one of that name, and answers its address; a browser doesn't tell
   * where it saves. A name from outside goes through `safeFileName` first.
   */
  async save(fileName: string, content: Blob): Promise<string | undefined> {
    if (!this.isAvailable) {
      download(fileName, content);
      return undefined;
    }
    return this.write(fileName, async (writer) => {
      // A shorter file would keep the end of the older one.
      await finish(writer, () => writer.truncate(0));
      await finish(writer, () => writer.write(content));
    });
  }

  async read(address: string): Promise<Blob> {
    if (!this.isAvailable) {
      return (await fetch(address)).blob();
    }
    const entry = await this.resolve(address);
    const file = await new Promise<Blob>((resolve, reject) => entry.file(resolve, reject));
    return new Blob([await readBytes(file)], { type: file.type });
  }

  async remove(address: string): Promise<void> {
    if (this.isAvailable) {
      const entry = await this.resolve(address);
      await new Promise<void>((resolve, reject) => entry.remove(resolve, reject));
    } else {
      // What follows the "#" only names the picture.
      URL.revokeObjectURL(address.replace(/#.*/, ''));
    }
  }

  /** Opens a file for writing and answers its address; one write follows another. */
  private write(fileName: string, work: (writer: FileWriter) => Promise<void>): Promise<string> {
    const write = this.lastWrite.then(async () => {
      const directory = await this.openDirectory();
      const file = await new Promise<FileEntry>((resolve, reject) =>
        directory.getFile(fileName, { create: true }, resolve, reject),
      );
      await work(
        await new Promise<FileWriter>((resolve, reject) => file.createWriter(resolve, reject)),
      );
      return file.toURL();
    });
    this.lastWrite = write.catch(() => undefined);
    return write;
  }

  private async openDirectory(): Promise<DirectoryEntry> {
    await containerIsReady();
    const directories = this.plugin?.file;
    const url =
      this.deviceInfo.getDevicePlatform() === OxDevicePlatform.android
        ? directories?.externalDataDirectory
        : directories?.documentsDirectory;
    return this.resolve(url);
  }

  private async resolve(url: string | undefined): Promise<DirectoryEntry & FileEntry> {
    await containerIsReady();
    const resolveUrl = containerGlobals()['resolveLocalFileSystemURL'] as ResolveUrl | undefined;
    return new Promise((resolve, reject) => {
      if (url && resolveUrl) {
        resolveUrl(url, resolve, reject);
      } else {
        reject(new Error('The device offers no folder for files.'));
      }
    });
  }
}

/** The container repeats its event for listeners that come late. */
function containerIsReady(): Promise<void> {
  return new Promise((resolve) =>
    document.addEventListener(containerReadyEvent, () => resolve(), { once: true }),
  );
}

function finish(writer: FileWriter, write: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    writer.onwriteend = resolve;
    writer.onerror = reject;
    write();
  });
}

/** Files of the container are no real blobs: only the reader that it brings can read them. */
function readBytes(file: Blob): Promise<ArrayBuffer> {
  const reader = new FileReader() as FileReader & { __zone_symbol__originalInstance?: FileReader };
  // Wrapped by zone.js, that reader tells nobody when it is done.
  const original = reader.__zone_symbol__originalInstance ?? reader;
  return new Promise((resolve, reject) => {
    original.onload = () => resolve(original.result as ArrayBuffer);
    original.onerror = () => reject(original.error);
    original.readAsArrayBuffer(file);
  });
}

function download(fileName: string, content: Blob): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = fileName;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), downloadTime);
}
