import { Injectable } from '@angular/core';
import { post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';

export interface FileTransferPackage {
  /** The path below the server's folder for temporary files, with "\". */
  FileName: string;
  /** Whether the content follows that of the file as it is. */
  Append: boolean;
  /** The bytes. */
  Content: number[];
  /** Whether nothing more will be appended. */
  Last: boolean;
}

/** Temporary files on the server, for other operations to use. */
@Injectable({ providedIn: 'root' })
export class FileTransferService extends serviceProxy(
  'MaravelV2/FileTransfer.svc/rest',
  'File Transfer',
  {
    // No log is the place for the files of users.
    uploadFile: post<FileTransferPackage>('UploadFile', { secretRecord: true }),
    deleteTempFile: post<string>('DeleteTempFile'),
  },
) {}
