/*
 * Finds out the highest maximum allowed, opens the panel with it on the card, and writes the
 * user's answer into the card's grid model. Control runs from `open` to `openPanel` and, only on
 * OK, to `store`; cancelling just closes the panel. The card must have its grid model by the time
 * the panel opens.
 */
import { inject } from '@angular/core';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxGridConstants } from '@platform/grid/model/grid-constants';
import type { OxPanelCardGrid } from './panel-card-grid';
import { panelCardGridStrings } from './panel-card-grid-strings';
import type { OxSelectionOptionsPanelModel } from './selection-options-panel';

/** The most rows that users may have chosen at once, where the application says nothing else. */
const usualHardMax = 5000;

/** Lets users say how many rows "select all" chooses at most. */
export class OxSelectionOptions {
  private readonly activities = inject(OxGenericActivityService);

  constructor(private readonly card: OxPanelCardGrid) {}

  open(): void {
    // An answer of 20000 is taken as it is; 0, or one that is no number, gives 5000.
    this.activities
      .ask(OxGenericActivityId.GetGridMaxPreload, {})
      .subscribe((hardMax) => void this.openPanel(Number(hardMax) || usualHardMax));
  }

  private async openPanel(hardMax: number): Promise<void> {
    const { card } = this;
    const { OxSelectionOptionsPanel } = await import('./selection-options-panel');
    const { preloadMaxCount, isPreloadMode, saveGridSetting } = card.model.gridModel!;
    // May name `model` before its declaration, as it runs only once the panel is open.
    const close = () => card.closePanel(model);
    const model: OxSelectionOptionsPanelModel = {
      recordCountMax: preloadMaxCount ?? OxGridConstants.PreloadMaxCount,
      hardMax,
      isPreloadMode,
      okButtonText: saveGridSetting ? panelCardGridStrings.save : panelCardGridStrings.ok,
      oxOnOk: ({ event }: OxComponentEventArgs<object, number>) => {
        this.store(event);
        close();
      },
      oxOnCancel: close,
    };
    card.openPanel(OxSelectionOptionsPanel, model);
  }

  private store(maximum: number): void {
    const model = this.card.model.gridModel!;
    // Has to be compared before the next line overwrites the old maximum, or the two would be
    // equal every time.
    const isOther = model.preloadMaxCount !== maximum;
    model.preloadMaxCount = maximum;
    model.saveGridSetting?.('preloadMaxCount', maximum);
    if (model.isPreloadMode) {
      model.saveGridSetting?.('resetGridData', isOther);
    }
  }
}
