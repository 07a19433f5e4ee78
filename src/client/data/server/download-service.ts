import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { safeFileName } from '@client/data/conversions/file-names';
import { Utilities } from '@client/data/conversions/utilities';
import { ToastMessageService } from '@client/data/toast-message-service';
import { appStrings } from '@client/strings/app-strings';

/**
 * Saves files for the user: on a phone or tablet in the application's folder, else as a download of
 * the browser. Failures are shown here, so that callers needn't handle any.
 */
@Injectable({ providedIn: 'root' })
export class DownloadService {
  private readonly deviceFiles = inject(OxDeviceFileService);
  private readonly http = inject(HttpClient);
  private readonly toasts = inject(ToastMessageService);

  /** The file at an address of the `FileEndpoint`. */
  getFile(address: string): Observable<Blob> {
    return this.http.get(address, { responseType: 'blob' });
  }

  /** Fetches a file and saves it. The media type counts when the answer has none. */
  async downloadFromLink(address: string, fileName: string, mediaType: string): Promise<void> {
    try {
      const file = await firstValueFrom(this.getFile(address));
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
    // Titles such as "Offer 5/2024" have slashes that lead to no folder.
    const name = safeFileName(fileName.replace(/[/\\]/g, '_'));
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
