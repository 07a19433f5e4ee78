/*
 * Turns what the user changes in a card's grid into activities that carry the new values of the
 * model. The handlers build lists of paths and values, or hand over the columns as a whole, and
 * the private methods send them with the model's guid as the target. An empty list is dropped on
 * the way, and so is anything from a model that isn't in design mode. The service holds no data
 * about a card, so one instance serves them all.
 */
import { Injectable } from '@angular/core';
import { take } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxGridGrouping, OxGridSort } from '@platform/grid/model/grid-state';
import type { OxPanelCardGridModel } from './panel-card-grid-model';

/** A field of the model, by its path, and its new value. */
interface PropertyChange {
  /**
   * Starts at the card's model, as in `gridModel.columns[2].width`.
   */
  prop: string;
  value: unknown;
}

/** Tells the designer what is changed in the grid of a card. Outside design mode it does nothing. */
@Injectable({ providedIn: 'root' })
export class OxPanelCardGridDesign extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly activities: OxGenericActivityService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxPanelCardGridDesign', configKey: 'ox.components' };
  }

  onColumnWidthChange(model: OxPanelCardGridModel, columnIndex: number, width: number): void {
    // The index is -1 if the field isn't among the model's columns, and a path made of it would
    // point nowhere.
    if (columnIndex !== -1) {
      this.report(model, [{ prop: `gridModel.columns[${columnIndex}].width`, value: width }]);
    }
  }

  onFilterGroupButtonToggle(model: OxPanelCardGridModel, expanded: boolean): void {
    // A grid that can't be grouped keeps its group row hidden even when the filters are unfolded.
    const isGroupRowHidden = !model.gridModel?.groupable || !expanded;
    // Folding reports four changes, the last of which empties the grouping; unfolding reports
    // three and leaves the grouping alone.
    this.report(model, [
      { prop: 'expandedFilter', value: expanded },
      { prop: 'gridModel.hideFilterRow', value: !expanded },
      { prop: 'gridModel.hideGroupRow', value: isGroupRowHidden },
      ...(expanded ? [] : [{ prop: 'gridModel.group', value: [] }]),
    ]);
  }

  onGroupItemsChange(model: OxPanelCardGridModel, group: OxGridGrouping[] | undefined): void {
    // An empty array is still reported, as the grouping has then been removed; `undefined` reports
    // nothing.
    this.report(model, group ? [{ prop: 'gridModel.group', value: group }] : []);
  }

  onSortItemsChange(model: OxPanelCardGridModel, sort: OxGridSort[] | undefined): void {
    this.report(model, sort ? [{ prop: 'gridModel.sort', value: sort }] : []);
  }

  onAggregatesToggle(model: OxPanelCardGridModel, on: boolean): void {
    // The index is the place among all columns, not among those with options. If just the third of
    // three has `groupOptions`, the one change goes to `gridModel.columns[2].groupOptions`.
    const changes = (model.gridModel?.columns ?? []).flatMap(({ groupOptions }, index) => {
      const value = on ? { ...groupOptions } : undefined;
      return groupOptions ? [{ prop: `gridModel.columns[${index}].groupOptions`, value }] : [];
    });
    this.report(model, changes);
  }

  onColumnPersonalizationChange(model: OxPanelCardGridModel): void {
    const { GridColumnPersonalizationChange } = OxGenericActivityId;
    const columns = model.gridModel?.columns;
    this.perform(model, GridColumnPersonalizationChange, { component: model.guid, columns });
  }

  private report(model: OxPanelCardGridModel, props: PropertyChange[]): void {
    if (props.length) {
      const { SetModelProperties } = OxGenericActivityId;
      this.perform(model, SetModelProperties, { component: model.guid, props });
    }
  }

  private perform({ isDesignMode }: OxPanelCardGridModel, activityId: string, args: object): void {
    if (isDesignMode) {
      // The activity's answer isn't used, and `take(1)` ends the subscription after the first one.
      this.activities
        .performActivity(args, OxActivityPhase.onActivity, activityId)
        .pipe(take(1))
        .subscribe();
    }
  }
}
