/*
 * Turns rows of the grid into tab-separated text, writes it to the system clipboard and tells by a
 * toast how that went. The text is built from the columns, row order and selection that the grid
 * has at the time of the call. A caller may put a first text in front, for which the line of
 * captions is made. The menu entries go through the methods of the grid, not straight to this
 * class.
 */
import { inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxLogService } from '@platform/core/log/log-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { gridStrings } from '../model/grid-strings';
import { copyRows, withoutBreaks } from './copy-text';

/** Copies rows to the clipboard, for spreadsheets and for grids. */
export class OxGridCopy {
  /**
   * `inject` needs an injection context, so an instance can only be created while one is active.
   */
  private readonly intl = inject(OxInternationalizationService);
  /**
   * Null where no toast port is provided; copying then works without a message.
   */
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });
  private readonly log = inject(OxLogService);

  constructor(private readonly grid: OxGrid) {}

  /** The entry of the context menu, with the ways of copying below it. */
  get menuItem(): OxContextMenuItem {
    const { grid } = this;
    return {
      id: gridStrings.$copyOptionsId,
      text: gridStrings.copyOptions.trim(),
      icon: 'mdi mdi-content-copy',
      items: [
        { id: 'copyAll', text: gridStrings.copyAll, onAction: () => grid.copyAll() },
        {
          id: 'copyAllwithLabels',
          text: gridStrings.copyAllwithLabels,
          onAction: () => grid.copyAllwithLabels(),
        },
        { id: 'copySelected', text: gridStrings.copySelected, onAction: () => grid.copySelected() },
        {
          id: 'copySelectedWithLabels',
          text: gridStrings.copySelectedwithLabels,
          onAction: () => grid.copySelectedwithLabels(),
        },
      ],
    };
  }

  /** All rows that pass the filter, in the order on the screen, behind a first text. */
  textOfAll(startText = ''): string {
    const { rows } = this.grid;
    return startText + this.textOf(rows.arrange(rows.held));
  }

  private textOfSelected(startText = ''): string {
    return startText + this.textOf(this.grid.selection.rowsInOrder);
  }

  /** The line of captions that stands above copied rows. */
  get labels(): string {
    const captions = this.grid.columns.shown.map(({ title }) => withoutBreaks(title));
    // Check boxes put a true or false cell first in each row, so an empty caption keeps the
    // columns aligned: Id and Name give "\tId\tName\n". The final line break lets rows follow
    // directly.
    return `${[...(this.grid.columns.hasCheckBoxes ? [''] : []), ...captions].join('\t')}\n`;
  }

  /** Copies the chosen rows; without any, what the clipboard holds stays there. */
  async copySelected(startText: string, message: string): Promise<void> {
    if (this.grid.selection.rowsInOrder.length) {
      await this.copy(this.textOfSelected(startText), message);
    } else {
      this.toasts?.show({ message: gridStrings.noRowSelected, toastType: OxToastType.Info });
    }
  }

  /**
   * Failures end here: the promise resolves even when the browser refuses, so callers cannot learn
   * of it from the result. A missing `navigator.clipboard` throws within the `try` and is reported
   * the same way.
   */
  async copy(text: string, message: string): Promise<void> {
    try {
      await navigator.clipboard.writeText(text);
      this.toasts?.show({ message, toastType: OxToastType.Success });
    } catch (error) {
      const { clipboardAccessError } = gridStrings;
      this.log.error(clipboardAccessError, error);
      this.toasts?.show({ message: clipboardAccessError, toastType: OxToastType.Error });
    }
  }

  private textOf(rows: readonly OxDataRow[]): string {
    const { columns, selection } = this.grid;
    // Undefined makes `copyRows` leave out the first cell. The condition must stay the same as in
    // `labels`, or captions and cells shift against each other.
    const isSelected = this.grid.columns.hasCheckBoxes
      ? (row: OxDataRow) => selection.has(row)
      : undefined;
    const shown = columns.shown.map(({ oxGridColumn }) => oxGridColumn);
    return copyRows({ rows, columns: shown, isSelected }, this.intl);
  }
}
