import { ErrorHandler, Injector, inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, defaultIfEmpty, defer, of, switchMap } from 'rxjs';
import { SlowStart } from './slow-start';

/**
 * Fills the data store before the first screen of the application is created. After a failure, which
 * the user is told, the screen opens with what there is.
 */
export const resolveBulkData: ResolveFn<unknown> = () => {
  const injector = inject(Injector);
  const services = defer(() =>
    Promise.all([
      import('@client/data/store/bulk-data-service'),
      import('@client/data/store/data-store-service'),
    ]),
  );
  return services.pipe(
    switchMap(([{ BulkDataService }, { DataStoreService }]) => {
      if (injector.get(DataStoreService).hasData()) {
        return of(null);
      }
      const bulkData = injector.get(BulkDataService);
      const load = bulkData.loadBulkData().pipe(
        catchError((failure: unknown) => {
          injector.get(ErrorHandler).handleError(failure);
          return of(null);
        }),
      );
      return injector.get(SlowStart).watch(load, () => bulkData.askAgain());
    }),
    defaultIfEmpty(null),
  );
};
