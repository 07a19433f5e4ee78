/*
 * Offers a lock button, a filter or both for one column, inside a popup. The template asks
 * `grid.columnMenus` what applies to the column, and the lock button hands its click back to that
 * object, which changes the column and reports it. Filtering is left to the nested component.
 */
import { ChangeDetectionStrategy, Component, ElementRef, Input, inject } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { isTouchScreen } from '@platform/core/utils/window';
import { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxGridColumnFilter } from '../filters/column-filter';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { gridStrings } from '../model/grid-strings';

/** What the menu of a column header shows. */
@Component({
  selector: 'ox-grid-column-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGridColumnFilter],
  template: `
    @if (grid.columnMenus.offersLock) {
      <button type="button" (click)="toggleLock()">
        <i class="mdi" [class]="column.locked ? 'mdi-lock-open-outline' : 'mdi-lock-outline'"></i>
        {{ column.locked ? strings.unlock : strings.lock }}
      </button>
    }
    @if (grid.columnMenus.offersFilter(column)) {
      <ox-grid-column-filter [grid]="grid" [column]="column" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
      min-width: 240px;
      padding: var(--ox-space-1);
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--ox-space-1);
      min-height: var(--ox-touch-target);
      border: 0;
      padding-inline: var(--ox-space-1);
      background: none;
      color: inherit;
      font: inherit;
      cursor: pointer;
    }

    .mdi {
      color: var(--ox-color-text-muted);
      font-size: 20px;
    }
  `,
  host: { role: 'dialog', '[attr.aria-label]': 'grid.groups.titleOf(column.field!)' },
})
export class OxGridColumnMenu implements AfterViewInit {
  @Input({ required: true }) grid!: OxGrid;
  /**
   * Locking writes into this record, so it must be the grid's own column and not a copy.
   */
  @Input({ required: true }) column!: OxGridColumn;

  protected readonly strings = gridStrings;
  /**
   * Injection fails where no OxPopupRef is provided, so the menu can't be created outside such a
   * context.
   */
  private readonly popup = inject(OxPopupRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewInit(): void {
    // Phones would open their keyboard over the menu.
    if (!isTouchScreen()) {
      // The focus moves in a later task, after the current change detection. The lock button comes
      // first in the template and gets it where offered; otherwise the filter's first button or
      // input does, and with neither nothing happens.
      setTimeout(() => this.element.querySelector<HTMLElement>('button, input')?.focus());
    }
  }

  /**
   * Flips the lock and reports it before the popup closes.
   */
  protected toggleLock(): void {
    this.grid.columnMenus.toggleLock(this.column);
    this.popup.close();
  }
}
