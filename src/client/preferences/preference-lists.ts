import { Injectable, inject } from '@angular/core';
import type { OxLocaleEntry } from '@platform/core/intl/locale-lists';
import { OxInternationalConfigService } from '@platform/core/language/international-config-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { userPreferences } from '@client/data/constants/user-preferences';
import { LocalizationService } from '@client/data/client-localization-service';
import { SavedSearchType } from '@client/data/enums/search-enums';
import { Utility } from '@client/data/lookups/utility';
import type { SavedSearch } from '@client/data/records/search-records';
import type { CompanyInstance, User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { createDefaultColumns } from '@client/retrieve/retrieve-columns';
import { ColumnChooserViewModel } from '@client/shell/column-chooser/column-chooser-view-model';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceChoice } from './preference-table';

const sortFields: readonly unknown[] = [
  AppConstants.SF_KEYWORDS,
  AppConstants.SF_MODIFIED,
  AppConstants.SF_CREATED,
  AppConstants.DF_WORKFLOW_ID,
];

/** The field itself if the server can sort lists by it, or else the title. */
export function sortFieldOf(field: unknown): string {
  return sortFields.includes(field) ? String(field) : AppConstants.SF_TITLE;
}

/** What users choose from in their preferences, as far as it differs from company to company. */
@Injectable({ providedIn: 'root' })
export class PreferenceLists {
  private readonly columnChooser = inject(ColumnChooserViewModel);
  private readonly dataStore = inject(DataStoreService);
  private readonly localization = inject(LocalizationService);
  private readonly utility = inject(Utility);

  get companies(): PreferenceChoice[] {
    const companies = this.dataStore.peek<CompanyInstance[]>(DataStoreKeys.UserCompanyInstances);
    return (companies ?? []).map(({ Id, CompanyName }) => choice(Id, CompanyName));
  }

  /** Who can take over the work of a user who is away. */
  get deputies(): PreferenceChoice[] {
    const users = this.utility.getUsers(this.dataStore.peek<User[]>(DataStoreKeys.Users));
    const roles = this.dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    return [
      choice('none', appStrings.none),
      ...users
        .filter(({ Username }) => Username !== deploymentSettings.builtInAdministrator)
        .map(({ Id, Username }) => choice(Id, Username)),
      ...roles.map(({ Id, Name }) => choice(Id, Name)),
    ];
  }

  /** The locales that dates and numbers can be written in. */
  get formats(): PreferenceChoice[] {
    return OxInternationalConfigService.localesList.map(localeChoice);
  }

  get languages(): PreferenceChoice[] {
    return this.localization.getSupportedLangauges().map(localeChoice);
  }

  get savedSearches(): PreferenceChoice[] {
    const searches = this.dataStore.peek<SavedSearch[]>(DataStoreKeys.SavedSearches) ?? [];
    return [
      choice('none', appStrings.none),
      ...searches
        .filter(({ SavedSearchType: type }) => type !== SavedSearchType.RecentSearch)
        .map(({ Id, Name }) => choice(Id, Name)),
    ];
  }

  /**
   * The columns of the search results behind the first two. One that the server can't sort by stands
   * for the title, which is always there.
   */
  get sortColumns(): PreferenceChoice[] {
    const columns = this.columnChooser
      .readColumns(userPreferences.searchColumns, createDefaultColumns)
      .slice(2)
      .map(({ field, title }) => choice(sortFieldOf(field), title));
    const title = choice(AppConstants.SF_TITLE, appStrings.title);
    return columns.some(({ label }) => label === title.label) ? columns : [title, ...columns];
  }
}

function choice(value: string | undefined, label: string | undefined): PreferenceChoice {
  return { value, label: label ?? '' };
}

function localeChoice({ localeId, localeName }: OxLocaleEntry): PreferenceChoice {
  return choice(localeId, localeName);
}
