import { ErrorHandler, Injector, inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, firstValueFrom, of } from 'rxjs';

/**
 * Fills the data store before the first screen of the application is created. After a failure, which
 * the user is told, the screen opens with what there is.
 */
export const resolveBulkData: ResolveFn<unknown> = async () => {
  const injector = inject(Injector);
  const [{ BulkDataService }, { DataStoreService }] = await Promise.all([
    import('@client/data/store/bulk-data-service'),
    import('@client/data/store/data-store-service'),
  ]);
  if (injector.get(DataStoreService).hasData()) {
    return null;
  }
  const load = injector.get(BulkDataService).loadBulkData();
  const loadOrTell = load.pipe(
    catchError((failure: unknown) => {
      injector.get(ErrorHandler).handleError(failure);
      return of(null);
    }),
  );
  return firstValueFrom(loadOrTell, { defaultValue: null });
};
