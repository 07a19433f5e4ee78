/*
 * Shows the values computed for a column as text and lets users pick the kinds from a popup list.
 * The texts come from grid.aggregates, which computes them from the column's options. A choice is
 * written back into those same options, so the next drawing shows it without further state here.
 * togglePopover fills the list and opens the popup, and choose receives what was ticked.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Injector,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import { OxSelectionListUiMode } from '@platform/components/selection-list/selection-list-model';
import type {
  OxSelectionListItem,
  OxSelectionListModel,
} from '@platform/components/selection-list/selection-list-model';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import { oxFormat } from '@platform/core/utils/text';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridGroup } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';
import { aggregateKinds } from './aggregate-rows';
import type { OxAggregateText } from './grid-aggregates';
import { OxGridService } from './grid-service';

/** Shows what is computed of a column. Below all rows, users choose there what that is. */
@Component({
  selector: 'ox-grid-aggregate-dropdown',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './aggregate-dropdown.html',
  styleUrl: './aggregate-dropdown.scss',
})
export class OxGridAggregateDropdown extends OxDesignableComponent {
  @Input({ required: true }) grid!: OxGrid;
  @Input({ required: true }) column!: OxGridColumn;
  /** The group that the control stands below; missing below all rows. */
  @Input() group?: OxGridGroup;

  @Output() readonly oxOnAggregateChange = new EventEmitter<OxComponentEventArgs>();

  /**
   * One model serves every opening. Only its items are replaced, each time the popup is about to
   * open, so the ticks reflect the column's current options.
   */
  private readonly list: OxSelectionListModel = {
    id: 'ox-selection-list-popover-content',
    mode: IOxSelectionListMode.Panel,
    uiMode: OxSelectionListUiMode.Checkbox,
    oxOnSelectionChange: ({ event }) => this.choose(event),
  };
  private popup?: OxPopupRef;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private readonly service = inject(OxGridService);

  override getDefaultModel() {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxGridAggregateDropdown',
      configKey: 'ox-grid-aggregate-dropdown',
    };
  }

  protected get texts(): OxAggregateText[] {
    return this.grid.aggregates.textsOf(this.column, this.group);
  }

  protected get isOpen(): boolean {
    return !!this.popup?.isOpen;
  }

  /** All values in one line. */
  get displayValue(): string {
    const texts = this.texts.map(({ title, text }) =>
      oxFormat(gridStrings.aggregateDisplayValue, title, text),
    );
    // With no kind chosen the joined text is empty, and the text for none takes its place.
    return texts.join(', ') || gridStrings.none;
  }

  /** Opens what can be chosen, or closes it. */
  protected async togglePopover(): Promise<void> {
    if (this.isOpen) {
      this.popup!.close();
      return;
    }
    // The ticks come from gridAggregate alone. Kinds set only in the group option aggregate are
    // shown by the control but not ticked.
    const chosen = this.column.groupOptions?.gridAggregate ?? [];
    this.list.items = aggregateKinds.map((id) => ({
      id,
      text: gridStrings[id],
      selected: chosen.includes(id),
    }));
    const { OxSelectionList } = await import('@platform/components/selection-list/selection-list');
    // Loading the list takes time, during which a second click may have opened the popup or the
    // control may have been destroyed. Both are checked again after the wait, or a second popup,
    // or one without an owner, could appear.
    if (!this.isOpen && !this.ngDestroyCompleted) {
      this.popup = this.popups.open(OxSelectionList, {
        anchor: this.elementReference.nativeElement,
        injector: this.injector,
        side: 'above',
        alignment: 'end',
        classes: 'summaryList',
        inputs: { model: this.list },
      });
      this.service.takeSummaryPopup(this.popup);
    }
  }

  private choose(items: readonly OxSelectionListItem[]): void {
    const { column, grid } = this;
    // Columns may come without groupOptions, so the object is created on the column itself, where
    // the grid reads it.
    column.groupOptions ??= {};
    // An empty choice is stored as an empty list, not as undefined. That matters because an
    // undefined gridAggregate would let the group option aggregate take its place.
    column.groupOptions.gridAggregate = items
      .filter(({ selected }) => selected)
      .map(({ id }) => id);
    // Read after the new kinds are stored, since totals are computed for the kinds the columns ask
    // for at that moment. With nothing chosen the field has no entry, and listeners get an empty
    // object.
    const values = grid.aggregates.totals[column.field!] ?? {};
    this.oxEventHandler('oxOnAggregateChange', values);
    grid.oxEventHandler('oxOnAggregateChange', values);
  }
}
