import { HttpClient, HttpContext } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { defer, from, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSessionService } from '@platform/session/session-service';
import { StartConstants } from '@client/data/constants/start-constants';
import { Utilities } from '@client/data/conversions/utilities';
import { ANSWER_READER } from '@client/data/server/exact-json-interceptor';
import { parseExactJson } from '@client/data/server/json';
import { serverErrorIn } from '@client/data/server/server-error';
import { ClientSession } from '@client/data/session/client-session';
import { appStrings } from '@client/strings/app-strings';

/** What the server makes of uploaded files, as its address names it. */
export enum UploadType {
  /** A document, whose `Version` is the answer. */
  Document = 'FileImport&redacted=false&annotated=false&isNative=true',
  /** Nothing yet: the answer is a text with the ids of the files, separated by commas. */
  Files = 'GetFileIds&isMultiple=true',
}

/** A text, or a file with the name that it goes under. */
export type UploadPart =
  readonly [name: string, text: string] | readonly [name: string, file: Blob, fileName: string];

/** The failure of an upload whose files can't be read any more. */
export class ChangedFilesError extends Error {
  constructor(names: readonly string[]) {
    super(Utilities.FormatString(appStrings.filesChanged, names.join(', ')));
  }
}

/** The road of files to the server; all other calls are JSON and pass the `RestBaseService`. */
@Injectable({ providedIn: 'root' })
export class UploadEnvelope {
  private readonly http = inject(HttpClient);
  private readonly session = inject(ClientSession);
  private readonly connection = inject(OxSessionService);

  /**
   * Sends the parts in their order, in the name of the signed-in user, and delivers the server's result.
   * Whatever is no result is a failure, a refusal included.
   */
  post<T>(parts: readonly UploadPart[], type: UploadType): Observable<T> {
    return defer(() => (parts.some(isOnDisk) ? from(readFiles(parts)) : of(parts))).pipe(
      switchMap((content) => {
        // No cache has seen such an address.
        const cacheBuster = Utilities.getCacheBusterStr('&');
        const url = `${this.connection.serverUrl}/GeneralUpload.ashx?uploadType=${type}${cacheBuster}`;
        return this.http.post<T>(url, createBody(content), {
          headers: {
            [StartConstants.TOKENHEADER]: this.session.token ?? '',
            Accept: 'text/html',
          },
          context: new HttpContext().set(ANSWER_READER, readPage),
        });
      }),
    );
  }
}

function isOnDisk([, content]: UploadPart): boolean {
  return content instanceof File;
}

/**
 * Takes what the files hold now. Of one that has changed since it was chosen, some browsers would send as
 * many bytes as it had then, or wait for them without end; others can't read it, and would tell of a lost
 * connection.
 */
async function readFiles(parts: readonly UploadPart[]): Promise<UploadPart[]> {
  const unreadable: string[] = [];
  const content: UploadPart[] = [];
  for (const part of parts) {
    const [name, file, fileName] = part;
    if (file instanceof File) {
      await readFile(file).then(
        (copy) => content.push([name, copy, fileName!]),
        () => unreadable.push(fileName!),
      );
    } else {
      content.push(part);
    }
  }
  if (unreadable.length) {
    throw new ChangedFilesError(unreadable);
  }
  return content;
}

async function readFile(file: File): Promise<Blob> {
  try {
    return new Blob([await new Response(file.stream()).blob()], { type: file.type });
  } catch {
    // One that is only too large for a copy can be read.
    await file.slice(0, 1).arrayBuffer();
    return file;
  }
}

function createBody(parts: readonly UploadPart[]): FormData {
  const body = new FormData();
  for (const [name, content, fileName] of parts) {
    if (typeof content === 'string') {
      body.append(name, content);
    } else {
      body.append(name, content, fileName);
    }
  }
  return body;
}

/** The answer in its page. A network that wants a sign-in answers with pages, too. */
function readPage(page: string): unknown {
  const html = new DOMParser().parseFromString(page, 'text/html');
  const text = html.querySelector('script#postResult')?.textContent ?? '';
  const answer = parseExactJson<{ Result?: unknown }>(text);
  if (!serverErrorIn(answer) && (answer.Result ?? false) === false) {
    throw new Error('The server took no files.');
  }
  return answer;
}
