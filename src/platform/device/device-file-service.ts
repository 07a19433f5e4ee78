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

interface DirectoryEntry {
  getFile(
    name: string,
    options: { create: boolean },
    onSuccess: (file: FileEntry) => void,
    onError: (error: unknown) => void,
  ): void;
}

interface FileEntry {
  createWriter(onSuccess: (writer: FileWriter) => void, onError: (error: unknown) => void): void;
}

interface FileWriter {
  readonly length: number;
  onwriteend: () => void;
  onerror: (error: unknown) => void;
  seek(position: number): void;
  write(content: Blob): void;
}

type ResolveUrl = (
  url: string,
  onSuccess: (directory: DirectoryEntry) => void,
  onError: (error: unknown) => void,
) => void;

/** Writes files into the application's own folder on a phone or tablet. */
@Injectable({ providedIn: 'root' })
export class OxDeviceFileService {
  private readonly deviceInfo = inject(OxMobileDeviceInfoService);
  private lastWrite: Promise<void> = Promise.resolve();

  /** Whether there is such a folder: a browser has none, and the container can run in a browser. */
  get isAvailable(): boolean {
    return isInContainer() && this.plugin?.platformId !== 'browser';
  }

  private get plugin(): FilePlugin | undefined {
    return containerGlobals().cordova as FilePlugin | undefined;
  }

  /** Adds text at the end of a file, which is created when missing; one write follows another. */
  append(fileName: string, text: string): Promise<void> {
    const write = this.lastWrite.then(() => this.write(fileName, text));
    this.lastWrite = write.catch(() => undefined);
    return write;
  }

  private async write(fileName: string, text: string): Promise<void> {
    await containerIsReady();
    const directory = await this.openDirectory();
    const file = await new Promise<FileEntry>((resolve, reject) =>
      directory.getFile(fileName, { create: true }, resolve, reject),
    );
    const writer = await new Promise<FileWriter>((resolve, reject) =>
      file.createWriter(resolve, reject),
    );
    await new Promise<void>((resolve, reject) => {
      writer.onwriteend = resolve;
      writer.onerror = reject;
      writer.seek(writer.length);
      writer.write(new Blob([text], { type: 'text/plain' }));
    });
  }

  private openDirectory(): Promise<DirectoryEntry> {
    const directories = this.plugin?.file;
    const url =
      this.deviceInfo.getDevicePlatform() === OxDevicePlatform.android
        ? directories?.externalDataDirectory
        : directories?.documentsDirectory;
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
