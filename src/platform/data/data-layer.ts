import { defaultIfEmpty, take } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activity-service';
import type { OxDataView } from './data-view';
import type { OxVariableSet } from './variable-set';
import type { OxColumnChange } from './table-change';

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
