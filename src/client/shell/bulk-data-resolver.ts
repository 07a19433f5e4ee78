import { Injector, inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, firstValueFrom, of } from 'rxjs';

/**
 * Fills the data store before the first screen of the application is created. A failure has been
 * logged on its way; the screen opens with what there is.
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
  return firstValueFrom(load.pipe(catchError(() => of(null))), { defaultValue: null });
};
