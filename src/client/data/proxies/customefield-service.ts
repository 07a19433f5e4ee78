import { Injectable } from '@angular/core';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { loaded } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';

/** The definitions of custom fields. */
@Injectable({ providedIn: 'root' })
export class CustomefieldService extends serviceProxy(
  '/MaravelV2/CustomField.svc/rest',
  'CustomField',
  {
    getCustomFieldsWithNew: loaded<CustomFieldMeta[]>(
      'GetCustomFieldsWithNew',
      DataStoreKeys.CustomFields,
      { slim: true },
    ),
  },
) {}
