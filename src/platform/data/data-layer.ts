import { defaultIfEmpty, take } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import type { OxVariableSet } from './criteria/variable-set';
import type { OxColumnChange } from './tables/table-change';
import type { OxDataView } from './views/data-view';

/** The hooks through which applications take part in changes of rows and columns. */
export interface OxDataActivityPort {
  onDataViewRowChanging(change: object): Observable<OxActivityResult[]>;
  onDataViewRowChanged(change: object): Observable<OxActivityResult[]>;
  onDataTableColumnChanging(change: {
    columnChange: OxColumnChange;
  }): Observable<OxActivityResult[]>;
  activityCancelled(results: OxActivityResult[]): boolean;
}

/** What tables, views, matchers and rules know of the data model that stands above them. */
export interface OxDataModelPort {
  readonly variables: OxVariableSet;
  view(id: string | { view: string }): OxDataView | undefined;
  views(): OxDataView[];
  getDataModelActivity(): OxDataActivityPort;
}

/** The live data model and the settings of the data layer, once the application has started. */
export const dataLayer: {
  model?: OxDataModelPort;
  settings?: { readonly rowMod: boolean };
} = {};

/** Hands on, once, whether the hooks of the applications accept a change. */
export function whenDecided(
  activity: OxDataActivityPort,
  results: Observable<OxActivityResult[]>,
  done: (accepted: boolean) => void,
): void {
  results
    .pipe(take(1), defaultIfEmpty([]))
    .subscribe((list) => done(!activity.activityCancelled(list)));
}
