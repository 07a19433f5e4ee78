/*
 * Keeps uploaded attachments in memory, in a folder for each user. Both operations send their path
 * through `readPath` before they touch `temporaryFiles`.
 */
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';

/** Where the files wait that a user attaches to a support e-mail. */
export function supportFolderOf({ user }: Call): string {
  return `${user.record.Id}_emailsupport\\`;
}

/**
 * For user `u1`, `u1_emailsupport\a.txt` passes. The bare folder, the folder of another user and
 * any further slash or backslash are refused.
 */
function readPath(call: Call, path: unknown): string {
  const folder = supportFolderOf(call);
  const name = String(path).slice(folder.length);
  if (!String(path).startsWith(folder) || !name || /[\\/]/.test(name)) {
    throw new ServerError('Files can only be kept in your own folder.');
  }
  return String(path);
}

function uploadFile(call: Call): true {
  const { Append, Content, FileName } = call.request;
  const { temporaryFiles } = call.company;
  const path = readPath(call, FileName);
  // Large files come in parts, which must arrive in order. Without `Append` an earlier file is
  // replaced.
  const before = Append ? (temporaryFiles.get(path) ?? []) : [];
  temporaryFiles.set(path, Buffer.from([...before, ...Content]));
  return true;
}

export const fileTransferService: Service = {
  UploadFile: { run: uploadFile },
  /** Whether there was such a file. */
  DeleteTempFile: {
    run: (call) => call.company.temporaryFiles.delete(readPath(call, call.request)),
  },
};
