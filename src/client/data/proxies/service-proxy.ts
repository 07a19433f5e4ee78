import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { RestBaseService } from '@client/data/server/rest-base-service';
import type { InvokeOptions } from '@client/data/server/rest-base-service';
import { DataStoreService } from '@client/data/store/data-store-service';

/** One row of a proxy's table: what a method does with its request. */
export type Operation<Request, Answer> = (
  proxy: ServiceProxy,
  request: Request,
) => Observable<Answer>;

// Each row has its own request and answer; the methods take them from there.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type OperationTable = Readonly<Record<string, Operation<any, any>>>;

type Methods<Table extends OperationTable> = {
  readonly [Name in keyof Table]: Table[Name] extends Operation<infer Request, infer Answer>
    ? (request: Request) => Observable<Answer>
    : never;
};

/** The client's side of one server service. */
export class ServiceProxy extends RestBaseService {
  /** The service's path; some begin with "/", which the address then holds twice. */
  readonly svc: string = '';
  readonly dataStore = inject(DataStoreService);

  /** The answer of one of the service's operations, requested when it is subscribed to. */
  call<Answer>(
    operation: string,
    request?: unknown,
    options?: InvokeOptions<Answer>,
  ): Observable<Answer> {
    return this.invoke<Answer>(this.svc, operation, request, options);
  }
}

/**
 * A base class for a proxy with one method for each row:
 *
 *     export class FolderService extends serviceProxy('/MaravelV2/Folder.svc/rest', 'Folder', {
 *       moveFolder: post<MoveFolderRequest>('MoveFolder'),
 *     }) {}
 */
export function serviceProxy<Table extends OperationTable>(
  svc: string,
  logGroupingName: string,
  table: Table,
): new () => ServiceProxy & Methods<Table> {
  class GeneratedProxy extends ServiceProxy {
    override readonly svc = svc;
    override readonly logGroupingName = logGroupingName;
  }
  const methods = GeneratedProxy.prototype as unknown as Record<string, unknown>;
  for (const [name, operation] of Object.entries(table)) {
    methods[name] = function (this: ServiceProxy, request: unknown) {
      return operation(this, request);
    };
  }
  return GeneratedProxy as never;
}
