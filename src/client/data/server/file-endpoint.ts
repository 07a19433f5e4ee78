import { Injectable, inject } from '@angular/core';
import { OxSessionService } from '@platform/session/session-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { Utilities } from '@client/data/conversions/utilities';
import { ClientSession } from '@client/data/session/client-session';

/**
 * Addresses at which the server hands out file content, for whatever shows or saves it. Each holds the
 * session's token: none may be logged, shown or stored, and each use takes a new one.
 */
@Injectable({ providedIn: 'root' })
export class FileEndpoint {
  private readonly oxSession = inject(OxSessionService);
  private readonly session = inject(ClientSession);

  /** The picture of a page, its annotations and redactions drawn in. */
  pageImage(versionId: string, truePageNumber: number): string {
    return this.addressOf('GetImage', {
      versionId,
      pageNum: truePageNumber,
      redacted: true,
      annotated: true,
      isNative: false,
    });
  }

  /** A file of a document as it was captured. */
  nativeContent(documentId: string, versionId: string, contentItemId: string): string {
    return this.addressOf('GetNativeDownload', {
      documentId,
      versionId,
      contentItemId,
      inline: true,
    });
  }

  /** The signed copy in an e-signature envelope. */
  signedContent(envelopeId: string): string {
    return this.addressOf('GetSigContent', { envelopeId, contentItemIdx: 0, inline: true });
  }

  /** Copies that the server has packed for a download. */
  packedCopies(path: string): string {
    return this.addressOf('DownloadZipToBrowser', { path });
  }

  exportedResult(fileName: string): string {
    const { address, end } = this.partsOf('DownloadResult');
    return `${address}&exportResult=DownloadTemp/${encodeURIComponent(fileName)}${end}`;
  }

  private addressOf(
    functionName: string,
    parameters: Readonly<Record<string, string | number | boolean>>,
  ): string {
    const { address, end } = this.partsOf(functionName);
    const query = Object.entries(parameters)
      .map(([key, value]) => `&${key}=${encodeURIComponent(value)}`)
      .join('');
    return address + query + end;
  }

  /** What stands before and behind the parameters of a function. */
  private partsOf(functionName: string) {
    const token = encodeURIComponent(this.session.token ?? '');
    return {
      address: `${this.oxSession.serverUrl}/GetFile.ashx?functionName=${functionName}`,
      end: `&${AppConstants.TOKENHEADER}=${token}${Utilities.getCacheBusterStr('&')}`,
    };
  }
}
