import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { CompanyInstance } from '@client/data/records/session-records';
import { DataStoreService } from '@client/data/store/data-store-service';

/** The company databases that the user may work in, answered from the data store. */
@Injectable({ providedIn: 'root' })
export class CompanyInstanceService {
  private readonly dataStore = inject(DataStoreService);

  /** Null when none are stored. */
  getCompanies(): Observable<CompanyInstance[] | null | undefined> {
    return this.dataStore.getData(DataStoreKeys.UserCompanyInstances);
  }

  /** Name of the database that the session works in. */
  getCurrentCompanyDBName(): Observable<string | null | undefined> {
    return this.dataStore.getData(DataStoreKeys.CurrentDB);
  }

  getCurrentCompany(): Observable<CompanyInstance | null> {
    const current = this.dataStore.peek<string>(DataStoreKeys.CurrentDB);
    return this.getCompanies().pipe(
      map((companies) => companies?.find((company) => company.Name === current) ?? null),
    );
  }

  getCurrentCompanyName(): Observable<string | undefined> {
    return this.getCurrentCompany().pipe(map((company) => company?.CompanyName));
  }
}
