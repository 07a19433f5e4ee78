import { Injectable } from '@angular/core';
import { BehaviorSubject, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridSettings } from '../model/grid-settings';

/** What the selections of all grids share. */
@Injectable({ providedIn: 'root' })
export class OxGridSelectorService extends OxServiceBase {
  private readonly selectAllInProgress = new BehaviorSubject(false);

  constructor(
    sharedService: OxSharedService,
    private readonly activities: OxGenericActivityService,
    private readonly bindingComponents: OxBindingComponentService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGridSelectorService', configKey: 'ox.grid.selector' };
  }

  /** Whether a grid is choosing all of its rows. */
  isSelectAllInProgress(): boolean {
    return this.selectAllInProgress.value;
  }

  /** The start is told at once, the end when what runs now is done. */
  setSelectAllInProgress(isInProgress: boolean): void {
    if (isInProgress) {
      this.selectAllInProgress.next(true);
    } else {
      setTimeout(() => this.selectAllInProgress.next(false));
    }
  }

  onSelectAllProgressChange(): Observable<boolean> {
    return this.selectAllInProgress.asObservable();
  }

  /** Lets the box for all rows follow whether its column is disabled. */
  registerBindingForSelectAll({ selectionOptions }: OxGridModel, settings: OxGridSettings): void {
    if (selectionOptions?.showSelectAll && selectionOptions.oxBindingSelectAll) {
      const [item] = settings.selectAll.data;
      item.oxBinding = selectionOptions.oxBindingSelectAll;
      this.bindingComponents.setBindingItem(item);
    }
  }

  /** Whether applications act on the column of the box for all rows, and thus choose the rows. */
  isSelectAllBindingEventHooked({ selectionOptions }: OxGridModel): Observable<boolean> {
    const { oxBindingSelectAll } = selectionOptions ?? {};
    if (!oxBindingSelectAll) {
      return of(false);
    }
    const { view, column } = OxBindingService.parseBinding(oxBindingSelectAll);
    const target = dataLayer.model?.view(view)?.table.id;
    const ask = (hook: string) =>
      this.activities
        .ask<{ hasEvents?: boolean }>('pluginEventTriggerHookCheck', {
          hasEvents: false,
          trigger: { type: 'DataTable', target, hook, columns: [column] },
        })
        .pipe(map((answer) => !!answer?.hasEvents));
    return ask('columnChanging').pipe(
      switchMap((isHooked) => (isHooked ? of(true) : ask('columnChanged'))),
    );
  }
}
