import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { safeFileName } from '@client/data/conversions/file-names';
import { Utilities } from '@client/data/conversions/utilities';
import { ToastMessageService } from '@client/data/toast-message-service';
import { appStrings } from '@client/strings/app-strings';

/** Files that may be web pages: texts, and the tables and letters that many company systems export. */
const pageNames = /\.(x?html?|txt|xls|doc)$/i;
const pageTypes = /^(text\/(html|plain)|application\/(vnd\.ms-excel|msword))(;|$)/i;

/**
 * Saves files for the user: on a phone or tablet in the application's folder, else as a download of
 * the browser. Failures are shown here, so that callers needn't handle any.
 */
@Injectable({ providedIn: 'root' })
export class DownloadService {
  private readonly deviceFiles = inject(OxDeviceFileService);
  private readonly http = inject(HttpClient);
  private readonly toasts = inject(ToastMessageService);

  /**
   * The file at an address of the `FileEndpoint`. Its name and media type tell whether it may be a web
   * page: otherwise that comes from a network that wants a sign-in, and is a failure.
   */
  getFile(address: string, fileName: string, mediaType: string): Observable<Blob> {
    const mayBePage = pageTypes.test(mediaType) || pageNames.test(fileName);
    return this.http
      .get(address, { responseType: 'blob' })
      .pipe(switchMap((file) => (mayBePage ? of(file) : refusePage(file))));
  }

  /** Fetches a file and saves it. The media type counts when the answer has none. */
  async downloadFromLink(address: string, fileName: string, mediaType: string): Promise<void> {
    try {
      const file = await firstValueFrom(this.getFile(address, fileName, mediaType));
      if (file.size) {
        await this.save(file, fileName, file.type || mediaType);
      }
    } catch {
      this.showFailure();
    }
  }

  async download(content: BlobPart, fileName: string, mediaType: string): Promise<void> {
    try {
      await this.save(content, fileName, mediaType);
    } catch {
      this.showFailure();
    }
  }

  private async save(content: BlobPart, fileName: string, type: string): Promise<void> {
    // Titles such as "Re: Offer 5/2024" have characters that devices keep for themselves.
    const name = safeFileName(fileName.replace(/[/\\:*?"<>|]/g, '_'));
    const address = await this.deviceFiles.save(name, new Blob([content], { type }));
    if (address) {
      const message = Utilities.FormatString(appStrings.fileLocation, escapeHtml(address));
      this.toasts.showToastMessage(message, OxToastType.Info);
    }
  }

  private showFailure(): void {
    this.toasts.showToastMessage(appStrings.unableToDownload, OxToastType.Error);
  }
}

/** Goes by the first letters, as servers name any file "text/html". Office documents may begin so, too. */
async function refusePage(file: Blob): Promise<Blob> {
  const start = await file.slice(0, 500).text();
  if (/^\s*<(!doctype html|html)\b(?![^>]*:office)/i.test(start)) {
    throw new Error(appStrings.unableToDownload);
  }
  return file;
}
