/*
 * Gives each kind of data change two sides: applications register a handler for it, and the data
 * layer performs it with the change object and gets back an observable of the handlers' results.
 * The two sides meet only through the activity id constants, since both go through private helpers
 * that fix the phase and differ in nothing but that id. The performing methods only hand the
 * results on; a caller such as `whenDecided` waits for the first list and lets `activityCancelled`
 * judge it.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import type { OxDataActivityPort } from './data-layer';
import type { OxColumnChange } from './tables/table-change';
import type { OxRowChange } from './views/current-row';
import type { OxBindingChange, OxViewChange } from './views/view-change';

/** Answers a hook at once or later; the cancel object refuses the change where it still can. */
export type OxDataModelHandler<T> = (change: T) => unknown;

/**
 * These ids are the only link between registering and performing. A pair of methods must use the
 * same constant, or its handlers wait under an id that is not performed.
 */
const rowChanging = 'data-view-row-changing-activity';
const rowChanged = 'data-view-row-changed-activity';
const columnChanging = 'data-table-column-changing-activity';
const viewChanged = 'view-changed-activity';
const bindingChanged = 'binding-changed-activity';

/** The hooks through which applications take part in what happens to their data. */
@Injectable({ providedIn: 'root' })
export class OxDataModelActivity extends OxGenericActivityService implements OxDataActivityPort {
  override readonly activityName = 'OxDataModelActivity';

  registerDataViewRowChangingHandler(
    handler: OxDataModelHandler<OxRowChange>,
    id?: string,
  ): string {
    return this.register(rowChanging, handler, id);
  }

  onDataViewRowChanging(change: OxRowChange): Observable<OxActivityResult[]> {
    return this.perform(rowChanging, change);
  }

  registerDataViewRowChangedHandler(handler: OxDataModelHandler<OxRowChange>, id?: string): string {
    return this.register(rowChanged, handler, id);
  }

  onDataViewRowChanged(change: OxRowChange): Observable<OxActivityResult[]> {
    return this.perform(rowChanged, change);
  }

  registerDataTableColumnChangingHandler(
    handler: OxDataModelHandler<{ columnChange: OxColumnChange }>,
    id?: string,
  ): string {
    return this.register(columnChanging, handler, id);
  }

  onDataTableColumnChanging(change: {
    columnChange: OxColumnChange;
  }): Observable<OxActivityResult[]> {
    return this.perform(columnChanging, change);
  }

  registerViewChangedHandler(
    handler: OxDataModelHandler<{ data: OxViewChange }>,
    id?: string,
  ): string {
    return this.register(viewChanged, handler, id);
  }

  onViewChanged(change: { data: OxViewChange }): Observable<OxActivityResult[]> {
    return this.perform(viewChanged, change);
  }

  registerBindingChangedHandler(handler: OxDataModelHandler<OxBindingChange>, id?: string): string {
    return this.register(bindingChanged, handler, id);
  }

  onBindingChanged(change: OxBindingChange): Observable<OxActivityResult[]> {
    return this.perform(bindingChanged, change);
  }

  /**
   * The optional handler id comes before the activity id here, and both are strings, so the
   * compiler would not notice if they were swapped.
   */
  private register<T>(activityId: string, handler: OxDataModelHandler<T>, id?: string): string {
    return this.registerHandler(OxActivityPhase.onActivity, handler, id, activityId);
  }

  /**
   * Hooks for finished changes take this cancellable path too, so their results have the same form
   * as those of the hooks asked beforehand.
   */
  private perform(activityId: string, change: object): Observable<OxActivityResult[]> {
    return this.performCancellableActivity(change, OxActivityPhase.onActivity, activityId);
  }
}
