import { Injectable, inject } from '@angular/core';
import { switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { CompanyService } from '@client/data/proxies/company-service';
import { SettingEntry } from '@client/data/records/shared-records';

const settingName = 'companyDefaultUserPreferences';

/** Keeps the preferences that hold for users without own ones, in a setting of the company. */
@Injectable({ providedIn: 'root' })
export class CompanyDefaults {
  private readonly companyService = inject(CompanyService);
  private readonly preferences = inject(UserPreferenceService);

  /** Saves all of them. */
  save(entries: readonly KeyValueEntry[]): Observable<unknown> {
    return this.preferences.getSystemPreferencesByName(settingName).pipe(
      switchMap((stored) => {
        // A copy, since the stored one holds until the server has taken the new one.
        const setting = new SettingEntry(stored);
        setting.Value = JSON.stringify(entries);
        if (setting.Id) {
          return this.companyService.update(setting);
        }
        setting.Name = settingName;
        return this.companyService.create(setting);
      }),
    );
  }
}
