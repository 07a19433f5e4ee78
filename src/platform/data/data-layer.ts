import { defaultIfEmpty, take } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import type { OxVariableSet } from './criteria/variable-set';
import type { OxDataModelConfigService } from './data-model-config-service';
import type { OxDataViewModelService } from './data-view-model-service';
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

/**
 * The live data model and the settings of the data layer, once the application has started. Whoever
 * reaches them here doesn't bring them into its own bundle.
 */
export const dataLayer: {
  model?: OxDataViewModelService;
  settings?: OxDataModelConfigService;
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
